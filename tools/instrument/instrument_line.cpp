#include "tools/instrument/instrument_line.h"

#include "platform/base/errors.h"

#include <QDir>
#include <QFileInfo>
#include <fcntl.h>
#include <poll.h>
#include <termios.h>
#include <unistd.h>

namespace kwv {

namespace {

constexpr QStringView Unplugged = u"/dev/unplugged";  // is never there

}  // namespace

InstrumentLine::InstrumentLine() {
    line_ = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
    if (line_ < 0 || grantpt(line_) != 0 || unlockpt(line_) != 0)
        throw Exception(u"There is no pseudo-terminal for the simulated instrument"_s);
    device_ = QString::fromLocal8Bit(ptsname(line_));
    other_end_ = open(ptsname(line_), O_RDWR | O_NOCTTY | O_CLOEXEC);
    termios settings;
    tcgetattr(other_end_, &settings);
    cfmakeraw(&settings);
    tcsetattr(other_end_, TCSANOW, &settings);

    notifier_ = std::make_unique<QSocketNotifier>(line_, QSocketNotifier::Read);
    QObject::connect(notifier_.get(), &QSocketNotifier::activated, [this] { ReadCommands(); });
    next_part_.setSingleShot(true);
    next_part_.setTimerType(Qt::PreciseTimer);
    QObject::connect(&next_part_, &QTimer::timeout, [this] { SendNextPart(); });
}

InstrumentLine::~InstrumentLine() { HangUp(); }

void InstrumentLine::LinkAs(const QString& link) {
    // An instrument that was killed leaves its link behind, and any program may have been given its device since. So
    // the name passes from one pseudo-terminal to the next; links to real devices stay.
    const QFileInfo old(link);
    const bool is_pseudo_terminal = QFileInfo(old.symLinkTarget()).path() == QFileInfo(device_).path();
    if (old.isSymLink() && (!old.exists() || is_pseudo_terminal))
        QFile::remove(link);
    if (!QDir().mkpath(old.path()) || !QFile::link(device_, link))
        throw Exception(u"%1 can't be made: the name is taken, or the folder can't be written"_s.arg(link));
    link_ = link;
}

const QByteArrayList& InstrumentLine::Received() {
    ReadCommands();
    return received_;
}

void InstrumentLine::ReadCommands() {
    char buffer[4096];
    for (ssize_t count = 0; (count = read(line_, buffer, sizeof buffer)) > 0;)
        incoming_.append(buffer, count);
    for (qsizetype end = 0; (end = incoming_.indexOf('\n')) >= 0;) {
        received_ += incoming_.left(end + 1);
        incoming_.remove(0, end + 1);
        Answer(received_.back().chopped(1));
    }
}

void InstrumentLine::Answer(const QByteArray& command) {
    const QByteArray answer = instrument_.Take(command);
    OnCommand(command, answer);

    std::vector<AnswerPart> parts;
    const bool is_awaited = command.contains('?') || command.startsWith("KEY ");
    if (is_awaited && !prepared_answers_.empty()) {
        parts = std::move(prepared_answers_.front());
        prepared_answers_.pop_front();
    } else if (!answer.isEmpty()) {
        parts = {{.Bytes = answer + '\n'}};
    }
    const bool idle = parts_.empty();
    parts_.insert(parts_.end(), parts.begin(), parts.end());
    if (idle && !parts_.empty())
        next_part_.start(parts_.front().After);
}

void InstrumentLine::SendNextPart() {
    pollfd unread{.fd = other_end_, .events = POLLIN, .revents = 0};
    if (poll(&unread, 1, 0) > 0) {
        next_part_.start(1);
        return;
    }
    const AnswerPart part = parts_.front();
    parts_.pop_front();
    if (part.HangUp) {
        HangUp();
        return;
    }
    if (write(line_, part.Bytes.constData(), part.Bytes.size()) != part.Bytes.size())
        qWarning("the line doesn't take the answer");
    if (!parts_.empty())
        next_part_.start(parts_.front().After);
}

void InstrumentLine::HangUp() {
    if (line_ < 0)
        return;
    if (QFile::symLinkTarget(link_) == device_) {
        // The device's name goes to the next pseudo-terminal that anybody opens. The link must not lead there. Nor may
        // it go: the port's number would then mean a built-in port, and commands would reach another instrument.
        QFile::remove(link_);
        QFile::link(Unplugged.toString(), link_);
    }
    notifier_.reset();
    next_part_.stop();
    parts_.clear();
    close(other_end_);
    close(line_);
    line_ = other_end_ = -1;
}

}  // namespace kwv
