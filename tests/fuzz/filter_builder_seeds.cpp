// Writes filters on the gallery's orders into a folder, for the fuzzer to begin with: one on all items, and one for
// each.
#include "platform/base/stream.h"
#include "tools/gallery/order_table.h"

#include <QApplication>
#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication application(count, arguments);
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    const auto table = MakeOwned<TFilteredTable>();
    const auto write = [&](const QString& name) {
        TFileStream file(folder.filePath(name + u".flt"_s), TFileStream::Mode::Create);
        table->Filter().WriteToStream(file);
        table->Filter().ClearConditions();
    };
    orders::AddItems(*table);
    orders::AddConditions(*table);
    write(u"all"_s);

    // Each item also meets the values of all others.
    const std::vector<Variant> values = orders::Order(0);
    for (int item = 0; item < table->FilterItemCount(); ++item) {
        table->AddCondition(item, TqvFilterOperatorKind::Equal, values[std::size_t(item)], u"text"_s);
        table->AddCondition(item, TqvFilterOperatorKind::InList, values, {});
        write(table->FilterItemCaption(item));
    }
    return 0;
}
