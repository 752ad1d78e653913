// A person types into a table with details, into editors and onto pages, on two forms and one in a window of plain Qt,
// and one text in three is refused. In between the person goes elsewhere, and the program takes away what is being
// typed into, also while a dialog is open. After each step the keys go where the person can see it, Escape frees a
// refused text, and no text that was accepted is missing from the data.
//
// KWV_WALK_STEPS and KWV_WALK_SEED make it another walk. When it fails, it prints its last steps.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/table/record_source.h"
#include "library/editors/set/repository/repository_items.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/pagecontrol/page_control.h"
#include "library/start_up.h"
#include "platform/base/clock.h"
#include "platform/objects/class_info.h"
#include "tests/library/whole/typed_texts.h"
#include "tests/library/whole/walk.h"

#include <QApplication>
#include <QLineEdit>
#include <QVBoxLayout>
#include <gtest/gtest.h>
#include <iostream>
#include <list>

namespace kwv {
namespace {

// Records of the application, which outlast the view that shows them.
class OwnRecords : public TqvCustomRecordSource {
public:
    explicit OwnRecords(std::set<QString>& stored) : stored_(stored) {}

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        std::vector<int> numbers;
        for (const auto& [number, values] : records_)
            numbers.push_back(number);
        return numbers;
    }
    int AppendSourceRecord(const TqvCustomDataController&) override {
        records_[++last_number_];
        return last_number_;
    }
    void DeleteSourceRecord(int record) override { records_.erase(record); }
    Variant GetValue(int record, int item) override { return records_[record][item]; }
    void SetValue(int record, int item, const Variant& value) override {
        records_[record][item] = item == 0 || !value.HasValue() ? value : Variant(value.ToInt());
        stored_.insert(value.ToString());
    }

private:
    std::map<int, std::map<int, Variant>> records_;
    int last_number_ = 0;
    std::set<QString>& stored_;
};

TqvGridColumn& ColumnOf(const TqvGridTableView& view, int id) {
    return static_cast<TqvGridColumn&>(*view.FindItemByID(id));
}

class LeavingWalk {
public:
    explicit LeavingWalk(unsigned seed);
    ~LeavingWalk();
    void Run(int steps);

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }
    template <class T>
    T* AnyOf(std::vector<WeakLink<T>>& all) {
        std::erase_if(all, [](const auto& link) { return !link; });
        return all.empty() ? nullptr : all[std::size_t(Below(int(all.size())))].Get();
    }
    TForm& AnyForm() { return *forms_[Below(3)]; }
    void Note(const std::string& words) { steps_.back() += " " + words; }

    void ChooseWindow();
    void Complete();
    void CompleteGrid();
    void CompleteLevel(TqvGridLevel& level);
    TqvGridTableView& NewView(bool has_own_records);
    void AddPages(TForm& form);
    void AddPage();
    void AddEditor();
    void Place(TqvComboBox& editor);

    void TakeStep();
    void ChangeProgram();
    void ChangeProgramDuringDialog();
    void TypeText();
    void TakeBack();
    void PressKey();
    void UseMouse();
    void ChangeGrid(int change);
    void MoveOutOfFilter(TqvGridTableView& view, int record);
    void InsertRecord(TqvGridTableView& view, int record);
    void DeleteRecord(TqvGridTableView& view, int record);
    void ChangeForms(int change);
    void Check(int refused_before);

    std::mt19937 random_;
    QWidget host_;
    QLineEdit line_{&host_};
    Owned<TForm> forms_[3];  // the last one stands in the host
    std::list<OwnRecords> records_;
    TqvEditRepositoryItem* shared_ = nullptr;
    WeakLink<TqvGridControl> grid_;
    std::vector<WeakLink<TqvPageControl>> page_controls_;
    std::vector<WeakLink<TqvTabSheet>> pages_;
    std::vector<WeakLink<TqvComboBox>> editors_;
    TypedTexts texts_;
    int last_text_ = 100;
    std::vector<std::string> messages_, steps_;
    ExceptionHandler handler_;
    Hand hand_;
    QTimer loop_watch_;
};

