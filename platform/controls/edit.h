// An edit for one line of text. The library's editors stand around it. What changes it comes as a message, so that
// they can look, alter and refuse: WM_SETTEXT, EM_SETSEL, EM_REPLACESEL, WM_CUT, WM_COPY, WM_PASTE, WM_CLEAR, WM_UNDO.
#pragma once

#include "platform/controls/inner_control.h"
#include "platform/controls/text_core.h"
#include "platform/windows/timer.h"

namespace kwv {

class TPopupMenu;

enum class ImeMode : std::uint8_t { Disable, Close, Open, DontCare };

template <>
struct NamesOf<ImeMode> {
    static constexpr const char* Names[] = {"imDisable", "imClose", "imOpen", "imDontCare"};
};

// What a double click or a third press has selected. It stays selected while the mouse goes on with the button down,
// which adds words or lines as a whole.
struct PressedText {
    void (*SelectAt)(TextCore&, TPoint) = nullptr;  // null: the mouse selects by characters
    int Start = 0, End = 0;
};

class TCustomEdit : public TInnerControl {
public:
    explicit TCustomEdit(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- text and selection
    QString GetText() const override { return core_.Text(); }
    void SetText(const QString& value) override;
    void Clear() { SetText({}); }
    bool Modified = false;  // since the text was set
    int SelStart() const { return core_.SelectionStart(); }
    void SetSelStart(int value) { Select(value, value); }
    int SelLength() const { return core_.SelectionEnd() - core_.SelectionStart(); }
    void SetSelLength(int value) { Select(SelStart(), SelStart() + value); }
    QString SelText() const { return core_.SelectedText(); }
    void SetSelText(const QString& value);
    void Select(int anchor, int caret) { Perform(EM_SETSEL, anchor, caret); }
    void SelectAll() { Select(0, -1); }
    int Caret() const { return core_.Caret(); }

    void CopyToClipboard() { Perform(WM_COPY); }
    void CutToClipboard() { Perform(WM_CUT); }
    void PasteFromClipboard() { Perform(WM_PASTE); }
    void ClearSelection() { Perform(WM_CLEAR); }
    void Undo() { Perform(WM_UNDO); }
    bool CanUndo() const { return core_.CanUndo(); }
    void ForgetUndo() { core_.ForgetUndo(); }

    // --- places in the client area
    int FirstVisibleCharacter() const { return CharacterAt({0, 0}); }
    int CharacterAt(TPoint at) const { return core_.PositionAt(at); }
    TPoint PlaceOf(int character) const { return core_.PlaceOf(character); }

    // --- how it behaves
    bool AutoSelect = true;  // entering it selects all, unless a press does so
    bool ReadOnly() const { return core_.ReadOnly; }
    void SetReadOnly(bool value);
    int MaxLength() const { return core_.MaxLength; }  // of what a person enters; 0: no limit
    void SetMaxLength(int value) { core_.MaxLength = value; }
    bool HideSelection() const { return hide_selection_; }  // while it isn't focused; the selection itself stays
    void SetHideSelection(bool value);
    kwv::CharCase CharCase() const { return core_.Style().Case; }
    void SetCharCase(kwv::CharCase value) { Change(&TextStyle::Case, value); }
    kwv::Alignment Alignment() const { return alignment_; }
    void SetAlignment(kwv::Alignment value);
    bool LeftAlignedEditing() const { return left_aligned_editing_; }  // while focused, wherever it stands otherwise
    void SetLeftAlignedEditing(bool value);
    QChar PasswordChar() const { return core_.Style().PasswordChar; }
    void SetPasswordChar(QChar value) { Change(&TextStyle::PasswordChar, value); }
    kwv::ImeMode ImeMode = kwv::ImeMode::DontCare;  // these three are only kept, for stored forms
    QString ImeName;
    bool OEMConvert = false;

    TNotifyEvent OnChange;
    TNotifyEvent OnSelectionSet;  // after each EM_SETSEL; never for keys or the mouse

protected:
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    void Paint(TCanvas& canvas) override;
    void DoEnter() override;
    void DoContextPopup(TPoint at, bool& handled) override;
    int WantedKeys(ShiftState) const override { return DLGC_WANTCHARS | DLGC_WANTARROWS; }
    bool NeedsKey(int key, ShiftState shift) override;
    bool WantsInputMethod() const override { return !ReadOnly() && PasswordChar().isNull(); }
    void Compose(const QString& text, int caret) override;
    QVariant InputMethodQuery(Qt::InputMethodQuery query) const override;

    virtual void DoChange() { OnChange(*this); }
    virtual bool ShowMenu(TPoint screen);  // its own; false: the parents are asked for one

    // For the memo: the text itself, and what has to follow each call that changes it. That may end the edit.
    TextCore& Core() { return core_; }
    const TextCore& Core() const { return core_; }
    void Report();
    template <class Value>
    void Change(Value TextStyle::* setting, std::type_identity_t<Value> value) {
        TextStyle style = core_.Style();
        style.*setting = value;
        core_.SetStyle(style);
        Invalidate();
        Report();
    }

private:
    void HandleText(TMessage& message);
    void HandleClipboard(int msg);
    void HandleKeyDown(TMessage& message);
    void HandleCharacter(TMessage& message);
    void HandleMouse(const TMessage& message);
    void FollowFocus(bool focused);
    void AlignText();
    void FollowClientArea();
    void ShowCaretFirst();

    TextCore core_;
    kwv::Alignment alignment_ = kwv::Alignment::Left;
    bool left_aligned_editing_ = false;
    bool hide_selection_ = true;
    bool selecting_ = false;  // with the mouse
    PressedText pressed_;
    bool caret_on_ = false;
    TTimer blinking_{this};
    TPopupMenu* menu_ = nullptr;
};

}  // namespace kwv
