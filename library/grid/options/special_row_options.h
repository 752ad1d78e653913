// The settings of the two rows that stand above the records: the filter row and the new-item row.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/names_of.h"

namespace kwv {

// When a condition that is typed into the filter row takes effect.
enum class TqvGridFilterRowApplyChangesMode : std::uint8_t { OnCellExit, Immediately };
template <>
struct NamesOf<TqvGridFilterRowApplyChangesMode> {
    static constexpr const char* Names[] = {"fracOnCellExit", "fracImmediately"};
};

class TqvGridSpecialRowOptions : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;

    bool Visible() const { return visible_; }
    void SetVisible(bool value);
    // What the row says while it is empty. Until it is set to something else, it follows the translation.
    QString InfoText() const { return info_text_ ? *info_text_ : GetDefaultInfoText(); }
    void SetInfoText(const QString& value);

    // The bar below the row is at least 2 pixels high.
    int SeparatorWidth() const { return separator_width_; }
    void SetSeparatorWidth(int value) { ChangeExtent(separator_width_, value, TqvViewChangeKind::Size, 2); }
    TColor SeparatorColor() const { return separator_color_; }
    void SetSeparatorColor(TColor value) { Change(separator_color_, value, TqvViewChangeKind::Layout); }
    // The colour that is painted: never clDefault.
    TColor GetSeparatorColor() const;

protected:
    virtual QString GetDefaultInfoText() const = 0;
    virtual TColor GetDefaultSeparatorColor() const;
    virtual void VisibleChanged() = 0;

private:
    bool IsInfoTextStored() const { return info_text_.has_value(); }

    bool visible_ = false;
    TColor separator_color_ = clDefault;
    int separator_width_ = 6;
    std::optional<QString> info_text_;
};

class TqvGridFilterRowOptions : public TqvGridSpecialRowOptions {
public:
    using TqvGridSpecialRowOptions::TqvGridSpecialRowOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvGridFilterRowApplyChangesMode ApplyChanges() const { return apply_changes_; }
    void SetApplyChanges(TqvGridFilterRowApplyChangesMode value) {
        Change(apply_changes_, value, TqvViewChangeKind::Properties);
    }

protected:
    QString GetDefaultInfoText() const override;
    void VisibleChanged() override;

private:
    TqvGridFilterRowApplyChangesMode apply_changes_ = TqvGridFilterRowApplyChangesMode::OnCellExit;
};

class TqvGridNewItemRowOptions : public TqvGridSpecialRowOptions {
public:
    using TqvGridSpecialRowOptions::TqvGridSpecialRowOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    QString GetDefaultInfoText() const override;
    void VisibleChanged() override;
};

}  // namespace kwv
