// Sets whatever a view and its columns publish, at random. Each setting must show at once, and must survive a stored
// form and an assignment.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/foundation/styles/style.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/values/dates.h"
#include "tests/library/grid/grid_walk.h"
#include "tests/library/grid/table_events.h"

#include <QRegularExpression>

namespace kwv {
namespace {

class GridSettings : public GridWalk<SampleGrid> {
protected:
    void Prepare(int seed) {
        BeginWalk(seed);
        const Updating update(*view);
        FillTo(16);
        AddValues("Paid", TqvBooleanValueType, [](int record) {
            return Variant(record % 3 == 0);
        }).UseProperties<TqvCheckBoxProperties>();
        AddValues("日期", TqvDateTimeValueType,
                  [](int record) { return Variant(EncodeDate(2020, 1 + record % 3, 5)); });
        AddValues("Remark of some length", TqvStringValueType, [](int record) {
            return Variant::Text((record % 2 ? u"武汉长江大桥"_s : u"some words "_s).repeated(record % 5));
        }).UseProperties<TqvMemoProperties>();
        city->UseProperties<TqvComboBoxProperties>();
        qty->UseProperties<TqvSpinEditProperties>();
        ShowAllParts(*view, *qty);
        qty->Options().SetCellMerging(false);
        grid->LookAndFeel().SetKind(TqvLookAndFeelKind(Noted("look", Below(4))));
        grid->LookAndFeel().SetNativeStyle(Noted("native", OneIn(5)));
        grid->SetBounds(0, 0, 260, 200);

        view->SetName(u"People"_s);
        for (TqvCustomGridTableItem* const item : view->Items())
            item->SetName(u"Column%1"_s.arg(item->Index()));
    }

    void TakeStep() {
        switch (Below(10)) {
            case 0: return Controller().SetLeftPos(Noted("left", Controller().LeftPos() + Below(150) - 50));
            case 1: return Controller().ScrollRecords(Way(Noted("rows", OneIn(3) ? -1 : 1)), 1);
            case 2: return view->ViewData().ExpandAll(Recurse::Yes);
            case 3:
            case 4:
            case 5: return SetAnyOf(AnyColumn());
            case 6:
            case 7: return SetAnyOf(view->OptionsView());
            default: return SetAnyOf(*view);
        }
    }

    // Without the styles, which stand beside the grid.
    static std::string GridText(TForm& owner) {
        static const QRegularExpression style(u"  object Style\\d+: .*?\n  end\n"_s,
                                              QRegularExpression::DotMatchesEverythingOption);
        return WriteComponent(owner).remove(style).toStdString();
    }

private:
    struct Setting {
        TPersistent* Object;
        const PropertyInfo* Property;
    };

    TqvGridColumn& AnyColumn() { return view->Column(Noted("column", Below(view->ColumnCount()))); }

    TqvGridColumn& AddValues(const QString& caption, const TqvValueType& type, const std::function<Variant(int)>& of) {
        TqvGridColumn& column = AddColumn(caption, 61, type);
        for (int record = 0; record < Data().RecordCount(); ++record)
            Data().SetValue(record, column.Index(), of(record));
        return column;
    }

    // Left out are names, the data, and what concerns editors and navigator, which have walks of their own.
    static void CollectSettings(TPersistent& object, std::vector<Setting>& settings) {
        static const QStringList skipped =
            u"Name DataBinding DataController Properties PropertiesClassName RepositoryItem NavigatorButtons "
            "StyleSheet PopupMenu AlwaysShowEditor"_s.split(u' ');
        for (const PropertyInfo* const property : object.Class().Properties()) {
            if (skipped.contains(property->Name))
                continue;
            if (property->Kind == PropertyKind::Object && property->Get(object).ToObject())
                CollectSettings(*property->Get(object).ToObject(), settings);
            else if (property->Set)
                settings.push_back({&object, property});
        }
    }

    void SetAnyOf(TPersistent& object) {
        std::vector<Setting> settings;
        CollectSettings(object, settings);
        const Setting setting = settings[std::size_t(Below(int(settings.size())))];
        const Variant value = AnyValue(setting);
        trace += (setting.Object->Class().Name() + u'.' + setting.Property->Name + u' ').toStdString() +
                 (setting.Property->Kind == PropertyKind::Reference ? "" : value.ToString().toStdString()) + "; ";
        setting.Property->Set(*setting.Object, value);
    }

    Variant AnyValue(const Setting& setting) {
        constexpr int Numbers[] = {-1, 0, 0, 1, 2, 3, 17, 33, 90};
        const PropertyInfo& property = *setting.Property;
        switch (property.Kind) {
            case PropertyKind::Boolean: return !property.Get(*setting.Object).ToBool();
            case PropertyKind::Integer: return Numbers[Below(int(std::size(Numbers)))];
            case PropertyKind::Enumeration: return Below(int(property.Names.size()));
            case PropertyKind::Color: return int(Rgb(Below(256), 100, 200));
            case PropertyKind::Text: return Variant::Text(u"0 长 "_s.repeated(Below(6)));
            case PropertyKind::Reference:
                if (dynamic_cast<TqvStyles*>(setting.Object))
                    return Variant(&AnyStyle());
                return Variant(&AnyColumn());
            default: return property.Get(*setting.Object);
        }
    }

    TqvStyle& AnyStyle() {
        TqvStyle& style = *Create<TqvStyle>(form.get());
        style.SetName(u"Style%1"_s.arg(++style_count_));
        style.SetColor(Rgb(200, Below(256), 100));
        TFont font = BoxFont();
        font.Height *= 1 + Below(2);
        style.SetFont(font);
        return style;
    }

    int style_count_ = 0;
};

TEST_F(GridSettings, ShowAtOnceAndSurviveAFormAndAnAssignment) {
    for (const int seed : Seeds(6)) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Prepare(seed);
        for (int step = 0; step < 40; ++step) {
            Site().Update();
            for (int changes = 1 + Below(3); changes > 0; --changes)  // one layout for all
                TakeStep();
            ASSERT_TRUE(ShowsFreshPicture());
        }
        Controller().ScrollRecords(Way::Forward, 1000);
        EXPECT_EQ(Controller().LastVisibleRowIndex(), Data().RowCount() - 1) << trace;

        const std::string text = GridText(*form);
        const Owned<TForm> copy = MakeOwned<TForm>();
        ReadComponent(WriteComponent(*form), *copy);
        EXPECT_EQ(GridText(*copy), text);

        const Owned<TqvGridTableView> keeper = MakeOwned<TqvGridTableView>();
        keeper->Assign(*view);
        keeper->SetTag(view->Tag());  // the one setting of a view that Assign leaves alone
        for (int step = 0; step < 30; ++step)
            TakeStep();
        view->Assign(*keeper);
        view->SetTag(keeper->Tag());
        EXPECT_EQ(GridText(*form), text);
        EXPECT_TRUE(ShowsFreshPicture());
    }
}

}  // namespace
}  // namespace kwv
