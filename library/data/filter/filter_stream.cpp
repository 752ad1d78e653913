// The stored form of filters, which is also that of .flt files. Numbers have their low byte first.
//
//     file        int32 −2, or −1 when its conditions have no names; then the root group
//     group       byte: and, or, not and, not or; int32: the number of children; before each a byte, 1 for a group
//     condition   "QKAFMT" or "QKUFMT" (marked_stream.h); byte: the operator; text: the display value; int32: the
//                 item's ID; text: its name; the value (variant_stream.h)
//
// The oldest files have neither the first number nor the root's operator.
#include "library/base/marked_stream.h"
#include "library/data/data_strings.h"
#include "library/data/filter/filter_criteria.h"
#include "library/data/values/variant_stream.h"

namespace kwv {

namespace {

// What a stream begins with. Before there were versions, it was the number of conditions.
constexpr std::int32_t SignWithoutNames = -1, SignWithNames = -2;
constexpr int DeepestGroup = 200;

[[noreturn]] void FailToRead() { throw EReadError(DataString("qvSDataReadError")); }

// An exact decimal number is stored as a floating one where that can stand for it, and otherwise as a text without a
// point: 1.5 is 15E-1. Another locale would take a point for a thousand separator.
Variant WithoutDecimals(const Variant& value) {
    constexpr int ExactDigits = std::numeric_limits<double>::digits10;
    if (value.Type() == Variant::Kind::Decimal) {
        QByteArray number = value.ToDecimal().Digits;
        if (std::ranges::count_if(number, [](char sign) { return sign >= '0'; }) <= ExactDigits)
            return value.ToDouble();
        if (const auto point = number.indexOf('.'); point >= 0) {
            number.remove(point, 1);
            number += "E-" + QByteArray::number(number.size() - point);
        }
        return Variant::Text(QString::fromLatin1(number));
    }
    if (!value.IsArray())
        return value;
    Variant::Array items = value.ToArray();
    std::ranges::transform(items, items.begin(), WithoutDecimals);
    return items;
}

// A condition on blank values says so in words of the library. They are stored in English, for readers of any language.
constexpr const ResourceString& Blank = StringOf<FilterStrings>("qvSFilterBlankCaption");

QString StoredTextOf(const TqvFilterCriteriaItem& condition) {
    const QString text = condition.DisplayValue();
    return !condition.Value().HasValue() && text == GetLibraryResourceString(Blank) ? Blank.Text : text;
}

QString TextHere(const Variant& value, const QString& stored) {
    return !value.HasValue() && stored == Blank.Text ? GetLibraryResourceString(Blank) : stored;
}

class FilterWriter {
public:
    FilterWriter(TStream& stream, const TqvFilterCriteria& criteria, int version)
        : stream_(stream), criteria_(criteria), with_names_(version == TqvFilterCriteria::WithNames) {}

    void WriteGroup(const TqvFilterCriteriaItemList& group, int depth = 1) {
        if (depth > DeepestGroup)
            throw EWriteError(DataString("qvSDataWriteError"));
        stream_.WriteNumber(std::uint8_t(group.GroupOperator()));
        stream_.WriteNumber(std::int32_t(group.Children().size()));
        for (const auto& child : group.Children()) {
            const auto* const inner = child->AsGroup();
            stream_.WriteNumber(std::uint8_t(inner != nullptr));
            if (inner)
                WriteGroup(*inner, depth + 1);
            else
                WriteMarkedBlock(stream_, [&](TqkStream& block) { WriteCondition(*child->AsCondition(), block); });
        }
    }

private:
    void WriteCondition(const TqvFilterCriteriaItem& condition, TqkStream& block) const {
        const TPersistent* const link = condition.GetLink();
        block.WriteNumber(std::uint8_t(condition.OperatorKind()));
        block.WriteText(StoredTextOf(condition));
        block.WriteNumber(std::int32_t(criteria_.GetIDByLink(link)));
        if (with_names_)
            block.WriteText(criteria_.GetNameByLink(link));
        SaveVariantToStream(block, WithoutDecimals(condition.Value()));
    }