LeavingWalk::LeavingWalk(unsigned seed) : random_(seed) {
    handler_ = SetExceptionHandler([this](const QString& message) { messages_.push_back(message.toStdString()); });
    for (int index = 0; index < 2; ++index) {
        forms_[index] = MakeOwned<TForm>();
        forms_[index]->SetBounds(index * 440, 0, 430, 460);
        forms_[index]->Show();
    }
    forms_[2] = MakeOwned<TForm>();
    auto* const layout = new QVBoxLayout(&host_);
    layout->addWidget(&line_);
    layout->addWidget(forms_[2]->Widget(), 1);
    host_.setGeometry(0, 480, 430, 460);
    host_.show();
    auto& shared = *Create<TqvEditRepositoryTextItem>(forms_[0].get());
    shared.Properties().OnValidate = TypedTexts::Validate;
    shared_ = &shared;
    // A dialog is closed as soon as it opens. In a form that shows above it, Escape would take back what was typed.
    QObject::connect(&loop_watch_, &QTimer::timeout, [this] {
        const TCustomForm* const active = Desk::Get().ActiveForm();
        if (Desk::Get().LoopDepth() > 0 && !(active && !active->IsModal()))
            hand_.Key(u"Esc"_s);
    });
    loop_watch_.start(5);
}

LeavingWalk::~LeavingWalk() {
    for (auto& form : forms_)
        form.reset();
    Settle();
    SetExceptionHandler(handler_);
}

void LeavingWalk::Run(int steps) {
    for (int step = 0; step < steps && !::testing::Test::HasFailure(); ++step) {
        steps_.push_back(std::to_string(step) + ":");
        Desk::Get().Enter([this] { Complete(); });
        Settle();
        messages_.clear();
        const int refused_before = texts_.RefusedCount();
        TakeStep();
        Settle();
        ChooseWindow();
        Check(refused_before);
    }
    if (::testing::Test::HasFailure())
        for (std::size_t step = steps_.size() - std::min<std::size_t>(steps_.size(), 30); step < steps_.size(); ++step)
            std::cout << steps_[step] << std::endl;
}

// When a window goes that was reached from one of plain Qt, the display chooses the next one. Here is none that does.
void LeavingWalk::ChooseWindow() {
    for (QWidget* const window : QApplication::topLevelWidgets())
        if (!QApplication::activeWindow() && window->isVisible()) {
            window->activateWindow();
            Settle();
        }
}

// --- the scene. What the program has released comes back.

void LeavingWalk::Complete() {
    for (const auto& form : forms_)
        if (!form->Visible() && (OneIn(4) || !Desk::Get().ActiveForm()))
            form->Show();
    if (!host_.isVisible() && OneIn(4))
        host_.show();
    CompleteGrid();
    AnyOf(page_controls_);
    while (page_controls_.size() < 2)
        AddPages(*forms_[page_controls_.size()]);
    AnyOf(pages_);
    while (pages_.size() < 5)
        AddPage();
    AnyOf(editors_);
    while (editors_.size() < 8)
        AddEditor();
}

void LeavingWalk::CompleteGrid() {
    if (!grid_) {
        grid_ = Create<TqvGridControl>(forms_[0].get());
        grid_->SetBounds(0, 0, 400, 260);
        grid_->SetParent(forms_[0].get());
        grid_->Levels().Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);
    }
    CompleteLevel(grid_->Levels());
}

// Two levels stand on top, and each has two of details.
void LeavingWalk::CompleteLevel(TqvGridLevel& level) {
    if (!level.IsRoot() && !level.GridView())
        level.SetGridView(&NewView(level.IsTop() && OneIn(2)));
    while ((level.IsRoot() || level.IsTop()) && level.Count() < 2)
        level.Add().SetCaption(level.Count() == 1 ? u"&One"_s : u"&Two"_s);
    for (TqvGridLevel* const below : std::vector(level.Items()))
        CompleteLevel(*below);
}

void Fill(TqvGridTableView& view) {
    TqvGridDataController& data = view.DataController();
    if (data.RecordCount() > 0)
        return;
    const Updating update(view);
    data.SetRecordCount(4);
    for (int record = 0; record < data.RecordCount(); ++record)
        for (int item = 0; item < view.ItemCount(); ++item)
            data.SetValue(record, item, record);
}

