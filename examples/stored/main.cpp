// A form that stands in a text: what is on it, how that is set, and what was typed. It is written at the end, and read
// at the next start.
#include "examples/show.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/start_up.h"
#include "platform/base/guard.h"
#include "platform/base/replace_file.h"
#include "platform/objects/object_text.h"
#include "platform/values/dates.h"

#include <QApplication>
#include <QFile>
#include <cstdio>

using namespace kwv;

constexpr char FirstCard[] = R"(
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

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();

    QFile file(application.applicationDirPath() + "/card.txt");
    const QString card = file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString(FirstCard);
    file.close();
    const TNotifyEvent check = [&](TPersistent&) {
        dynamic_cast<TqvDateEdit&>(*form->FindComponent("Checked")).SetDate(Today());
    };
    if (!Guarded([&] { ReadComponent(card, *form, {{"CheckedTodayClick", check}}); }))
        return 1;

    const int result = Show(*form);
    const auto failure = ReplaceFile(file.fileName(), WriteComponent(*form).toUtf8());
    if (failure)
        std::fprintf(stderr, "The card isn't saved: %s\n", qPrintable(*failure));
    return result;
}
