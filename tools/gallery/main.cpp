// Shows every control of the house in a real window, or writes a picture of all pages, one below the other:
//     gallery [--page NAME]
//     gallery --picture FILE
#include "library/start_up.h"
#include "platform/windows/desk.h"
#include "tools/gallery/gallery.h"
#include "tools/gallery/pages.h"

#include <QApplication>
#include <QCommandLineParser>
#include <cstdio>

using namespace kwv;

namespace {

QImage PictureOfAllPages(TGallery& gallery) {
    const QSize size = gallery.Picture().size();
    QImage all(size.width(), size.height() * int(std::size(Pages)), QImage::Format_RGB32);
    QPainter painter(&all);
    for (int page = 0; page < int(std::size(Pages)); ++page) {
        gallery.ShowPage(page);
        QCoreApplication::processEvents();
        painter.drawImage(QRect(QPoint(0, page * size.height()), size), gallery.Picture());
    }
    return all;
}

int Complain(const char* what, const QString& name) {
    std::fprintf(stderr, "%s: %s\n", what, qPrintable(name));
    return 1;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const QCommandLineOption page(u"page"_qs, u"Begins with this page."_qs, u"name"_qs);
    const QCommandLineOption picture(u"picture"_qs, u"Writes a picture (PNG) and ends."_qs, u"file"_qs);
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions({page, picture});
    options.process(application);

    const StartUp library = StartLibrary();
    const auto gallery = MakeOwned<TGallery>();
    gallery->Show();
    if (options.isSet(page) && !gallery->ShowPage(options.value(page)))
        return Complain("There is no such page", options.value(page));
    if (!options.isSet(picture)) {
        Desk::Get().RunLoop([&] { return !gallery->Visible(); });
        return 0;
    }
    const QString file = options.value(picture);
    return PictureOfAllPages(*gallery).save(file, "PNG") ? 0 : Complain("The picture can't be written", file);
}
