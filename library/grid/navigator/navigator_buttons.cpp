#include "library/grid/navigator/navigator_buttons.h"

#include "library/editors/description/edit_strings.h"
#include "library/grid/navigator/navigator_glyphs.h"
#include "platform/objects/class_info.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/win_control.h"

namespace kwv {

namespace {

using Kind = TqvNavigatorChangeKind;
using Data = const IqvNavigatorDataSource&;

bool Always(Data) { return true; }
bool IsActive(Data data) { return data.IsDataActive(); }
bool HasPrior(Data data) { return IsActive(data) && !data.IsAtFirstRecord(); }
bool HasNext(Data data) { return IsActive(data) && !data.IsAtLastRecord(); }
bool CanInsert(Data data) { return IsActive(data) && data.CanInsertRecord(); }
bool CanAppend(Data data) { return IsActive(data) && data.CanAppendRecord(); }
bool CanDelete(Data data) { return IsActive(data) && data.CanDeleteRecord(); }
bool CanEdit(Data data) { return IsActive(data) && data.CanEditRecord() && !data.IsEditingRecord(); }
bool IsEditing(Data data) { return IsActive(data) && data.IsEditingRecord(); }
bool HasBookmark(Data data) { return IsActive(data) && data.HasBookmark(); }

struct ButtonRow {
    const char* Property;
    StringOf<EditStrings> Hint;
    bool (*IsEnabled)(Data);
    bool Repeats;
};

// In the order of the actions.
// clang-format off
constexpr ButtonRow Rows[NavigatorButtonCount] = {
    {"First",        "qvNavigatorHint_First",        HasPrior,    false},
    {"PriorPage",    "qvNavigatorHint_PriorPage",    HasPrior,    false},
    {"Prior",        "qvNavigatorHint_Prior",        HasPrior,    true},
    {"Next",         "qvNavigatorHint_Next",         HasNext,     true},
    {"NextPage",     "qvNavigatorHint_NextPage",     HasNext,     false},
    {"Last",         "qvNavigatorHint_Last",         HasNext,     false},
    {"Insert",       "qvNavigatorHint_Insert",       CanInsert,   false},
    {"Append",       "qvNavigatorHint_Append",       CanAppend,   false},
    {"Delete",       "qvNavigatorHint_Delete",       CanDelete,   false},
    {"Edit",         "qvNavigatorHint_Edit",         CanEdit,     false},
    {"Post",         "qvNavigatorHint_Post",         IsEditing,   false},
    {"Cancel",       "qvNavigatorHint_Cancel",       IsEditing,   false},
    {"Refresh",      "qvNavigatorHint_Refresh",      IsActive,    false},
    {"SaveBookmark", "qvNavigatorHint_SaveBookmark", IsActive,    false},
    {"GotoBookmark", "qvNavigatorHint_GotoBookmark", HasBookmark, false},
    {"Filter",       "qvNavigatorHint_Filter",       Always,      false},
};
// clang-format on

const ButtonRow& RowOf(TqvNavigatorAction action) { return Rows[int(action)]; }

bool IsDeletingConfirmed() {
    const MessageDialog question{.Text = EditString("qvNavigator_DeleteRecordQuestion"),
                                 .Caption = {},
                                 .Kind = DialogKind::Confirmation,
                                 .Buttons = {DialogButton::Ok, DialogButton::Cancel}};
    return SystemDialogs().ShowMessage(question) == DialogButton::Ok;
}

}  // namespace

// --- one button

TqvNavigatorButton::TqvNavigatorButton(TqvCustomNavigatorButtons& buttons, TqvNavigatorAction action)
    : buttons_(buttons), action_(action), is_visible_(action != TqvNavigatorAction::Append) {}

const ClassInfo& TqvNavigatorButton::Info() {
    using T = TqvNavigatorButton;
    static const ClassInfo info = Describe<T>("TqvNavigatorButton", TPersistent::Info())
                                      .Property("Enabled", &T::Enabled, &T::SetEnabled, true)
                                      .Property("Hint", &T::Hint, &T::SetHint, QString())
                                      .Property("ImageIndex", &T::ImageIndex, &T::SetImageIndex, -1)
                                      .Property("Visible", &T::Visible, &T::SetVisible)
                                      .Stored(&T::IsVisibleStored)
                                      .Event("OnClick", &T::OnClick)
                                      .Unpublished();
    return info;
}

TPersistent* TqvNavigatorButton::GetOwner() const { return &buttons_; }

void TqvNavigatorButton::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvNavigatorButton*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    SetEnabled(other->is_enabled_);
    SetHint(other->hint_);
    SetImageIndex(other->image_index_);
    ChangeVisible(other->is_visible_);
    is_visible_assigned_ = other->is_visible_assigned_;
    OnClick = other->OnClick;
}

bool TqvNavigatorButton::Repeats() const { return RowOf(action_).Repeats; }

void TqvNavigatorButton::SetEnabled(bool value) {
    if (std::exchange(is_enabled_, value) != value)
        LookChanged();
}

bool TqvNavigatorButton::IsEnabled() const { return is_enabled_ && buttons_.IsButtonEnabled(action_); }

void TqvNavigatorButton::SetVisible(bool value) {
    is_visible_assigned_ = true;
    ChangeVisible(value);
}

