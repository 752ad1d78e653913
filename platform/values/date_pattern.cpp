#include "platform/values/date_pattern.h"

namespace kwv {

namespace {

constexpr int DeepestNesting = 1;  // a format that names another one; those named in there are left out

class Scanner {
public:
    explicit Scanner(const TFormatSettings& formats) : formats_(formats) {}

    void Scan(QStringView pattern, int nesting = 0) {
        QChar last_letter;
        while (!pattern.isEmpty()) {
            const QChar sign = pattern.front();
            QChar letter = sign.toUpper();
            if (letter == u'M' && last_letter == u'H')
                letter = u'N';
            if (letter >= u'A' && letter <= u'Z')
                last_letter = letter;
            pattern = pattern.sliced(Take(pattern, sign, letter, nesting));
        }
    }

    std::vector<DatePatternItem> Items;

private:
    using Item = DatePatternItem;

    // Adds what stands at the front of the pattern and says how long it is there.
    qsizetype Take(QStringView pattern, QChar sign, QChar letter, int nesting) {
        const auto other = std::find_if(pattern.begin(), pattern.end(), [&](QChar next) { return next != sign; });
        const qsizetype run = other - pattern.begin();
        const auto add_run = [&](Item::Kinds kind, qsizetype longest) {
            Items.push_back({kind, QString(std::min(run, longest), sign)});
            return run;
        };
        const auto nested = [&](const QString& format) {
            if (nesting < DeepestNesting)
                Scan(format, nesting + 1);
            return run;
        };

        switch (letter.unicode()) {
            case u'\'':
            case u'"': return TakeQuoted(pattern);
            case u'/': Items.push_back({Item::DateSeparator, {}}); return 1;
            case u':': Items.push_back({Item::TimeSeparator, {}}); return 1;
            case u'A': return TakeA(pattern);
            case u'C':
                nested(formats_.ShortDateFormat);
                AddLiteral(u" ");
                nested(formats_.LongTimeFormat);
                return 1;
            case u'D':
                if (run < 5)
                    return add_run(Item::Day, 4);
                return nested(run == 5 ? formats_.ShortDateFormat : formats_.LongDateFormat);
            case u'E':
            case u'Y': Items.push_back({Item::Year, QString(run > 2 ? 4 : 2, sign)}); return run;
            case u'G': return add_run(Item::Era, run);
            case u'H': return add_run(Item::Hour, 2);
            case u'M': return add_run(Item::Month, 4);
            case u'N': return add_run(Item::Minute, 2);
            case u'S': return add_run(Item::Second, 2);
            case u'T': return nested(run == 1 ? formats_.ShortTimeFormat : formats_.LongTimeFormat);
            case u'Z': return add_run(Item::Millisecond, 3);
            default: AddLiteral(pattern.first(1)); return 1;
        }
    }

    void AddLiteral(QStringView text) {
        if (Items.empty() || Items.back().Kind != Item::Literal)
            Items.push_back({Item::Literal, {}});
        Items.back().Text += text;
    }

    qsizetype TakeQuoted(QStringView pattern) {
        const qsizetype end = pattern.indexOf(pattern.front(), 1);
        AddLiteral(pattern.sliced(1, (end < 0 ? pattern.size() : end) - 1));
        return end < 0 ? pattern.size() : end + 1;
    }

    qsizetype TakeA(QStringView pattern) {
        for (const QStringView form : {u"am/pm", u"a/p", u"ampm"})
            if (pattern.startsWith(form, Qt::CaseInsensitive)) {
                Items.push_back({Item::AmPm, pattern.first(form.size()).toString()});
                return form.size();
            }
        for (const QStringView day_name : {u"aaaa", u"aaa"})
            if (pattern.startsWith(day_name, Qt::CaseInsensitive)) {
                Items.push_back({Item::Day, QString(day_name.size(), u'd')});
                return day_name.size();
            }
        AddLiteral(pattern.first(1));
        return 1;
    }

    const TFormatSettings& formats_;
};

}  // namespace

std::vector<DatePatternItem> ScanDatePattern(QStringView pattern, const TFormatSettings& formats) {
    Scanner scanner(formats);
    scanner.Scan(pattern.isEmpty() ? u"c" : pattern);
    return std::move(scanner.Items);
}

}  // namespace kwv
