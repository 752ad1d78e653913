#include "app/late_answers.h"

namespace kwv {

using namespace std::chrono_literals;

void LateAnswers::Begin(const QByteArray& command, Clock::time_point now) {
    if (now - std::exchange(begun_at_, now) > Patience)
        awaited_.clear();
    for (Awaited& awaited : awaited_)
        awaited.IsEarlier = true;
    is_key_ = !command.contains('?');
    // A key is pressed only once. And that somebody is there, any line tells.
    takes_any_line_ = is_key_ || command == "*IDN?\n";
}

std::chrono::milliseconds LateAnswers::ListenOn() const {
    const bool may_be_to_key = !answers_keys_ && std::ranges::any_of(awaited_, &Awaited::IsKey);
    return may_be_to_key && !is_key_ ? 200ms : 0ms;
}

LateAnswers::Verdict LateAnswers::Judge(const QByteArray& received) {
    const bool is_only_one = awaited_.isEmpty();
    awaited_ += Awaited{.IsKey = is_key_};
    QByteArrayList lines = received.split('\n');
    lines.removeLast();  // what has no end yet

    const auto keys = std::ranges::count_if(awaited_, &Awaited::IsKey);
    const auto questions = awaited_.size() - keys;
    if (keys > 0 && lines.size() > questions)
        answers_keys_ = true;

    bool is_own = false;
    for (const QByteArray& line : lines) {
        while (!awaited_.isEmpty() && !MayAnswer(line, awaited_.first()))
            awaited_.removeFirst();
        is_own = awaited_.isEmpty() || !awaited_.takeFirst().IsEarlier;
    }
    if (!received.endsWith('\n'))
        return {};  // half an answer could be read as a wrong number
    if (!is_own && !takes_any_line_)
        return {.AskAgain = true};
    if (is_own)
        for (Awaited& repeated : awaited_)
            repeated.Answer = lines.last();
    return {.Answer = is_only_one ? received.chopped(1) : lines.last()};
}

bool LateAnswers::MayAnswer(const QByteArray& line, const Awaited& awaited) const {
    if (awaited.IsKey && !answers_keys_)
        return false;
    // While the port was closed, the beginning of the line may have been lost.
    return awaited.Answer.isNull() || awaited.Answer.endsWith(line);
}

}  // namespace kwv
