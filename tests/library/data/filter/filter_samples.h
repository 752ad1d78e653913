// A filter for tests, over records of one value each, and good streams of every kind.
#pragma once

#include "library/data/filter/filter_criteria.h"
#include "platform/base/stream.h"

namespace kwv {

inline const Variant Null = Variant::Null();

struct SampleField : TPersistent {
    SampleField(const QString& name, const QString& caption) : Name(name), Caption(caption) {}
    QString Name, Caption;
};

class SampleFilter : public TqvFilterCriteria {
public:
    using TqvFilterCriteria::TqvFilterCriteria;
    using Kind = TqvFilterOperatorKind;
    using Group = TqvFilterGroupOperator;

    std::vector<Variant> Records;

    // The links of all these filters. The third one's name isn't stored.
    static SampleField& Field(int index) {
        static SampleField fields[] = {
            {u"Name"_s, u"Family name"_s}, {u"Size"_s, u"Size"_s}, {u"No; Year"_s, u"Number"_s}};
        return fields[index];
    }
    static constexpr int FieldCount = 3, Unnamed = 2;

    TqvFilterCriteriaItem& Add(Kind kind, const Variant& value, const QString& display_value = {}, int field = 0) {
        return AddCondition(nullptr, &Field(field), kind, value, display_value);
    }

    std::unique_ptr<TqvFilterCriteriaItem> MakeItem() override { return std::make_unique<Item>(*this); }
    int GetIDByLink(const TPersistent* link) const override {
        for (int i = 0; i < FieldCount; ++i)
            if (&Field(i) == link)
                return i;
        return -1;
    }
    QString GetNameByLink(const TPersistent* link) const override {
        const int id = GetIDByLink(link);
        return id == Unnamed ? QString() : Field(id).Name;
    }
    TPersistent* GetLinkByID(int id) const override { return id >= 0 && id < FieldCount ? &Field(id) : nullptr; }
    TPersistent* GetLinkByName(const QString& name) const override {
        for (int i = 0; i < Unnamed; ++i)
            if (Field(i).Name == name)
                return &Field(i);
        return nullptr;
    }

private:
    class Item : public TqvFilterCriteriaItem {
    public:
        explicit Item(SampleFilter& filter) : TqvFilterCriteriaItem(filter), filter_(filter) {}
        Variant GetRecordValue(int record) const override { return filter_.Records.at(std::size_t(record)); }
        QString GetFieldCaption() const override { return filter_.FieldOf(*this).Caption; }
        QString GetFieldName() const override { return filter_.FieldOf(*this).Name; }

    private:
        SampleFilter& filter_;
    };
    SampleField& FieldOf(const TqvFilterCriteriaItem& condition) const {
        return Field(GetIDByLink(condition.GetLink()));
    }
};

inline QByteArray Stored(const TqvFilterCriteria& filter, int highest_version = TqvFilterCriteria::WithNames) {
    TMemoryStream stream;
    filter.WriteToStream(stream, highest_version);
    return stream.Bytes();
}

// A value of the form that the operator takes.
inline Variant SampleValue(FilterOperand operand) {
    switch (operand) {
        case FilterOperand::None: return Variant::Null();
        case FilterOperand::One: return Variant::Text(u"Li%"_s);
        default: return Variant::Array{std::int8_t(1), 2.5};
    }
}

// Every operator, every group, texts that the code page lacks.
inline void FillWithEverything(SampleFilter& filter) {
    filter.Root().SetGroupOperator(TqvFilterGroupOperator::NotOr);
    TqvFilterCriteriaItemList* group = &filter.Root();
    for (const FilterOperator& row : FilterOperators()) {
        if (int(row.Kind) % 10 == 0)
            group = &group->AddGroup(TqvFilterGroupOperator(int(row.Kind) / 10));
        group->AddCondition(&SampleFilter::Field(int(row.Kind) % SampleFilter::FieldCount), row.Kind,
                            SampleValue(row.Operand), u"1; 2"_s);
    }
    filter.Add(TqvFilterOperatorKind::Equal, DateValue{45000.25}, u"李 ß"_s);
}

// As they were stored before there were versions: the number of conditions, no marker, no names.
inline QByteArray OldFilter() {
    return QByteArray::fromHex("01000000"
                               "00"
                               "02"
                               "0100000035"
                               "01000000"
                               "0205");  // Size < 5
}

inline std::vector<QByteArray> GoodFilters() {
    SampleFilter full(TqvFilterCriteria::WithNames);
    FillWithEverything(full);
    return {Stored(SampleFilter()), OldFilter(), Stored(full), Stored(full, TqvFilterCriteria::WithoutNames)};
}

}  // namespace kwv
