// The short way to a column's summaries: one in the footer, one in each group's footer, one in each group's row.
// It keeps nothing itself. Setting something makes a summary item in the data controller, and that is what a form
// stores.
#pragma once

#include "library/data/controller/summaries/summary_values.h"
#include "library/grid/options/item_options.h"

namespace kwv {

class TqvGridColumnSummary : public TqvCustomGridTableItemCustomOptions {
public:
    using TqvCustomGridTableItemCustomOptions::TqvCustomGridTableItemCustomOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The formats are patterns for numbers, such as "0 pcs". Without one, a sum or an average has two decimal places.

    TqvSummaryKind FooterKind() const { return KindAt(Place::Footer); }
    void SetFooterKind(TqvSummaryKind value) { SetKindAt(Place::Footer, value); }
    QString FooterFormat() const { return FormatAt(Place::Footer); }
    void SetFooterFormat(const QString& value) { SetFormatAt(Place::Footer, value); }

    TqvSummaryKind GroupFooterKind() const { return KindAt(Place::GroupFooter); }
    void SetGroupFooterKind(TqvSummaryKind value) { SetKindAt(Place::GroupFooter, value); }
    QString GroupFooterFormat() const { return FormatAt(Place::GroupFooter); }
    void SetGroupFooterFormat(const QString& value) { SetFormatAt(Place::GroupFooter, value); }

    TqvSummaryKind GroupKind() const { return KindAt(Place::GroupRow); }
    void SetGroupKind(TqvSummaryKind value) { SetKindAt(Place::GroupRow, value); }
    QString GroupFormat() const { return FormatAt(Place::GroupRow); }
    void SetGroupFormat(const QString& value) { SetFormatAt(Place::GroupRow, value); }

    // Whether the groups stand in the order of that summary. Only one summary of a view can decide this.
    bool SortByGroupFooterSummary() const { return IsSortedAt(Place::GroupFooter); }
    void SetSortByGroupFooterSummary(bool value) { SetSortedAt(Place::GroupFooter, value); }
    bool SortByGroupSummary() const { return IsSortedAt(Place::GroupRow); }
    void SetSortByGroupSummary(bool value) { SetSortedAt(Place::GroupRow, value); }

private:
    enum class Place : std::uint8_t { Footer, GroupFooter, GroupRow };
    struct Address;

    // None outside a view.
    std::optional<Address> Find(Place place) const;
    TqvSummaryKind KindAt(Place place) const;
    void SetKindAt(Place place, TqvSummaryKind value);
    QString FormatAt(Place place) const;
    void SetFormatAt(Place place, const QString& value);
    bool IsSortedAt(Place place) const;
    void SetSortedAt(Place place, bool value);
    bool IsNeverStored() const { return false; }
};

}  // namespace kwv
