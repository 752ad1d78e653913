// The edit inside a text editor: it holds text, caret and selection. Like every inner control it passes keys, mouse and
// focus on. Beyond that it asks its editor before the text is changed, and hands back the keys that did nothing.
#pragma once

#include "library/foundation/containers/inner_control.h"
#include "platform/controls/edit.h"

namespace kwv {

class TMemo;
class TqvCustomTextEdit;

// Base is TCustomEdit for one line, or TMemo for several.
template <class Base>
class TqvInnerTextControl : public TqvInnerControl<Base> {
public:
    using TqvInnerControl<Base>::TqvInnerControl;

    // Null until it stands in an editor, and once that is gone.
    TqvCustomTextEdit* Edit() const;

    bool CanFocus() const override;
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

protected:
    // Whether a key that changed neither text nor selection goes to the editor's OnAfterKeyDown. Every key does here.
    virtual bool HandsBackUnusedKey(int /*key*/) const { return true; }

    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    int WantedKeys(ShiftState shift) const override;
    void DoChange() override;
    void Paint(TCanvas& canvas) override;
    void Compose(const QString& text, int caret) override;
    void DoContextPopup(TPoint at, bool& handled) override;

private:
    // What has become of a key or a character: the editor took it, or else it changed text or selection, or nothing.
    enum class Outcome : std::uint8_t { Handled, Changed, Unused };

    void DispatchKey(TqvCustomTextEdit& edit, TMessage& message);
    void DispatchCharacter(TqvCustomTextEdit& edit, TMessage& message);
    Outcome DispatchAndWatch(TMessage& message);
    void DispatchToEdit(TMessage& message);
    void TellObserver(int message);

    // What the observer knows of the caret and of the text in view.
    struct Seen {
        int SelStart = 0, SelLength = 0, FirstVisible = 0;
    };
    Seen seen_;
    unsigned text_changes_ = 0;
    bool is_key_handled_ = false;  // the editor has taken the last key or character
};

extern template class TqvInnerTextControl<TCustomEdit>;

class TqvCustomInnerTextEdit : public TqvInnerTextControl<TCustomEdit> {
public:
    using TqvInnerTextControl::TqvInnerTextControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    bool IsForContainerOnly(QChar key) const override;
    int WantedKeys(ShiftState shift) const override;
    void DefaultHandler(TMessage& message) override;
};

}  // namespace kwv