// The person types into the first two columns. The program fills the hidden one, by which the view is filtered.
TqvGridTableView& LeavingWalk::NewView(bool has_own_records) {
    auto& view = grid_->CreateView<TqvGridTableView>();
    const Updating update(view);
    view.OptionsView().SetGroupByBox(false);
    for (const QString& caption : {u"Name"_s, u"Count"_s, u"Rank"_s}) {
        TqvGridColumn& column = view.CreateColumn();
        column.SetCaption(caption);
        column.SetWidth(90);
    }
    view.Column(0).UseProperties<TqvTextEditProperties>().OnValidate = TypedTexts::Validate;
    view.Column(1).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    view.Column(2).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    view.Column(2).SetVisible(false);
    TqvGridDataController& data = view.DataController();
    if (has_own_records)
        data.SetCustomDataSource(&records_.emplace_back(texts_.Stored()));
    data.Filter().AddCondition(nullptr, &view.Column(2), TqvFilterOperatorKind::Less, 100, u"100"_s);
    data.OnAfterPost = [this](TqvCustomDataController& posted) {
        texts_.NotePosted(static_cast<TqvGridTableView&>(*posted.GetOwner()));
    };
    data.OnDetailExpanded = [](TqvCustomDataController& expanded, int record) {
        GridDetails& details = static_cast<TqvGridTableView&>(*expanded.GetOwner()).Details();
        for (int index = 0; index < details.Count(); ++index)
            if (auto* const detail = static_cast<TqvGridTableView*>(details.View(record, index)))
                Fill(*detail);
    };
    Fill(view);
    return view;
}

void LeavingWalk::AddPages(TForm& form) {
    auto* const pages = Create<TqvPageControl>(&form);
    pages->SetBounds(0, 330, 400, 100);
    pages->SetParent(&form);
    page_controls_.emplace_back(pages);
}

void LeavingWalk::AddPage() {
    auto* const page = Create<TqvTabSheet>(forms_[0].get());
    page->SetCaption(u"Page &%1"_s.arg(Below(5)));
    page->SetPageControl(AnyOf(page_controls_));
    pages_.emplace_back(page);
}

void LeavingWalk::AddEditor() {
    auto* const editor = Create<TqvComboBox>(forms_[0].get());
    editor->Properties().OnValidate = TypedTexts::Validate;
    editor->Properties().Items().SetLines({u"item 1"_s, u"item 2"_s});
    Place(*editor);
    editors_.emplace_back(editor);
}

// On a page, or in the strip between the grid and the pages.
void LeavingWalk::Place(TqvComboBox& editor) {
    const int left = 4 + Below(4) * 100, top = 4 + Below(2) * 30;
    if (OneIn(2)) {
        editor.SetBounds(left, top, 90, 21);
        return editor.SetParent(AnyOf(pages_));
    }
    editor.SetBounds(left, 266 + top, 90, 21);
    editor.SetParent(&AnyForm());
}

// --- the steps

void LeavingWalk::TakeStep() {
    const int step = Below(20);
    if (step < 7)
        return TypeText();
    if (step == 7)
        return TakeBack();
    if (step < 11)
        return PressKey();
    if (step < 16)
        return UseMouse();
    OneIn(8) ? ChangeProgramDuringDialog() : ChangeProgram();
}

void LeavingWalk::ChangeProgram() {
    constexpr int GridChanges = 27, FormChanges = 16;
    Desk::Get().Enter([this] {
        if (OneIn(3))
            return ChangeForms(Below(FormChanges));
        if (!OneIn(4))
            return ChangeGrid(Below(GridChanges));
        const Updating together(*grid_);
        ChangeGrid(Below(GridChanges));
        CompleteGrid();
        ChangeGrid(Below(GridChanges));
    });
}

void LeavingWalk::ChangeProgramDuringDialog() {
    Note("during a dialog");
    const auto dialog = MakeOwned<TForm>();
    dialog->SetBounds(500, 500, 100, 60);
    InNextLoop([&] {
        ChangeProgram();
        Settle();
        dialog->Result = mrOk;
    });
    dialog->ShowModal();
}

