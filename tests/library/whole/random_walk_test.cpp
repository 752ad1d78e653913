// Every control of the library in the random walk. A new one gets a line in the list.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/groups/radio_button.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/set/texts/memo.h"
#include "library/editors/set/texts/mru_edit.h"
#include "library/filtercontrol/filter_control.h"
#include "library/foundation/containers/inner_list_box.h"
#include "library/foundation/popups/custom_popup_window.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/table/table_controller.h"
#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/tab_sheet.h"
#include "library/start_up.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/controls/check_buttons.h"
#include "platform/controls/memo.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/menu.h"
#include "tests/library/grid/table_events.h"
#include "tests/library/whole/table_changes.h"
#include "tests/library/whole/walk.h"
#include "tools/gallery/order_table.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

template <class Inner>
class TFramed : public TqvContainer {
public:
    using TqvContainer::TqvContainer;
    Inner* Content = nullptr;

protected:
    void Initialize() override {
        TqvContainer::Initialize();
        Content = &CreateInnerControl<Inner>();
    }
};

template <class T>
TWinControl* Plain(Walk& walk) {
    return walk.Make<T>();
}

template <class Edit>
TWinControl* FramedEdit(Walk& walk) {
    auto* const frame = walk.Make<TFramed<TqvInnerControl<Edit>>>();
    frame->Content->SetText(u"one two\r\nthree 中文"_s);
    walk.Arm(*frame, frame->Content->OnChange);
    return frame;
}

void Fill(Walk& walk, TListBox& list) {
    for (int item = 0; item < 20; ++item)
        list.Items().Add(QString::number(item));
    list.SetListStyle(ListStyle::OwnerDrawFixed);
    walk.Arm(list, list.OnDrawItem);
}

TWinControl* FramedList(Walk& walk) {
    auto* const frame = walk.Make<TFramed<TqvCustomInnerListBox>>();
    Fill(walk, *frame->Content);
    return frame;
}

TWinControl* ScrollBar(Walk& walk) {
    auto* const bar = walk.Make<TqvScrollBar>();
    walk.Arm(*bar, bar->OnChange, bar->OnScroll);
    return bar;
}

// A container that opens a list at a click, in a popup of either kind.
TWinControl* PopupOpener(Walk& walk) {
    auto* const frame = walk.Make<TFramed<TqvInnerControl<TCustomEdit>>>();
    auto* const popup = Create<TqvCustomPopupWindow>(frame, *frame);
    popup->SetTakesFocus(walk.Below(2) == 0);
    popup->RunsMessageLoop = walk.Below(2) == 0;
    popup->AnchorControl = frame;
    auto* const list = Create<TqvCustomInnerListBox>(popup);
    list->SetParent(popup);
    list->SetBounds(0, 0, 80, 60);
    Fill(walk, *list);
    walk.Arm(*popup, popup->OnPopupShowing, popup->OnPopupShown, popup->OnPopupClosing, popup->OnPopupClosed,
             list->OnClick, list->OnExit);
    frame->Content->OnClick = [link = WeakLink(*popup), frame, inside = WeakLink<TWinControl>(list)](TPersistent&) {
        if (link)
            link->Popup(link->TakesFocus() ? inside.Get() : frame);
    };
    return frame;
}

template <class Edit>
TWinControl* Editor(Walk& walk) {
    TqvCustomEdit& edit = *walk.Make<Edit>();
    TqvCustomEditProperties& properties = edit.Properties();
    walk.Arm(edit, edit.OnEditing, properties.OnChange, properties.OnEditValueChanged, properties.OnValidate,
             properties.OnButtonClick, properties.OnPopupClosed);
    return &edit;
}

template <class Edit>
Edit& DropDown(Walk& walk) {
    auto& edit = static_cast<Edit&>(*Editor<Edit>(walk));
    TqvCustomDropDownEditProperties& properties = edit.Properties();
    properties.SetPopupSizeable(true);
    properties.SetPopupSysPanelStyle(true);
    properties.ImmediatePost = walk.Below(2) == 0;
    walk.Arm(edit, properties.OnInitPopup, properties.OnPopup, properties.OnCloseQuery, properties.OnPopupFinished,
             properties.OnCloseUp);
    return edit;
}

TWinControl* CalcEdit(Walk& walk) { return &DropDown<TqvCalcEdit>(walk); }

TWinControl* DateEdit(Walk& walk) {
    auto& edit = DropDown<TqvDateEdit>(walk);
    edit.Properties().SetKind(TqvCalendarKind(walk.Below(2)));
    edit.Properties().SetYearsInMonthList(walk.Below(2) == 0);
    return &edit;
}

TWinControl* ComboBox(Walk& walk) {
    auto& combo = DropDown<TqvComboBox>(walk);
    TqvComboBoxProperties& properties = combo.Properties();
    for (int item = 0; item < 12; ++item)
        properties.Items().Add(u"a%1"_s.arg(item));
    properties.SetDropDownListStyle(TqvEditDropDownListStyle(walk.Below(3)));
    properties.Revertable = true;
    if (walk.Below(3) == 0)
        walk.Arm(combo, properties.OnDrawItem, properties.OnMeasureItem);
    return &combo;
}

