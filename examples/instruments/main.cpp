// A register of instruments: a table with the repairs of each below it, and beside it a form that edits the focused
// one. It is saved beside the program, and is there again at the next start. With `--picture FILE` the window is
// written there, and nothing is saved.
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/record.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/base/replace_file.h"
#include "platform/base/scope.h"
#include "platform/controls/label.h"
#include "platform/controls/panel.h"
#include "platform/system/settings_store.h"
#include "platform/values/dates.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDateTime>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLockFile>
#include <QMainWindow>
#include <QMessageBox>
#include <QRegularExpression>
#include <QToolBar>

using namespace kwv;

// A text that is checked: two letters and four digits.
struct SerialProperties : TqvTextEditProperties {
    using TqvTextEditProperties::TqvTextEditProperties;

    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<SerialProperties>("SerialProperties", TqvTextEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvCustomEditClass GetEditorClass() const override;

    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override {
        static const QRegularExpression serial("^([A-Z]{2}-\\d{4})?$");
        validation.Error = !serial.match(validation.DisplayValue.ToString()).hasMatch();
        validation.ErrorText = "A serial number is like FG-2041";
        TqvTextEditProperties::ValidateDisplayValue(validation, edit);
    }
};

// The editor has to name them. Otherwise a cell's editor gets the settings, but not the check.
struct SerialEdit : TqvTextEdit {
    using TqvTextEdit::TqvTextEdit;
    const ClassInfo& GetPropertiesClass() const override { return SerialProperties::Info(); }
};

TqvCustomEditClass SerialProperties::GetEditorClass() const { return EditOf<SerialEdit>::Create; }

QJsonValue ToJson(const Variant& value) {
    if (value.IsDate())
        return DateTimeToIso(value.ToDate());
    if (value.IsNumeric())
        return value.ToDouble();
    return value.HasValue() ? QJsonValue(value.ToString()) : QJsonValue();
}

Variant FromJson(const QJsonValue& json, const TqvCustomGridTableItem& column) {
    if (json.isDouble())
        return json.toDouble();
    if (!json.isString())
        return Variant::Null();
    if (column.DataBinding().ValueTypeClass() != &TqvDateTimeValueType)
        return json.toString();
    const std::optional<TDateTime> date = TryIsoToDateTime(json.toString());
    if (!date)
        throw Exception("This is no date: " + json.toString());
    return DateValue{*date};
}

class Register : public QMainWindow {
public:
    Register() {
        resize(800, 400);
        form_->SetClientSize(800, 370);
        fields_panel_.SetParent(form_.get());
        fields_panel_.SetBounds(540, 0, 260, 370);
        fields_panel_.SetAlign(Align::Right);
        grid_.SetParent(form_.get());
        grid_.SetAlign(Align::Client);
        AddColumns();
        AddFields();
        setCentralWidget(form_->Widget());

        QToolBar& tools = *addToolBar("Register");
        const auto add = [&](const char* text, const QKeySequence& key, void (Register::*work)()) {
            tools.addAction(text, key, [this, work] { Guarded([&] { (this->*work)(); }); });
        };
        add("&New", QKeySequence("Ctrl+N"), &Register::AddInstrument);
        add("&Delete", QKeySequence("Ctrl+D"), &Register::Delete);
        add("&Save", QKeySequence::Save, &Register::Save);
    }

    void Load();
    void Save();

protected:
    void closeEvent(QCloseEvent* event) override {
        try {
            Save();
        } catch (const std::exception& error) {
            // On a full disk the window could never be closed otherwise.
            const QString question = QString(error.what()) + "\n\nClose it all the same, and lose what isn't saved?";
            const auto buttons = QMessageBox::Yes | QMessageBox::No;
            event->setAccepted(QMessageBox::warning(this, "Register", question, buttons, QMessageBox::No) ==
                               QMessageBox::Yes);
        }
    }

private:
    void AddColumns();
    void AddFields();
    template <class Editor>
    Editor& AddEditor(const QString& caption);
    template <class Editor>
    void AddField(TqvGridColumn& column);
    // A detail has the same columns as repairs_, and only those there have names.
    static QJsonObject RecordOf(const TqvGridTableView& view, int record, const TqvGridTableView& named);
    void ReadRecord(const QJsonObject& values, TqvGridTableView& view, int record, const TqvGridTableView& named);
    void ReadRegister();
    void KeepOldFile();
    void EnterFirstOnes();
    enum class Typing { Goes, Stays };
    void ShowInstrument(Typing typing);
    void Find(const QString& text);
    void AddInstrument();
    void Delete();

