// Four windows on one desktop: two forms, a plain window of Qt's, and a host with forms on tabs, in an MDI area and in
// a scroll area. All of it can be made of Qt's own widgets instead, which shows what a person expects of such windows.
#pragma once

#include "library/start_up.h"
#include "platform/windows/form.h"

#include <QDialog>
#include <QTabWidget>
#include <deque>

namespace kwv {

enum class MadeOf : std::uint8_t { Ours, Qts };

struct TypedText {
    QString Text;
    int Start = 0, End = 0;  // of the selection
    bool operator==(const TypedText&) const = default;
};

// What can have the keys: a line of text, or a choice with a popup.
struct Field {
    QString Name;
    std::function<QRect()> Seen;  // its place on the screen; empty while it is hidden or covered
    std::function<bool()> HasKeys;
    std::function<TypedText()> Typed;  // none for a choice
};

struct DesktopWindow {
    QString Name;
    QWidget* Widget = nullptr;
    std::deque<Field> Fields;
    std::function<void()> Open;
};

class Desktop {
public:
    explicit Desktop(MadeOf what);
    ~Desktop();

    std::deque<DesktopWindow> Windows;
    DesktopWindow& Host() { return Windows.back(); }
    QTabWidget& Tabs() { return *tabs_; }

    // F2 in a line of text opens a dialog, which has a line and a button that closes it. This is called inside.
    std::function<void(DesktopWindow& dialog, const Field& button)> InDialog;

private:
    enum class Kind : std::uint8_t { Line, Choice, Date };
    struct Row {
        Row(const char* name, int number, Kind what = Kind::Line)
            : Name(QString::fromLatin1(name)), What(what), Place{10, 10 + 32 * number, 160, 34 + 32 * number} {}
        QString Name;
        Kind What;
        TRect Place;
    };
    TForm& MakeForm(DesktopWindow& window, const std::vector<Row>& rows);
    QWidget* MakePage(MadeOf what, DesktopWindow& window, const std::vector<Row>& rows);
    void AddOurs(TForm& form, DesktopWindow& window, const Row& row);
    void AddQts(QWidget& page, DesktopWindow& window, const Row& row);
    void AddWindow(MadeOf what, const char* name, const TRect& place, const std::vector<Row>& rows);
    void AddHost();
    void OpenDialog(QWidget& owner);

    const StartUp library_ = StartLibrary();
    const MadeOf made_of_;
    std::vector<Owned<TForm>> forms_;
    std::vector<std::unique_ptr<QWidget>> widgets_;
    QTabWidget* tabs_ = nullptr;
};

}  // namespace kwv
