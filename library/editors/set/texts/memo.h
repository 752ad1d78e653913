// The editor for several lines of text. Its value is the whole text, with CR LF between the lines.
//
//     notes->Properties().SetScrollBars(ScrollStyle::Vertical);
//     notes->Lines().Add(u"Calibrated at 1 kHz"_s);
#pragma once

#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/text/text_edit.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomInnerMemo;

class TqvCustomMemo : public EditorWith<TqvCustomTextEdit, TqvCustomMemoProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the text
    // A change of the lines sets the value.
    TStrings& Lines() const;
    // X is the character in its row, Y the row. Wrapped rows count.
    TPoint CaretPos() const;
    void SetCaretPos(TPoint value);

    // While the editor has the focus, no more is inserted than MaxLength has room for.
    void SetSelText(const QString& text) override;
    void ClearSelection() override;
    void CutToClipboard() override;

    // --- as an editor
    bool AcceptsFreeText() const override { return IsFreeTextInput(); }
    bool InnerEditDisplaysValue() const override { return HasInnerEdit(); }
    bool WantsTabKey() const override { return TqvCustomTextEdit::WantsTabKey() || ActiveProperties().WantTabs(); }

protected:
    friend class TqvCustomInnerMemo;

    TqvCustomInnerMemo& InnerMemo() const;

    // Whether the key types a line break or a tab.
    enum class TabCounts : bool { IfWanted, Always };
    virtual bool IsMemoKey(int key, ShiftState shift, TabCounts tab) const;

    void Initialize() override;
    TCustomEdit* CreateInnerEdit() override;
    void ApplyPropertiesChange() override;
    void SetInnerEditDisplayValue(const Variant& display_value) override;
    bool DoInnerControlDefaultHandler(TMessage& message) override;

    void KeyDown(int& key, ShiftState shift) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    bool IsValueChangingKey(int key, ShiftState shift) const override;
    bool IsValueChangingChar(QChar key) const override;
    bool InnerEditWantsVerticalKeys() const override { return true; }
    bool CanForwardActivationKey(QChar key) const override { return key != u'\r'; }

    bool CanAutoSize() const override { return !IsInplace() && ActiveProperties().VisibleLineCount() > 0; }
    void AdjustInnerEditPosition() override;
    void InitializeViewData(TqvCustomEditViewData& view_data) override;
    bool HasScrollBars() const override;
    bool CanScrollContentWithoutScrollBars(ScrollDirection direction) const override {
        return direction == ScrollDirection::Up || direction == ScrollDirection::Down;
    }

private:
    // Of Enter and Ctrl+Enter one breaks the line, and in place the other is for the owner of the cells.
    bool BreaksLine(int key, ShiftState shift) const;
    void ChangeSelection(const std::function<void()>& change);

    bool is_showing_value_ = false;  // The text follows the value, so the value needn't follow the text.
};

class TqvMemo : public EditorWith<TqvCustomMemo, TqvMemoProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    void SetLines(const TStrings& value) { Lines().Assign(value); }

    // Other names for the settings of its own properties, which store them.
    kwv::ImeMode ImeMode() const { return Properties().ImeMode(); }
    void SetImeMode(kwv::ImeMode value) { Properties().SetImeMode(value); }
    const QString& ImeName() const { return Properties().ImeName(); }
    void SetImeName(const QString& value) { Properties().SetImeName(value); }

private:
    bool IsNeverStored() const { return false; }
};

}  // namespace kwv
