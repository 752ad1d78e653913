// A page with a field to type into, put among the widgets of a Qt program. The page is a form of ours, or made of Qt's
// own widgets: what happens to a scene then is what a person may expect of ours.
#pragma once

#include "library/start_up.h"
#include "tests/library/whole/desktop.h"
#include "tests/support/hand.h"

#include <QPushButton>

namespace kwv {

// A text, a number, or a cell of a table. Each holds 5 at first.
enum class FieldKind : std::uint8_t { Line, Number, Cell };

class Stage {
public:
    Stage(MadeOf what, FieldKind kind);
    ~Stage();

    // The field stands at the top, an empty place beside it, and a second field at the bottom. Whoever owns the page's
    // parent owns the page too.
    QWidget* Page();
    // What the program gives the focus, or names as a buddy: the page of ours, and the field of Qt's.
    QWidget* Face();

    // A window of the program's, which lasts as long as the scene.
    template <class Window = QWidget, class... Arguments>
    Window& Make(Arguments&&... arguments) {
        auto window = std::make_unique<Window>(std::forward<Arguments>(arguments)...);
        Window& made = *window;
        windows_.push_back(std::move(window));
        return made;
    }
    QWidget& Window() { return *windows_.back(); }  // the newest
    // Puts the page between two lines of Qt's, "before" and "after". With a middle, that holds the page.
    void Fill(QWidget& place, QWidget* middle = nullptr);
    // Shows the newest window, and presses Tab in the line before the page: the field has the keys, with its value
    // selected.
    Stage& Enter();
    // All of this with a plain window.
    Stage& Open(QWidget* middle = nullptr);

    // What the person does, step by step: "12" is typed, "Ctrl+A" is pressed, and "@after" clicked. A place to click is
    // "field", "second", "empty", "button" or the name of a widget of the program's.
    Stage& Do(const char* steps);
    void Click(QPoint screen, MouseButton button = MouseButton::Left) { hand_.Click({screen.x(), screen.y()}, button); }
    void PointAt(const char* place);
    void Wheel(const char* place, int steps);
    void Touchpad(const char* place, const std::vector<QPoint>& steps);  // in eighths of a degree
    void ReadMenuAt(const char* place);  // says whose context menu opens there, and closes it
    QWidget* Find(const QString& name) const;
    // Opens a dialog with a line in it, made of the same as the page, and closes it when this has returned.
    void RunDialog(const std::function<void()>& inside);

    // What the program's own code does with the field.
    QString Value() const { return field_.Value(); }
    void AddButton(const QString& caption);  // to the page, below the empty place
    QWidget* MakeNeighbour();                // one more line, in a form of its own or of Qt's: "neighbour"
    void Refuse() { field_.Refuse(); }       // from now on the field refuses what is typed, with a message
    void RemoveField();
    void EndPage();
    void EndWindow();  // the newest one, with all that is in it
    void DisableField() { field_.Disable(); }

    // The outcome of the scene is what was said, and who has the keys at its end.
    void Say(const QString& words) { said_ << words; }
    void SayValue(const QString& when) { Say(when + u" with "_s + Value()); }
    void SayKeys(const QString& when) { Say(when + u" the keys are in "_s + WhoHasKeys()); }
    std::string Outcome();

private:
    struct Part {
        std::function<QRect()> Place;  // on the screen
        std::function<bool()> HasKeys;
        std::function<QString()> Shown = {}, Value = {};
        std::function<void()> Remove, Disable, Refuse = {};
    };
    void MakeOurs();
    void MakeQts();
    QPoint MiddleOf(const QString& place) const;
    QString WhoHasKeys() const;

    const StartUp library_ = StartLibrary();
    const MadeOf made_of_;
    const FieldKind kind_;
    Owned<TCustomForm> form_, neighbour_;
    QPointer<QWidget> page_;
    Part field_, second_;
    std::vector<std::unique_ptr<QWidget>> windows_;
    QPointer<QWidget> before_;
    QStringList said_;
    Hand hand_;
    std::function<void(const QString&)> exceptions_before_;
};

}  // namespace kwv