TWinControl* PopupEdit(Walk& walk) {
    auto& edit = DropDown<TqvPopupEdit>(walk);
    edit.Properties().SetPopupControl(walk.Below(2) == 0 ? ComboBox(walk) : Editor<TqvTextEdit>(walk));
    return &edit;
}

TWinControl* CheckList(Walk& walk) {
    auto* const list = walk.Make<TqvCheckListBox>();
    for (int item = 0; item < 20; ++item)
        list->Items().Add(QString::number(item));
    walk.Arm(*list, list->OnClickCheck, list->OnEditValueChanged, list->OnDrawItem);
    return list;
}

TWinControl* RadioGroup(Walk& walk) {
    auto& group = static_cast<TqvRadioGroup&>(*Editor<TqvRadioGroup>(walk));
    for (int item = 0; item < 3; ++item)
        group.Properties().Items().Add(QString::number(item));
    return &group;
}

TWinControl* Memo(Walk& walk) {
    auto& memo = static_cast<TqvMemo&>(*Editor<TqvMemo>(walk));
    memo.Properties().SetScrollBars(ScrollStyle(walk.Below(4)));
    return &memo;
}

TWinControl* MRUEdit(Walk& walk) {
    auto& edit = DropDown<TqvMRUEdit>(walk);
    edit.Properties().SetMaxItemCount(2);
    walk.Arm(edit, edit.Properties().OnDeleteLookupItem, edit.Properties().OnNewLookupDisplayText);
    return &edit;
}

TWinControl* ImageComboBox(Walk& walk) {
    auto& combo = DropDown<TqvImageComboBox>(walk);
    for (int value = 0; value < 3; ++value) {
        TqvImageComboBoxItem& item = combo.Properties().Items().Add();
        item.SetValue(value);
        item.SetDescription(u"a%1"_s.arg(value));
    }
    return &combo;
}

TWinControl* BlobEdit(Walk& walk) {
    auto& edit = DropDown<TqvBlobEdit>(walk);
    edit.Properties().SetBlobEditKind(TqvBlobEditKind(walk.Below(4)));
    return &edit;
}

TWinControl* Pages(Walk& walk) {
    auto* const pages = walk.Make<TqvPageControl>();
    pages->SetStyle(walk.Below(11));
    pages->SetTabPosition(TqvTabPosition(walk.Below(4)));
    pages->SetMultiLine(walk.Below(4) == 0);
    pages->SetOptions(TqvPCOptions(walk.Below(1 << 11)));
    pages->SetOwnerDraw(walk.Below(4) == 0);
    pages->MultiSelect = pages->DockSite = walk.Below(2) == 0;
    for (const QString& caption : {u"&One"_s, u"Two"_s, u"第三"_s}) {
        auto* const sheet = walk.Make<TqvTabSheet>();
        sheet->SetCaption(caption);
        sheet->SetPageControl(pages);
        auto* const edit = walk.Make<TCustomEdit>();
        edit->SetParent(sheet);
        walk.Arm(*sheet, sheet->OnShow, sheet->OnHide, edit->OnEnter, edit->OnExit);
    }
    walk.Arm(*pages, pages->OnChange, pages->OnChanging, pages->OnPageChanging, pages->OnCanClose, pages->OnDrawTab,
             pages->OnDrawTabEx, pages->OnGetImageIndex);
    return pages;
}

void FillTable(Walk& walk, TqvGridTableView& view, int count) {
    const Updating update(view);
    view.DataController().SetRecordCount(count);
    for (int record = 0; record < count; ++record)
        for (int item = 0; item < view.ColumnCount(); ++item)
            view.DataController().SetValue(record, item, walk.Below(4));
}

TqvGridTableView& AddView(Walk& walk, TqvGridControl& grid, TqvGridLevel& level) {
    auto& view = grid.CreateView<TqvGridTableView>();
    level.SetGridView(&view);
    view.OptionsView().SetGroupByBox(walk.Below(4) == 0);
    for (int index = 0; index < 3; ++index)
        view.CreateColumn().DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    return view;
}

// A double click on a row opens its details and the form with the hidden columns, or closes them.
void AddDetails(Walk& walk, TqvGridTableView& view) {
    TqvGridLevel& level = *view.Level();
    level.SetCaption(u"&Master"_s);
    level.Options().SetDetailTabsPosition(TqvGridDetailTabsPosition(walk.Below(3)));
    for (const QString& caption : {u"&One"_s, u"第二"_s}) {
        TqvGridLevel& below = level.Add();
        below.SetCaption(caption);
        AddView(walk, *view.Control(), below);
    }
    view.DataController().OnDetailExpanded = [&walk](TqvCustomDataController& data, int record) {
        auto& master = static_cast<TqvGridTableView&>(*data.GetOwner());
        for (int index = 0; index < master.Details().Count(); ++index)
            if (auto* const detail = static_cast<TqvGridTableView*>(master.Details().View(record, index)))
                FillTable(walk, *detail, 3);
    };
    view.OnDblClick = [link = WeakLink(view)](auto&&...) {
        if (TqvCustomGridRecord* const record = link ? link->Controller().FocusedRecord() : nullptr)
            record->ToggleExpanded();
        if (link)
            link->Controller().SetCustomization(!link->Controller().Customization());
    };
}

