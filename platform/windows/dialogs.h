// Message boxes, file dialogs, the clipboard, links and the beep: each behind one function that tests can answer.
#pragma once

#include <QMimeData>
#include <QString>
#include <QStringList>
#include <functional>
#include <memory>
#include <vector>

namespace kwv {

enum class DialogKind { Information, Warning, Error, Confirmation, Plain };
enum class DialogButton { Ok, Cancel, Yes, No, Abort, Retry, Ignore };

struct MessageDialog {
    QString Text;
    QString Caption;  // "" takes the program's name
    DialogKind Kind = DialogKind::Information;
    std::vector<DialogButton> Buttons{DialogButton::Ok};
};

struct FileDialog {
    bool Save = false;
    QString Title;
    QString Folder;
    QString FileName;
    QString DefaultExtension;
    QString Filter;  // "Text files (*.txt)|*.txt|All files (*.*)|*.*"
    bool AskBeforeOverwrite = true;
    bool MustExist = false;
    bool Preview = false;  // of pictures
};

struct Dialogs {
    std::function<DialogButton(const MessageDialog&)> ShowMessage;
    std::function<QString(const FileDialog&)> ChooseFile;  // "" when nothing was chosen
    std::function<void(const QString& address)> OpenLink;
    std::function<void()> Beep;
};
Dialogs& SystemDialogs();  // Qt's, until replaced

QString ClipboardText();
void SetClipboardText(const QString& text);
const QMimeData& ClipboardData();
void SetClipboardData(std::unique_ptr<QMimeData> data);

}  // namespace kwv
