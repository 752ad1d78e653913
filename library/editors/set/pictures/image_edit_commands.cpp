// What a person does with an image editor: the clipboard and files, by keys or from its menu.
#include "library/editors/set/pictures/image_edit.h"
#include "platform/drawing/metafile.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/windows/dialogs.h"

#include <QMimeData>

namespace kwv {

namespace {

using Command = TqvPopupMenuItem;

std::optional<Command> CommandOfKey(int key, ShiftState shift) {
    if (key == VK_INSERT && shift.testFlag(Shift::Shift))
        return Command::Paste;
    if (key == VK_INSERT && shift.testFlag(Shift::Ctrl))
        return Command::Copy;
    if (key == VK_DELETE && shift.testFlag(Shift::Shift))
        return Command::Cut;
    return {};
}

// The characters of Ctrl with C, V and X.
std::optional<Command> CommandOfCharacter(QChar key) {
    switch (key.unicode()) {
        case 3: return Command::Copy;
        case 22: return Command::Paste;
        case 24: return Command::Cut;
        default: return {};
    }
}

// The format in which the clipboard has a picture that the class reads as it is. Null: none.
const PictureFormat* FormatOnClipboard(const ClassInfo& graphic_class) {
    for (const PictureFormat& format : PictureFormats::All())
        if (format.Class == &graphic_class && ClipboardData().hasFormat(format.ClipboardFormat))
            return &format;
    return nullptr;
}

// Whether a picture of any kind can become one of this class.
bool TakesPixels(const ClassInfo& graphic_class) {
    return &graphic_class != &TMetafile::Info() && &graphic_class != &TIcon::Info();
}

}  // namespace

// --- the clipboard

void TqvCustomImage::CopyToClipboard() {
    if (picture_.IsEmpty())
        return;
    auto data = std::make_unique<QMimeData>();
    picture_.SaveToClipboard(*data);
    SetClipboardData(std::move(data));
}

void TqvCustomImage::CutToClipboard() {
    if (picture_.IsEmpty())
        return;
    CopyToClipboard();
    DeletePicture();
}

void TqvCustomImage::DeletePicture() {
    if (DoEditing())
        picture_.SetGraphic(nullptr);
}

bool TqvCustomImage::CanPasteFromClipboard() const {
    const ClassInfo* const wanted = ActiveProperties().PictureClass();
    if (!wanted)
        return PictureFormats::OnClipboard(ClipboardData()) != nullptr;
    // A picture that the class can't read would be gone the next time that the value is shown.
    return (TakesPixels(*wanted) && ClipboardData().hasFormat(ClipboardPicture)) || FormatOnClipboard(*wanted);
}

// What the clipboard has in the form of the wanted class is taken as it is, with all frames of a GIF. A metafile comes
// with its pixels, which are of no use where a metafile is wanted.
void TqvCustomImage::PasteFromClipboard() {
    if (!CanPasteFromClipboard() || !DoEditing())
        return;
    const QMimeData& data = ClipboardData();
    const ClassInfo* const asked = GetGraphicClass(GraphicUse::Pasting);
    const ClassInfo& wanted = asked ? *asked : TBitmap::Info();
    const PictureFormat* const own = FormatOnClipboard(wanted);
    if (own && own->ClipboardFormat != ClipboardPicture) {
        std::unique_ptr<TGraphic> graphic = NewGraphic(wanted);
        graphic->LoadFromClipboard(data, own->ClipboardFormat);
        picture_.SetGraphic(std::move(graphic));
    } else if (data.hasFormat(ClipboardPicture)) {
        TBitmap pixels;
        pixels.LoadFromClipboard(data, ClipboardPicture);
        picture_.SetGraphic(ConvertPicture(pixels, TakesPixels(wanted) ? wanted : TBitmap::Info()));
    } else {
        picture_.LoadFromClipboard(data);
    }
}

// --- files

QString TqvCustomImage::ChooseFile(bool is_saving, const ClassInfo* graphic_class) {
    FileDialog dialog;
    dialog.Save = is_saving;
    dialog.MustExist = !is_saving;
    dialog.Preview = true;
    dialog.Filter = ActiveProperties().CustomFilter();
    if (dialog.Filter.isEmpty())
        dialog.Filter = PictureFormats::FileFilter(graphic_class);
    if (const PictureFormat* const format = graphic_class ? PictureFormats::ByClass(*graphic_class) : nullptr)
        dialog.DefaultExtension = format->Extension.toLower();
    const InScope open(is_dialog_open_, true);
    const auto answer = AwaitAnswer();
    return SystemDialogs().ChooseFile(dialog);
}

// A popup that holds the editor may have closed for the dialog. OnPopupClosed lets its owner take the picture still.
void TqvCustomImage::LoadFromFile() {
    if (!CanModify())
        return;
    const QString file_name = ChooseFile(false, ActiveProperties().LoadedClass());
    if (file_name.isEmpty() || IsReleased() || !DoEditing())
        return DoOnClosePopup(TqvEditCloseUpReason::Cancel);
    TPicture loaded;
    loaded.LoadFromFile(file_name);
    if (loaded.IsEmpty())
        throw EInvalidGraphic(u"There is no picture in %1"_tr.arg(file_name));
    TakePicture(loaded);
    DoOnClosePopup(TqvEditCloseUpReason::Accept);
    PictureLoadedFromFile(file_name);
}

// A photograph's file is a fraction of its pixels, and knows more than they: what shows through, or moves.
void TqvCustomImage::TakePicture(const TPicture& loaded) {
    const ClassInfo* const wanted = ActiveProperties().LoadedClass();
    if (!wanted || &loaded.Graphic()->Class() == wanted)
        return picture_.Assign(loaded);
    if (!TakesPixels(*wanted))
        throw EInvalidGraphic(u"Only these pictures can be loaded here: %1"_tr.arg(
            PictureFormats::FileFilter(wanted).section(u'|', 0, 0)));
    picture_.SetGraphic(ConvertPicture(*loaded.Graphic(), *wanted));
}

void TqvCustomImage::SaveToFile() {
    if (picture_.IsEmpty())
        return;
    if (const QString file_name = ChooseFile(true, &picture_.Graphic()->Class()); !file_name.isEmpty())
        picture_.SaveToFile(file_name);
}

// --- commands

TqvPopupMenuItems TqvCustomImage::PossibleCommands() const {
    const bool can_modify = CanModify(), has_picture = !picture_.IsEmpty();
    const bool can_copy = has_picture && ActiveProperties().PictureClass() != &TIcon::Info();
    return TqvPopupMenuItems(Command::Custom)
        .setFlag(Command::Cut, can_copy && can_modify)
        .setFlag(Command::Copy, can_copy)
        .setFlag(Command::Paste, can_modify && CanPasteFromClipboard())
        .setFlag(Command::Delete, can_modify && has_picture)
        .setFlag(Command::Load, can_modify)
        .setFlag(Command::Save, has_picture);
}

void TqvCustomImage::RunCommand(TqvPopupMenuItem command) {
    const auto action = AsUserAction();
    switch (command) {
        case Command::Cut: return CutToClipboard();
        case Command::Copy: return CopyToClipboard();
        case Command::Paste: return PasteFromClipboard();
        case Command::Delete: return DeletePicture();
        case Command::Load: return LoadFromFile();
        case Command::Save: return SaveToFile();
        case Command::Custom: return DoCustomClick();
    }
}

// --- keys

void TqvCustomImage::DoEditKeyDown(int& key, ShiftState shift) {
    TqvCustomEdit::DoEditKeyDown(key, shift);
    if (const std::optional<Command> command = CommandOfKey(key, shift)) {
        key = 0;
        RunCommand(*command);
    }
}

void TqvCustomImage::DoEditKeyPress(QChar& key) {
    if (const std::optional<Command> command = CommandOfCharacter(key)) {
        key = {};
        RunCommand(*command);
    }
}

bool TqvCustomImage::NeedsAfterKeyDown(int key, ShiftState shift) const {
    return (key == VK_INSERT || key == VK_DELETE) && !CommandOfKey(key, shift);
}

// --- the menu

// Other editors show no menu in place unless the application gives them one.
void TqvCustomImage::Dispatch(TMessage& message) {
    if (message.Msg == WM_CONTEXTMENU && HasOwnMenu())
        TqvCustomEditContainer::Dispatch(message);
    else
        TqvCustomEdit::Dispatch(message);
}

void TqvCustomImage::DoContextPopup(TPoint at, bool& handled) {
    constexpr TPoint ByKey{-1, -1}, PlaceForKey{10, 10};
    TqvCustomEdit::DoContextPopup(at, handled);
    if (handled || !HasOwnMenu() || IsReleased())
        return;
    handled = true;
    if (!menu_) {
        menu_ = Create<TImageEditMenu>(this);
        menu_->Transient = true;
        menu_->OnCommand = [this](TImageEditMenu&, Command command) { RunCommand(command); };
    }
    menu_->Prepare(ActiveProperties().PopupMenuLayout(), PossibleCommands());
    const auto answer = AwaitAnswer();
    ShowPopupMenu(*this, menu_, ClientToScreen(at == ByKey ? PlaceForKey : at));
}

}  // namespace kwv