    TStream& stream_;
    const TqvFilterCriteria& criteria_;
    const bool with_names_;
};

class FilterReader {
public:
    FilterReader(TStream& stream, const TqvFilterCriteria& criteria) : stream_(stream), criteria_(criteria) {}

    void ReadFilter(TqvFilterCriteriaItemList& root) {
        const auto sign = stream_.ReadNumber<std::int32_t>();
        with_names_ = sign == SignWithNames;
        version_ = with_names_                ? TqvFilterCriteria::WithNames
                   : sign == SignWithoutNames ? TqvFilterCriteria::WithoutNames
                                              : 1;
        if (version_ > 1)
            ReadGroup(root, 1);
        else
            ReadChildren(root, sign, 1);
    }
    int UnknownLinks() const { return unknown_links_; }
    int Version() const { return version_; }

private:
    void ReadGroup(TqvFilterCriteriaItemList& group, int depth) {
        group.SetGroupOperator(ReadKind(TqvFilterGroupOperator::NotOr));
        ReadChildren(group, stream_.ReadNumber<std::int32_t>(), depth);
    }

    void ReadChildren(TqvFilterCriteriaItemList& group, std::int32_t count, int depth) {
        if (count < 0 || count > stream_.Left() || depth > DeepestGroup)
            FailToRead();
        for (; count > 0; --count) {
            const bool is_group = stream_.ReadNumber<std::uint8_t>() != 0;
            if (is_group)
                ReadGroup(group.AddGroup(TqvFilterGroupOperator::And), depth + 1);
            else
                ReadCondition(group);
            if (const TqvCustomFilterCriteriaItem& child = *group.Children().back(); child.IsEmptyNode())
                group.RemoveChild(child);
        }
    }

    void ReadCondition(TqvFilterCriteriaItemList& group) {
        TqkStream block(stream_);
        const auto kind = ReadKind(TqvFilterOperatorKind::Future);
        const QString display_value = block.ReadText();
        const auto id = block.ReadNumber<std::int32_t>();
        const QString name = with_names_ ? block.ReadText() : QString();
        const Variant value = LoadVariantFromStream(block);
        TPersistent* const link = FindLink(id, name);
        if (!link)
            ++unknown_links_;
        group.AddCondition(link, kind, value, TextHere(value, display_value));
    }

    template <class Kind>
    Kind ReadKind(Kind last) {
        const auto number = stream_.ReadNumber<std::uint8_t>();
        if (number > std::uint8_t(last))
            FailToRead();
        return Kind(number);
    }

    // A number that belongs to something else by now isn't trusted.
    TPersistent* FindLink(int id, const QString& name) const {
        if (TPersistent* const link = name.isEmpty() ? nullptr : criteria_.GetLinkByName(name))
            return link;
        TPersistent* const link = criteria_.GetLinkByID(id);
        return link && (name.isEmpty() || criteria_.GetNameByLink(link).isEmpty()) ? link : nullptr;
    }

    TStream& stream_;
    const TqvFilterCriteria& criteria_;
    bool with_names_ = false;
    int unknown_links_ = 0, version_ = 0;
};

}  // namespace

// Read aside, so that a damaged stream leaves the filter as it was.
int TqvFilterCriteria::ReadFromStream(TStream& stream) {
    TqvFilterCriteriaItemList root(*this);
    FilterReader reader(stream, *this);
    reader.ReadFilter(root);
    loaded_version_ = reader.Version();
    root_.TakeOver(root);
    return reader.UnknownLinks();
}

void TqvFilterCriteria::WriteToStream(TStream& stream, int highest_version) const {
    const int version = std::min(Version, highest_version);
    if (version < WithoutNames)
        throw EWriteError(u"A filter can't be stored in version %1"_tr.arg(version));
    stream.WriteNumber(version == WithNames ? SignWithNames : SignWithoutNames);
    FilterWriter(stream, *this, version).WriteGroup(root_);
}

}  // namespace kwv
