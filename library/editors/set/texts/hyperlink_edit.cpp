#include "library/editors/set/texts/hyperlink_edit.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/cursors.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"
#include "platform/windows/dialogs.h"

namespace kwv {

namespace {

using LinkProperties = TqvCustomHyperLinkEditProperties;

QString DefaultPrefix() { return EditString("sqvSHyperLinkPrefix"); }

// While a filter's pattern is entered, its wildcards are the editor's extra characters. A pattern such as "%shop%" or
// "http%" says itself how a link begins, and with the prefix before it would miss links that it asks for.
bool IsPatternForPrefix(const QString& text, const LinkProperties& settings) {
    const auto wildcard = std::ranges::find_if(text, [&](QChar one) { return settings.ExtraValidChars.contains(one); });
    const QStringView before = QStringView(text.begin(), wildcard).trimmed();
    const auto begins = [before](QStringView prefix) { return prefix.startsWith(before, Qt::CaseInsensitive); };
    return wildcard != text.end() && (begins(settings.Prefix) || begins(u"https://"));
}

}  // namespace

// --- the settings

const ClassInfo& TqvCustomHyperLinkEditProperties::Info() {
    static const ClassInfo info =
        Unpublished(Describe<LinkProperties>("TqvCustomHyperLinkEditProperties", TqvCustomTextEditProperties::Info())
                        .Property("AutoComplete", &LinkProperties::AutoComplete, &LinkProperties::SetAutoComplete)
                        .Stored(&LinkProperties::IsNeverStored)
                        .Property("LinkColor", &LinkProperties::LinkColor, &LinkProperties::SetLinkColor, clBlue)
                        .Field("Prefix", &LinkProperties::Prefix)
                        .Stored(&LinkProperties::IsNeverStored)
                        .Property("SingleClick", &LinkProperties::SingleClick, &LinkProperties::SetSingleClick, false)
                        .Field("StartKey", &LinkProperties::StartKey, DefaultClickKey)
                        .Field("UsePrefix", &LinkProperties::UsePrefix, TqvHyperLinkEditUsePrefix::Always)
                        .Event("OnStartClick", &LinkProperties::OnStartClick));
    return info;
}

const ClassInfo& TqvHyperLinkEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvHyperLinkEditProperties>(
        "TqvHyperLinkEditProperties", LinkProperties::Info(), {
        "Alignment", "AssignedValues", "AutoComplete", "AutoSelect", "ClearKey", "ImeMode", "ImeName",
        "IncrementalSearch", "LinkColor", "LookupItems", "LookupItemsSorted", "Prefix", "ReadOnly", "StartKey",
        "SingleClick", "UseLeftAlignmentOnEditing", "UsePrefix", "ValidateOnEnter",
        "OnChange", "OnEditValueChanged", "OnStartClick", "OnValidate"});
    // clang-format on
    return info;
}

// As an entry of its own the prefix is stored even when it is empty.
void TqvCustomHyperLinkEditProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomTextEditProperties::DefineProperties(entries);
    const auto read = [this](const Variant& value) { Prefix = value.ToString(); };
    const auto write = [this] { return Variant(Prefix); };
    entries.Value(u"Prefix"_s, read, write, Prefix != DefaultPrefix());
}

TqvCustomHyperLinkEditProperties::TqvCustomHyperLinkEditProperties(TPersistent* owner)
    : TqvCustomTextEditProperties(owner), Prefix(DefaultPrefix()) {
    const auto silence = Silently();
    SetAutoSelect(false);
}

void TqvCustomHyperLinkEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomTextEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const LinkProperties*>(&source);
    if (!other)
        return;
    link_color_ = other->link_color_;
    single_click_ = other->single_click_;
    Prefix = other->Prefix;
    StartKey = other->StartKey;
    UsePrefix = other->UsePrefix;
}

void TqvCustomHyperLinkEditProperties::SetAutoComplete(bool value) {
    UsePrefix = value ? TqvHyperLinkEditUsePrefix::Always : TqvHyperLinkEditUsePrefix::Never;
}

// An encrypted web address is as complete as a plain one.
QString TqvCustomHyperLinkEditProperties::AddPrefix(const QString& text) const {
    const QString link = text.trimmed();
    const bool is_secure =
        Prefix.compare(u"http://", Qt::CaseInsensitive) == 0 && link.startsWith(u"https://", Qt::CaseInsensitive);
    if (link.isEmpty() || is_secure || link.startsWith(Prefix, Qt::CaseInsensitive))
        return link;
    return QString(Prefix + link).trimmed();
}

void TqvCustomHyperLinkEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    const QString text = PlainText(validation.DisplayValue);
    if (UsePrefix == TqvHyperLinkEditUsePrefix::Always && !IsPatternForPrefix(text, *this))
        validation.DisplayValue = AddPrefix(text);
    TqvCustomTextEditProperties::ValidateDisplayValue(validation, edit);
}

TqvEditSupportedOperations TqvCustomHyperLinkEditProperties::GetSupportedOperations() const {
    return TqvCustomTextEditProperties::GetSupportedOperations().setFlag(TqvEditSupportedOperation::MouseTracking,
                                                                         single_click_);
}

