#include "library/data/controller/filtering/data_filter.h"

#include "library/data/controller/filtering/column_filter.h"
#include "library/data/controller/data_controller.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

class DataCondition : public TqvFilterCriteriaItem {
public:
    DataCondition(TqvDataFilterCriteria& criteria, const TqvCustomDataController& controller)
        : TqvFilterCriteriaItem(criteria), controller_(controller) {}

    Variant GetRecordValue(int record) const override {
        const TqvCustomDataField* const field = controller_.Fields().FindByItem(GetLink());
        return field ? controller_.GetFilterRecordValue(record, *field) : Variant::Null();
    }
    QString GetFieldCaption() const override { return GetLink() ? controller_.GetItemCaption(GetLink()) : QString(); }
    QString GetFieldName() const override { return GetLink() ? controller_.GetItemFieldName(GetLink()) : QString(); }

private:
    const TqvCustomDataController& controller_;
};

}  // namespace

TqvDataFilterCriteria::TqvDataFilterCriteria(TqvCustomDataController& controller, Use use)
    : TqvFilterCriteria(WithNames), controller_(controller), use_(use),
      removed_items_(controller.ItemRemovedListeners.Add([this](TPersistent* item) { RemoveConditionsOfLink(item); })) {
}

const ClassInfo& TqvDataFilterCriteria::Info() {
    using T = TqvDataFilterCriteria;
    static const ClassInfo info = Describe<T>("TqvDataFilterCriteria", TqvFilterCriteria::Info())
                                      .Property("Active", &T::Active, &T::SetActive, false);
    return info;
}

void TqvDataFilterCriteria::DefineProperties(ExtraEntries& entries) {
    TqvFilterCriteria::DefineProperties(entries);
    entries.Binary(
        u"Criteria"_qs, [this](TStream& stream) { ReadFromStream(stream); },
        [this](TStream& stream) { WriteToStream(stream); }, IsFilterStored());
}

void TqvDataFilterCriteria::SetActive(bool value) {
    if (is_active_ == value)
        return;
    is_active_ = value;
    MarkChanged();
}

void TqvDataFilterCriteria::FireChanged() {
    if (use_ == Use::Extra || controller_.IsOwnerDestroying() || controller_.IsOwnerLoading())
        return;
    const WeakLink<TqvDataFilterCriteria> alive(*this);
    controller_.PostIfEditing();
    if (alive)
        controller_.FilterChanged();
    if (alive)
        TqvFilterCriteria::FireChanged();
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
    const int count = controller_.RecordCount();
    Bits none;
    none.Resize(count);
    return Match(~none, [&](const TqvFilterCriteriaItem& condition) {
        const TqvCustomDataField* const field = controller_.Fields().FindByItem(condition.GetLink());
        if (field && field->ValueDef() && !controller_.HasFilterValue(*field))
            if (const auto answers = AskColumn(controller_.Storage(), *field->ValueDef(), condition.Prepared()))
                return *answers;
        Bits answers = none;
        for (int record = 0; record < count; ++record) {
            const Variant value = field ? controller_.GetFilterRecordValue(record, *field) : Variant::Null();
            answers.Set(record, condition.Prepared().Matches(value));
        }
        return answers;
    });
}

void TqvDataFilterCriteria::LoadValues(TqvFilterValueList& list, int item, bool use_item_text_sorting,
                                       bool only_filtered) {
    using Kind = FilterValueKind;
    const TqvCustomDataField& field = controller_.FieldOf(item);
    list.ClearEntries();
    list.SortByDisplayText = use_item_text_sorting && controller_.IsItemTextSorted(item);
    list.AddEntry(Kind::All, Variant::Null(), FilterString("qvSFilterBoxAllCaption"));
    list.AddEntry(Kind::Custom, Variant::Null(), FilterString("qvSFilterBoxCustomCaption"));

    only_filtered = only_filtered && !controller_.FilteredRecords().empty();
    bool has_blanks = false;
    std::vector<TqvFilterValueItem> values;
    const auto add = [&](int record) {
        const Variant value = controller_.GetFilterRecordValue(record, field);
        if (IsNullValue(value))
            has_blanks = true;
        else
            values.push_back({Kind::Value, value, controller_.GetFilterDisplayText(record, item)});
    };
    if (only_filtered)
        std::ranges::for_each(controller_.FilteredRecords(), add);
    else
        for (int record = 0; record < controller_.RecordCount(); ++record)
            add(record);
    list.AddValues(std::move(values));

    const TqvFilterCriteriaItem* const condition = only_filtered ? FindConditionByLink(field.Item()) : nullptr;
    const bool hides_blanks = condition && condition->GetOperator().Comparison == FilterComparison::Blank &&
                              !condition->GetOperator().Expected;
    if (has_blanks)
        list.AddEntry(Kind::Blanks, Variant::Null(), FilterString("qvSFilterBoxBlanksCaption"));
    if (has_blanks || hides_blanks)
        list.AddEntry(Kind::NonBlanks, Variant::Null(), FilterString("qvSFilterBoxNonBlanksCaption"));
    OnGetValueList(*this, item, list);
}

}  // namespace kwv
