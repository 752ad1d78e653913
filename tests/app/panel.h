// The panel's main window with a simulated instrument, used as an operator would: by its controls' names.
#pragma once

#include "app/appearance.h"
#include "app/main_window.h"
#include "app/warning_box.h"
#include "platform/base/guard.h"
#include "tests/app/instrument_on_com3.h"
#include "tests/support/input.h"

#include <QClipboard>

namespace kwv {

class Panel : public InstrumentOnCom3 {
public:
    explicit Panel(const QString& language = u"CHN"_s) {
        LanguageCode = language;
        warning_box_ = SetWarningBox([this](const QString& text, const QString& caption) {
            Boxes.push_back((caption + u": "_s + text).toStdString());
        });
        error_box_ = SetExceptionHandler([this](const QString&) { Boxes.push_back("error"); });
        Window = std::make_unique<TFrmMain>();
        ShowActive(*Window);
    }
    ~Panel() {
        SetWarningBox(warning_box_);
        SetExceptionHandler(error_box_);
    }

    template <class Control = QWidget>
    Control& Get(const char* name) {
        auto* control = Window->findChild<Control*>(QString::fromLatin1(name));
        if (!control)
            throw std::runtime_error(std::string("there is no ") + name);
        return *control;
    }

    void Click(const char* name) { ClickMouse(Get(name), Get(name).rect().center()); }
    void Choose(const char* list, const QString& item) { Get<QComboBox>(list).setCurrentText(item); }
    void ShowTab(int index) { Get<QTabWidget>("pgc1").setCurrentIndex(index); }

    void Type(const char* edit, const QString& text) {
        Get<QLineEdit>(edit).setFocus();
        Get<QLineEdit>(edit).selectAll();
        for (const QChar character : text)
            TypeKey(*Window, character.toUpper().unicode(), {}, character);
    }
    void Paste(const char* edit, const QString& text) {
        QGuiApplication::clipboard()->setText(text);
        Get<QLineEdit>(edit).setFocus();
        Get<QLineEdit>(edit).selectAll();
        TypeKey(*Window, Qt::Key_V, Qt::ControlModifier, QString(QChar(0x16)));
    }

    std::string Status(int panel) { return Get("stat1").findChildren<QLabel*>()[panel]->text().toStdString(); }
    Lines Memo() {
        const QStringList lines = Get<QPlainTextEdit>("mmo1").toPlainText().split(u'\n', Qt::SkipEmptyParts);
        Lines texts;
        for (const QString& line : lines)
            texts.push_back(line.toStdString());
        return texts;
    }

    std::unique_ptr<TFrmMain> Window;
    Lines Boxes;  // what the operator was told, and has closed

private:
    Appearance appearance_;
    WarningBox warning_box_;
    ExceptionHandler error_box_;
};

}  // namespace kwv
