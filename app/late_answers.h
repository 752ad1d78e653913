// Tells which line answers a question while answers to earlier commands may still come.
//
// Lines don't say whose they are, but they come in the order of the commands, and any of them can be lost. So each is
// taken for the answer to the first command that it may belong to. While that is an earlier one, the question goes out
// again. Once only its own answers are left, the next line is certain. All that are late then say the same, so a line
// that differs answers a later question.
#pragma once

#include <QByteArray>
#include <QList>
#include <chrono>
#include <optional>

namespace kwv {

class LateAnswers {
public:
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::seconds Patience{30};  // after so long a pause nothing is late any more

    // Another command is to go out and awaits a line: a question, or a pressed key.
    void Begin(const QByteArray& command, Clock::time_point now);

    // How long to wait for a second line behind the first. Many instruments never answer pressed keys. Until this one
    // has, a line that comes alone is the answer to the question.
    std::chrono::milliseconds ListenOn() const;

    struct Verdict {
        bool AskAgain = false;
        std::optional<QByteArray> Answer = {};  // without its line feed
    };
    // Called each time that the command has gone out, with all that has come since.
    Verdict Judge(const QByteArray& received);

private:
    struct Awaited {
        bool IsKey = false;
        bool IsEarlier = false;  // not to the last command
        QByteArray Answer = {};  // null while it isn't known
    };
    bool MayAnswer(const QByteArray& line, const Awaited& awaited) const;

    QList<Awaited> awaited_;  // in the order of the commands
    Clock::time_point begun_at_;
    bool is_key_ = false;
    bool takes_any_line_ = false;
    bool answers_keys_ = false;
};

}  // namespace kwv