void LeavingWalk::TypeText() {
    const std::optional<TypingPlace> place = TypingPlace::OfFocus();
    if (!place)
        return UseMouse();
    const QString text = QString::number(++last_text_) + (OneIn(3) ? u"x"_s : QString());
    Note("type " + text.toStdString());
    texts_.Note(*place, text);
    if (place->OpenEditor())
        hand_.Key(u"Ctrl+A"_s);
    hand_.Type(text);
    EXPECT_EQ(place->ShownText().toStdString(), text.toStdString()) << "the keys don't arrive";
}

// The first Escape may only close a list.
void LeavingWalk::TakeBack() {
    Note("Esc");
    const auto in_edit = texts_.InEdit();
    hand_.Key(u"Esc"_s);
    hand_.Key(u"Esc"_s);
    texts_.TakeBack(in_edit);
    const std::optional<TypingPlace> place = TypingPlace::OfFocus();
    EXPECT_FALSE(place && TypedTexts::IsRefused(place->ShownText())) << "Escape doesn't free it";
}

void LeavingWalk::PressKey() {
    // clang-format off
    constexpr const char* Keys[] = {
        "Tab", "Shift+Tab", "Ctrl+Tab", "Return", "Up", "Down", "Left", "Right", "Home", "End", "PgUp", "PgDown",
        "F2", "F4", "Alt+Down", "Alt+O", "Alt+T", "Alt+1", "Alt+2", "Ctrl+Home", "Ctrl+End",
    };
    // clang-format on
    const char* const key = Keys[Below(int(std::size(Keys)))];
    Note(key);
    hand_.Key(QString::fromLatin1(key));
}

void LeavingWalk::UseMouse() {
    const int choice = Below(8);
    const TWinControl& control = choice < 4   ? static_cast<TWinControl&>(*grid_)
                                 : choice < 6 ? static_cast<TWinControl&>(*AnyOf(editors_))
                                              : *AnyOf(page_controls_);
    const int x = Below(control.Width()), y = Below(choice < 6 ? control.Height() : 20);
    const bool turns_wheel = OneIn(6);
    if (OneIn(12)) {
        Note("click the host's line");
        const QPoint at = line_.mapToGlobal(QPoint(5, 5));
        return hand_.Click({at.x(), at.y()});
    }
    Note((turns_wheel ? "wheel over " : "click ") + control.Class().Name().toStdString() + " " + std::to_string(x) +
         "," + std::to_string(y));
    if (!control.IsWindowVisible())
        return;
    if (!turns_wheel)
        return hand_.Click(control, x, y);
    hand_.Move(control, x, y);
    hand_.Wheel(OneIn(2) ? 1 : -1);
}

void LeavingWalk::ChangeGrid(int change) {
    TqvGridLevel& top = grid_->Levels().Item(Below(2));
    TqvGridLevel& level = OneIn(2) ? top : top.Item(Below(2));
    auto& master = static_cast<TqvGridTableView&>(*top.GridView());
    auto& view = static_cast<TqvGridTableView&>(*level.GridView());
    TqvGridColumn& column = ColumnOf(view, Below(2));
    TqvDataFilterCriteria& filter = view.DataController().Filter();
    const int record = Below(std::max(master.DataController().RecordCount(), 1));
    Note("grid: change " + std::to_string(change) + " of level " + std::to_string(top.Index()) +
         (level.IsTop() ? "" : "." + std::to_string(level.Index())) + ", column " + std::to_string(column.ID()) +
         ", record " + std::to_string(record));
    switch (change) {
        case 0: return top.SetActive(true);
        case 1: return level.SetVisible(!level.Visible());
        case 2: return column.SetVisible(!column.Visible());
        case 3: column.ChangeGroupIndex(column.GroupIndex() < 0 ? 0 : -1); return;
        case 4: return view.Preview().SetColumn(view.Preview().Column() ? nullptr : &column);
        case 5: return view.OptionsSelection().SetCellSelect(!view.OptionsSelection().CellSelect());
        case 6: return filter.SetActive(!filter.IsFiltering());
        case 7: return column.SetSortOrder(TqvDataSortOrder(Below(3)));
        case 8: return level.SetGridView(nullptr);
        case 9: return OneIn(4) ? Release(&level) : void();
        case 10: return OneIn(4) ? texts_.Forget(view), Release(&view) : void();
        case 16: return OneIn(4) ? Release(grid_.Get()) : void();
        case 11: grid_->SetEnabled(false); return grid_->SetEnabled(true);
        case 12: grid_->SetVisible(false); return grid_->SetVisible(true);
        case 13: return grid_->SetParent(&AnyForm());
        case 14: return MoveOutOfFilter(master, record);
        case 15: return master.Details().Collapse(record, Recurse::No);
        case 17: return column.SetRepositoryItem(column.RepositoryItem() ? nullptr : shared_);
        case 18: return column.SetIndex(Below(3));
        case 19: return view.OptionsBehavior().SetAlwaysShowEditor(!view.OptionsBehavior().AlwaysShowEditor());
        case 20:
            grid_->StoreTyping();  // or switching editing off would drop it
            view.OptionsData().SetEditing(false);
            return view.OptionsData().SetEditing(true);
        case 21: return master.NewItemRow().SetVisible(!master.NewItemRow().Visible());
        case 22: return master.FilterRow().SetVisible(!master.FilterRow().Visible());
        case 23: return InsertRecord(master, record);
        case 24: return DeleteRecord(master, record);
        default: return master.Details().Expand(record, Recurse::No);
    }
}

