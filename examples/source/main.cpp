// Two tables over the program's own records. Nothing is copied: the tables ask for what they show, and write back what
// a person types. In the second one what runs short comes first. Below each part of the first one stands what was
// delivered.
#include "examples/show.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/table/record_source.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/values/dates.h"

#include <QApplication>
#include <numeric>

using namespace kwv;

struct Part {
    int Number = 0;  // which no other has
    QString Name;
    int Pieces = 0;
};

// It tells of each change, since only the table that has made it knows of it.
class PartSource : public TqvCustomRecordSource {
public:
    explicit PartSource(std::vector<Part>& parts) : parts_(parts) {}

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        std::vector<int> numbers(parts_.size());
        std::iota(numbers.begin(), numbers.end(), 0);
        return numbers;
    }
    Variant GetValue(int record, int column) override {
        const Part& part = parts_[std::size_t(record)];
        return column == 0 ? Variant(part.Name) : Variant(part.Pieces);
    }
    void SetValue(int record, int column, const Variant& value) override {
        Part& part = parts_[std::size_t(record)];
        if (column == 0)
            part.Name = value.ToString();
        else
            part.Pieces = value.HasValue() ? value.ToInt() : 0;  // an empty cell is Null
        ValueChanged(record, column);
    }
    int AppendSourceRecord(const TqvCustomDataController&) override {
        parts_.push_back({.Number = parts_.empty() ? 1 : parts_.back().Number + 1});
        RecordsChanged();
        return int(parts_.size()) - 1;
    }
    void DeleteSourceRecord(int record) override {
        parts_.erase(parts_.begin() + record);
        RecordsChanged();
    }
    // The later ones have moved up. So the table asks for the numbers again, and knows the records by these.
    bool HasRecordIDs() const override { return true; }
    Variant GetRecordID(int record) override { return parts_[std::size_t(record)].Number; }

private:
    std::vector<Part>& parts_;
};

struct Delivery {
    int Part = 0;
    double Day = 0;
    int Pieces = 0;
};

// One source for the details of all parts. Each of them asks for its own records.
class DeliverySource : public TqvCustomRecordSource {
public:
    explicit DeliverySource(std::vector<Delivery>& deliveries) : deliveries_(deliveries) {}

    std::vector<int> LoadRecords(const TqvCustomDataController& controller) override {
        std::vector<int> numbers;
        for (int i = 0; i < int(deliveries_.size()); ++i)
            if (deliveries_[std::size_t(i)].Part == PartAbove(controller))
                numbers.push_back(i);
        return numbers;
    }
    Variant GetValue(int record, int column) override {
        const Delivery& delivery = deliveries_[std::size_t(record)];
        return column == 0 ? Variant(DateValue{delivery.Day}) : Variant(delivery.Pieces);
    }
    void SetValue(int record, int column, const Variant& value) override {
        Delivery& delivery = deliveries_[std::size_t(record)];
        if (column == 0)
            delivery.Day = value.HasValue() ? value.ToDate() : 0;
        else
            delivery.Pieces = value.HasValue() ? value.ToInt() : 0;
    }
    int AppendSourceRecord(const TqvCustomDataController& controller) override {
        deliveries_.push_back({.Part = PartAbove(controller), .Day = Today()});
        return int(deliveries_.size()) - 1;
    }
    // The number stays free, since the later ones keep theirs.
    void DeleteSourceRecord(int record) override { deliveries_[std::size_t(record)].Part = 0; }

private:
    static int PartAbove(const TqvCustomDataController& controller) {
        const DataDetails& details = controller.Details();
        return details.GetMasterDataController()->GetRecordID(details.GetMasterRecordIndex()).ToInt();
    }

    std::vector<Delivery>& deliveries_;
};

TqvGridTableView& AddTable(TForm& form, Align align, PartSource& source) {
    auto* const grid = Create<TqvGridControl>(&form);
    grid->SetParent(&form);
    grid->SetWidth(190);
    grid->SetAlign(align);
    auto& view = grid->CreateView<TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetGroupByBox(false);
    view.CreateColumn().SetCaption("Part");
    view.CreateColumn().SetCaption("Pieces");
    view.Column(1).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    view.DataController().SetCustomDataSource(&source);
    return view;
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    std::vector<Part> parts = {{1, "Fuse", 120}, {2, "Knob", 14}, {3, "Probe", 3}};
    std::vector<Delivery> delivered = {
        {1, EncodeDate(2026, 5, 4), 200}, {1, EncodeDate(2026, 6, 1), 40}, {3, Today(), 3}};
    PartSource source(parts);
    DeliverySource deliveries(delivered);

    const auto form = MakeOwned<TForm>();
    form->SetCaption("Parts");
    form->SetClientSize(480, 200);
    auto& view = AddTable(*form, Align::Client, source);
    view.OptionsView().SetNavigator(true);
    AddTable(*form, Align::Right, source).Column(1).SetSortOrder(TqvDataSortOrder::Ascending);

    auto& pattern = view.Level()->Control()->CreateView<TqvGridTableView>();
    view.Level()->Add().SetGridView(&pattern);
    pattern.OptionsView().SetGroupByBox(false);
    pattern.CreateColumn().SetCaption("Delivered");
    pattern.CreateColumn().SetCaption("Pieces");
    pattern.Column(0).DataBinding().SetValueTypeClass(&TqvDateTimeValueType);
    pattern.Column(1).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    pattern.DataController().SetCustomDataSource(&deliveries);
    view.Details().Expand(0, Recurse::No);

    parts.push_back({4, "Relay", 8});
    source.RecordsChanged();
    return Show(*form);
}
