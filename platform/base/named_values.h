// Tables of values that stand in texts by their names, looked up in both directions.
#pragma once

#include <QString>
#include <optional>

namespace kwv {

template <class Value>
struct NamedValue {
    const char* Name;
    Value Is;
};

template <class Value, std::size_t Count>
QString NameIn(const NamedValue<Value> (&table)[Count], const Value& value) {  // "" for one without a name
    for (const NamedValue<Value>& row : table)
        if (row.Is == value)
            return QString::fromLatin1(row.Name);
    return {};
}

template <class Value, std::size_t Count>
std::optional<Value> ValueIn(const NamedValue<Value> (&table)[Count], const QString& name) {  // ignoring case
    for (const NamedValue<Value>& row : table)
        if (name.compare(QLatin1String(row.Name), Qt::CaseInsensitive) == 0)
            return row.Is;
    return {};
}

}  // namespace kwv
