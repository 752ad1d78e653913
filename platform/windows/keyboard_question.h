// Which window has the keyboard is a question to the display. It answers late, and what it says meanwhile may be of an
// earlier time. This is the last question, until it is answered.
//
// For half a second at the most, any report but the awaited one is old news. One that comes later, or of a window that
// nobody has asked for, is what the person or the display has chosen.
#pragma once

#include <chrono>
#include <cstdint>

namespace kwv {

class TCustomForm;

class KeyboardQuestion {
public:
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::milliseconds AnswerTime{500};

    bool IsOpen() const { return is_open_; }
    // Notes that the display is asked for a form. Returns whether it was asked for another one before, which may come
    // first.
    bool Ask(const TCustomForm& form, Clock::time_point now);
    // Somebody else has decided: the person, or the program by closing the window.
    void Drop() { *this = {}; }
    void Forget(const TCustomForm& form);

    // Whom the next report should name, or null when all is answered. The holder has the keyboard as the display says,
    // and ours as we know. When an overruled form has it, ours is awaited once more.
    const TCustomForm* Awaited(const TCustomForm* holder, const TCustomForm* ours);

    enum class Answer : std::uint8_t {
        True,      // follow it
        Old,       // wait for the next one
        AskAgain,  // the same, and the display needs to be told once more
    };
    Answer Judge(const TCustomForm* holder, const TCustomForm* ours, Clock::time_point now);

private:
    const TCustomForm* awaited_ = nullptr;
    // Asked for before that one, and perhaps still to be heard of.
    const TCustomForm* overruled_ = nullptr;
    Clock::time_point asked_at_;
    bool is_open_ = false;
};

}  // namespace kwv
