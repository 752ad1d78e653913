// A text editor and its inner edit: how that is made, set and placed.
#include "library/editors/text/text_edit.h"

#include "library/base/geometry.h"
#include "library/data/dates/format_controller.h"
#include "library/editors/control/edit_observer.h"
#include "library/editors/text/inner_text_edit.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_view.h"
#include "library/editors/text/thousand_separators.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

const ClassInfo& TqvCustomTextEdit::Info() {
    static const ClassInfo info = Describe<TqvCustomTextEdit>("TqvCustomTextEdit", TqvCustomEdit::Info());
    return info;
}

const ClassInfo& TqvTextEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvTextEdit>("TqvTextEdit", TqvCustomTextEdit::Info())
                                      .Field("BeepOnEnter", &TqvTextEdit::BeepOnEnter, true)
                                      .Property("Text", &TqvTextEdit::Text, &TqvTextEdit::SetText)
                                      .Hide("EditValue");
    return info;
}

// --- life

TqvCustomTextEdit::TqvCustomTextEdit(TComponent* owner, EditPlacement placement) : EditorWith(owner, placement) {}
TqvCustomTextEdit::~TqvCustomTextEdit() = default;

void TqvCustomTextEdit::Initialize() {
    TqvCustomEdit::Initialize();
    SetBounds(Left(), Top(), 121, 21);
    if (const TqvTextEditLookupDataClass create = Properties().GetLookupDataClass()) {
        lookup_data_ = create(*this);
        lookup_data_->OnItemChosen = [this](TPersistent&) { LookupItemSelected(); };
    }
    formats_ = GetFormatController().FormatChanged.Add([this] { FormatSettingsChanged(); });
    former_formats_ = GetFormatController().FormatChanging.Add([this](const TFormatSettings& former) {
        if (EditModified() && !IsValidated())
            RewriteTypedText(former);
    });
}

void TqvCustomTextEdit::BeforeDestruction() {
    formats_.Stop();
    former_formats_.Stop();
    TqvCustomEdit::BeforeDestruction();
}

TCustomEdit* TqvCustomTextEdit::CreateInnerEdit() { return &CreateInnerControl<TqvCustomInnerTextEdit>(); }

void TqvCustomTextEdit::InitializeInnerEdit() {
    TqvCustomEdit::InitializeInnerEdit();
    InnerEdit()->OnSelectionSet = [this](TPersistent&) { InnerEditSelectionSet(); };
}

// A cell may have the very text that the last one was given. Undo must not bring that one's old text here.
void TqvCustomTextEdit::Activate(TqvEditDataSlot& edit_data) {
    InnerEdit()->ForgetUndo();
    TqvCustomEdit::Activate(edit_data);
    if (!HandleAllocated())
        return;
    SetSelStart(0);
    if (ActiveProperties().AutoSelect())
        SelectAll();
}

bool TqvCustomTextEdit::OwnsWindow(const TWinControl* window) const {
    TqvEditObserver* const observer = GetEditObserver();
    return TqvCustomEdit::OwnsWindow(window) || (window && observer && observer->OwnsWindow(*window));
}

// --- settings

bool TqvCustomTextEdit::IsFreeTextInput() const {
    return ActiveProperties().EchoMode() == TqvEditEchoMode::Normal && ActiveProperties().CanModify();
}

void TqvCustomTextEdit::ApplyPropertiesChange() {
    if (lookup_data_) {
        if (!is_lookup_changing_text_)
            lookup_data_->TextChanged();
        lookup_data_->ApplyPropertiesChange();
    }
    ApplyInnerEditSettings();
    ApplyValueBoundsIfNeeded();
    if (!IsPosting())
        ValidateLookupText();
    RefreshDisplayText();
    TqvCustomEdit::ApplyPropertiesChange();
}

void TqvCustomTextEdit::ApplyInnerEditSettings() {
    TCustomEdit& inner = *InnerEdit();
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    const bool is_single_line = !properties.IsMultiLine();
    inner.SetAlignment(properties.Alignment().Horz());
    inner.SetLeftAlignedEditing(is_single_line && properties.UseLeftAlignmentOnEditing());
    inner.AutoSelect = properties.AutoSelect() && !IsInplace();
    inner.SetHideSelection(properties.HideSelection());
    inner.SetMaxLength(properties.MaxLength());
    inner.ImeMode = properties.ImeMode();
    inner.ImeName = properties.ImeName();
    inner.OEMConvert = properties.OEMConvert();
    inner.SetPasswordChar(InnerPasswordChar());
    inner.SetCharCase(properties.CharCase());  // last: it may change the text, and a handler the properties
}

