// The settings of a memo, and the layout of its text in a cell.
#pragma once

#include "library/editors/text/text_edit_properties.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/editors/text/text_view.h"
#include "platform/controls/inner_control.h"

namespace kwv {

class TqvCustomMemoProperties : public TqvCustomTextEditProperties {
public:
    explicit TqvCustomMemoProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // A memo's text always begins at the top. This is what stored forms call its Alignment.
    kwv::Alignment HorzAlignment() const { return Alignment().Horz(); }
    void SetHorzAlignment(kwv::Alignment value) { Alignment().SetHorz(value); }

    ScrollStyle ScrollBars() const { return scroll_bars_; }
    void SetScrollBars(ScrollStyle value) { Change(scroll_bars_, value); }
    bool HasHorizontalScrollBar() const {
        return scroll_bars_ == ScrollStyle::Horizontal || scroll_bars_ == ScrollStyle::Both;
    }

    // How many rows an editor or a cell is high. With 0 an editor keeps the height that it is given.
    int VisibleLineCount() const { return visible_line_count_; }
    void SetVisibleLineCount(int value) { Change(visible_line_count_, std::max(value, 0)); }

    // Whether Enter breaks the line. Otherwise Ctrl+Enter does.
    bool WantReturns() const { return want_returns_; }
    void SetWantReturns(bool value) { Change(want_returns_, value); }

    bool WantTabs() const { return want_tabs_; }
    void SetWantTabs(bool value) { Change(want_tabs_, value); }

    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value) { Change(word_wrap_, value); }
    bool IsWordWrapEffective() const { return word_wrap_ && !HasHorizontalScrollBar(); }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    bool AcceptsTabKey() const override { return want_tabs_; }
    bool IsMultiLine() const override { return true; }
    bool UsesDataDisplayText(EditFocus) const override { return !Defaults().IsBlobData(); }
    // The short text is the beginning of the first line.
    QString ComposeDisplayText(const Variant& edit_value, TextLength length = TextLength::Short,
                               EditPlacement placement = EditPlacement::Inplace) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    bool IsAlignmentStored() const { return Alignment().IsHorzAssigned(); }

    ScrollStyle scroll_bars_ = ScrollStyle::None;
    int visible_line_count_ = 0;
    bool want_returns_ = true;
    bool want_tabs_ = false;
    bool word_wrap_ = true;
};

class TqvMemoProperties : public TqvCustomMemoProperties {
public:
    using TqvCustomMemoProperties::TqvCustomMemoProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// The rows of the text editor's picture serve for any number of lines.
class TqvCustomMemoViewInfo : public TqvCustomTextEditViewInfo {};

class TqvCustomMemoViewData : public TqvCustomTextEditViewData {
public:
    using TqvCustomTextEditViewData::TqvCustomTextEditViewData;
    TqvCustomMemoProperties& Properties() const {
        return static_cast<TqvCustomMemoProperties&>(TqvCustomEditViewData::Properties());
    }

    TextRowFlags GetDrawTextFlags() const override;
    TSize GetContentMargins() const override;

protected:
    int GetMaxLineCount() const override;
    EditFrameSize CalculateFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                     const TqvCustomEditViewInfo& info) override;
    TSize GetContentSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits) override;
    TSize CalculateAutoHeightContentSize(TCanvas& canvas, const Variant& value,
                                         const TqvEditSizeProperties& limits) override;
};

// Long texts are searched, not compared.
class TqvFilterMemoHelper : public TqvFilterTextEditHelper {
public:
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties&, const TqvValueType*,
                                                  FilterOperatorSet) const override {
        using enum TqvFilterControlOperator;
        return {Like, NotLike, Blanks, NonBlanks};
    }
};
inline const TqvFilterMemoHelper FilterMemoHelper{};

}  // namespace kwv
