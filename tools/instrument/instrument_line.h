// The simulated instrument on a pseudo-terminal. The event loop of the thread that made it serves it, so a test can
// keep it beside the window that talks to it, and can put words in its mouth.
#pragma once

#include "platform/base/event.h"
#include "tools/instrument/instrument.h"

#include <QSocketNotifier>
#include <QTimer>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

namespace kwv {

// A part of an answer. It is sent when the part before it has been read.
struct AnswerPart {
    QByteArray Bytes = {};
    int After = 0;        // milliseconds of silence before it
    bool HangUp = false;  // the instrument is unplugged instead
};

class InstrumentLine {
public:
    InstrumentLine();
    ~InstrumentLine();

    const QString& Device() const { return device_; }

    // Gives the device a port's name, such as ports/com3. When the instrument goes, the link stays and leads nowhere,
    // as that of an unplugged adapter does.
    void LinkAs(const QString& link);

    // Every line that has arrived, with its line feed.
    const QByteArrayList& Received();

    // What the next question or pressed key gets in place of the true answer; no parts: silence. Several calls serve
    // several of them.
    void AnswerNext(std::vector<AnswerPart> parts) { prepared_answers_.push_back(std::move(parts)); }

    QByteArray State() const { return instrument_.State(); }

    Event<const QByteArray& /*command*/, const QByteArray& /*answer*/> OnCommand;

private:
    void ReadCommands();
    void Answer(const QByteArray& command);
    void SendNextPart();
    void HangUp();

    Instrument instrument_;
    QString device_;
    QString link_;
    int line_ = -1;       // the instrument's end
    int other_end_ = -1;  // kept open: the terminal would else forget its settings and echo what is sent
    std::unique_ptr<QSocketNotifier> notifier_;
    QByteArray incoming_;
    QByteArrayList received_;
    std::deque<std::vector<AnswerPart>> prepared_answers_;
    std::deque<AnswerPart> parts_;
    QTimer next_part_;
};

}  // namespace kwv
