// What the operator typed becomes a short list of commands, or a refusal that names the field. No window is needed
// here: the main window hands in the texts and selected indexes of its fields and sends what comes back.
#pragma once

#include "app/globals.h"

#include <functional>
#include <variant>
#include <vector>

namespace kwv {

struct Refusal {
    QString Field;  // objectName of the field that gets the focus
    BilingualText Text;
};

struct Command {
    QString Text;
    bool Logged = true;

    bool operator==(const Command&) const = default;
};

using Settings = std::variant<Refusal, std::vector<Command>>;

// A number as typed, and the selected item of the unit box beside it.
struct Entry {
    QString Text;
    int Unit = 0;
};

enum class Waveform { Sine, Square, Ramp, Pulse, Noise, Arbitrary };  // the order of the waveform list
enum class TriggerSource { Internal, External, Manual };              // the order of the source list

bool HasDutyCycle(Waveform waveform);

struct DcEntries {
    Entry Offset;
    int Channel = 1;
    bool Output = true;
};

struct AcEntries {
    Waveform Shape = Waveform::Sine;
    QString ArbitraryName;  // the item shown in the list, description included
    QString DutyCycle;
    Entry Amplitude;
    Entry Offset;
    Entry Frequency;
    QString Phase;
    int Channel = 1;
    bool Output = true;
};

struct PulseEntries {
    Entry Amplitude;
    Entry Offset;
    Entry Frequency;
    QString DutyCycle;
    int Channel = 1;
    bool Output = true;
};

struct BurstEntries {
    Entry Amplitude;
    Entry Offset;
    Entry Spacing;
    Entry Frequency;
    QString Count;
    TriggerSource Source = TriggerSource::Internal;
    bool Output = true;
};

// A text that is no number is an EConvertError.
Settings DcSettings(const DcEntries& entries);
Settings AcSettings(const AcEntries& entries);
Settings PulseSettings(const PulseEntries& entries);

// Asks the instrument for its own limits on the way.
using AskInstrument = std::function<QString(const QString& query)>;
Settings BurstSettings(const BurstEntries& entries, const AskInstrument& ask);

}  // namespace kwv
