#include "library/editors/description/published_settings.h"

namespace kwv {

namespace {

// Opens the rows of a table.
struct Table : ClassInfo {
    explicit Table(ClassInfo described) : ClassInfo(std::move(described)) {}
    std::vector<PropertyInfo>& Rows() { return properties_; }
};

// The rows of the nearest class that describes the setting. A value with fields has several: "Font.Height",
// "Font.Name".
std::vector<PropertyInfo> RowsOf(const QString& name, const ClassInfo* from) {
    std::vector<PropertyInfo> rows;
    for (; from && rows.empty(); from = from->Parent())
        for (const PropertyInfo& row : from->OwnProperties())
            if (row.Name.section(u'.', 0, 0) == name && (row.Get || row.SetHandler))
                rows.push_back(row);
    return rows;
}

}  // namespace

ClassInfo Unpublished(ClassInfo described) {
    Table table(std::move(described));
    for (PropertyInfo& row : table.Rows())
        row.IsPublished = false;
    return table;
}

ClassInfo Publishing(ClassInfo described, SettingNames names, const TPersistent& sample) {
    Table table(std::move(described));
    for (const char* const name : names) {
        std::vector<PropertyInfo> rows = RowsOf(QLatin1String(name), table.Parent());
        Q_ASSERT_X(!rows.empty(), name, "no ancestor describes this setting");
        for (PropertyInfo& row : rows) {
            row.IsPublished = true;
            if (!row.Default.IsEmpty())
                row.Default = row.Get(sample);
            table.Rows().push_back(std::move(row));
        }
    }
    return table;
}

}  // namespace kwv