// Or back into it. The view of a hidden level has no records of the application.
void LeavingWalk::MoveOutOfFilter(TqvGridTableView& view, int record) {
    if (record < view.DataController().RecordCount())
        view.DataController().SetValue(record, ColumnOf(view, 2).Index(), OneIn(2) ? 500 : 5);
}

void LeavingWalk::InsertRecord(TqvGridTableView& view, int record) {
    TqvGridDataController& data = view.DataController();
    if (data.RecordCount() < 6)
        texts_.NoteMove(view, data.InsertNewRecord(record), 1);
}

void LeavingWalk::DeleteRecord(TqvGridTableView& view, int record) {
    if (view.DataController().RecordCount() < 4)
        return;
    texts_.NoteMove(view, record, -1);
    view.DataController().DeleteRecordAt(record);
}

void LeavingWalk::ChangeForms(int change) {
    TqvTabSheet& page = *AnyOf(pages_);
    TqvComboBox& editor = *AnyOf(editors_);
    Note("forms: change " + std::to_string(change));
    switch (change) {
        case 0: return page.PageControl()->SetActivePage(&page);
        case 1: return page.SetTabVisible(!page.TabVisible());
        case 2: return OneIn(3) ? Release(&page) : void();
        case 3: return page.SetPageControl(AnyOf(page_controls_));
        case 4: return editor.SetVisible(!editor.Visible());
        case 5: return editor.SetEnabled(!editor.Enabled());
        case 6: return OneIn(3) ? Release(&editor) : void();
        case 7: return Place(editor);
        case 8: return AnyForm().StoreTyping();
        case 9: return AnyForm().Hide();
        case 10: return AnyForm().Show();
        case 11: return host_.hide();
        case 12: return line_.setFocus();
        case 13: return AnyForm().Close();
        case 14: return forms_[Below(2)]->RecreateWnd();  // a host has to take in a new widget itself
        default: return editor.SetFocus();
    }
}

// --- what holds after each step

void LeavingWalk::Check(int refused_before) {
    EXPECT_LE(int(messages_.size()), refused_before) << "one message is enough: " << messages_.front();
    const TWinControl* const focus = Desk::Get().Focus();
    EXPECT_TRUE(!focus || (focus->IsWindowVisible() && focus->CanFocus())) << "nobody sees where the keys go";
    EXPECT_TRUE(focus || line_.hasFocus() || !QApplication::activeWindow()) << "nobody has the keys";
    if (grid_ && grid_->ContainsControl(focus) && grid_->ActiveView()) {
        const TqvCustomGridView* const view = grid_->FocusedView();
        EXPECT_TRUE(view && view->CanFocus() && view->Site().HoldsFocus()) << "the focused view has no keys";
    }
    texts_.Check();
}

}  // namespace

TEST(RandomWalk, LosesNoAcceptedText) {
    const StartUp library = StartLibrary();
    Clock::Hold(QDateTime({2024, 5, 15}, {12, 0}));
    LeavingWalk(unsigned(NumberFromOutside("KWV_WALK_SEED", 1))).Run(NumberFromOutside("KWV_WALK_STEPS", 250));
    Clock::Release();
}

}  // namespace kwv
