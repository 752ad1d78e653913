// A filter builder on a form, linked to six records, and the moves by which a person works it.
#pragma once

#include "library/data/start_up.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/set/start_up.h"
#include "library/editors/start_up.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_view_info.h"
#include "library/filtercontrol/start_up.h"
#include "library/foundation/start_up.h"
#include "platform/base/stream.h"
#include "platform/windows/menu.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"
#include "tools/gallery/filtered_table.h"

namespace kwv {

using Kind = TqvFilterOperatorKind;
using Part = TqvFilterControlPart;
using Records = std::vector<int>;

class BuilderTest : public WindowTest {
protected:
    static constexpr int Country = 0, Price = 1;

    BuilderTest() {
        table->AddItem(u"Country"_s, TqvWideStringValueType);
        table->AddItem(u"Price"_s, TqvFloatValueType);
        const Variant null = Variant::Null();
        const std::vector<Variant> records[] = {{u"Spain", 5},  {u"Italy", 10}, {u"Sweden", 7.5},
                                                {u"spain", 20}, {null, 8},      {u"Spain", null}};
        for (const auto& record : records)
            table->AddRecord(record);

        form->SetClientSize(500, 260);
        builder->SetParent(form.get());
        builder->SetBounds(0, 0, 500, 220);
        builder->SetFont(BoxFont());
        builder->LookAndFeel().SetNativeStyle(false);
        builder->SetLinkComponent(table.get());
        Show();
    }
    ~BuilderTest() override {
        form.reset();
        SetMenuRunner(menus_before_);
    }

    // Has the builder show what the table's filter is now.
    void Relink() {
        builder->SetLinkComponent(nullptr);
        builder->SetLinkComponent(table.get());
    }
    void UseEmptyTable() { table = MakeOwned<TFilteredTable>(); }

    // "Down Right Return"
    void Keys(const char* keys) {
        for (const QString& key : QString::fromLatin1(keys).split(u' '))
            hand.Key(key);
    }
    // In the open list, by arrows and Enter.
    void Choose(const QString& caption) {
        const TqvComboBox& chooser = builder->Chooser();
        ASSERT_TRUE(chooser.DroppedDown());
        const int wanted = int(chooser.Properties().Items().Lines().indexOf(caption));
        ASSERT_GE(wanted, 0) << caption.toStdString();
        for (int line = chooser.ItemIndex(); line != wanted; line += line < wanted ? 1 : -1)
            hand.Key(line < wanted ? u"Down"_s : u"Up"_s);
        hand.Key(u"Return"_s);
    }
    void ClickLine(const QString& caption) {
        const TqvComboBox& chooser = builder->Chooser();
        ASSERT_TRUE(chooser.DroppedDown());
        TqvCustomEditListBox& list = *chooser.LookupData()->GetListControl();
        const int line = int(chooser.Properties().Items().Lines().indexOf(caption));
        while (line < list.TopIndex() || list.ItemRect(line).Bottom > list.ClientRect().Bottom) {
            hand.Move(list, 4, 4);
            hand.Wheel(line < list.TopIndex() ? 1 : -1);
        }
        hand.Click(list, 4, list.ItemRect(line).Top + 3);
    }
    // The next menu is answered with this line. Its visible lines are kept in `menu`.
    void AnswerMenu(const QString& caption) {
        SetMenuRunner([this, caption](TPopupMenu& shown, TPoint) {
            TMenuItem* chosen = nullptr;
            menu.clear();
            for (int index = 0; index < shown.Items().Count(); ++index) {
                TMenuItem& line = shown.Items().Item(index);
                if (line.Visible)
                    menu += line.Caption;
                if (line.Visible && line.Caption == caption)
                    chosen = &line;
            }
            return chosen;
        });
    }

    TRect RectOf(int row, Part part, int value = -1) const {
        return builder->ViewInfo().RectOf({{part, value}, builder->Rows()[std::size_t(row)]});
    }
    void Click(int row, Part part, int value = -1) {
        const TRect rect = RectOf(row, part, value);
        hand.Click(*builder, rect.Left + 3, rect.Top + 3);
    }

    // "1 Value 0": row, part and value.
    std::string Focus() const {
        constexpr const char* Names[] = {"None",     "Button", "Joins",        "Item",
                                         "Operator", "Value",  "AddCondition", "AddValue"};
        const TqvFilterControlHitTest& focus = builder->Focus();
        const std::string value = focus.ValueIndex < 0 ? "" : " " + std::to_string(focus.ValueIndex);
        return std::to_string(LineOf(builder->Rows(), focus)) + " " + Names[int(focus.Part)] + value;
    }
    // "AND[Country like S%; Price in 1,2]"
    std::string Rows() const { return TextOf(*builder->Rows().front()).toStdString(); }
    static QString TextOf(TqvCustomRowViewInfo& row) {
        QStringList parts;
        if (const TqvGroupViewInfo* const group = row.AsGroup()) {
            for (const auto& child : group->Children())
                parts += TextOf(*child);
            return u"%1[%2]"_s.arg(GroupOperatorCaption(group->GroupOperator()), parts.join(u"; "_s));
        }
        const TqvConditionViewInfo& condition = *row.AsCondition();
        for (const TqvValueInfo& value : condition.Values())
            parts += value.Value.IsNull() ? u"<empty>"_s : value.Text;
        const QString text = condition.Item().Caption + u' ' + GetFilterControlOperatorCaption(condition.Operator());
        return condition.HasValues() ? text + u' ' + parts.join(u',') : text;
    }

    Records Applied() {
        builder->ApplyFilter();
        return table->Data().FilteredRecords();
    }
    std::string FilterText() const { return table->Filter().GetFilterText().toStdString(); }
    const TqvFilterCriteriaItem& Condition(int index) const {
        return *table->Filter().Root().Children()[std::size_t(index)]->AsCondition();
    }
    QByteArray Saved() {
        TMemoryStream stream;
        builder->SaveToStream(stream);
        return stream.Bytes();
    }
    // The text of the error that the work raises. Empty when there is none.
    static std::string ErrorOf(const std::function<void()>& work) {
        try {
            work();
        } catch (const Exception& error) {
            return error.what();
        }
        return {};
    }
    Log TakeErrors() { return std::exchange(errors, {}); }

    const StartUp library{{LibraryFoundationStartUp(), LibraryDataStartUp(), LibraryEditorsStartUp(),
                           LibraryEditorSetStartUp(), LibraryFilterControlStartUp()}};
    Owned<TFilteredTable> table = MakeOwned<TFilteredTable>();
    TqvFilterControl* builder = Create<TqvFilterControl>(form.get());
    QStringList menu;

private:
    const MenuRunner menus_before_ = SetMenuRunner([](TPopupMenu&, TPoint) { return nullptr; });
};

}  // namespace kwv
