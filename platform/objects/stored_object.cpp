#include "platform/objects/stored_object.h"

#include "platform/base/scope.h"
#include "platform/objects/stored_values.h"

namespace kwv {

EReadError ReadErrorAt(int line, const QString& message) {
    return EReadError(u"Line %1: %2"_tr.arg(line).arg(message));
}

namespace {

constexpr int DeepestNesting = 100;

class ObjectParser {
public:
    explicit ObjectParser(const QString& text) : text_(text) {}

    std::vector<StoredObject> All() {
        std::vector<StoredObject> objects;
        do {
            const QString keyword = Word();
            if (!BeginsObject(keyword))
                Fail(u"\"object\" is expected, not \"%1\""_tr.arg(keyword));
            objects.push_back(Object(keyword));
        } while (!AtEnd());
        return objects;
    }

    int Line() const { return line_; }

private:
    [[noreturn]] static void Fail(const QString& message) { throw EReadError(message); }

    // --- characters

    // Behind all blanks.
    bool AtEnd() {
        for (; at_ < text_.size() && text_[at_].isSpace(); ++at_)
            if (text_[at_] == u'\n')
                ++line_;
        return at_ >= text_.size();
    }
    QChar Next() { return AtEnd() ? QChar() : text_[at_]; }
    bool Take(QChar symbol) {
        const bool is_there = Next() == symbol;
        at_ += is_there;
        return is_there;
    }
    void Expect(QChar symbol) {
        if (!Take(symbol))
            Fail(u"\"%1\" is missing"_tr.arg(symbol));
    }
    template <class Belongs>
    QString TakeWhile(Belongs belongs) {
        const qsizetype from = at_;
        while (at_ < text_.size() && belongs(text_[at_]))
            ++at_;
        return text_.mid(from, at_ - from);
    }
    QString Word() {
        Next();
        const QString word = TakeWhile([](QChar c) { return c.isLetterOrNumber() || c == u'_' || c == u'.'; });
        if (word.isEmpty())
            Fail(at_ < text_.size() ? u"\"%1\" is not expected here"_tr.arg(text_[at_])
                                    : u"The text ends too early"_tr);
        return word;
    }

    // --- objects and entries

    static bool BeginsObject(const QString& word) { return word == u"object" || word == u"inherited"; }

    StoredObject Object(const QString& keyword) {
        const CountInScope deeper(depth_);
        CheckDepth();
        StoredObject object;
        object.IsInherited = keyword == u"inherited";
        object.Class = Word();
        object.Line = line_;
        if (Take(u':'))
            object.Name = std::exchange(object.Class, Word());
        if (Take(u'[')) {
            object.Order = Number().ToInt();
            Expect(u']');
        }
        for (QString word = Word(); word != u"end" || Next() == u'='; word = Word()) {
            if (Next() != u'=' && BeginsObject(word))
                object.Children.push_back(Object(word));
            else
                object.Entries.push_back(Entry(word));
        }
        return object;
    }

    StoredEntry Entry(const QString& path) {
        StoredEntry entry{path, {}, line_};
        Expect(u'=');
        entry.Value = Value();
        return entry;
    }

    void CheckDepth() const {
        if (depth_ > DeepestNesting)
            Fail(u"Nested too deeply"_tr);
    }

    // --- values

    StoredValue Value() {
        const CountInScope deeper(depth_);
        CheckDepth();
        const QChar first = Next();
        if (first == u'\'' || first == u'#')
            return Variant(Text());
        if (first.isDigit() || first == u'-' || first == u'$')
            return Number();
        if (Take(u'{'))
            return Variant::Bytes(Bytes());
        if (Take(u'('))
            return List();
        if (Take(u'['))
            return Names();
        if (Take(u'<'))
            return Items();
        return Meaning(Word());
    }

    Variant PlainValue() {
        StoredValue value = Value();
        if (!std::holds_alternative<Variant>(value))
            Fail(u"Only numbers, texts and the like can stand here"_tr);
        return std::get<Variant>(value);
    }

    // 'It''s'#13#10'so'
    QString Text() {
        QString text;
        while (at_ < text_.size()) {
            if (text_[at_] == u'\'') {
                const qsizetype end = text_.indexOf(u'\'', ++at_);
                const QString part = text_.mid(at_, std::max<qsizetype>(end - at_, 0));
                if (end < 0 || part.contains(u'\n'))
                    Fail(u"A text isn't closed"_tr);
                text += part;
                at_ = end + 1;
                if (at_ < text_.size() && text_[at_] == u'\'')
                    text += u'\'';  // a doubled one; the next round goes on behind it
            } else if (text_[at_] == u'#') {
                ++at_;
                bool is_code = false;
                text += QChar(TakeWhile([](QChar c) { return c.isDigit(); }).toUShort(&is_code));
                if (!is_code)
                    Fail(u"\"#\" needs the code of a character"_tr);
            } else
                break;
        }
        return text;
    }

    Variant Number() {
        Next();
        const QString digits =
            TakeWhile([](QChar c) { return c.isLetterOrNumber() || QStringView(u"+-.$").contains(c); });
        const std::optional<Variant> number = NumberFromText(digits);
        if (!number)
            Fail(u"\"%1\" is no number"_tr.arg(digits));
        return *number;
    }

    QByteArray Bytes() {
        QByteArray digits;
        while (!Take(u'}'))
            digits += Word().toLatin1();
        const QByteArray bytes = QByteArray::fromHex(digits);  // which skips what is no digit
        if (bytes.size() * 2 != digits.size())
            Fail(u"Bytes need two hexadecimal digits each"_tr);
        return bytes;
    }

    Variant List() {
        Variant::Array values;
        while (!Take(u')'))
            values.push_back(PlainValue());
        return values;
    }

    QStringList Names() {
        QStringList names;
        while (!Take(u']')) {
            if (!names.isEmpty())
                Expect(u',');
            names.append(Word());
        }
        return names;
    }

    std::vector<StoredItem> Items() {
        std::vector<StoredItem> items;
        while (!Take(u'>')) {
            if (Word() != u"item")
                Fail(u"\"item\" is expected"_tr);
            StoredItem& item = items.emplace_back();
            for (QString word = Word(); word != u"end" || Next() == u'='; word = Word())
                item.push_back(Entry(word));
        }
        return items;
    }

    // True, Null, Date(43831.5), or a name that only the property knows.
    StoredValue Meaning(const QString& word) {
        if (const std::optional<Variant> constant = ConstantByName(word))
            return *constant;
        if (!Take(u'('))
            return StoredName{word};
        const std::optional<Variant::Kind> kind = KindByName(word);
        if (!kind)
            Fail(u"\"%1\" is no kind of value"_tr.arg(word));
        const Variant value = Number().As(*kind);
        Expect(u')');
        return value;
    }

    const QString& text_;
    qsizetype at_ = 0;
    int line_ = 1;
    int depth_ = 0;
};

}  // namespace

std::vector<StoredObject> ParseObjects(const QString& text) {
    ObjectParser parser(text);
    try {
        return parser.All();
    } catch (const Exception& error) {
        throw ReadErrorAt(parser.Line(), error.Message());
    }
}

}  // namespace kwv
