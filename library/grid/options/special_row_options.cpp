#include "library/grid/options/special_row_options.h"

#include "library/data/controller/data_controller.h"
#include "library/foundation/look/painter.h"
#include "library/grid/data/record.h"
#include "library/grid/view/grid_strings.h"
#include "library/grid/view/grid_view.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

const ClassInfo& TqvGridSpecialRowOptions::Info() {
    using T = TqvGridSpecialRowOptions;
    static const ClassInfo info = Describe<T>("TqvGridSpecialRowOptions", TqvCustomGridOptions::Info())
                                      .Property("InfoText", &T::InfoText, &T::SetInfoText)
                                      .Stored(&T::IsInfoTextStored)
                                      .Property("SeparatorColor", &T::SeparatorColor, &T::SetSeparatorColor, clDefault)
                                      .Property("SeparatorWidth", &T::SeparatorWidth, &T::SetSeparatorWidth, 6)
                                      .Property("Visible", &T::Visible, &T::SetVisible, false);
    return info;
}

// A form leaves out an empty text.
void TqvGridSpecialRowOptions::DefineProperties(ExtraEntries& entries) {
    TqvCustomGridOptions::DefineProperties(entries);
    const auto read = [this](const Variant& is_empty) {
        if (is_empty.ToBool())
            SetInfoText({});
    };
    entries.Value(u"IsInfoTextEmpty"_s, read, [] { return Variant(true); }, info_text_ && info_text_->isEmpty());
}

void TqvGridSpecialRowOptions::SetVisible(bool value) {
    if (std::exchange(visible_, value) != value)
        VisibleChanged();
}

void TqvGridSpecialRowOptions::SetInfoText(const QString& value) {
    Change(info_text_, value == GetDefaultInfoText() ? std::nullopt : std::optional(value), TqvViewChangeKind::Layout);
}

TColor TqvGridSpecialRowOptions::GetSeparatorColor() const {
    return separator_color_ != clDefault ? separator_color_ : GetDefaultSeparatorColor();
}

TColor TqvGridSpecialRowOptions::GetDefaultSeparatorColor() const {
    return LookAndFeelPainter().Color(PainterColor::Header);
}

// --- The filter row

const ClassInfo& TqvGridFilterRowOptions::Info() {
    using T = TqvGridFilterRowOptions;
    static const ClassInfo info = Describe<T>("TqvGridFilterRowOptions", TqvGridSpecialRowOptions::Info())
                                      .Property("ApplyChanges", &T::ApplyChanges, &T::SetApplyChanges,
                                                TqvGridFilterRowApplyChangesMode::OnCellExit);
    return info;
}

QString TqvGridFilterRowOptions::GetDefaultInfoText() const { return GridString("sqvGridFilterRowInfoText"); }

void TqvGridFilterRowOptions::VisibleChanged() {
    const Updating update(GridView());
    if (TqvCustomGridRecord* const row = GridView().ViewData().GetRecordByKind(TqvGridRecordKind::Filter, -1))
        row->SetFocused(false);
    Changed(TqvViewChangeKind::Size);
}

// --- The new-item row

const ClassInfo& TqvGridNewItemRowOptions::Info() {
    static const ClassInfo info("TqvGridNewItemRowOptions", &TqvGridSpecialRowOptions::Info());
    return info;
}

QString TqvGridNewItemRowOptions::GetDefaultInfoText() const { return GridString("sqvGridNewItemRowInfoText"); }

// The data controller cancels what is in edit then. Only what was typed into this row may go with it.
void TqvGridNewItemRowOptions::VisibleChanged() {
    if (!GridView().DataController().IsNewItemRowEditing())
        GridView().StoreOrDropTyping();
    GridView().DataController().SetUseNewItemRowForEditing(Visible());
    Changed(TqvViewChangeKind::Size);
}

}  // namespace kwv
