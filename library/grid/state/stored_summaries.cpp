#include "library/grid/state/stored_summaries.h"

#include <QRegularExpression>
#include <map>
#include <set>

namespace kwv {

namespace {

bool IsInGroup(const QString& summary) {
    static const QRegularExpression group(u"^SummaryGroup\\d"_s);
    return summary.contains(group);
}
bool IsLink(const QString& summary) { return IsInGroup(summary) && summary.contains(u"_Link"); }
QString GroupOf(const QString& summary) { return summary.section(u'_', 0, 0); }

// "SummaryGroup0_Item" for "SummaryGroup0_Item1". A column has one link, whatever its group.
QString ListOf(const QString& summary) {
    static const QRegularExpression number(u"(?<=Item)\\d*$"_s, QRegularExpression::CaseInsensitiveOption);
    return IsLink(summary) ? u"Link"_s : QString(summary).remove(number).toCaseFolded();
}

QString KindOf(const ObjectState& summary) { return ValueOf(summary, u"Kind") + u' ' + ValueOf(summary, u"Position"); }

// The names that the stored groups of summaries have here. A group is the one that serves the same column; the others
// come behind the view's own.
std::map<QString, QString> GroupsHere(const std::vector<const ObjectState*>& stored,
                                      std::span<const ObjectState> present, const ColumnOfSummary& column_of) {
    std::map<const TPersistent*, QString> own_groups;  // by the columns that they serve
    int count = 0;
    for (const ObjectState& own : present) {
        count += IsInGroup(own.Name) && GroupOf(own.Name) == own.Name;
        if (const TPersistent* const column = IsLink(own.Name) ? column_of(own) : nullptr)
            own_groups[column] = GroupOf(own.Name);
    }
    std::map<QString, QString> groups;
    if (count == 0)
        return groups;  // they keep their names
    for (const ObjectState* const link : stored)
        if (const auto own = own_groups.find(column_of(*link)); IsLink(link->Name) && own != own_groups.end())
            groups.emplace(GroupOf(link->Name), own->second);
    for (const ObjectState* const summary : stored)
        if (IsInGroup(summary->Name))
            count += groups.emplace(GroupOf(summary->Name), u"SummaryGroup%1"_s.arg(count)).second;
    return groups;
}

}  // namespace

QString NameOfSummary(const ObjectState& summary) {
    if (IsInGroup(summary.Name) || !dynamic_cast<const TCollectionItem*>(summary.Object.Get()))
        return {};
    return u"%1 %2 %3"_s.arg(ListOf(summary.Name), ValueOf(summary, u"Column"), KindOf(summary));
}

std::vector<StoredSummary> WithTheirOwn(const std::vector<const ObjectState*>& stored,
                                        std::span<const ObjectState> present, const ColumnOfSummary& column_of) {
    const std::map<QString, QString> groups = GroupsHere(stored, present, column_of);
    std::vector<StoredSummary> summaries;
    for (const ObjectState* const state : stored) {
        const auto group = groups.find(GroupOf(state->Name));
        const bool is_renamed = group != groups.end();
        summaries.push_back({state, is_renamed ? group->second + state->Name.mid(group->first.size()) : state->Name});
    }
    std::set<const ObjectState*> taken;
    for (const bool is_kind_equal : {true, false})
        for (auto& [state, name, own] : summaries)
            for (const ObjectState& other : present)
                if (!own && !taken.contains(&other) && ListOf(other.Name) == ListOf(name) &&
                    column_of(other) == column_of(*state) && (!is_kind_equal || KindOf(other) == KindOf(*state)))
                    taken.insert(own = &other);
    return summaries;
}

}  // namespace kwv
