#include "library/grid/data/stored_records.h"

#include "library/data/controller/table/stored_table.h"
#include "library/data/data_strings.h"
#include "library/data/values/filer.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/base/change_lock.h"

namespace kwv {

namespace {

constexpr const char* Signature = "GridRecords1";

// A clone has the columns of its pattern, but not their names.
TqvCustomGridTableView& PatternOf(TqvCustomGridTableView& view) {
    return dynamic_cast<TqvCustomGridTableView&>(view.PatternGridView());
}

QString NameOf(const TqvCustomGridTableItem& item, TqvCustomGridTableView& view) {
    const TqvCustomGridTableItem* const named = PatternOf(view).FindItemByID(item.ID());
    return named && !named->Name().isEmpty() ? named->Name() : QString::number(item.ID());
}

TqvCustomGridTableItem* FindItem(const QString& name, TqvCustomGridTableView& view) {
    bool is_number = false;
    int id = name.toInt(&is_number);
    if (const TqvCustomGridTableItem* const named = PatternOf(view).FindItemByName(name))
        id = named->ID();
    else if (!is_number)
        return nullptr;
    return view.FindItemByID(id);
}

// Those whose values the stream has, in that order. An item may show the values of another one.
std::vector<TqvCustomGridTableItem*> StoredItems(const TqvCustomGridTableView& view) {
    std::vector<TqvCustomGridTableItem*> items;
    for (TqvCustomGridTableItem* const item : view.Items())
        if (const TqvCustomDataField& field = view.DataController().FieldOf(item->Index());
            field.ValueDef() && !field.Reference())
            items.push_back(item);
    return items;
}

struct StoredColumn {
    QString Name;  // or its ID
    TqvCustomGridTableItem* Item;
    bool HasTexts;
    bool IsFoundByName;
};

// Whether a number has lost something when it was turned into another type.
bool IsRounded(const Variant& before, const Variant& after) {
    const std::optional<double> number = before.TryToDouble();
    return number && !after.IsText() && !after.IsDate() && after.TryToDouble() != number;
}

// Whether the text stands next, with its length before it.
bool IsNext(TStream& stream, const QByteArray& text) {
    const std::int64_t start = stream.Position();
    const AtScopeEnd go_back([&] { stream.SetPosition(start); });
    return stream.Left() >= std::int64_t(sizeof(std::int32_t)) + text.size() &&
           stream.ReadNumber<std::int32_t>() == text.size() && stream.ReadBytes(text.size()) == text;
}

std::vector<StoredColumn> ReadColumns(TStream& stream, TqvCustomGridTableView& view) {
    std::vector<StoredColumn> columns;
    TqvReader reader(stream);
    if (!IsNext(stream, Signature)) {
        while (!IsNext(stream, StoredTableSignature)) {
            const QString id = QString::number(reader.ReadInt32());
            TqvCustomGridTableItem* const item = FindItem(id, view);
            columns.push_back({id, item, item && view.DataController().GetItemTextStored(item->Index()), false});
        }
        return columns;
    }
    reader.ReadText();
    for (std::int32_t left = reader.ReadInt32(); left > 0; --left) {
        const QString name = QString::fromUtf8(reader.ReadText());
        const bool has_texts = stream.ReadNumber<std::uint8_t>() != 0;
        columns.push_back({name, FindItem(name, view), has_texts, PatternOf(view).FindItemByName(name) != nullptr});
    }
    return columns;
}

}  // namespace

void WriteRecords(TStream& stream, TqvCustomGridTableView& view) {
    const std::vector<TqvCustomGridTableItem*> items = StoredItems(view);
    TqvWriter writer(stream);
    writer.WriteText(Signature);
    writer.WriteInt32(std::int32_t(items.size()));
    for (const TqvCustomGridTableItem* const item : items) {
        writer.WriteText(NameOf(*item, view).toUtf8());
        stream.WriteNumber(std::uint8_t(view.DataController().GetItemTextStored(item->Index())));
    }
    view.DataController().WriteRecordsToStream(stream);
}

QStringList ReadRecords(TStream& stream, TqvCustomGridTableView& view) {
    TqvGridDataController& data = view.DataController();
    if (data.IsProviderMode())
        throw EqvInvalidDataControllerOperation(DataString("qvSDataProviderModeError"));
    const std::vector<StoredColumn> columns = ReadColumns(stream, view);
    TqvDataStorage stored;
    stored.SetWithRecordIDs(data.UsesRecordIDs());
    ReadStoredTable(stream, stored, [&](int field) { return field < std::ssize(columns) && columns[field].HasTexts; });
    if (stored.DefCount() != std::ssize(columns))
        throw EReadError(DataString("qvSDataReadError"));

    for (int field = 0; field < stored.DefCount(); ++field)
        if (const auto& [name, item, has_texts, is_found_by_name] = columns[std::size_t(field)];
            !is_found_by_name && item && data.GetItemValueTypeClass(item->Index()) != &stored.Def(field).Type)
            throw EReadError(u"The records were stored without the names of their columns, and these have changed"_tr);

    QStringList left_out;
    const Updating update(data);
    data.SetRecordCount(0);
    data.SetRecordCount(stored.RecordCount());
    for (int record = 0; record < stored.RecordCount() && data.UsesRecordIDs(); ++record)
        if (const int id = stored.GetRecordID(record))
            data.Storage().AssignRecordID(record, id);
    for (int field = 0; field < stored.DefCount(); ++field) {
        const auto& [name, item, has_texts, is_found_by_name] = columns[std::size_t(field)];
        const TqvValueType* const type = item ? data.GetItemValueTypeClass(item->Index()) : nullptr;
        bool is_whole = true;
        for (int record = 0; record < stored.RecordCount(); ++record) {
            const Variant before = stored.GetValue(record, stored.Def(field));
            if (!before.HasValue())
                continue;
            Variant value = before;
            if (!type || !type->CoerceValue(value)) {
                is_whole = false;
                continue;
            }
            is_whole = is_whole && !IsRounded(before, value);
            data.SetValue(record, item->Index(), value);
            if (has_texts)
                data.SetDisplayText(record, item->Index(), stored.GetDisplayText(record, stored.Def(field)));
        }
        if (!is_whole)
            left_out += name;
    }
    return left_out;
}

}  // namespace kwv