    struct Field {
        TqvGridColumn& Column;
        TqvCustomEdit& Edit;
    };

    const QString folder_ = QCoreApplication::applicationDirPath();
    const QString file_ = folder_ + "/register.json";
    QLockFile in_use_{folder_ + "/register.lock"};
    TIniStore arrangement_{folder_ + "/register.ini"};
    QStringList left_out_;  // what the file has and this version of the program has no column for
    const Owned<TCustomForm> form_ = MakeOwned<TCustomForm>();
    TPanel& fields_panel_ = *Create<TPanel>(form_.get());
    TqvGridControl& grid_ = *Create<TqvGridControl>(form_.get());
    TqvGridTableView& instruments_ = grid_.CreateView<TqvGridTableView>();
    TqvGridTableView& repairs_ = grid_.CreateView<TqvGridTableView>();
    std::vector<Field> fields_;
    bool is_showing_ = false;
};

void Register::AddColumns() {
    instruments_.SetName("Instruments");
    repairs_.SetName("Repairs");
    grid_.Levels().Add().SetGridView(&instruments_);
    grid_.Levels().Item(0).Add().SetGridView(&repairs_);
    const auto add = [](TqvGridTableView& view, const char* name, const char* caption,
                        const TqvValueType& type) -> TqvGridColumn& {
        TqvGridColumn& column = view.CreateColumn();
        column.SetName(name);
        column.SetCaption(caption);
        column.DataBinding().SetValueTypeClass(&type);
        return column;
    };
    add(instruments_, "Name", "Name", TqvWideStringValueType);
    add(instruments_, "Serial", "Serial no.", TqvWideStringValueType).UseProperties<SerialProperties>();
    add(instruments_, "Bought", "Bought", TqvDateTimeValueType);
    add(instruments_, "Price", "Price", TqvCurrencyValueType);
    add(repairs_, "Repaired", "Repaired", TqvDateTimeValueType);
    add(repairs_, "What", "What", TqvWideStringValueType);

    for (TqvGridTableView* const view : {&instruments_, &repairs_}) {
        view->OptionsView().SetGroupByBox(false);
        view->OptionsView().SetColumnAutoWidth(true);
        // Tab and Enter lead through all cells.
        view->OptionsBehavior().SetFocusCellOnTab(true);
        view->OptionsBehavior().SetGoToNextCellOnEnter(true);
        view->OptionsBehavior().SetFocusCellOnCycle(true);
    }
    instruments_.OptionsData().SetAppending(true);  // behind the last one a new one begins
    repairs_.NewItemRow().SetVisible(true);         // by which the keys reach a detail that is empty
    // A new instrument stays while the form beside the table has the focus.
    instruments_.OptionsData().SetCancelOnExit(false);
}

template <class Editor>
Editor& Register::AddEditor(const QString& caption) {
    const int top = 14 + 32 * int(fields_.size());
    auto* const label = Create<TLabel>(&fields_panel_);
    label->SetParent(&fields_panel_);
    label->SetCaption(caption);
    label->SetBounds(14, top + 3, label->Width(), label->Height());
    auto* const editor = Create<Editor>(&fields_panel_);
    editor->SetParent(&fields_panel_);
    editor->SetBounds(85, top, 160, editor->Height());
    return *editor;
}

// What is entered goes into the focused record, which the table then has in edit. It is posted when it loses the focus.
template <class Editor>
void Register::AddField(TqvGridColumn& column) {
    auto& editor = AddEditor<Editor>(column.Caption());
    fields_.push_back({column, editor});
    editor.Properties().OnEditValueChanged = [&](auto&) {
        if (!is_showing_)
            column.SetEditValue(editor.EditValue());
    };
    // The record is in edit from the first key on.
    editor.OnEditing = [&](auto&, bool&) { instruments_.DataController().Edit(); };
}

void Register::AddFields() {
    AddField<TqvTextEdit>(instruments_.Column(0));
    AddField<SerialEdit>(instruments_.Column(1));
    AddField<TqvDateEdit>(instruments_.Column(2));
    AddField<TqvCurrencyEdit>(instruments_.Column(3));
    instruments_.OnFocusedRecordChanged = [this](auto&, auto* previous, auto* focused, bool) {
        const bool has_only_moved = focused && previous == focused;  // as when the table is sorted
        ShowInstrument(has_only_moved ? Typing::Stays : Typing::Goes);
    };
    instruments_.DataController().OnDataChanged = [this](auto&) { ShowInstrument(Typing::Stays); };

    auto& find = AddEditor<TqvTextEdit>("Find");
    find.Properties().OnChange = [&](auto&) { Find(find.Text()); };
}

void Register::ShowInstrument(Typing typing) {
    // The row of a group can have the focus too. It would answer the values of its first record, and a filter row
    // those that it filters by.
    const TqvCustomGridRecord* const record = instruments_.Controller().FocusedRecord();
    const bool is_instrument = record && record->IsData() && !instruments_.Controller().IsFilterRowFocused();
    if (!is_instrument)
        typing = Typing::Goes;
    const InScope showing(is_showing_, true);
    for (const auto& [column, edit] : fields_) {
        const Variant value = is_instrument ? column.GetEditValue() : Variant::Null();
        // What was saved half typed shows as it is: "3." would become "3", and the next digit make 35 of it.
        const bool has_come_anew = !edit.EditModified() && edit.EditValue() != value;
        if (typing == Typing::Goes || has_come_anew)
            edit.SetEditValue(value);
        edit.SetEnabled(is_instrument);  // last, since half a date would be refused here
    }
}

// The filter that somebody has chosen in the table goes on beside it, and only that one is stored.
void Register::Find(const QString& text) {
    auto& data = instruments_.DataController();
    if (text.isEmpty())
        return data.SetOnFilterRecord(nullptr);
    data.SetOnFilterRecord([this, text](auto& records, int record, bool& accept) {
        accept = records.GetDisplayText(record, fields_[0].Column.Index()).contains(text, Qt::CaseInsensitive);
    });
}

void Register::AddInstrument() {
    form_->StoreTyping();  // which belongs to the instrument that has the focus now
    instruments_.DataController().Append();
    fields_[0].Edit.SetFocus();
}

// Where the repairs of an instrument have the focus, one of those is meant.
void Register::Delete() {
    if (auto* const focused = dynamic_cast<TqvGridTableView*>(grid_.FocusedView()))
        focused->Controller().DeleteSelection();
}

void Register::Save() {
    form_->StoreTyping();  // it raises when that is refused

    const auto& data = instruments_.DataController();
    const int empty = data.IsEditingUnsaved() ? data.GetEditingRecordIndex() : -1;  // nothing is typed there yet
    QJsonArray instruments;
    for (int record = 0; record < data.RecordCount(); ++record) {
        if (record == empty)
            continue;
        QJsonObject instrument = RecordOf(instruments_, record, instruments_);
        QJsonArray done;
        // There is no table of repairs before it is first opened or filled.
        if (auto* const repairs = dynamic_cast<TqvGridTableView*>(instruments_.Details().FindView(record, 0)))
            for (int repair = 0; repair < repairs->DataController().RecordCount(); ++repair)
                done += RecordOf(*repairs, repair, repairs_);
        instrument["Repairs"] = done;
        instruments += instrument;
    }
    if (const auto failure = ReplaceFile(file_, QJsonDocument(instruments).toJson()))
        throw Exception("The register isn't saved: " + *failure);
    for (TqvGridTableView* const view : {&instruments_, &repairs_})
        view->StoreTo(arrangement_);
}

void Register::Load() {
    // Of two copies, the one that saves last would drop what the other has saved.
    if (!in_use_.tryLock(0) && in_use_.error() == QLockFile::LockFailedError)
        throw Exception("The register is open already, in another window of this program");
    if (QFile::exists(file_))
        ReadRegister();
    else
        EnterFirstOnes();
    for (TqvGridTableView* const view : {&instruments_, &repairs_})
        Guarded([&] { view->RestoreFrom(arrangement_); });
    instruments_.DataController().GotoFirst();  // until then none has the focus
}

// By the names of the columns, so that the next version may have others.
QJsonObject Register::RecordOf(const TqvGridTableView& view, int record, const TqvGridTableView& named) {
    QJsonObject values;
    for (int i = 0; i < named.ColumnCount(); ++i) {
        const int column = view.FindItemByID(named.Column(i).ID())->Index();
        values[named.Column(i).Name()] = ToJson(view.DataController().GetValue(record, column));
    }
    return values;
}

void Register::ReadRecord(const QJsonObject& values, TqvGridTableView& view, int record,
                          const TqvGridTableView& named) {
    for (const QString& name : values.keys())
        if (const TqvCustomGridTableItem* const column = named.FindItemByName(name))
            view.DataController().SetValue(record, view.FindItemByID(column->ID())->Index(),
                                           FromJson(values[name], *column));
        else if (name != "Repairs")
            left_out_ += name;
}

void Register::ReadRegister() {
    QFile file(file_);
    QJsonParseError error;
    if (!file.open(QFile::ReadOnly))
        throw Exception("The register can't be read: " + file.errorString());
    const QJsonDocument document = QJsonDocument::fromJson(file.readAll(), &error);
    if (!document.isArray())
        throw Exception("The register is damaged: " + error.errorString());

    for (const QJsonValue instrument : document.array()) {
        const int record = instruments_.DataController().AppendNewRecord();
        ReadRecord(instrument.toObject(), instruments_, record, instruments_);
        for (const QJsonValue repair : instrument["Repairs"].toArray()) {
            auto& repairs = dynamic_cast<TqvGridTableView&>(*instruments_.Details().View(record, 0));
            ReadRecord(repair.toObject(), repairs, repairs.DataController().AppendNewRecord(), repairs_);
        }
    }
    if (!left_out_.isEmpty())
        KeepOldFile();
}

// Another version of the program has written what this one has no place for. It would be gone with the next saving.
void Register::KeepOldFile() {
    const QString copy = file_ + QDateTime::currentDateTime().toString("-yyyyMMdd-hhmmss");
    if (!QFile::copy(file_, copy))
        throw Exception("The register can't be copied to " + copy);
    left_out_.removeDuplicates();
    Guarded([&] { throw Exception("Not all could be read of: " + left_out_.join(", ") + ". It stays in " + copy); });
}

void Register::EnterFirstOnes() {
    auto& data = instruments_.DataController();
    const struct {
        const char *Name, *Serial;
        double Bought, Price;
    } rows[] = {{"Function generator", "FG-2041", EncodeDate(2024, 3, 8), 1280},
                {"Frequency counter", "FC-0017", EncodeDate(2025, 11, 2), 645.5},
                {"Power amplifier", "PA-1130", EncodeDate(2026, 1, 19), 899}};
    for (const auto& row : rows) {
        const int record = data.AppendNewRecord();
        data.SetValue(record, 0, QString(row.Name));
        data.SetValue(record, 1, QString(row.Serial));
        data.SetValue(record, 2, DateValue{row.Bought});
        data.SetValue(record, 3, row.Price);
    }
    auto& repairs = instruments_.Details().View(0, 0)->DataController();
    repairs.AppendNewRecord();
    repairs.SetValue(0, 0, DateValue{EncodeDate(2025, 6, 17)});
    repairs.SetValue(0, 1, QString("Output stage"));
    instruments_.Details().Expand(0, Recurse::No);
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    Register window;
    if (!Guarded([&] { window.Load(); }))
        return 1;  // so that what can't be read isn't replaced
    window.show();
    const QStringList arguments = application.arguments();
    if (arguments.value(1) != "--picture")
        return application.exec();
    application.processEvents();
    return window.grab().save(arguments.value(2)) ? 0 : 1;
}
