// Writes the records of small tables into a folder, for the fuzzer to begin with: by names, by IDs, and in the oldest
// form, of tables with the sample's columns and with others.
#include "library/grid/data/stored_records.h"
#include "tests/fuzz/grid_state_sample.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    StartForGridState();
    const GridStateSample sample;
    TqvGridTableView& view = sample.View;
    const auto store_as = [&](const QString& name) {
        TFileStream stream(folder.filePath(name), TFileStream::Mode::Create);
        WriteRecords(stream, view);
        TFileStream oldest(folder.filePath(name + u"_oldest"_s), TFileStream::Mode::Create);
        for (int column = 0; column < view.ColumnCount(); ++column)
            oldest.WriteNumber(std::int32_t(view.Column(column).ID()));
        view.DataController().WriteRecordsToStream(oldest);
    };
    store_as(u"plain"_s);

    const TqvValueType* const types[] = {&TqvFloatValueType, &TqvDateTimeValueType, &TqvBooleanValueType,
                                         &TqvStringValueType, &TqvVariantValueType};
    for (const TqvValueType* const type : types) {
        TqvGridColumn& column = view.CreateColumn();
        column.DataBinding().SetValueTypeClass(type);
        for (int record = 0; record < view.DataController().RecordCount(); ++record)
            view.DataController().SetValue(record, column.Index(), record);
    }
    store_as(u"more_columns"_s);
    view.Column(1).DataBinding().SetValueTypeClass(&TqvWideStringValueType);
    view.DataController().SetValue(0, 1, u"12"_s);
    view.DataController().SetValue(1, 1, u"a dozen"_s);
    store_as(u"texts_for_numbers"_s);
    return 0;
}
