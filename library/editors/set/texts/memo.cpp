#include "library/editors/set/texts/memo.h"

#include "library/editors/set/texts/inner_memo.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

const ClassInfo& TqvCustomMemo::Info() {
    static const ClassInfo info("TqvCustomMemo", &TqvCustomTextEdit::Info());
    return info;
}

const ClassInfo& TqvMemo::Info() {
    static const ClassInfo info = DescribeContainer<TqvMemo>("TqvMemo", TqvCustomMemo::Info())
                                      .Property("ImeMode", &TqvMemo::ImeMode, &TqvMemo::SetImeMode)
                                      .Stored(&TqvMemo::IsNeverStored)
                                      .Property("ImeName", &TqvMemo::ImeName, &TqvMemo::SetImeName)
                                      .Stored(&TqvMemo::IsNeverStored)
                                      .Object("Lines", &TqvMemo::Lines)
                                      .Hide("AutoSize")
                                      .Hide("EditValue");
    return info;
}

// --- its inner memo

void TqvCustomMemo::Initialize() {
    TqvCustomTextEdit::Initialize();
    SetBounds(Left(), Top(), 185, 89);
}

TCustomEdit* TqvCustomMemo::CreateInnerEdit() { return &CreateInnerControl<TqvCustomInnerMemo>(); }

TqvCustomInnerMemo& TqvCustomMemo::InnerMemo() const { return static_cast<TqvCustomInnerMemo&>(*InnerEdit()); }

void TqvCustomMemo::ApplyPropertiesChange() {
    const TqvCustomMemoProperties& properties = ActiveProperties();
    TqvCustomInnerMemo& inner = InnerMemo();
    inner.WantReturns = properties.WantReturns();
    inner.WantTabs = properties.WantTabs();
    inner.SetWordWrap(properties.WordWrap());
    if (inner.ScrollBars() != properties.ScrollBars()) {
        inner.SetScrollBars(properties.ScrollBars());
        UpdateScrollBarControls();
        UpdateScrollBars();
    }
    TqvCustomTextEdit::ApplyPropertiesChange();
}

bool TqvCustomMemo::HasScrollBars() const { return HasInnerEdit() && InnerMemo().ScrollBars() != ScrollStyle::None; }

// The inner memo fills the client rectangle, and its letters stand where a cell paints them.
void TqvCustomMemo::AdjustInnerEditPosition() {
    if (!HasInnerEdit())
        return;
    InnerMemo().SetTextMargins(ContentParams.ContentOffsets);
    TqvCustomEdit::AdjustInnerEditPosition();
}

// The scroll bars lie over the inner memo, so they take nothing from the client rectangle.
void TqvCustomMemo::InitializeViewData(TqvCustomEditViewData& view_data) {
    TqvCustomTextEdit::InitializeViewData(view_data);
    view_data.HScrollBar = view_data.VScrollBar = nullptr;
}

// --- the text

TStrings& TqvCustomMemo::Lines() const { return InnerMemo().Lines(); }
TPoint TqvCustomMemo::CaretPos() const { return InnerMemo().CaretPos(); }
void TqvCustomMemo::SetCaretPos(TPoint value) { InnerMemo().SetCaretPos(value); }

void TqvCustomMemo::SetInnerEditDisplayValue(const Variant& display_value) {
    const auto events = LockChangeEvents();  // A handler may change the lines.
    const InScope showing(is_showing_value_, true);
    TqvCustomTextEdit::SetInnerEditDisplayValue(display_value);
}

// The change is made in the inner memo, where it can be undone and leaves the rows that are in view.
void TqvCustomMemo::ChangeSelection(const std::function<void()>& change) {
    if ((Focused() || IsInsertingText()) && !DoEditing())
        return;
    const auto events = LockChangeEvents();
    const auto action = AsUserAction(Focused());
    change();
    if (IsUserAction())
        return;
    ResetFindSelection();
    SyncEditValueFromText();
}

void TqvCustomMemo::SetSelText(const QString& text) {
    ChangeSelection([&] { Focused() ? InnerMemo().EnterText(text) : InnerMemo().SetSelText(text); });
}

void TqvCustomMemo::ClearSelection() {
    if (SelLength() > 0)
        ChangeSelection([this] { PassToInnerEdit(WM_CLEAR); });
}

void TqvCustomMemo::CutToClipboard() {
    CopyToClipboard();
    ClearSelection();
}

// Code may write into a read-only memo although that has the focus. A person's paste doesn't get this far.
bool TqvCustomMemo::DoInnerControlDefaultHandler(TMessage& message) {
    if (message.Msg == EM_REPLACESEL && InnerEdit()->ReadOnly())
        return false;
    return TqvCustomTextEdit::DoInnerControlDefaultHandler(message);
}

// --- keys

bool TqvCustomMemo::IsMemoKey(int key, ShiftState shift, TabCounts tab) const {
    if (key == VK_RETURN)
        return ActiveProperties().WantReturns() || shift.testFlag(Shift::Ctrl);
    return key == VK_TAB && (tab == TabCounts::Always || ActiveProperties().WantTabs());
}

bool TqvCustomMemo::BreaksLine(int key, ShiftState shift) const {
    return key == VK_RETURN && ActiveProperties().WantReturns() != shift.testFlag(Shift::Ctrl);
}

void TqvCustomMemo::KeyDown(int& key, ShiftState shift) {
    if (IsInplace() && BreaksLine(key, shift))
        DoEditKeyDown(key, shift);
    else
        TqvCustomTextEdit::KeyDown(key, shift);
}

void TqvCustomMemo::DoEditKeyDown(int& key, ShiftState shift) {
    TqvCustomTextEdit::DoEditKeyDown(key, shift);
    if (MakeShortCut(key, shift) != MakeShortCut('A', Shift::Ctrl) || ComposeDisplayText().isEmpty())
        return;
    SelectAll();
    DoAfterKeyDown(key, shift);
    key = 0;
}

bool TqvCustomMemo::IsValueChangingKey(int key, ShiftState shift) const {
    return TqvCustomTextEdit::IsValueChangingKey(key, shift) || IsMemoKey(key, shift, TabCounts::IfWanted);
}

// Ctrl+Enter comes as LF.
bool TqvCustomMemo::IsValueChangingChar(QChar key) const {
    return TqvCustomTextEdit::IsValueChangingChar(key) || key == u'\n' ||
           (key == u'\r' && ActiveProperties().WantReturns()) || (key == u'\t' && ActiveProperties().WantTabs());
}

}  // namespace kwv
