// Text editors, a column for each look. Each shows as its text what is special about it.
#include "library/editors/text/text_edit.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

// The look is the heading of the first editor.
class LookColumn {
public:
    LookColumn(GalleryPage& page, const Look& look) : page_(page), look_(look) {}

    TqvTextEdit& Add(const QString& text, std::initializer_list<TqvEditButtonKind> buttons = {}) {
        auto& edit = page_.Add<TqvTextEdit>(std::exchange(heading_, ""), 121, 21);
        SetLook(edit.Style().LookAndFeel(), look_);
        for (const TqvEditButtonKind kind : buttons)
            edit.Properties().Buttons().Add().SetKind(kind);
        edit.SetText(text);
        return edit;
    }

private:
    GalleryPage& page_;
    const Look& look_;
    const char* heading_ = look_.Name;
};

// "btsFlat" is "Flat".
QString WithoutPrefix(const char* name) { return QString::fromLatin1(name).sliced(3); }

}  // namespace

void ShowTextEditors(GalleryPage& page) {
    using enum TqvEditButtonKind;
    for (const Look& look : Looks) {
        LookColumn column(page, look);
        column.Add(u"Text to edit"_s);
        column.Add(u"中文输入"_s);
        column.Add(u"Fruit"_s).Properties().LookupItems().SetText(u"Apple\nApricot\nBanana\nCherry\n"_s);
        column.Add(u"Password"_s).Properties().SetEchoMode(TqvEditEchoMode::Password);
        column.Add(u"Upper case"_s).Properties().SetCharCase(CharCase::Upper);
        column.Add(u"Right"_s).Properties().Alignment().SetHorz(Alignment::Right);
        column.Add(u"Centre"_s).Properties().Alignment().SetHorz(Alignment::Center);
        column.Add(u"Read-only"_s).Properties().SetReadOnly(true);
        column.Add(u"Disabled"_s, {Down}).SetEnabled(false);
        column.Add(u"No caret"_s, {Ellipsis}).Properties().SetHideCursor(true);

        TqvEditButtons& buttons = column.Add(u"Sides"_s, {Ellipsis, Text}).Properties().Buttons();
        buttons[0].SetLeftAlignment(true);
        buttons[1].SetCaption(u"Go"_s);
        column.Add({}, {Ellipsis, Down}).Properties().SetViewStyle(TqvTextEditViewStyle::ButtonsOnly);

        column.Add(u"Digits only"_s).Properties().OnValidate = [](TPersistent&, Variant& text, QString&, bool& error) {
            error = !std::ranges::all_of(text.ToString(), [](QChar letter) { return letter.isDigit(); });
        };
        column.Add(u"Shadow"_s, {Down}).Style().SetShadow(true);
        page.BeginColumn();
    }
}

void ShowEditorStyles(GalleryPage& page) {
    using enum TqvEditButtonKind;
    for (const Look& look : Looks) {
        LookColumn column(page, look);
        for (int index = 0; const char* const name : NamesOf<TqvEditBorderStyle>::Names)
            column.Add(WithoutPrefix(name), {Down}).Style().SetBorderStyle(TqvEditBorderStyle(index++));
        for (int index = 0; const char* const name : NamesOf<TqvEditButtonStyle>::Names)
            column.Add(WithoutPrefix(name), {Ellipsis, Down}).Style().SetButtonStyle(TqvEditButtonStyle(index++));
        page.BeginColumn();
    }
}

}  // namespace kwv
