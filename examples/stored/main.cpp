// A form that stands in a text: what is on it, and how that is set. What a person has changed on it is written at the
// end, and read at the next start, also by a version of the program whose form has other fields.
#include "examples/show.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/start_up.h"
#include "platform/base/guard.h"
#include "platform/base/replace_file.h"
#include "platform/base/stream.h"
#include "platform/objects/object_text.h"
#include "platform/values/dates.h"

#include <QApplication>
#include <QDateTime>
#include <QFile>

using namespace kwv;

constexpr char Card[] = R"(
object Card: TForm
  Caption = 'An instrument'
  ClientWidth = 300
  ClientHeight = 116
  object SerialLabel: TLabel
    Left = 14
    Top = 17
    Caption = 'Serial no.'
  end
  object Serial: TqvMaskEdit
    Left = 106
    Top = 14
    Width = 180
    Properties.MaskKind = emkRegExprEx
    Properties.EditMask = '[A-Z]{2}-\d{4}'
    Text = 'FG-2041'
  end
  object CheckedLabel: TLabel
    Left = 14
    Top = 49
    Caption = 'Checked on'
  end
  object Checked: TqvDateEdit
    Left = 106
    Top = 46
    Width = 180
  end
  object CheckedToday: TButton
    Left = 106
    Top = 78
    Width = 180
    Height = 25
    Caption = '&Today'
    OnClick = CheckedTodayClick
  end
end
)";

// The changes follow what they were made on. Another version of the program may have written what this one can't read:
// that stays in a copy, since the next saving replaces the file.
void ReadCard(const QString& file, TForm& form, const HandlerTable& handlers) {
    QString reason;
    try {
        TFileStream changes(file, TFileStream::Mode::Read);
        return ReadComponent(Card + QString::fromUtf8(changes.ReadBytes(changes.Left())), form, handlers);
    } catch (const EReadError& error) {
        reason = error.Message();
    }
    const QString copy = file + QDateTime::currentDateTime().toString("-yyyyMMdd-hhmmss");
    if (!QFile::copy(file, copy))
        throw Exception("The card can't be copied to " + copy);
    ReadComponent(Card, form, handlers);
    Guarded([&] { throw Exception("The card begins empty. What couldn't be read stays in " + copy + "\n" + reason); });
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>(), untouched = MakeOwned<TForm>();
    const TNotifyEvent check = [&](TPersistent&) {
        dynamic_cast<TqvDateEdit&>(*form->FindComponent("Checked")).SetDate(Today());
    };
    const HandlerTable handlers = {{"CheckedTodayClick", check}};
    ReadComponent(Card, *untouched, handlers);
    const QString file = application.applicationDirPath() + "/card.txt";
    if (!QFile::exists(file))
        ReadComponent(Card, *form, handlers);
    else if (!Guarded([&] { ReadCard(file, *form, handlers); }))
        return 1;  // so that what can't be read isn't replaced

    const int result = Show(*form);
    const bool is_saved = Guarded([&] {
        const auto failure = ReplaceFile(file, WriteComponent(*form, untouched.get()).toUtf8());
        if (failure)
            throw Exception("The card isn't saved: " + *failure);
    });
    return is_saved ? result : 1;
}