// The native look has a sign of its own, except for an editor that moves its text when it gets the focus.
QChar TqvCustomTextEdit::InnerPasswordChar() const {
    constexpr QChar Bullet(0x25CF);
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    if (properties.EchoMode() != TqvEditEchoMode::Password || properties.IsMultiLine())
        return {};
    if (!properties.PasswordChar().isNull())
        return properties.PasswordChar();
    const bool stays_in_place =
        properties.Alignment().Horz() == Alignment::Left || !properties.UseLeftAlignmentOnEditing();
    return IsNativeStyle() && stays_in_place ? Bullet : u'*';
}

void TqvCustomTextEdit::StyleChanged(TqvContainerStyle& style) {
    if (HasInnerEdit() && ActiveProperties().EchoMode() == TqvEditEchoMode::Password)
        InnerEdit()->SetPasswordChar(InnerPasswordChar());
    TqvCustomEdit::StyleChanged(style);
}

// An inner edit that is hidden still has the focus and gets the keys.
void TqvCustomTextEdit::ApplyReadOnly() {
    if (HasInnerEdit())
        InnerEdit()->SetReadOnly(IsValueReadOnly() || !IsEditingAllowed());
}

void TqvCustomTextEdit::RewriteTypedText(const TFormatSettings& former) {
    if (!ActiveProperties().IsOrderedValue())
        return;
    const int start = SelStart(), length = SelLength();
    SetInnerEditDisplayValue(InPresentSigns(ComposeDisplayText(), former.Signs()));
    SetSelection(start, length);
}

// What has been typed stays.
void TqvCustomTextEdit::FormatSettingsChanged() {
    ActiveProperties().Changed();
    if (!EditModified() || IsValidated())
        SynchronizeDisplayValue();
}

// --- the place of the inner edit

TqvCustomTextEditViewInfo& TqvCustomTextEdit::ViewInfo() const {
    return static_cast<TqvCustomTextEditViewInfo&>(TqvCustomEdit::ViewInfo());
}

bool TqvCustomTextEdit::InnerEditDisplaysValue() const { return HasInnerEdit() && HasCaret(EditingStyle()); }

int TqvCustomTextEdit::GetInnerEditHeight() const { return FontHeight(ViewInfo().Font); }

// The letters stand where a cell paints them. The pixel beyond the margin at the right is for the caret.
void TqvCustomTextEdit::AdjustInnerEditPosition() {
    if (!HasInnerEdit() || is_adjusting_inner_edit_)
        return;
    const InScope adjusting(is_adjusting_inner_edit_, true);
    const TRect room = RectInsideMargins(ViewInfo().ClientRect, ContentParams.ContentOffsets);
    const int height = GetInnerEditHeight(), spare = std::max(0, room.Height() - height);
    const TqvEditVertAlignment alignment = ActiveProperties().Alignment().Vert();
    const int above = alignment == TqvEditVertAlignment::Top      ? 0
                      : alignment == TqvEditVertAlignment::Bottom ? spare
                                                                  : spare / 2;
    InnerEdit()->SetBounds(room.Left, room.Top + above, std::max(0, room.Width() + 1), height);
    UpdateInnerEditRegion();
}

void TqvCustomTextEdit::UpdateInnerEditRegion() {
    TRect shown = ViewInfo().ClientRect;
    if (IsInplace())
        shown = shown.Inflated(0, -1);
    else if (ViewInfo().IsNative() && ViewInfo().ComboBoxLook)
        shown = InflateRectEdges(shown, 0, 0, -1, -1);
    ClipInnerControl(shown);
}

std::optional<TRect> TqvCustomTextEdit::CalculateInnerControlRegion(const TRect& client,
                                                                    const TControl& control) const {
    return InnerEditDisplaysValue() ? TqvCustomEdit::CalculateInnerControlRegion(client, control) : TRect();
}

}  // namespace kwv