TqvCustomEditClass TqvCustomHyperLinkEditProperties::GetEditorClass() const { return EditOf<TqvHyperLinkEdit>::Create; }
TqvContainerStyleClass TqvCustomHyperLinkEditProperties::GetStyleClass() const {
    return StyleOf<TqvHyperLinkStyle>::Create;
}
TqvCustomEditViewInfoClass TqvCustomHyperLinkEditProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvHyperLinkEditViewInfo>;
}

// --- how a link looks

const ClassInfo& TqvHyperLinkStyle::Info() {
    static const ClassInfo info("TqvHyperLinkStyle", &TqvEditStyle::Info());
    return info;
}

TColor TqvHyperLinkStyle::TextColor() const {
    if (IsDirectAccess())
        return TqvEditStyle::TextColor();
    const auto* const edit = dynamic_cast<const TqvCustomHyperLinkEdit*>(GetOwner());
    return edit ? edit->ActiveProperties().LinkColor() : clBlue;
}

TFontStyle TqvHyperLinkStyle::TextStyle() const {
    TFontStyle style = TqvEditStyle::TextStyle();
    style.Underline = true;
    return style;
}

TColor TqvHyperLinkEditViewInfo::GetLinkColor() const {
    return LinkProperties() ? LinkProperties()->LinkColor() : clBlue;
}

ContainerColors TqvHyperLinkEditViewInfo::GetEditColors() const {
    ContainerColors colors = TqvCustomTextEditViewInfo::GetEditColors();
    colors.Text = IsSelected && !Edit ? clDefault : GetLinkColor();
    return colors;
}

void TqvHyperLinkEditViewInfo::PrepareCanvasFont(TFont& font) const { font.Style.Underline = true; }

bool TqvHyperLinkEditViewInfo::HasHotPart() const {
    return TqvCustomTextEditViewInfo::HasHotPart() || (LinkProperties() && LinkProperties()->SingleClick());
}

// --- the editor

const ClassInfo& TqvCustomHyperLinkEdit::Info() {
    static const ClassInfo info("TqvCustomHyperLinkEdit", &TqvCustomTextEdit::Info());
    return info;
}

const ClassInfo& TqvHyperLinkEdit::Info() {
    static const ClassInfo info =
        DescribeContainer<TqvHyperLinkEdit>("TqvHyperLinkEdit", TqvCustomHyperLinkEdit::Info())
            .Field("BeepOnEnter", &TqvHyperLinkEdit::BeepOnEnter, true)
            .Property("Text", &TqvHyperLinkEdit::Text, &TqvHyperLinkEdit::SetText)
            .Hide("EditValue");
    return info;
}

void TqvCustomHyperLinkEdit::ApplyPropertiesChange() {
    TqvCustomTextEdit::ApplyPropertiesChange();
    StyleChanged(Style());
}

void TqvCustomHyperLinkEdit::DoStart() {
    if (HasHandler(&LinkProperties::OnStartClick))
        return Fire(&LinkProperties::OnStartClick);
    const LinkProperties& settings = ActiveProperties();
    const QString text = ComposeDisplayText().trimmed();
    const QString address = settings.UsePrefix == TqvHyperLinkEditUsePrefix::Never ? text : settings.AddPrefix(text);
    if (!address.isEmpty())
        SystemDialogs().OpenLink(address);
}

// The click that activates a cell opens its link, which it wouldn't do with a selection.
void TqvCustomHyperLinkEdit::SelectAll() {
    if (!IsInplace() || !ActiveProperties().SingleClick())
        TqvCustomTextEdit::SelectAll();
}

void TqvCustomHyperLinkEdit::KeyDown(int& key, ShiftState shift) {
    if (key == 0 || MakeShortCut(key, shift) != ActiveProperties().StartKey)
        return TqvCustomTextEdit::KeyDown(key, shift);
    key = 0;
    DoStart();
}

// --- the mouse

bool TqvCustomHyperLinkEdit::IsOnLink(MouseButton button, TPoint at) const {
    return button == MouseButton::Left && ViewInfo().ClientRect.Contains(at) && Focused() && !IsReleased();
}

void TqvCustomHyperLinkEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomTextEdit::MouseDown(button, shift, x, y);
    if (shift.testFlag(Shift::Double) && !ActiveProperties().SingleClick() && IsOnLink(button, {x, y}))
        DoStart();
}

void TqvCustomHyperLinkEdit::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomTextEdit::MouseUp(button, shift, x, y);
    if (ActiveProperties().SingleClick() && IsOnLink(button, {x, y}) && SelLength() == 0)
        DoStart();
}

void TqvCustomHyperLinkEdit::ShowHand() {
    if (!ActiveProperties().SingleClick() || Cursor() != crDefault)
        return;
    shows_hand_ = true;
    SetCursor(crHand);
    Desk::Get().ShowCursor(crHand);
}

void TqvCustomHyperLinkEdit::MouseEnter(TControl* child) {
    TqvCustomTextEdit::MouseEnter(child);
    ShowHand();
}

void TqvCustomHyperLinkEdit::MouseLeave(TControl* child) {
    TqvCustomTextEdit::MouseLeave(child);
    if (std::exchange(shows_hand_, false) && Cursor() == crHand)
        SetCursor(crDefault);
}

void TqvCustomHyperLinkEdit::ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) {
    if (IsInplace())
        ShowHand();
    TqvCustomTextEdit::ActivateByMouse(shift, at, edit_data);
}

}  // namespace kwv
