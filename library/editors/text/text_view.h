// Layout and painting of a text editor where no inner edit shows the text: in a cell, in a copy, in an editor whose
// text can't be typed. Behind an inner edit the same classes paint frame and buttons.
#pragma once

#include "library/editors/view/edit_view_data.h"
#include "library/foundation/text/text_rows.h"

namespace kwv {

class TqvCustomTextEditProperties;

class TqvCustomTextEditViewInfo : public TqvCustomEditViewInfo {
public:
    // --- The text. Its rows are laid out when they are first needed, and again only when one of these has changed.
    QString Text;
    TRect TextRect;
    TextRowFlags DrawTextFlags;
    int MaxLineCount = 0;        // 0: no limit.
    bool WrapsLongText = false;  // A single line that is too long for the rectangle is wrapped after all.
    const TqvTextRows& TextRows() const;

    // --- How it is shown
    TextHighlight Selection;
    TqvEditEditingStyle EditingStyle = TqvEditEditingStyle::Edit;
    bool ComboBoxLook = false;      // The native look draws it as a combo box.
    bool DrawSelectionBar = false;  // The whole text area is highlighted.
    bool HasPopupWindow = false;    // The popup of its editor is open.
    bool HasInnerEdit = false;      // Its editor shows the text in the inner edit.
    bool IsOwnerDrawing = false;
    // With `IsOwnerDrawing`, paints the text area in place of the text.
    Event<Sender, TCanvas&, const TRect&> OnCustomDraw;

    void Offset(int dx, int dy) override;
    // A text that isn't shown whole is its own hint.
    std::optional<EditHint> GetHintInfoEx(TCanvas& canvas, TPoint at, const TRect& visible) const override;

protected:
    void DoPaint(TCanvas& canvas) const override;
    virtual void DrawText(TCanvas& canvas) const;
    // The font of the text with its colour, after `PrepareCanvasFont` has seen it.
    TFont TextFont() const;

private:
    // All that the rows depend on.
    struct RowSource {
        QString Text;
        TFont Font;
        TRect Rect;
        TextRowFlags Flags;
        int MaxLineCount = 0;
        bool WrapsLongText = false;
        int Bottom = 0;
    };
    // Laid out as far down as that, if not further.
    const TqvTextRows& TextRowsIn(const TFont& font, int bottom) const;
    EditFrameKind FrameKind() const;

    mutable RowSource row_source_;
    mutable TqvTextRows rows_;
};

class TqvCustomTextEditViewData : public TqvCustomEditViewData {
public:
    using TqvCustomEditViewData::TqvCustomEditViewData;

    TqvCustomTextEditProperties& Properties() const;

    // The view info that is passed is one of the class that the properties name.
    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;
    TRect GetClientExtent(TCanvas& canvas, const TqvCustomEditViewInfo& info) const override;

    // Gives the view info what an editor displays, as a password or in the case that the properties ask for.
    virtual void SetViewInfoText(const Variant& display_value, TqvCustomTextEditViewInfo& info) const;
    virtual TextRowFlags GetDrawTextFlags() const;
    // The margins between the client rectangle and the text.
    virtual TRect GetTextAreaExtent() const;

protected:
    virtual bool HasInnerEdit() const;
    virtual int GetMaxLineCount() const { return MaxLineCount; }
    virtual bool DrawAsComboBox() const { return false; }
    // Decides how the text is drawn, once its rectangle is known.
    virtual void PrepareTextDrawing(TCanvas& canvas, TqvCustomTextEditViewInfo& info) const;

    void InitializeFromProperties() override;
    QString GetDisplayTextOfValue(const Variant& value) const override;
    void CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const override;
    TSize GetContentSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits) override;

    // The client size that a text needs. Without a width limit it is `line_count` rows high, or one for 0. Within a
    // width the text is wrapped, into that many rows at most.
    TSize CalculateTextEditContentSize(const QString& text, TextRowFlags flags, const TqvEditSizeProperties& limits,
                                       int line_count = 0) const;

private:
    bool HasNativeComboBoxLook() const { return NativeStyle && DrawAsComboBox() && !IsInplace(); }
    bool CanWrap() const;
    TextHighlight SelectionHighlight() const;

    bool shows_data_text_ = false;  // Values arrive in the display format of their data.
};

}  // namespace kwv
