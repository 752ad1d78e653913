// Shows every control of the house in a real window. `gallery --help` says what else it does.
#include "library/start_up.h"
#include "platform/base/guard.h"
#include "platform/base/library_texts.h"
#include "platform/windows/desk.h"
#include "tools/gallery/gallery.h"
#include "tools/gallery/looks.h"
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

// Shows each page in each look for a moment. Answers how many errors came up.
int Tour(TGallery& gallery) {
    int errors = 0;
    for (const Look& look : Looks)
        for (int page = 0; page < int(std::size(Pages)); ++page) {
            SetExceptionHandler([&errors, page](const QString& text) { errors += Complain(Pages[page].Name, text); });
            SetLook(*RootLookAndFeel(), look);
            Guarded([&] { gallery.ShowPage(page); });
            QEventLoop moment;
            QTimer::singleShot(30, &moment, &QEventLoop::quit);
            moment.exec();
        }
    SetExceptionHandler({});
    std::printf("%zu pages in %zu looks, %d errors\n", std::size(Pages), std::size(Looks), errors);
    return errors;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const QCommandLineOption page(u"page"_s, u"Begins with this page."_s, u"name"_s);
    const QCommandLineOption look(u"look"_s, u"Standard, Flat, UltraFlat, Office11 or Native."_s, u"name"_s);
    const QCommandLineOption brackets(u"brackets"_s, u"Puts each text that can be translated in brackets."_s);
    const QCommandLineOption picture(u"picture"_s, u"Writes a picture of the page, or of all, and ends."_s, u"file"_s);
    const QCommandLineOption tour(u"tour"_s, u"Shows all pages in all looks and ends."_s);
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions({page, look, brackets, picture, tour});
    options.process(application);

    const StartUp library = StartLibrary();
    if (options.isSet(brackets))
        SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
    if (options.isSet(look)) {
        const auto chosen =
            std::ranges::find_if(Looks, [&](const Look& one) { return options.value(look) == one.Name; });
        if (chosen == std::end(Looks))
            return Complain("There is no such look", options.value(look));
        SetLook(*RootLookAndFeel(), *chosen);
    }
    const auto gallery = MakeOwned<TGallery>();
    gallery->Show();
    if (options.isSet(tour))
        return Tour(*gallery) == 0 ? 0 : 1;
    if (options.isSet(page) && !gallery->ShowPage(options.value(page)))
        return Complain("There is no such page", options.value(page));
    if (!options.isSet(picture)) {
        Desk::Get().RunLoop([&] { return !gallery->Visible(); });
        return 0;
    }
    const QString file = options.value(picture);
    QCoreApplication::processEvents();
    const QImage shown = options.isSet(page) ? gallery->Picture() : PictureOfAllPages(*gallery);
    return shown.save(file, "PNG") ? 0 : Complain("The picture can't be written", file);
}
