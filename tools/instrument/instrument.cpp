#include "tools/instrument/instrument.h"

namespace kwv {

namespace {

struct Setting {
    const char* Name;
    const char* Value;
};

// clang-format off
constexpr Setting FirstSettings[] = {
    {"SYST", "LOCal"},
    {"SOUR1:FUNC", "SIN"},         {"SOUR2:FUNC", "SIN"},
    {"SOUR1:FUNC:SQU:DCYC", "50"}, {"SOUR2:FUNC:SQU:DCYC", "50"},
    {"SOUR1:VOLT", "1"},           {"SOUR2:VOLT", "1"},
    {"SOUR1:VOLT:OFFS", "0"},      {"SOUR2:VOLT:OFFS", "0"},
    {"SOUR1:FREQ", "1000"},        {"SOUR2:FREQ", "1000"},
    {"SOUR1:PHAS", "0"},           {"SOUR2:PHAS", "0"},
    {"OUTP1", "OFF"},              {"OUTP2", "OFF"},
    {"BURS:STAT", "OFF"},
    {"BURS:SOUR", "INTernal"},
    {"BURS:NCYC", "1"},
    {"BURS:INT:PER", "0.01"},
};
// clang-format on

struct Limits {
    const char* Name;
    double Smallest;
    double Largest;
};

constexpr Limits Accepted[] = {
    {"SOUR1:FREQ", 1e-6, 6e7},
    {"BURS:INT:PER", 1e-6, 500},
    {"BURS:NCYC", 1, 1e6},
};

// Words may be written out or cut to four letters, or to three when the fourth is a vowel. A channel stays behind.
QByteArray ShortWord(const QByteArray& word) {
    const int channel_digits = word.endsWith('1') || word.endsWith('2') ? 1 : 0;
    QByteArray letters = word.chopped(channel_digits).toUpper();
    if (letters.size() > 4)
        letters.truncate(QByteArray("AEIOU").contains(letters[3]) ? 3 : 4);
    return letters + word.right(channel_digits);
}

QByteArray ShortName(const QByteArray& name) {
    QByteArrayList words;
    for (const QByteArray& word : name.split(':'))
        words += ShortWord(word);
    if (words[0] == "SOUR" || words[0] == "OUTP")
        words[0] += '1';
    return words.join(':');
}

// With every digit that it can be told: 12345678.123456 Hz.
QByteArray Written(double number) { return QByteArray::number(number, 'e', 13); }

}  // namespace

Instrument::Instrument() {
    for (const Setting& setting : FirstSettings)
        settings_[setting.Name] = setting.Value;
}

QByteArray Instrument::Take(const QByteArray& command) {
    if (command == "*IDN?")
        return "Simulated two-channel generator";

    const qsizetype question = command.indexOf('?');
    if (question < 0) {
        const qsizetype blank = command.indexOf(' ');
        const QByteArray name = ShortName(command.left(blank));
        if (name == "SYST:REM" || name == "SYST:LOC")
            settings_["SYST"] = name == "SYST:REM" ? "REMote" : "LOCal";
        else if (blank > 0)
            settings_[name] = command.mid(blank + 1);
        return {};
    }

    const QByteArray name = ShortName(command.left(question));
    const QByteArray limit = command.mid(question + 1);
    if (limit.isEmpty()) {
        const QByteArray value = settings_.value(name);
        bool is_number = false;
        const double number = value.toDouble(&is_number);
        return is_number ? Written(number) : value;
    }
    for (const Limits& limits : Accepted)
        if (name == limits.Name)
            return Written(limit == "max" ? limits.Largest : limits.Smallest);
    return {};
}

QByteArray Instrument::State() const {
    QByteArray lines;
    for (auto setting = settings_.begin(); setting != settings_.end(); ++setting)
        lines += setting.key() + ' ' + setting.value() + '\n';
    return lines;
}

}  // namespace kwv