void TqvNavigatorButton::SetDefaultVisible(bool value) {
    if (!is_visible_assigned_)
        ChangeVisible(value);
}

void TqvNavigatorButton::ChangeVisible(bool value) {
    if (std::exchange(is_visible_, value) != value)
        buttons_.NotifyChanged(Kind::Size, TqvCustomNavigatorButtons::Refreshing::Yes);
}

void TqvNavigatorButton::SetHint(const QString& value) {
    if (std::exchange(hint_, value) != value)
        buttons_.NotifyChanged(Kind::Properties, TqvCustomNavigatorButtons::Refreshing::No);
}

QString TqvNavigatorButton::GetHint() const { return hint_.isEmpty() ? buttons_.GetButtonHint(action_) : hint_; }

void TqvNavigatorButton::SetImageIndex(int value) {
    if (std::exchange(image_index_, value) != value)
        LookChanged();
}

void TqvNavigatorButton::LookChanged() {
    using enum TqvCustomNavigatorButtons::Refreshing;
    buttons_.NotifyChanged(Kind::Layout, is_visible_ ? Yes : No);
}

bool TqvNavigatorButton::UsesCustomImages() const { return buttons_.Images() && image_index_ >= 0; }

const TCustomImageList& TqvNavigatorButton::GetImages() const {
    return UsesCustomImages() ? *buttons_.Images() : NavigatorImages();
}

void TqvNavigatorButton::Click() {
    if (OnClick)
        return OnClick(*this);
    const LifeWatch life(*this);
    bool done = false;
    buttons_.OnButtonClick(buttons_, action_, done);
    if (!done && !life.HasEnded())
        buttons_.DoButtonClick(action_);
}

// --- what tells the host

TPersistent* TqvNavigatorChildComponent::GetOwner() const { return &host_.GetNavigatorOwner(); }

bool TqvNavigatorChildComponent::IsHostEnabled() const { return host_.GetNavigatorControl().Enabled(); }

void TqvNavigatorChildComponent::NotifyChanged(Kind kind, Refreshing refreshing) {
    if (refreshing == Refreshing::Yes)
        host_.RefreshNavigator();
    host_.NavigatorChanged(kind);
}

// --- all sixteen

TqvCustomNavigatorButtons::TqvCustomNavigatorButtons(IqvNavigatorOwner& host) : TqvNavigatorChildComponent(host) {
    for (int index = 0; auto& button : buttons_)
        button = std::make_unique<TqvNavigatorButton>(*this, TqvNavigatorAction(index++));
}

const ClassInfo& TqvCustomNavigatorButtons::Info() {
    static const ClassInfo info("TqvCustomNavigatorButtons", &TPersistent::Info());
    return info;
}

void TqvCustomNavigatorButtons::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvCustomNavigatorButtons*>(&source);
    if (!other)
        return TqvNavigatorChildComponent::Assign(source);
    for (const auto& button : buttons_)
        button->Assign(other->Button(button->Action()));
    SetConfirmDelete(other->confirms_delete_);
    SetImages(other->Images());
    OnButtonClick = other->OnButtonClick;
}

void TqvCustomNavigatorButtons::SetConfirmDelete(bool value) {
    if (std::exchange(confirms_delete_, value) != value)
        NotifyChanged(Kind::Properties, Refreshing::No);
}

QString TqvCustomNavigatorButtons::GetButtonHint(TqvNavigatorAction action) const {
    return EditString(RowOf(action).Hint);
}

// --- on a data source

const ClassInfo& TqvNavigatorControlButtons::Info() {
    using T = TqvNavigatorControlButtons;
    static const ClassInfo info = [] {
        Describe<T> table("TqvNavigatorControlButtons", TqvCustomNavigatorButtons::Info());
        // ConfirmDelete is always stored: a view begins without it, and a navigator of one's own with it.
        table.Property("ConfirmDelete", &T::ConfirmDelete, &T::SetConfirmDelete)
            .Reference("Images", &T::Images, &T::SetImages);
        for (int index = 0; index < NavigatorButtonCount; ++index)
            table.Object(Rows[index].Property, [index](T& all) { return &all.Button(TqvNavigatorAction(index)); });
        table.Event("OnButtonClick", &T::OnButtonClick);
        return table;
    }();
    return info;
}

bool TqvNavigatorControlButtons::IsButtonEnabled(TqvNavigatorAction action) const {
    const IqvNavigatorDataSource* const source = Source();
    return source && IsHostEnabled() && source->SupportsAction(action) && RowOf(action).IsEnabled(*source);
}

// The question is about a record of this source, which may have gone, or given way to another one, meanwhile.
void TqvNavigatorControlButtons::DoButtonClick(TqvNavigatorAction action) {
    const LifeWatch life(*this);
    IqvNavigatorDataSource* const source = Source();
    if (source && action == TqvNavigatorAction::Delete && ConfirmDelete())
        source->DeleteIf([&] { return IsDeletingConfirmed() && !life.HasEnded() && Source() == source; });
    else if (source)
        source->PerformAction(action);
    if (!life.HasEnded())
        Host().NavigatorStateChanged();
}

void TqvNavigatorControlButtons::ClearBookmark() {
    if (IqvNavigatorDataSource* const source = Source(); source && source->HasBookmark())
        source->DropBookmark();
}

}  // namespace kwv