// Whether the event only asks for a text, a style, a picture or a measure.
bool IsQuestion(std::string_view event) {
    return event.find("OnGet") != event.npos || event.find("OnCustomDraw") != event.npos ||
           event.find("OnCompare") != event.npos;
}

// Handlers that run for every cell would release a grid at its first painting, so only some are armed. Those that are
// asked for something also change the table now and then.
TWinControl* Table(Walk& walk) {
    auto* const grid = walk.Make<TqvGridControl>();
    TqvGridTableView& view = AddView(walk, *grid, grid->Levels().Add());
    FillTable(walk, view, 20);
    ShowAllParts(view, view.Column(0));
    view.OptionsView().SetFooter(walk.Below(4) == 0);
    view.Column(2).SetGroupIndex(walk.Below(2) - 1);
    if (walk.Below(2) == 0)
        AddDetails(walk, view);
    const auto misbehave = [&walk, link = WeakLink(*grid), table = WeakLink(view)](auto&&...) {
        if (const int choice = walk.Below(300); table && choice == 0)
            Release(table.Get());
        else if (table && choice < 3 && table->ColumnCount() > 0)
            Release(&table->Column(walk.Below(table->ColumnCount())));
        else
            walk.Misbehave(link.Get());
    };
    const auto change = [&walk, table = WeakLink(view)](auto&&...) {
        if (table && walk.Below(12) == 0)
            ChangeTable(walk, *table);
    };
    ForEachTableEvent(view, view.Column(0), [&](const char* name, auto& event) {
        if (const int choice = walk.Below(8); choice == 0)
            event = misbehave;
        else if (choice < 4 && IsQuestion(name))
            event = change;
    });
    return grid;
}

TWinControl* FilterBuilder(Walk& walk) {
    auto* const builder = walk.Make<TqvFilterControl>();
    auto* const table = Create<TFilteredTable>(builder);
    orders::AddItems(*table);
    orders::AddConditions(*table);
    builder->SetLinkComponent(table);
    builder->SetWantTabs(walk.Below(2) == 0);
    builder->OnMouseWheelUp = [builder](auto&&...) { builder->ApplyFilter(); };
    walk.Arm(*builder, builder->OnApplyFilter, builder->OnFocusChanged);
    return builder;
}

// clang-format off
const std::vector<Walk::Maker> Makers = {
    Plain<TButton>, Plain<TCheckBox>, Plain<TRadioButton>, ScrollBar,
    FramedEdit<TCustomEdit>, FramedEdit<TMemo>, FramedList, PopupOpener, PopupOpener,
    Plain<TqvButton>, Plain<TqvListBox>, Editor<TqvTextEdit>, Editor<TqvMaskEdit>,
    Editor<TqvCheckBox>, CheckList, RadioGroup, Plain<TqvGroupBox>, Plain<TqvRadioButton>,
    Editor<TqvSpinEdit>, Editor<TqvTimeEdit>, DateEdit, Plain<TqvCustomCalendar>,
    Editor<TqvCurrencyEdit>, CalcEdit, Plain<TqvCustomCalculator>,
    ComboBox, ComboBox, PopupEdit, Pages, FilterBuilder,
    Memo, Editor<TqvButtonEdit>, Editor<TqvHyperLinkEdit>, MRUEdit, ImageComboBox, Editor<TqvImage>, BlobEdit,
    Table, Table,
};
// clang-format on

}  // namespace

TEST(RandomWalk, SurvivesHandlersThatThrowAndRelease) {
    const StartUp library = StartLibrary();
    const ExceptionHandler handler = SetExceptionHandler([](const QString&) {});
    int menus = 0;
    const MenuRunner runner = SetMenuRunner([&menus](TPopupMenu& menu, TPoint) {
        const int count = menu.Items().Count();
        return count > 0 && ++menus % 2 == 0 ? &menu.Items().Item(menus % count) : nullptr;
    });
    const InScope dialogs(SystemDialogs(),
                          Dialogs{[](const MessageDialog&) { return DialogButton::Cancel; },
                                  [](const FileDialog&) { return QString(); }, [](const QString&) {}, [] {}});
    Clock::Hold(QDateTime({2024, 5, 15}, {12, 0}));

    Walk walk(Makers, unsigned(NumberFromOutside("KWV_WALK_SEED", 1)));
    walk.Run(NumberFromOutside("KWV_WALK_STEPS", 4000));
    EXPECT_GT(walk.Throws, 10);
    EXPECT_GT(walk.Releases, 10);
    EXPECT_GT(walk.Changes, 10);

    Clock::Release();
    SetMenuRunner(runner);
    SetExceptionHandler(handler);
}

}  // namespace kwv
