#include "library/data/controller/filtering/data_filter.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/column_filter.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <set>

namespace kwv {

namespace {

class DataCondition : public TqvFilterCriteriaItem {
public:
    DataCondition(TqvDataFilterCriteria& criteria, const TqvCustomDataController& controller)
        : TqvFilterCriteriaItem(criteria), controller_(controller) {}

    // A handler may name an item that has just been removed, and whose memory goes soon.
    void SetLink(TPersistent* link) override {
        TqvFilterCriteriaItem::SetLink(controller_.Fields().FindByItem(link) ? link : nullptr);
    }
    Variant GetRecordValue(int record) const override {
        const TqvCustomDataField* const field = controller_.Fields().FindByItem(GetLink());
        return field ? controller_.GetFilterRecordValue(record, *field) : Variant::Null();
    }
    QString GetFieldCaption() const override { return GetLink() ? controller_.GetItemCaption(GetLink()) : QString(); }
    QString GetFieldName() const override { return GetLink() ? controller_.GetItemFieldName(GetLink()) : QString(); }

private:
    const TqvCustomDataController& controller_;
};

// Values that were ticked in a list are "a or b or c", and those left out "not a and not b". Both are one question to
// their column. Answers that, and adds the conditions that it stands for.
PreparedCondition WithItsKind(const TqvFilterCriteriaItem& condition, std::set<const TqvFilterCriteriaItem*>& covered) {
    using enum TqvFilterOperatorKind;
    PreparedCondition joined = condition.Prepared();
    const TqvFilterGroupOperator joins = condition.Parent()->GroupOperator();
    const bool is_any = joins == TqvFilterGroupOperator::Or || joins == TqvFilterGroupOperator::NotOr;
    const FilterOperator* const single = &OperatorOf(is_any ? Equal : NotEqual);
    if (joined.Operator != single)
        return joined;
    Variant::Array values;
    for (const auto& child : condition.Parent()->Children()) {
        const TqvFilterCriteriaItem* const other = child->AsCondition();
        if (other && other->GetLink() == condition.GetLink() && other->Prepared().Operator == single) {
            values.push_back(other->Prepared().Value);
            covered.insert(other);
        }
    }
    if (values.size() > 1) {
        joined.Operator = &OperatorOf(is_any ? InList : NotInList);
        joined.Value = std::move(values);
    }
    return joined;
}

QByteArray ConditionsOf(const TqvDataFilterCriteria& filter) {
    TMemoryStream stream;
    filter.WriteToStream(stream);
    return stream.Bytes();
}

}  // namespace

TqvDataFilterCriteria::TqvDataFilterCriteria(TqvCustomDataController& controller, FilterUse use)
    : TqvFilterCriteria(WithNames), controller_(controller), use_(use),
      removed_items_(controller.ItemRemovedListeners.Add([this](TPersistent* item) { RemoveConditionsOfLink(item); })) {
}

const ClassInfo& TqvDataFilterCriteria::Info() {
    using T = TqvDataFilterCriteria;
    static const ClassInfo info = Describe<T>("TqvDataFilterCriteria", TqvFilterCriteria::Info())
                                      .Property("Active", &T::Active, &T::SetActive, false)
                                      .Event("OnGetValueList", &T::OnGetValueList);
    return info;
}

void TqvDataFilterCriteria::DefineProperties(ExtraEntries& entries) {
    TqvFilterCriteria::DefineProperties(entries);
    const auto* const inherited = dynamic_cast<const TqvDataFilterCriteria*>(entries.Ancestor());
    const bool is_stored = inherited ? ConditionsOf(*this) != ConditionsOf(*inherited) : IsFilterStored();
    const auto read = [this](TStream& stream) {
        if (controller_.IsOwnerLoading())
            loaded_conditions_ = stream.ReadBytes(stream.Left());
        else
            ReadFromStream(stream);
    };
    entries.Binary(u"Criteria"_s, read, [this](TStream& stream) { WriteToStream(stream); }, is_stored);
}

void TqvDataFilterCriteria::OwnerLoaded() {
    if (loaded_conditions_.isEmpty())
        return;
    const AtScopeEnd read([this] { loaded_conditions_.clear(); });
    TMemoryStream stream(loaded_conditions_);
    ReadFromStream(stream);
}

void TqvDataFilterCriteria::SetActive(bool value) {
    if (is_active_ == value)
        return;
    is_active_ = value;
    MarkChanged();
}

bool TqvDataFilterCriteria::IsFiltering() const { return is_active_ && !IsBlank() && !controller_.IsGridMode(); }

void TqvDataFilterCriteria::FireChanged() {
    if (use_ == FilterUse::Extra || controller_.IsOwnerDestroying())
        return;
    if (controller_.IsOwnerLoading() || !loaded_conditions_.isEmpty())  // it takes effect when the owner is loaded
        return controller_.pending_.Add(ViewChange::Everything);
    controller_.is_overtaken_ = true;  // by conditions that nobody has prepared for the records
    // The conditions have changed already. A record that can't be posted stays in edit, and the others follow them.
    // All in one update, so that posting doesn't choose another row to focus before the filter does.
    bool is_posted = false;
    CallAll calls(*this), steps(*this);
    calls([&] {
        const Updating update(controller_);
        steps([&] {
            controller_.PostUnlessBlank(controller_.TypingNow());
            is_posted = true;
        });
        steps([&] { is_posted ? controller_.FilterChanged() : controller_.Refresh(); });
        steps.ThrowFirst();
    });
    calls([&] { TqvFilterCriteria::FireChanged(); });
    calls.ThrowFirst();
}

void TqvDataFilterCriteria::AssignCriteria(const TqvFilterCriteria& source, bool ignore_names) {
    const Updating updating(*this);
    if (const auto* const other = dynamic_cast<const TqvDataFilterCriteria*>(&source))
        SetActive(other->Active());
    TqvFilterCriteria::AssignCriteria(source, ignore_names);
}

void TqvDataFilterCriteria::CopyEvents(const TqvFilterCriteria& source) {
    TqvFilterCriteria::CopyEvents(source);
    if (const auto* const other = dynamic_cast<const TqvDataFilterCriteria*>(&source))
        OnGetValueList = other->OnGetValueList;
}

// ---- links ----

std::unique_ptr<TqvFilterCriteriaItem> TqvDataFilterCriteria::MakeItem() {
    return std::make_unique<DataCondition>(*this, controller_);
}

int TqvDataFilterCriteria::GetIDByLink(const TPersistent* link) const { return controller_.GetItemID(link); }
QString TqvDataFilterCriteria::GetNameByLink(const TPersistent* link) const { return controller_.GetItemName(link); }
TPersistent* TqvDataFilterCriteria::GetLinkByID(int id) const { return controller_.FindItemByID(id); }
TPersistent* TqvDataFilterCriteria::GetLinkByName(const QString& name) const {
    return controller_.FindItemByName(name);
}

// ---- records ----

Bits TqvDataFilterCriteria::MatchingRecords() {
    const Bits none(controller_.RecordCount()), all = ~none;
    std::set<const TqvFilterCriteriaItem*> covered;
    return Match(all, [&](const TqvFilterCriteriaItem& condition) {
        if (covered.contains(&condition))  // an answer that changes nothing in its group
            return condition.Prepared().Operator->Expected ? none : all;
        const PreparedCondition asked = WithItsKind(condition, covered);
        const TqvCustomDataField* const field = controller_.Fields().FindByItem(condition.GetLink());
        if (field && field->ValueDef() && !controller_.HasFilterValue(*field))
            if (auto answers = AskColumn(controller_.Storage(), *field->ValueDef(), asked))
                return std::move(*answers);
        Bits answers = none;
        for (int record = 0; record < answers.Count(); ++record)
            answers.Set(record,
                        asked.Matches(field ? controller_.GetFilterRecordValue(record, *field) : Variant::Null()));
        return answers;
    });
}

}  // namespace kwv
