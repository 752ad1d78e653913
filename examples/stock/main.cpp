// Products from a database. Each record is saved as soon as somebody has finished it. Two columns offer the same
// suppliers, and so does a dialog.
#include "examples/show.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/set/repository/repository_items.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/controls/button.h"
#include "platform/controls/panel.h"
#include "platform/windows/dialogs.h"

#include <QApplication>
#include <QBuffer>
#include <QPainter>

using namespace kwv;

enum Field { Number, Name, Supplier, Substitute, Photo };

// In place of a database: an "insert" answers the new product's number, an "update" its old one. Products need a name.
int Save(const Variant& number, const Variant& name) {
    static int last_number = 0;
    if (!name.HasValue())
        throw Exception("A product needs a name");
    return number.HasValue() ? number.ToInt() : ++last_number;
}

QByteArray DrawPhoto(const QColor& color) {
    QImage image(60, 24, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter(&image).fillRect(6, 4, 48, 16, color);
    QByteArray file;
    QBuffer buffer(&file);
    image.save(&buffer, "PNG");
    return file;
}

TButton& AddButton(TWinControl& parent, const char* caption, int left, int top) {
    auto* const button = Create<TButton>(&parent);
    button->SetParent(&parent);
    button->SetBounds(left, top, 120, 25);
    button->SetCaption(caption);
    return *button;
}

// A dialog. Enter clicks its default button, and Esc the one that cancels.
void OrderFrom(TqvEditRepositoryItem& suppliers) {
    const auto dialog = MakeOwned<TForm>();
    dialog->SetCaption("Order");
    dialog->SetBorderStyle(BorderStyle::Dialog);
    dialog->SetClientSize(268, 110);
    dialog->Position = FormPosition::OwnerFormCenter;
    auto* const supplier = Create<TqvImageComboBox>(dialog.get());
    supplier->SetParent(dialog.get());
    supplier->SetBounds(10, 10, 248, supplier->Height());
    supplier->SetRepositoryItem(&suppliers);
    auto* const pieces = Create<TqvSpinEdit>(dialog.get());
    pieces->SetParent(dialog.get());
    pieces->SetBounds(10, 40, 120, pieces->Height());
    pieces->SetEditValue(10);

    TButton &order = AddButton(*dialog, "&Order", 10, 75), &cancel = AddButton(*dialog, "Cancel", 138, 75);
    order.SetDefault(true);
    order.ModalResult = mrOk;
    cancel.Cancel = true;
    cancel.ModalResult = mrCancel;
    // What is thrown here is shown, and the dialog stays.
    dialog->OnCloseQuery = [&](TCustomForm& closing, bool&) {
        if (closing.Result == mrOk && !supplier->EditValue().HasValue())
            throw Exception("Choose a supplier");
    };
    if (dialog->ShowModal() == mrOk)
        SystemDialogs().ShowMessage({.Text = pieces->Text() + " pieces from " + supplier->Text()});
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption("Stock");
    form->SetClientSize(520, 180);
    auto* const tools = Create<TPanel>(form.get());
    tools->SetParent(form.get());
    tools->SetHeight(33);
    tools->SetAlign(Align::Top);
    auto* const grid = Create<TqvGridControl>(form.get());
    grid->SetParent(form.get());
    grid->SetAlign(Align::Client);

    auto& view = grid->CreateView<TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetGroupByBox(false);
    for (const char* const caption : {"No.", "Name", "Supplier", "Substitute from", "Photo"})
        view.CreateColumn().SetCaption(caption);
    view.Column(Number).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    view.Column(Name).DataBinding().SetValueTypeClass(&TqvWideStringValueType);

    // The number is the database's. Tab and the arrow keys pass it by.
    view.Column(Number).Options().SetEditing(false);
    view.Column(Number).Options().SetFocusing(false);

    auto& suppliers = *Create<TqvEditRepositoryImageComboBoxItem>(form.get());
    for (const auto& [number, name] : {std::pair{17, "Lantern Audio"}, {23, "Harbour Radio"}, {31, "North Relays"}}) {
        auto& item = suppliers.Properties().Items().Add();
        item.SetValue(number);      // which the record has
        item.SetDescription(name);  // which people see
    }
    for (const Field field : {Supplier, Substitute}) {
        view.Column(field).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
        view.Column(field).SetRepositoryItem(&suppliers);
        view.Column(field).Options().SetSortByDisplayText(TqvGridItemSortByDisplayText::On);  // not by number
    }

    view.Column(Photo).DataBinding().SetValueTypeClass(&TqvVariantValueType);
    view.Column(Photo).UseProperties<TqvImageProperties>();

    auto& data = view.DataController();
    for (const auto& [name, supplier, color] :
         {std::tuple{"Fuse", 23, Qt::darkCyan}, {"Relay", 31, Qt::darkBlue}, {"Probe", 17, Qt::darkRed}}) {
        const int record = data.AppendNewRecord();
        data.SetValue(record, Name, QString(name));
        data.SetValue(record, Number, Save(Variant::Null(), QString(name)));
        data.SetValue(record, Supplier, supplier);
        data.SetValue(record, Photo, Variant::Bytes(DrawPhoto(color)));
    }

    const TqvGridColumn &number = view.Column(Number), &name = view.Column(Name);  // wherever people drag them
    // What is thrown here is shown, and the record stays open.
    data.OnBeforePost = [&](auto&) {
        const int record = data.GetEditingRecordIndex();
        const Variant key = data.GetValue(record, number.Index());
        data.SetValue(record, number.Index(), Save(key, data.GetValue(record, name.Index())));
    };

    view.OptionsBehavior().SetFocusCellOnTab(true);
    view.OptionsBehavior().SetGoToNextCellOnEnter(true);
    view.OptionsBehavior().SetFocusCellOnCycle(true);
    view.OptionsBehavior().SetFocusFirstCellOnNewRecord(true);
    view.OptionsData().SetAppending(true);
    AddButton(*tools, "&New product", 4, 4).OnClick = [&](auto&) {
        grid->SetFocus();
        view.Controller().InsertOrAppend(NewRecordPlace::AtEnd);
    };
    AddButton(*tools, "&Order…", 128, 4).OnClick = [&](auto&) { OrderFrom(suppliers); };
    return Show(*form);
}
