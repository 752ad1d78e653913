// The presets of a function generator, in two tables that have a column of every editor between them.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/dates/date_edit_properties.h"
#include "library/editors/set/dates/time_edit_properties.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/set/pictures/blob_properties.h"
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/set/texts/mru_edit.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/controls/list_box.h"
#include "platform/values/dates.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample_values.h"
#include "tools/gallery/switches.h"

namespace kwv {
namespace {

constexpr int PresetCount = 4;

TqvGridTableView& AddTable(GalleryPage& page, const char* heading, int height) {
    auto& grid = page.Add<TqvGridControl>(heading, 700, height);
    auto& view = grid.CreateView<TqvGridTableView>();
    grid.Levels().Add().SetGridView(&view);
    view.OptionsView().SetGroupByBox(false);
    view.OptionsView().SetIndicator(true);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsBehavior().SetFocusCellOnCycle(true);
    return view;
}

template <class Properties>
Properties& AddColumn(TqvGridTableView& view, const char* caption, int width, const TqvValueType& type,
                      const std::array<Variant, PresetCount>& values) {
    TqvGridColumn& column = view.CreateColumn();
    column.SetCaption(QLatin1String(caption));
    column.SetWidth(width);
    column.DataBinding().SetValueTypeClass(&type);
    view.DataController().SetRecordCount(PresetCount);
    for (int record = 0; const Variant& value : values)
        view.DataController().SetValue(record++, column.Index(), value);
    return column.UseProperties<Properties>();
}

template <class Properties>
Properties& AddTexts(TqvGridTableView& view, const char* caption, int width,
                     const std::array<Variant, PresetCount>& values) {
    return AddColumn<Properties>(view, caption, width, TqvWideStringValueType, values);
}

void AddSettings(TqvGridTableView& view) {
    const TDateTime day = EncodeDate(2026, 3, 9);
    AddTexts<TqvTextEditProperties>(view, "Text", 80, {u"Tuning fork", u"Mains hum", u"扫频测试", u"Clock"});
    AddTexts<TqvMaskEditProperties>(view, "Mask", 62, {u"AU-0440", u"PW-0050", u"SW-2020", u"DG-1000"})
        .SetEditMask(u">LL-0000"_s);
    AddTexts<TqvComboBoxProperties>(view, "Combo", 72, {u"Sine", u"Sine", u"Ramp", u"Square"})
        .Items()
        .SetText(u"Sine\nSquare\nRamp\nPulse\nNoise"_s);
    AddTexts<TqvMRUEditProperties>(view, "Recent", 84, {u"440 Hz", u"50 Hz", u"20 kHz", u"1 MHz"})
        .LookupItems()
        .SetText(u"440 Hz\n1 MHz"_s);
    AddColumn<TqvSpinEditProperties>(view, "Spin", 50, TqvIntegerValueType, {50, 50, 95, 25}).SetMaxValue(100);
    AddColumn<TqvCalcEditProperties>(view, "Calc", 60, TqvFloatValueType, {1.5, 0.25, 2, 3.3});
    AddColumn<TqvCurrencyEditProperties>(view, "Money", 66, TqvCurrencyValueType, {12.5, 8, 140, 36.9});
    AddColumn<TqvDateEditProperties>(view, "Date", 90, TqvDateTimeValueType, {day, day + 12, day + 40, day + 97});
    AddColumn<TqvTimeEditProperties>(
        view, "Time", 84, TqvDateTimeValueType,
        {EncodeTime(9, 0, 0, 0), EncodeTime(10, 30, 0, 0), EncodeTime(14, 15, 0, 0), EncodeTime(16, 45, 0, 0)});
    AddColumn<TqvCheckBoxProperties>(view, "Check", 44, TqvBooleanValueType, {true, false, true, true});
}

// A double click in the popup's list goes into the cell.
void OfferLoads(TqvGridTableView& view, TqvPopupEditProperties& properties) {
    auto* const list = Create<TListBox>(&view);
    list->SetBounds(0, 0, 100, 70);
    list->Items().SetText(u"50 Ω\n75 Ω\n600 Ω\nHigh Z"_s);
    list->OnDblClick = [&view, list](TPersistent&) {
        auto* const edit = dynamic_cast<TqvCustomPopupEdit*>(view.Controller().EditingController().Editor());
        if (!edit || list->ItemIndex() < 0)
            return;
        edit->SetEditText(list->Items().Get(list->ItemIndex()));
        edit->SetDroppedDown(false);
    };
    properties.SetPopupControl(list);
}

void AddAttachments(TqvGridTableView& view) {
    const Variant none = Variant::Null();
    AddColumn<TqvImageProperties>(view, "Image", 70, TqvVariantValueType,
                                  {Trace(62, 32, 2), Trace(62, 32, 1), Trace(62, 32, 5), none});
    AddTexts<TqvMemoProperties>(
        view, "Memo", 120, {u"For the workshop's\r\ntuning bench", u"Ctrl+Enter closes a memo", u"请先预热。", none});
    AddLamps(AddColumn<TqvImageComboBoxProperties>(view, "Image combo", 112, TqvIntegerValueType, {0, 3, 2, 0}));
    auto& channels = AddTexts<TqvRadioGroupProperties>(view, "Radio", 56, {u"CH1", u"CH2", u"CH1", u"CH1"});
    for (const QString& channel : {u"CH1"_s, u"CH2"_s})
        channels.Items().Add(channel).SetValue(channel);
    OfferLoads(view, AddTexts<TqvPopupEditProperties>(view, "Popup", 66, {u"600 Ω", u"High Z", u"50 Ω", u"50 Ω"}));
    AddTexts<TqvButtonEditProperties>(view, "Button", 90, {u"fork.wave", u"hum.wave", none, u"clock.wave"})
        .OnButtonClick = [](TPersistent& edit, int) { static_cast<TqvButtonEdit&>(edit).SetEditText(u"new.wave"_s); };
    AddTexts<TqvHyperLinkEditProperties>(view, "Link", 110, {u"example.org/a4", none, u"example.org/up", none});
    AddTexts<TqvBlobEditProperties>(view, "BLOB", 56, {u"Calibrated at 440 Hz", none, none, u"Into 50 ohms"})
        .SetBlobEditKind(TqvBlobEditKind::Memo);
    view.OptionsView().SetCellAutoHeight(true);
}

}  // namespace

void ShowEditedTable(GalleryPage& page) {
    TqvGridTableView& settings = AddTable(page, "Type, click or press F2. Esc takes back the cell, then the row.", 200);
    TqvGridTableView& attachments = AddTable(page, "Down in the last row appends one, Ctrl+Del deletes it.", 250);
    AddSettings(settings);
    AddAttachments(attachments);
    attachments.OptionsData().SetAppending(true);

    using View = TqvGridTableView;
    const auto change_both = [&](const Switches<View>::Change& change) {
        change(settings);
        change(attachments);
    };
    page.BeginColumn();
    AddLookSwitches<TqvGridControl>(
        page, [change_both](const auto& change) { change_both([&](View& view) { change(*view.Control()); }); });

    Switches<View> options(page, "Options", 8, change_both);
    options.AddOption("New-item row", [&](View&, bool is_on) { settings.NewItemRow().SetVisible(is_on); })
        .SetChecked(true);
    options.AddOption("Filter row", [&](View&, bool is_on) { settings.FilterRow().SetVisible(is_on); });
    options.AddOption("Editing", [](View& view, bool is_on) { view.OptionsData().SetEditing(is_on); }).SetChecked(true);
    options.AddOption("At the first click", [](View& view, bool on) { view.OptionsBehavior().SetImmediateEditor(on); })
        .SetChecked(true);
    options.AddOption("Editor always", [](View& view, bool on) { view.OptionsBehavior().SetAlwaysShowEditor(on); });
    options.AddOption("Buttons always", [](View& view, bool is_on) {
        using enum TqvGridShowEditButtons;
        view.OptionsView().SetShowEditButtons(is_on ? Always : Never);
    });
    options.AddOption("Tab to next cell", [](View& view, bool on) { view.OptionsBehavior().SetFocusCellOnTab(on); })
        .SetChecked(true);
    options.AddOption("Enter too", [](View& view, bool on) { view.OptionsBehavior().SetGoToNextCellOnEnter(on); });
    change_both([](View& view) { view.Controller().SetFocusedRowIndex(0); });
}

}  // namespace kwv
