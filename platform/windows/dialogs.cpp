#include "platform/windows/dialogs.h"

#include "platform/base/error_box.h"
#include "platform/base/library_texts.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/waiting_keys.h"

#include <QApplication>
#include <QDesktopServices>
#include <QFileDialog>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QMimeDatabase>
#include <QPushButton>
#include <QUrl>
#include <QWindow>

namespace kwv {

namespace {

struct ButtonRow {
    DialogButton Ours;
    QMessageBox::StandardButton Qts;
    const char* Caption;
};
// clang-format off
constexpr ButtonRow ButtonRows[] = {
    {DialogButton::Ok,     QMessageBox::Ok,     "OK"},
    {DialogButton::Cancel, QMessageBox::Cancel, "Cancel"},
    {DialogButton::Yes,    QMessageBox::Yes,    "&Yes"},
    {DialogButton::No,     QMessageBox::No,     "&No"},
    {DialogButton::Abort,  QMessageBox::Abort,  "&Abort"},
    {DialogButton::Retry,  QMessageBox::Retry,  "&Retry"},
    {DialogButton::Ignore, QMessageBox::Ignore, "&Ignore"},
};
// clang-format on

QMessageBox::Icon IconOf(DialogKind kind) {
    switch (kind) {
        case DialogKind::Information: return QMessageBox::Information;
        case DialogKind::Warning: return QMessageBox::Warning;
        case DialogKind::Error: return QMessageBox::Critical;
        case DialogKind::Confirmation: return QMessageBox::Question;
        case DialogKind::Plain: break;
    }
    return QMessageBox::NoIcon;
}

// A caption that the translator doesn't know stays Qt's, which may have a translation of its own.
void AddButton(QMessageBox& box, const ButtonRow& row) {
    QPushButton* const button = box.addButton(row.Qts);
    const QString caption = QString::fromLatin1(row.Caption);
    if (const QString translated = TranslateLibraryText(caption); translated != caption)
        button->setText(translated);
}

// Without an owner a dialog can come to lie below the window that it blocks. It is no child: that would go with its
// parent in the middle of its loop.
void PutAboveActiveWindow(QWidget& dialog) {
    dialog.setWindowFlag(Qt::WindowStaysOnTopHint, Surface::IsOneOnTop());
    const std::vector<TCustomForm*>& forms = Desk::Get().Forms();
    const auto latest = std::ranges::find_if(forms.rbegin(), forms.rend(), &TCustomForm::CanTakeKeyboard);
    const QWidget* const active = QApplication::activeWindow();
    const QWidget* const owner = active ? active : latest != forms.rend() ? Surface::WindowOf(**latest) : nullptr;
    if (owner)
        Surface::PutAbove(dialog, *owner);
}

// As long as a window is there, it can hand its keys to the one below at once. Afterwards the window manager does that,
// perhaps late, and what is typed meanwhile reaches nobody.
template <class Dialog>
class HandingKeysBack : public Dialog {
public:
    using Dialog::Dialog;
    void setVisible(bool visible) override {
        QWindow* const below = this->windowHandle() ? this->windowHandle()->transientParent() : nullptr;
        if (!visible && below && this->isActiveWindow())
            below->requestActivate();
        Dialog::setVisible(visible);
        if (!visible)
            Surface::EndModal(this->windowHandle());
    }
};

class MessageBox : public HandingKeysBack<QMessageBox> {
public:
    MessageBox() { qApp->installEventFilter(this); }

protected:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        const bool is_key = event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease;
        const bool is_behind_answer = is_key && !isVisible() && receiver == windowHandle();
        if (is_behind_answer)
            KeysWait::KeepForNext(*this, *event);
        return is_behind_answer;
    }
};

DialogButton ShowQtMessage(const MessageDialog& message) {
    MessageBox box;
    box.setIcon(IconOf(message.Kind));
    box.setTextFormat(Qt::PlainText);  // a name in it may look like markup
    box.setText(message.Text);
    box.setWindowTitle(message.Caption.isEmpty() ? QApplication::applicationDisplayName() : message.Caption);
    for (const ButtonRow& row : ButtonRows)
        if (std::ranges::count(message.Buttons, row.Ours) > 0)
            AddButton(box, row);
    PutAboveActiveWindow(box);
    const Desk::ForeignLoop loop;
    const int answer = box.exec();
    const auto row = std::ranges::find(ButtonRows, QMessageBox::StandardButton(answer), &ButtonRow::Qts);
    return row == std::end(ButtonRows) ? DialogButton::Cancel : row->Ours;
}

// "Pictures (*.bmp;*.png)|*.bmp;*.png|…" becomes "Pictures (*.bmp *.png)" and so on. "*.*" means all files, also those
// without a full stop.
QStringList QtFilters(const QString& filter) {
    const QStringList parts = filter.split(u'|', Qt::SkipEmptyParts);
    QStringList filters;
    for (qsizetype i = 0; i + 1 < parts.size(); i += 2) {
        QString patterns = parts[i + 1];
        patterns.replace(u';', u' ').replace(QStringLiteral("*.*"), QStringLiteral("*"));
        filters << parts[i].section(u'(', 0, 0).trimmed() + QStringLiteral(" (%1)").arg(patterns);
    }
    return filters;
}

void AddPreview(QFileDialog& dialog) {
    constexpr int size = 200;
    auto* const layout = dynamic_cast<QGridLayout*>(dialog.layout());
    if (!layout)
        return;
    auto* const preview = new QLabel(&dialog);
    preview->setFixedWidth(size);
    preview->setAlignment(Qt::AlignCenter);
    layout->addWidget(preview, 0, layout->columnCount(), layout->rowCount(), 1);
    QObject::connect(&dialog, &QFileDialog::currentChanged, preview, [preview](const QString& file) {
        const QPixmap picture(file);
        preview->setPixmap(picture.isNull() ? picture : picture.scaled(size, size, Qt::KeepAspectRatio));
    });
}

// Qt gives a name its extension unless there is a full stop in it, as in "Bench 2026.12.28". The file would then be
// missing wherever only its kind is listed.
class FileChooser : public HandingKeysBack<QFileDialog> {
public:
    using HandingKeysBack::HandingKeysBack;

protected:
    void accept() override {
        const QString file = selectedFiles().value(0);
        auto* const typed = findChild<QLineEdit*>(QStringLiteral("fileNameEdit"));
        if (typed && acceptMode() == AcceptSave && !QFileInfo(file).isDir() && !HasExtension(file))
            typed->setText(typed->text() + u'.' + defaultSuffix());
        HandingKeysBack::accept();
    }

private:
    bool HasExtension(const QString& file) const {
        return defaultSuffix().isEmpty() || file.endsWith(u'.' + defaultSuffix(), Qt::CaseInsensitive) ||
               !QMimeDatabase().suffixForFileName(file).isEmpty();
    }
};

QString ChooseQtFile(const FileDialog& wanted) {
    FileChooser dialog(nullptr, wanted.Title, wanted.Folder);
    dialog.setAcceptMode(wanted.Save ? QFileDialog::AcceptSave : QFileDialog::AcceptOpen);
    dialog.setFileMode(wanted.MustExist ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, !wanted.AskBeforeOverwrite);
    dialog.setOption(QFileDialog::DontUseNativeDialog, wanted.Preview);
    dialog.setNameFilters(QtFilters(wanted.Filter));
    dialog.setDefaultSuffix(wanted.DefaultExtension);
    if (!wanted.FileName.isEmpty())
        dialog.selectFile(wanted.FileName);
    if (wanted.Preview)
        AddPreview(dialog);
    PutAboveActiveWindow(dialog);
    const Desk::ForeignLoop loop;
    return dialog.exec() == QDialog::Accepted ? dialog.selectedFiles().value(0) : QString();
}

}  // namespace

Dialogs& SystemDialogs() {
    static Dialogs dialogs{ShowQtMessage, ChooseQtFile,
                           [](const QString& address) { QDesktopServices::openUrl(QUrl::fromUserInput(address)); },
                           [] { QApplication::beep(); }};
    return dialogs;
}

void ShowErrorBox(const QString& message) {
    SystemDialogs().ShowMessage({.Text = message, .Caption = {}, .Kind = DialogKind::Error});
}

}  // namespace kwv
