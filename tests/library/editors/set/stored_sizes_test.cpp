// Sizes in a stored form that no window has.
#include "library/editors/set/start_up.h"
#include "platform/controls/list_box.h"
#include "platform/objects/object_text.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

namespace {

using StoredSizes = EditorTest;

TEST_F(StoredSizes, AreLaidOutWhateverTheyAre) {
    const StartUp set{LibraryEditorSetStartUp()};
    RegisterClass(TListBox::Info());
    ReadComponent(uR"(object Stored: TForm
  object Button: TqvButton
    Caption = 'Set'
    Margin = 2147483647
    Spacing = 2147483647
  end
  object List: TListBox
    ScrollWidth = 2147483647
  end
  object Memo: TqvMemo
    Properties.VisibleLineCount = 2147483647
  end
  object Edit: TqvButtonEdit
    Properties.Buttons = <
      item
        Width = 2147483647
      end
      item
        Width = 2147483647
      end>
  end
end
)"_s,
                  *form);
    Show();
    for (const char* const name : {"Button", "List", "Memo", "Edit"})
        EXPECT_NE(dynamic_cast<TControl*>(form->FindComponent(QString::fromLatin1(name))), nullptr) << name;
    UnregisterClass(TListBox::Info());
}

}  // namespace

}  // namespace kwv
