// A filter: conditions that a record must fit, what it says in words, and its stored form.
//
// What the conditions are linked to is up to the class that derives from this one: the fields of a data controller, the
// rows of a filter control.
#pragma once

#include "library/data/filter/filter_tree.h"
#include "platform/base/change_lock.h"
#include "platform/objects/persistent.h"

namespace kwv {

class TStream;

class TqvFilterCriteria : public TPersistent {
public:
    static constexpr int WithNames = 3;     // versions of the stored form: 3 has the names of
    static constexpr int WithoutNames = 2;  // the links, 2 only their numbers

    explicit TqvFilterCriteria(int version = WithoutNames) : Version(version) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    const int Version;  // that it is stored in
    TNotifyEvent OnChanged;

    // ---- the tree ----

    TqvFilterCriteriaItemList& Root() { return root_; }
    const TqvFilterCriteriaItemList& Root() const { return root_; }
    bool IsBlank() const { return root_.IsEmptyNode(); }
    TqvFilterCriteriaItem& AddCondition(TqvFilterCriteriaItemList* group, TPersistent* link, TqvFilterOperatorKind kind,
                                        const Variant& value, const QString& display_value);  // no group: the root
    void ClearConditions();
    virtual TqvFilterCriteriaItem* FindConditionByLink(const TPersistent* link);  // the first one; null
    void RemoveConditionsOfLink(const TPersistent* link);  // and groups that are left without a purpose

    void Assign(const TPersistent& source) override;
    virtual void AssignCriteria(const TqvFilterCriteria& source, bool ignore_names);
    void CopyItems(const TqvFilterCriteria& source, bool ignore_names);

    // ---- rules ----

    const FilterRules& Rules() const { return rules_; }
    bool IsNullValue(const Variant& value) const { return rules_.IsNullValue(value); }
    TqvFilterCriteriaOptions Options() const { return rules_.Options; }
    void SetOptions(TqvFilterCriteriaOptions value) { Change(rules_.Options, value); }
    QChar PercentWildcard() const { return rules_.Wildcards.Series; }
    void SetPercentWildcard(QChar value) { Change(rules_.Wildcards.Series, value); }
    QChar UnderscoreWildcard() const { return rules_.Wildcards.Single; }
    void SetUnderscoreWildcard(QChar value) { Change(rules_.Wildcards.Single, value); }
    const QString& DateTimeFormat() const { return date_time_format_; }  // of dates in GetFilterText
    void SetDateTimeFormat(const QString& value) { Change(date_time_format_, value); }
    bool LikeSupported = true;  // whether "like" is offered to the user
    int MaxValueListCount = 0;  // of a list of values to pick from; 0: no limit
    void RestoreDefaults();

    // ---- records ----

    // Begins a pass over all records: until the next one, "is today" means this day.
    void StartPass();
    bool MatchRecord(int record);  // EVariantError, unless the options say SoftCompare
    // The same for many records at a time: ask gives the answers to one condition. See JoinAnswers.
    template <class Answers, class Ask>
    Answers Match(const Answers& all, const Ask& ask) {
        if (!pass_day_)
            StartPass();
        return JoinAnswers(root_, all, ask);
    }

    // ---- texts ----

    QString GetFilterCaption() const;  // for people: Name begins with Li
    QString GetFilterText() const;     // as an expression: Name LIKE 'Li%'

    // ---- streams ----

    // A damaged stream ends with an EReadError and leaves the filter as it was. Conditions on links that aren't known
    // here are left out: the answer is how many.
    int ReadFromStream(TStream& stream);
    // In which version the last stream was stored. 1 is the oldest; 0: none was read.
    int LoadedVersion() const { return loaded_version_; }
    void WriteToStream(TStream& stream, int highest_version = WithNames) const;
    // The published properties as text.
    void LoadFromComponentStream(TStream& stream);
    void SaveToComponentStream(TStream& stream);
    bool IsFilterStored() const;  // with these properties

    // ---- changes ----

    // Changes in between are reported once.
    void BeginUpdate() { lock_.BeginUpdate(); }
    void EndUpdate() { lock_.EndUpdate(); }
    void MarkChanged();

    // ---- for the classes that derive from this one ----

    virtual std::unique_ptr<TqvFilterCriteriaItem> MakeItem() = 0;
    virtual int GetIDByLink(const TPersistent* link) const = 0;
    virtual QString GetNameByLink(const TPersistent* link) const = 0;
    virtual TPersistent* GetLinkByID(int id) const = 0;  // null when there is none
    virtual TPersistent* GetLinkByName(const QString& name) const = 0;

    // How GetFilterText writes values, for a database that wants them otherwise. Dates come between quotes. The last
    // one sees the text of any single value at the end, with its quotes.
    virtual QString FormatBooleanValue(const Variant& value) const;
    virtual QString FormatDateValue(const Variant& value) const;
    virtual void AdjustValueText(const TqvFilterCriteriaItem&, const Variant& /*value*/, QString& /*text*/) const {}

protected:
    virtual void FireChanged() { OnChanged(*this); }
    virtual void CopyEvents(const TqvFilterCriteria& source) { OnChanged = source.OnChanged; }

private:
    template <class T>
    void Change(T& setting, const T& value) {
        if (setting == value)
            return;
        setting = value;
        MarkChanged();
    }

    TqvFilterCriteriaItemList root_{*this};
    FilterRules rules_;
    QString date_time_format_;
    std::optional<TDateTime> pass_day_;  // none: the conditions aren't prepared
    int loaded_version_ = 0;
    bool is_saving_component_ = false;
    ChangeLock lock_{[this] { FireChanged(); }};
};

}  // namespace kwv
