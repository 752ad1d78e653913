#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "tools/gallery/order_table.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/switches.h"

namespace kwv {

namespace {

constexpr int OrderCount = 40;
constexpr const char* ChineseNames[] = {"客户", "国家", "编号", "已付款", "运输方式", "数量", "时间",
                                        "日期", "价格", "重量", "状态",   "备注",     "网站", "销售员"};

TFilteredTable& TableOf(const TqvFilterControl& builder) {
    return static_cast<TFilteredTable&>(*builder.LinkComponent());
}

void ListRecords(const TFilteredTable& table, TqvListBox& list) {
    using namespace orders;
    QStringList lines;
    for (const int record : table.Data().FilteredRecords()) {
        QStringList texts;
        for (const Item item : {Code, Customer, Country, Price, Count, Date})
            texts += table.FilterItemProperties(item)->ComposeDisplayText(table.Data().GetValue(record, item));
        lines += texts.join(u"  ·  "_s);
    }
    list.Items().SetLines(lines);
}

// Gives the builder a new table in place of the one that it has. The list, if there is one, follows its filter.
void LinkToOrders(TqvFilterControl& builder, std::span<const char* const> names, TqvListBox* list) {
    Release(builder.LinkComponent());
    auto* const table = Create<TFilteredTable>(&builder);
    orders::AddItems(*table, names);
    for (int number = 0; number < OrderCount; ++number)
        table->AddRecord(orders::Order(number));
    if (list)
        table->Filter().OnChanged = [table, list](TPersistent&) { ListRecords(*table, *list); };
    orders::AddConditions(*table);
    builder.SetLinkComponent(table);
}

// A dialog changes the link's filter, of which a builder that is linked already knows nothing.
void ShowLinkedFilter(TqvFilterControl& builder) {
    TComponent* const table = builder.LinkComponent();
    builder.SetLinkComponent(nullptr);
    builder.SetLinkComponent(table);
}

void AddButtons(GalleryPage& page, TqvFilterControl& builder) {
    const auto add = [&](const char* heading, const QString& caption, const std::function<void()>& work) {
        auto& button = page.Add<TqvButton>(heading, 170, 25);
        button.LookAndFeel().SetMaster(&builder.LookAndFeel());
        button.SetCaption(caption);
        button.OnClick = [work](TPersistent&) { work(); };
    };
    const auto custom_filter = [&builder](orders::Item item) {
        TFilteredTable& table = TableOf(builder);
        if (ExecuteFilterDialog(table.Filter(), table.FilterItemLink(item), *table.FilterItemProperties(item),
                                table.FilterItemCaption(item), table.FilterItemValueType(item), &builder.LookAndFeel(),
                                &builder.Font()))
            ShowLinkedFilter(builder);
    };
    add("The rows", u"&Apply"_s, [&builder] { builder.ApplyFilter(); });
    add("Dialogs", u"Filter &builder..."_s, [&builder] {
        ExecuteFilterControlDialog(builder.LinkComponent(), &builder.LookAndFeel(), {}, {}, clDefault, {},
                                   &builder.Font());
        ShowLinkedFilter(builder);
    });
    add("", u"Custom filter: &customer..."_s, [custom_filter] { custom_filter(orders::Customer); });
    add("", u"Custom filter: &date..."_s, [custom_filter] { custom_filter(orders::Date); });
}

}  // namespace

void ShowFilters(GalleryPage& page) {
    auto& builder = page.Add<TqvFilterControl>("Filter builder", 440, 350);
    auto& records = page.Add<TqvListBox>("The orders that fit the applied filter", 440, 92);
    LinkToOrders(builder, orders::Names, &records);

    page.BeginColumn();
    auto& disabled = page.Add<TqvFilterControl>("Disabled", 240, 270);
    LinkToOrders(disabled, orders::Names, nullptr);
    disabled.SetEnabled(false);
    AddButtons(page, builder);

    using Options = Switches<TqvFilterControl>;
    const Options::Apply to_both = [&builder, &disabled](const Options::Change& change) {
        change(builder);
        change(disabled);
    };
    page.BeginColumn();
    AddLookSwitches<TqvFilterControl>(page, to_both);
    Options options(page, "Options", 5, to_both);
    options.AddOption("Large font", [](TqvFilterControl& sample, bool is_on) {
        TFont font;
        font.Height = is_on ? -20 : font.Height;
        sample.SetFont(font);
    });
    options.AddOption("Chinese captions", [&records](TqvFilterControl& sample, bool is_on) {
        LinkToOrders(sample, is_on ? ChineseNames : orders::Names, sample.Enabled() ? &records : nullptr);
    });
    options.AddOption("Sorted items", [](TqvFilterControl& sample, bool is_on) { sample.SortItems = is_on; });
    options.AddOption("Tab walks rows", [](TqvFilterControl& sample, bool is_on) { sample.SetWantTabs(is_on); });
    options.AddOption("No level lines", [](TqvFilterControl& sample, bool is_on) { sample.SetShowLevelLines(!is_on); });
}

}  // namespace kwv
