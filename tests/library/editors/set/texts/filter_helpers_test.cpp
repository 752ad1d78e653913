// How conditions on memos, links, recent texts and image combo boxes get their values.
#include "library/editors/set/start_up.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/set/texts/memo.h"
#include "library/editors/set/texts/mru_edit.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {
namespace {

class TextFilterHelpers : public EditorTest {
protected:
    const StartUp set{LibraryEditorSetStartUp()};
};

TEST_F(TextFilterHelpers, EachKindFindsAnEditorThatGivesItsValueBack) {
    TqvImageComboBoxProperties images;
    images.SetShowDescriptions(false);
    images.Items().Add().SetValue(u"a");
    images.Items()[0].SetDescription(u"Amplitude"_s);
    const TqvMemoProperties memo;
    const TqvHyperLinkEditProperties link;
    const TqvMRUEditProperties recent;
    const struct {
        const TqvCustomEditProperties& Source;
        const char *Editor, *Shown;
    } cases[] = {
        {memo, "TqvTextEdit", "a"},
        {link, "TqvHyperLinkEdit", "a"},
        {recent, "TqvTextEdit", "a"},
        {images, "TqvImageComboBox", "Amplitude"},
    };
    for (const auto& [source, editor, shown] : cases) {
        const TqvCustomFilterEditHelper& helper = *GetFilterEditsController().GetHelperClass(source.Class());
        TqvCustomEdit& edit = *helper.GetValueEditClass()(form.get(), EditPlacement::Standalone);
        Place(edit);
        helper.PrepareEdit(edit, source);
        helper.WriteEditValue(edit, source, u"a");
        EXPECT_EQ(edit.Class().Name().toStdString(), editor);
        EXPECT_EQ(edit.ComposeDisplayText().toStdString(), shown);
        EXPECT_EQ(helper.ReadEditValue(edit, source).Value, Variant(u"a"));
    }
}

}  // namespace
}  // namespace kwv
