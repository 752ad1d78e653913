// The filter builder between its rows, its own filter, the link's filter and files.
#include "library/filtercontrol/control_criteria.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/row_criteria.h"
#include "library/filtercontrol/value_entry.h"
#include "platform/base/finally.h"
#include "platform/base/replace_file.h"
#include "platform/base/stream.h"

#include <map>

namespace kwv {

// --- From a filter to the rows

TqvFilterCriteria* TqvCustomFilterControl::LinkedCriteria() const {
    const IqvFilterControl* const link = GetFilterControlIntf();
    return link ? link->FilterCriteria() : nullptr;
}

// The old rows go in any case: they may belong to the items of another link.
void TqvCustomFilterControl::LinkChanged() {
    if (Is(ComponentState::Destroying))
        return;
    const Updating update(*this);
    SetRoot(std::make_unique<TqvGroupViewInfo>());
    const TqvFilterCriteria* const linked = LinkedCriteria();
    if (!linked)
        return ClearAll();
    if (linked != criteria_.get())
        criteria_->AssignCriteria(*linked, false);
    BuildFromCriteria();
}

void TqvCustomFilterControl::BuildFromCriteria() { SetRoot(BuildRows(*criteria_)); }

void TqvCustomFilterControl::ClearAll() {
    SetRoot(std::make_unique<TqvGroupViewInfo>());
    criteria_->ClearConditions();
}

std::unique_ptr<TqvGroupViewInfo> TqvCustomFilterControl::BuildRows(const TqvFilterCriteria& criteria) const {
    std::map<const TPersistent*, std::shared_ptr<FilterItem>> items;
    auto root = std::make_unique<TqvGroupViewInfo>();
    BuildRowsFromCriteria(criteria.Root(), *root, [&](const TPersistent* link) {
        std::shared_ptr<FilterItem>& item = items[link];
        if (!item)
            item = DescribeItem(IndexOfItem(link));
        return item;
    });
    return root;
}

// Null when the link has no such item.
std::shared_ptr<FilterItem> TqvCustomFilterControl::DescribeItem(int index) const {
    const IqvFilterControl* const link = GetFilterControlIntf();
    if (!link || index < 0 || index >= link->FilterItemCount())
        return nullptr;
    auto item = std::make_shared<FilterItem>(*link, index, GetNullValueProperties());
    AdjustAllowedOperators(item->AllowedOperators);
    return item;
}

void TqvCustomFilterControl::AdjustAllowedOperators(TqvFilterControlOperators& operators) const {
    if (!criteria_->LikeSupported)
        operators = operators - LikeOperators;
}

// --- From the rows to a filter

// A condition on an item that the link has lost meanwhile counts too: the filter would go without it.
TqvCustomRowViewInfo* TqvCustomFilterControl::FirstIncompleteRow() const {
    const auto found = std::ranges::find_if(rows_, [this](TqvCustomRowViewInfo* row) {
        return !row->Ready() || (row->AsCondition() && IndexOfItem(row->AsCondition()->Item().Link) < 0);
    });
    return found == rows_.end() ? nullptr : *found;
}

bool TqvCustomFilterControl::UpdateCriteriaFromRows() {
    CloseEditors(Post::Yes);
    if (!IsValid())
        return false;
    const Updating update(*criteria_);
    criteria_->ClearConditions();
    BuildCriteriaFromRows(criteria_->Root(), *root_);
    return true;
}

void TqvCustomFilterControl::RequireCriteriaFromRows() {
    if (UpdateCriteriaFromRows())
        return;
    if (TqvCustomRowViewInfo* const row = FirstIncompleteRow())
        FocusRow(*row);
    FailToBuildFilter();
}

QString TqvCustomFilterControl::GetFilterCaption() {
    UpdateCriteriaFromRows();
    return criteria_->GetFilterCaption();
}

QString TqvCustomFilterControl::GetFilterText() {
    UpdateCriteriaFromRows();
    return criteria_->GetFilterText();
}

// Closing the value editor moves the focus, and a handler of that may have ended the link.
void TqvCustomFilterControl::ApplyFilter() {
    if (LinkedCriteria())
        RequireCriteriaFromRows();
    TqvFilterCriteria* const target = LinkedCriteria();
    if (!target || IsReleased())
        return;
    const auto write = [&] {
        const Updating change(*target);
        if (target != criteria_.get())
            target->CopyItems(*criteria_, false);
        if (target->IsBlank())
            target->ClearConditions();  // with an "or" that joins nothing, but would join what is asked next
        OnApplyFilter(*this);
    };
    TryFinally(write, [this] { LinkChanged(); });
}

// --- Files

// A stream may go on behind its filter, but a file doesn't. Since the oldest form has no signature, any file that
// begins with four zeros would otherwise pass as an empty filter, and one with a damaged count as a shorter filter.
void TqvCustomFilterControl::LoadFromFile(const QString& file_name) {
    TFileStream file(file_name, TFileStream::Mode::Read);
    CreateCriteria()->ReadFromStream(file);
    if (file.Left() > 0)
        throw EReadError(u"%1 is damaged, or holds no filter"_tr.arg(file_name));
    file.SetPosition(0);
    LoadFromStream(file);
}

// Filter and rows are made aside, and exchanged when both are whole.
void TqvCustomFilterControl::LoadFromStream(TStream& stream) {
    if (!HasItems())
        FailToBuildFilter();
    const std::unique_ptr<TqvFilterControlCriteria> loaded = CreateCriteria();
    loaded->SetOptions(criteria_->Options());
    const int unknown_items = loaded->ReadFromStream(stream);
    if (unknown_items > 0)
        FailToBuildFilter();
    WriteValuesAsHere(*loaded, *GetFilterControlIntf());
    std::unique_ptr<TqvGroupViewInfo> root = BuildRows(*loaded);
    RequireFittingValues(*loaded, *GetFilterControlIntf());
    criteria_->CopyItems(*loaded, false);
    SetRoot(std::move(root));
}

void TqvCustomFilterControl::SaveToFile(const QString& file_name) {
    TMemoryStream stream;
    SaveToStream(stream);
    if (const auto failure = ReplaceFile(file_name, stream.Bytes()))
        throw EWriteError(u"The filter can't be saved in %1: %2"_tr.arg(file_name, *failure));
}

void TqvCustomFilterControl::SaveToStream(TStream& stream) {
    RequireCriteriaFromRows();
    criteria_->WriteToStream(stream);
}

}  // namespace kwv
