// The masked editor and its three modes, under the keys and the mouse.
#include "library/editors/masks/mask_edit.h"

#include "library/data/storage/value_type.h"
#include "library/editors/description/editor_registry.h"
#include "library/editors/masks/mask_errors.h"
#include "library/editors/masks/mask_filter_helper.h"
#include "library/editors/masks/standard_mode.h"
#include "library/editors/start_up.h"
#include "library/foundation/start_up.h"
#include "platform/controls/button.h"
#include "platform/objects/object_text.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {
namespace {

using enum TqvEditMaskKind;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr const char* Phone = "(999)000-0000";
constexpr const char* Address = "999.999.999.999";

void SetMask(TqvCustomMaskEditProperties& properties, TqvEditMaskKind kind, const char* mask) {
    const Updating update(properties);
    properties.SetMaskKind(kind);
    properties.SetEditMask(QString::fromUtf8(mask));
}

// What the editor shows, with its selection: "12[3]4", or its caret: "12|34".
std::string Shown(const TqvCustomMaskEdit& edit) {
    QString text = edit.ComposeDisplayText();
    text.insert(edit.SelStart() + edit.SelLength(), edit.SelLength() > 0 ? u']' : u'|');
    return (edit.SelLength() > 0 ? text.insert(edit.SelStart(), u'[') : text).toStdString();
}

std::string ValueOf(const TqvCustomEdit& edit) { return PlainText(edit.EditValue()).toStdString(); }

class MaskedEditor : public WindowTest {
protected:
    MaskedEditor() { Show(); }

    // An empty editor that has just been entered.
    template <class Edit = TqvMaskEdit>
    Edit& Enter(TqvEditMaskKind kind, const char* mask) {
        auto& edit = *Create<Edit>(form.get());
        edit.SetParent(form.get());
        edit.Properties().BeepOnError = true;
        SetMask(edit.Properties(), kind, mask);
        edit.SetFocus();
        beeps = 0;
        return edit;
    }

    // Keys with spaces between them. 'abc types these characters, and ^abc pastes them.
    void Press(const char* keys) {
        for (const QString& key : QString::fromUtf8(keys).split(u' ')) {
            if (key.startsWith(u'\'')) {
                hand.Type(key.sliced(1));
            } else if (key.startsWith(u'^')) {
                SetClipboardText(key.sliced(1));
                hand.Key(u"Ctrl+V"_s);
            } else {
                hand.Key(key);
            }
        }
    }

    struct Case {
        const char *Mask, *Keys, *Shown;
        int Beeps = 0;
    };
    void Check(TqvEditMaskKind kind, std::initializer_list<Case> cases) {
        for (const Case& each : cases) {
            SCOPED_TRACE(std::string(each.Mask) + "  " + each.Keys);
            TqvMaskEdit& edit = Enter(kind, each.Mask);
            Press(each.Keys);
            EXPECT_EQ(Shown(edit), each.Shown);
            EXPECT_EQ(beeps, each.Beeps);
            Release(&edit);
        }
    }

    const StartUp foundation{LibraryFoundationStartUp()}, editors{LibraryEditorsStartUp()};
    TWitness& other = *Add("Other", 10, 100);
    int beeps = 0;
    const InScope<std::function<void()>> counting{SystemDialogs().Beep, [this] { ++beeps; }};
};

// --- keys

TEST_F(MaskedEditor, PictureOverwritesAndSkipsLiterals) {
    // clang-format off
    Check(Standard, {
        {Phone,    "Home '1234",                            "(123)4[_]_-____"},
        {Phone,    "Home '1234 Backspace",                  "(123)[_]__-____"},
        {Phone,    "Home '123 Backspace",                   "(12[_])___-____"},
        {Phone,    "'1x2",                                  "(12[_])___-____"},
        {Phone,    "'1234 Ctrl+A '9",                       "(9[_]_)___-____"},
        {Phone,    "'1234 Ctrl+Left Left Right Del",        "(1[_]3)4__-____"},
        {Phone,    "'1234 Home Right Shift+End Backspace",  "(1[_]_)___-____"},
        {"(00)",   "'123",                                  "(12)|"},
        {"(00)",   "'12 Backspace",                         "(1[_])"},
        {"+7 000", "End Home",                              "+7 [_]__"},
        {"000000", "Home '123456 Home Right Right Right Shift+Left", "12[34]56"},
        {"000000", "'123456 Left Shift+Left",               "1234[56]"},
        {"000000", "'123456 Home Shift+Right Shift+Right",  "[123]456"},
        {"00-00",  "'1234 Shift+Left Shift+Left Shift+Left Left", "12-[3]4"},
        {"00-00",  "'1234 Home Shift+Right Shift+Right Right",    "1[2]-34"},
        {"00-00",  "'1234 Ctrl+A Right",                    "12-34|"},
        {">L<L",   "'aB",                                   "Ab|"},
        {"CCC",    "'中𠮷x Left Left Del",                   "中[_]x"},
        {"CCC",    "'a Ctrl+Z Ctrl+Z Ctrl+B Ctrl+A",        "[a__]"},
        {Phone,    "^5551234567",                           "(555)123-456[7]"},
        {Phone,    "'5551234567 Home ^9876",                "(987)6[2]3-4567"},
        {Phone,    "'5551234567 Home ^987)6",               "(987)6[2]3-4567"},
        {"00-00",  "'1234 Home ^98\r\n7",                   "98-[3]4"},
        {"00-00",  "'1234 Home ^98 Ctrl+Z End",              "12-34|"},
        {"00-00",  "'1234 Ctrl+A '567 Ctrl+Z End",           "12-34|"},
        {"00-00",  "'1234 Home Shift+Right Ctrl+X End Left Left Ctrl+V", "__-1[2]"},
        {Address,  "'10.0.0.7",                             "10_.0__.0__.7[_]_"},
        {Address,  "'10. Backspace '9",                     "109.[_]__.___.___"},
        {Address,  "'10. Backspace '.7",                    "10_.7[_]_.___.___"},
        {Address,  "'192.168.14 Backspace '.20",            "192.168.1__.20[_]"},
        {"00:00",  "'1: Backspace '4",                      "04:[_]_"},
        {"00:00",  "'12 Backspace ':30",                    "01:30|"},
        {"LL.00-0", "'a-",                                  "a[_].__-_"},
        {Address,  "'192.168.1.20",                         "192.168.1__.20[_]"},
        {Address,  "'192168001010 Home '7.8",               "7__.8[6]8.001.010"},
        {Address,  "'192168001010 Ctrl+A ^10.0.0.7",        "10_.0__.0__.7[_]_"},
        {Address,  "'192168001010 Home Right Right Right ^5.6", "192.5__.6[0]1.010"},
    });
    // clang-format on
}

TEST_F(MaskedEditor, ExpressionCutsOffWhatNoLongerFits) {
    // clang-format off
    Check(RegExpr, {
        {R"(\d+)",       "'1a2",                                "12|", 1},
        {R"(\d+)",       "'12 Ctrl+A ^ab",                      "[12]", 1},
        {R"(\d+)",       "'12 Ctrl+A ^a3",                      "3|"},
        {R"(\d+)",       "'123 Left Left Backspace",            "|23"},
        {R"(\d+)",       "'123 Left Shift+Del Ctrl+X",          "1|3"},
        {"ab|cd",        "'ab Home 'c",                         "c|"},
        {"ab|cd",        "'ab Home 'c Ctrl+Z End",              "ab|"},
        {"ab|cd",        "'AB Home Shift+Right 'c",             "c|", 1},
        {"ab|cd",        "'ab Ctrl+A 'x",                       "[ab]", 1},
        {R"(\d\d-\d\d)", "'12-34 Home Right Del",               "1|"},
        {R"(\d\d-\d\d)", "'12-34 Home Shift+Right '9",          "9|2-34"},
        {R"(\d\d-\d\d)", "'12-34 Home Shift+Right Ctrl+X",      "|", 1},
        {R"(\d\d-\d\d)", "^1x2-345",                            "12-34|"},
        {".+",           "'中𠮷x Left Backspace '𠮹 Ctrl+B",     "中𠮹|x"},
        {".+",           "'ab Ctrl+A",                          "[ab]"},
    });
    // clang-format on
}

TEST_F(MaskedEditor, ExtendedExpressionKeepsForcedCharactersWithTheirUnit) {
    constexpr const char *Pairs = R"(\d\d-\d\d)", *Numbers = R"(\d\d?-\d\d)", *Prefixed = R"(\+7\d+)",
                         *Plate = R"([A-Z]{1,3}-[A-Z]{1,2})";
    // clang-format off
    Check(RegExprEx, {
        {Pairs,         "'12",                                "12-|"},
        {Pairs,         "'12 Backspace",                      "1|"},
        {Pairs,         "'123 Left",                          "12-|3"},
        {Pairs,         "'123 Left Left",                     "1|2-3"},
        {Pairs,         "'123 Home Right Right",              "12-|3"},
        {Pairs,         "'1234 Home Right Shift+Right",       "1[2-]34"},
        {Pairs,         "'1234 Left Shift+Left Shift+Left '9", "19-|4"},
        {Pairs,         "'123 Left Left Del",                 "1|3-"},
        {Pairs,         "'1 Home '9",                         "9|1-"},
        {Pairs,         "'1234 Home '9",                      "9|"},
        {Pairs,         "'1234 Home Shift+Right Shift+Right '98",     "98-|34"},
        {Numbers,       "'1234 Home Shift+Right Shift+Right '5",     "5|-34"},
        {Numbers,       "'1234 Home Shift+Right Shift+Right '56",    "56-|34"},
        {Numbers,       "'1234 Home Shift+Right Shift+Right '5-",    "5-|34"},
        {Pairs,         "^12 '3",                             "12-3|"},
        {Pairs,         "'1234 Ctrl+A '567 Ctrl+Z End",       "12-34|"},
        {Pairs,         "'12-",                               "12-|", 1},
        {Prefixed,      "End Backspace",                      "+7|", 1},
        {Prefixed,      "'12 Home Del",                       "|+712", 1},
        {Prefixed,      "'12 Ctrl+A '5",                      "+75|"},
        {Prefixed,      "'12 Ctrl+A Del",                     "+7|"},
        {Prefixed,      "'1 Left Left",                       "|+71"},
        {"Sine|Square", "'q",                                 "Square|"},
        {R"(\d(-\d)?)", "'1- Backspace",                      "1|"},
        {Pairs,         "'13- Backspace '4",                  "14-|", 1},
        {Plate,         "'HHX- Backspace '-A",                "HH-A|", 1},
    });
    // clang-format on
}

TEST_F(MaskedEditor, TakesAPastedTextAsPeopleWriteIt) {
    // clang-format off
    constexpr struct {
        TqvEditMaskKind Kind;
        const char *Mask;
        const char16_t *Pasted;
        const char *Shown;
    } cases[] = {
        {Standard,  Phone,                  u"555 123 4567",    "(555)123-4567"},
        {Standard,  "!(999) 000-0000",      u" (555) 123 4567", "(555) 123-4567"},
        {Standard,  "!(999) 000-0000",      u"55 51 23 45 67",  "(555) 123-4567"},
        {Standard,  "99999;0",              u"\u00a012345",     "12345"},
        {Standard,  "+7 999 999",           u"12 345",          "+7 12_ 345"},
        {Standard,  "00.0",                 u"9.5",             "09.5"},
        {Standard,  "!99999.999",           u"12.5",            "___12.5__"},
        {Standard,  "CCCC",                 u"a bc",            "a bc"},
        {Standard,  "00000",                u"No. １2345",      "12345"},
        // copied from such an editor, or from its column
        {Standard,  Phone,                  u"(   )123-4567",   "(___)123-4567"},
        {Standard,  "999000;0",             u"   123",          "___123"},
        {RegExprEx, R"([A-Z]{2}-\d{4})",    u"AB1234",          "AB-1234"},
        {RegExprEx, R"([A-Z]{2}-\d{4})",    u"AB 1234",         "AB-1234"},
    };
    // clang-format on
    for (const auto& [kind, mask, pasted, shown] : cases) {
        SCOPED_TRACE(mask);
        TqvMaskEdit& edit = Enter(kind, mask);
        SetClipboardText(QString::fromUtf16(pasted));
        Press("Ctrl+A Ctrl+V");
        EXPECT_EQ(edit.ComposeDisplayText().toStdString(), shown);
        Release(&edit);
    }
    for (const auto& [kind, mask] : {std::pair{Standard, "00-00"}, {RegExprEx, R"(\d\d-\d\d)"}}) {
        TqvMaskEdit& edit = Enter(kind, mask);
        Press("'1234 Ctrl+A ^abc");
        EXPECT_EQ(Shown(edit), "[12-34]") << "a text that has no place there changes nothing";
        EXPECT_EQ(beeps, 1);
        Release(&edit);
    }
}

TEST_F(MaskedEditor, ClickPutsTheCaretOnOnePosition) {
    TqvMaskEdit& picture = Enter(Standard, "0000");
    Press("'1234");
    hand.Click(*picture.InnerEdit(), picture.InnerEdit()->PlaceOf(2).X, 5);
    EXPECT_EQ(Shown(picture), "12[3]4");
    picture.SetSelStart(0);
    EXPECT_EQ(Shown(picture), "[1]234");
    Release(&picture);

    TqvMaskEdit& empty = Enter(Standard, "(99) 99");
    hand.Click(*empty.InnerEdit(), empty.InnerEdit()->PlaceOf(5).X + 1, 5);
    Press("'1");
    EXPECT_EQ(Shown(empty), "(__) 1[_]") << "also where nothing is entered";
    Release(&empty);

    TqvMaskEdit& extended = Enter(RegExprEx, R"(\d\d-\d\d)");
    Press("'1234");
    extended.SetSelection(1, 1);
    Press("'9");
    EXPECT_EQ(Shown(extended), "19-|34") << "a selection grows to whole units";
}

TEST_F(MaskedEditor, KeysAtItsEndsGoToTheOwner) {
    TqvMaskEdit& edit = Enter(Standard, "(00)");
    std::vector<int> keys;
    edit.OnAfterKeyDown = [&](TWinControl&, int& key, ShiftState) { keys.push_back(key); };
    Press("Home Right Left Left Up End Left Right Right");
    EXPECT_THAT(keys, ElementsAre(VK_LEFT, VK_UP, VK_RIGHT));
}

TEST_F(MaskedEditor, NothingChangesWhatMayNotBeEdited) {
    for (const TqvEditMaskKind kind : {Standard, RegExpr, RegExprEx}) {
        for (const bool is_read_only : {true, false}) {
            TqvMaskEdit& edit = Enter(kind, kind == Standard ? "CC-CC" : "..-..");
            edit.SetEditValue(u"12-34"_s);
            edit.Properties().SetReadOnly(is_read_only);
            edit.OnEditing = [](TPersistent&, bool& can_edit) { can_edit = false; };
            Press("Home '9 Del Right Backspace Shift+Del Ctrl+A Ctrl+X Ctrl+B ^77");
            EXPECT_EQ(edit.ComposeDisplayText(), u"12-34"_s);
            Release(&edit);
        }
    }
}

TEST_F(MaskedEditor, AKeyWithoutEffectNeedsOnePermissionAndOpensNoLock) {
    TqvMaskEdit& edit = Enter(Standard, "0000");
    edit.SetEditValue(u"1234"_s);
    int asked = 0;
    edit.OnEditing = [&](TPersistent&, bool&) { ++asked; };
    Press("Home 'xy");
    EXPECT_EQ(asked, 1);
    edit.Properties().SetReadOnly(true);
    Press("Del '5");
    EXPECT_EQ(edit.ComposeDisplayText(), u"1234"_s);
}

// --- the value

TEST_F(MaskedEditor, UnfinishedPictureKeepsTheFocus) {
    TqvMaskEdit& edit = Enter(Standard, Phone);
    Press("Home '1234 Backspace");
    EXPECT_EQ(edit.Text(), u"(123)   -    "_s);

    Press("Tab");
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("The edit value is invalid"));
    EXPECT_TRUE(edit.Focused());
    EXPECT_EQ(Shown(edit), "[(123)___-____]");

    Press("Esc Tab");
    EXPECT_TRUE(other.Focused());
    EXPECT_TRUE(edit.EditValue().IsNull());
}

TEST_F(MaskedEditor, UnfinishedPictureDoesntKeepADialogFromBeingCancelled) {
    TqvMaskEdit& edit = Enter(Standard, Phone);
    auto& cancel = *Create<TButton>(form.get());
    cancel.SetParent(form.get());
    cancel.SetBounds(10, 60, 80, 25);
    cancel.SetCaption(u"&Cancel"_s);
    cancel.ModalResult = mrCancel;
    form->Hide();
    for (const bool by_key : {false, true}) {
        InNextLoop([&] {
            edit.SetFocus();
            Press("Home '12");
            by_key ? hand.Key(u"Alt+C"_s) : hand.Click(cancel, 5, 5);
            EXPECT_EQ(std::exchange(form->Result, mrCancel), mrCancel) << (by_key ? "by its letter" : "by the mouse");
        });
        form->ShowModal();
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MaskedEditor, LeavingTakesTheValueOrRefusesIt) {
    constexpr const char* Refused = nullptr;
    // clang-format off
    constexpr struct {
        TqvEditMaskKind Kind;
        const char *Mask, *Keys, *Value;
        bool IgnoreMaskBlank = false;
    } cases[] = {
        {Standard,  "(999)000-0000;0;*", "Home '5551234567 '8",   "5551234567"},
        {Standard,  Phone,               "Home Right Right Right '1234567", "(   )123-4567"},
        {Standard,  "00",                "'1 Backspace",          Refused},
        {Standard,  "00",                "'1 Backspace",          "  ", true},
        {Standard,  "00",                "'1",                    Refused, true},
        {Standard,  "00",                "'x",                    ""},
        {Standard,  "00",                "Del Backspace Ctrl+X ^x", ""},
        {RegExpr,   R"(\d\d-\d\d)",      "'12",                   Refused},
        {RegExpr,   R"(\d\d-\d\d)",      "'12",                   "12", true},
        {RegExpr,   R"(\d\d-\d\d)",      "'1 Backspace",          ""},
        {RegExprEx, R"(\+7\d+)",         "End Backspace",         ""},
        {RegExprEx, R"(\+7\d+)",         "'1 Backspace",          "+7"},
        {RegExprEx, R"(\d\d-\d\d)",      "'1234",                 "12-34"},
    };
    // clang-format on
    for (const auto& [kind, mask, keys, value, ignore_mask_blank] : cases) {
        SCOPED_TRACE(std::string(mask) + "  " + keys);
        TqvMaskEdit& edit = Enter(kind, mask);
        edit.Properties().IgnoreMaskBlank = ignore_mask_blank;
        Press(keys);
        Press("Tab");
        EXPECT_EQ(std::exchange(errors, {}).size(), value ? 0u : 1u);
        EXPECT_EQ(other.Focused(), value != Refused);
        EXPECT_EQ(ValueOf(edit), value ? value : "");
        Release(&edit);
    }
}

TEST_F(MaskedEditor, ShowsBlanksAndLiteralsOnlyWithTheFocus) {
    TqvMaskEdit& edit = Enter(Standard, "00 00;0");
    edit.SetText(u"12x 4"_s);
    EXPECT_EQ(ValueOf(edit), "12 4") << "the value keeps what fits";
    EXPECT_EQ(edit.ComposeDisplayText(), u"12 _4"_s);

    other.SetFocus();
    EXPECT_EQ(edit.ComposeDisplayText(), u"12 4"_s);
    EXPECT_EQ(edit.Text(), u"12 4"_s);
    EXPECT_EQ(edit.Properties().ComposeDisplayText(123), u"123 "_s);

    edit.Properties().SetAlwaysShowBlanksAndLiterals(true);
    EXPECT_EQ(edit.Properties().ComposeDisplayText(123), u"12 3_"_s);
    edit.SetFocus();
    Press("'9876 Tab");
    EXPECT_EQ(edit.ComposeDisplayText(), u"98 76"_s);
    EXPECT_EQ(ValueOf(edit), "9876");
}

TEST_F(MaskedEditor, ShowsTheWholeNumberAlsoWhereItTakesNoExponent) {
    constexpr const char* Decimals = R"(-?\d+(\.\d+)?)";
    constexpr struct {
        const char* Mask;
        double Value;
        const char* Shown;
    } cases[] = {
        {Decimals, 2.5E-5, "0.000025"},
        {Decimals, -1E-7, "-0.0000001"},
        {Decimals, 1.5E16, "15000000000000000"},
        {R"(\d(\.\d+)?E-\d+)", 2.5E-5, "2.5E-5"},
    };
    for (const auto& [mask, value, shown] : cases) {
        TqvMaskEdit& edit = Enter(RegExprEx, mask);
        edit.SetEditValue(value);
        EXPECT_EQ(edit.ComposeDisplayText().toStdString(), shown);
        EXPECT_EQ(edit.Properties().ComposeDisplayText(value).toStdString(), shown);
        other.SetFocus();
        EXPECT_TRUE(edit.EditValue().IsSameAs(value));
        edit.SetEditValue(Variant(value).ToString());  // as in a cell
        EXPECT_EQ(edit.ComposeDisplayText().toStdString(), shown);
        Release(&edit);
    }
}

// As in a column whose records are older than its mask.
TEST_F(MaskedEditor, AValueThatItRefusesReadsAsItIsUntilItIsEdited) {
    constexpr const char* Plate = R"([A-Z]{1,3}-[A-Z]{1,2}' '\d{1,4})";
    constexpr struct {
        TqvEditMaskKind Kind;
        const char *Mask, *Value, *Shown;
    } cases[] = {
        {RegExprEx, Plate, "79 7331 XK", "79 7331 XK"},
        {RegExprEx, Plate, "hh-x 12", "hh-x 12"},
        {RegExprEx, R"(\+7\d+)", "", "+7"},
        {RegExpr, R"(\d+)", "-1.5", "-1.5"},
        {Standard, "LL-0000", "AB-12345", "AB-12345"},
        {Standard, "(000)00;0", "12345", "12345"},
        {Standard, ">LL", "ab", "AB"},
    };
    for (const auto& [kind, mask, value, shown] : cases) {
        TqvMaskEdit& edit = Enter(kind, mask);
        EXPECT_EQ(edit.Properties().ComposeDisplayText(QString(value)).toStdString(), shown);
        edit.SetEditValue(QString(value));
        Press("Tab");
        EXPECT_EQ(ValueOf(edit), value);
        Release(&edit);
    }
    TqvMaskEdit& edit = Enter(RegExprEx, Plate);
    EXPECT_FALSE(edit.Properties().CompareDisplayValues(u"79 7331 XK"_s, u"81 2 XK"_s))
        << "their cells would be merged";
}

TEST_F(MaskedEditor, AValueThatCameWhileAnotherWindowWasActiveCanBeTypedOver) {
    TqvMaskEdit& edit = Enter(Standard, "(000)00;0");
    auto dialog = MakeOwned<TForm>();
    dialog->Show();
    SettleActive();
    edit.SetEditValue(u"12345"_s);
    dialog.reset();
    edit.SetFocus();
    SettleActive();
    EXPECT_EQ(Shown(edit), "[(123)45]");
    Press("Home '9 Tab");
    EXPECT_EQ(ValueOf(edit), "92345");
}

TEST_F(MaskedEditor, InPlaceTheActivatingKeyIsTheFirstOfTheMask) {
    auto& edit = *Create<TqvMaskEdit>(form.get(), EditPlacement::Inplace);
    edit.SetVisible(false);
    edit.SetParent(form.get());
    SetMask(edit.Properties(), Standard, "(00);0");
    edit.SetEditValue(u"12"_s);
    TqvEditDataSlot data;
    edit.ActivateByKey(u'7', data);
    EXPECT_EQ(Shown(edit), "(7[_])");
    EXPECT_THROW(edit.Deactivate(), EqvEditValidationError);
    Press("'78");
    EXPECT_TRUE(edit.Deactivate());
    EXPECT_EQ(ValueOf(edit), "78");
}

// --- settings

TEST_F(MaskedEditor, BadExpressionLeavesTheOldMask) {
    TqvMaskEdit& edit = Enter(RegExpr, "ab");
    try {
        edit.Properties().SetEditMask(u"*a+[]"_s);
        ADD_FAILURE() << "it compiled";
    } catch (const EqvMaskEditError& error) {
        EXPECT_STREQ(error.what(), "Regular expression errors:\r\nLine1, Char1: Illegal quantifier '*'\r\n"
                                   "Line1, Char5: Can't create empty enumeration");
    }
    EXPECT_EQ(edit.Properties().EditMask(), u"ab"_s);

    // Set as a picture, it gets as far as the editor. The properties aren't silent afterwards.
    SetMask(edit.Properties(), Standard, "00");
    edit.Properties().BeginUpdate();
    edit.Properties().SetEditMask(u"(0"_s);
    edit.Properties().SetMaskKind(RegExpr);
    EXPECT_THROW(edit.Properties().EndUpdate(), EqvMaskEditError);
    edit.Properties().SetEditMask(u"x+"_s);
    Press("'x0x");
    EXPECT_EQ(Shown(edit), "xx|");
}

TEST_F(MaskedEditor, FollowsItsSettings) {
    TqvMaskEdit& edit = Enter(Standard, "");
    TqvMaskEditProperties& properties = edit.Properties();
    properties.SetMaxLength(3);
    edit.SetEditValue(u"123"_s);
    properties.SetEditMask(u"00-00"_s);
    EXPECT_EQ(Shown(edit), "[1]2-3_");
    EXPECT_FALSE(edit.EditModified());
    properties.SetMaxLength(2);
    EXPECT_EQ(properties.MaxLength(), 0);

    Press("'98");
    properties.SetEditMask(u"0 0 0"_s);
    EXPECT_EQ(edit.ComposeDisplayText(), u"9 8 3"_s) << "what was typed stays";

    properties.SetMaskKind(RegExpr);
    EXPECT_EQ(properties.EditMask(), QString());
    EXPECT_EQ(edit.SelLength(), 0);
    properties.SetEditMask(uR"(\d\d-)"_s);
    properties.SetMaskKind(RegExprEx);
    EXPECT_EQ(Shown(edit), "98-|");

    TqvMaskEditProperties source;
    SetMask(source, Standard, "0.0");
    properties.Assign(source);
    EXPECT_EQ(edit.ComposeDisplayText(), u"9.8"_s);
    source.SetMaskKind(RegExpr);
    properties.Assign(source);
    EXPECT_EQ(properties.EditMask(), u"0.0"_s) << "the source means it as an expression";
    source.SetEditMask({});
    source.SetMaxLength(7);
    properties.Assign(source);
    EXPECT_EQ(properties.MaxLength(), 7);
}

TEST_F(MaskedEditor, SharesTheMaskOfARepositoryItem) {
    auto& item = *Create<TqvEditRepositoryItemOf<TqvMaskEditProperties>>(form.get());
    SetMask(item.Properties(), RegExpr, "00");
    TqvMaskEdit &first = Enter(Standard, "00"), &second = Enter(Standard, "");
    first.SetRepositoryItem(&item);
    second.SetRepositoryItem(&item);
    EXPECT_EQ(item.Properties().EditMask(), u"00"_s) << "it is no picture that has become an expression";

    SetMask(item.Properties(), RegExprEx, R"(\d-\d)");
    first.SetEditValue(u"1"_s);
    Press("'23");
    EXPECT_EQ(first.Text(), u"1-"_s);
    EXPECT_EQ(Shown(second), "2-3|");

    Release(&item);
    Press("'x");
    EXPECT_EQ(Shown(second), "2-3x|");
    EXPECT_EQ(first.Text(), u"1 "_s);
}

TEST(MaskProperties, TakeThePictureOfTheDataUntilOneIsSet) {
    struct : TqvCustomEditDefaultValuesProvider {
        QString DefaultEditMask() const override { return u"0-0"_s; }
        bool IsDisplayFormatDefined(DisplayFormatUse) const override { return HasDisplayFormat; }
        bool HasDisplayFormat = false;
    } data;
    TqvMaskEditProperties properties;
    properties.SetDefaultValuesProvider(&data);
    EXPECT_EQ(properties.ComposeDisplayText(12), u"1-2"_s);
    EXPECT_EQ(properties.EmptyString(), u" - "_s);

    properties.SetEditMask(u"0.0"_s);
    data.HasDisplayFormat = true;
    EXPECT_EQ(properties.FormatEditValue(12, EditFocus::Focused), u"1.2"_s);
    EXPECT_EQ(properties.FormatEditValue(12, EditFocus::Unfocused), u"12"_s);
}

TEST_F(MaskedEditor, FollowsTheSeparatorsOfTheLocale) {
    TqvMaskEdit &masked = Enter(Standard, "0/0"), &plain = Enter(Standard, "");
    masked.SetEditValue(u"12"_s);
    plain.Properties().SetMaxLength(3);
    const AtScopeEnd unpin([] { UnpinFormats(); });
    PinFormats([](TFormatSettings& formats) { formats.DateSeparator = u'#'; });
    EXPECT_EQ(masked.ComposeDisplayText(), u"1#2"_s);
    EXPECT_EQ(plain.Properties().MaxLength(), 3);
}

TEST_F(MaskedEditor, SurvivesWhatItsHandlersDo) {
    for (const TqvEditMaskKind kind : {Standard, RegExpr, RegExprEx}) {
        const char* const mask = kind == Standard ? "0-000" : R"(\d-?\d+)";
        TqvMaskEdit& changed = Enter(kind, mask);
        changed.Properties().OnChange = [&](TPersistent&) { changed.Properties().SetEditMask({}); };
        Press("'1 End 'x");
        EXPECT_TRUE(changed.Text().endsWith(u'x'));
        Release(&changed);

        TqvMaskEdit& released = Enter(kind, mask);
        const WeakLink<TqvMaskEdit> link(&released);
        released.Properties().OnChange = [&](TPersistent&) { Release(&released); };
        Press("'12");
        EXPECT_FALSE(link);
    }
}

TEST_F(MaskedEditor, IsReadBackAsItWasStored) {
    const auto stored = MakeOwned<TForm>(), read = MakeOwned<TForm>();
    for (const TqvEditMaskKind kind : {Standard, RegExpr, RegExprEx}) {
        auto& edit = *Create<TqvMaskEdit>(stored.get());
        edit.SetName(u"Edit%1"_s.arg(int(kind)));
        edit.SetParent(stored.get());
        SetMask(edit.Properties(), kind, kind == Standard ? "(0 00);0" : R"('it''s '\d+)");
        edit.Properties().IgnoreMaskBlank = true;
        edit.Properties().SetCaseInsensitive(false);
        edit.SetText(kind == Standard ? u"1 3"_s : u"it's 12"_s);
    }
    const QString text = WriteComponent(*stored);
    ReadComponent(text, *read);
    EXPECT_EQ(WriteComponent(*read).toStdString(), text.toStdString());
    const auto edit = [&](const char* name) -> auto& {
        return dynamic_cast<TqvMaskEdit&>(*read->FindComponent(QString::fromLatin1(name)));
    };
    EXPECT_EQ(ValueOf(edit("Edit0")), "1 3");
    EXPECT_EQ(ValueOf(edit("Edit2")), "it's 12");
    EXPECT_EQ(edit("Edit2").Properties().MaskKind(), RegExprEx);
}

using MaskedEditorInGeneral = EditorTest;

TEST_F(MaskedEditorInGeneral, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvMaskEdit>({
        .Value = u"1-2",
        .Change = [](Hand& person, TqvCustomEdit&) { person.Type(u"34"_s); },
        .Prepare = [](auto& properties) { SetMask(dynamic_cast<TqvMaskEditProperties&>(properties), Standard, "0-0"); },
    });
}

// --- for others

// As a time editor would: deleting writes zeros, and a first digit above 2 becomes the second one.
class THoursMode : public TqvMaskEditStandardMode {
    char32_t GetBlank(int position) const override { return position <= 2 ? U'0' : 0; }
};

class THoursProperties : public TqvCustomMaskEditProperties {
public:
    explicit THoursProperties(TPersistent* owner = nullptr) : TqvCustomMaskEditProperties(owner) {
        SetEditMask(u"00 C"_s);
    }
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<THoursProperties>("THoursProperties", TqvCustomMaskEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvMaskEditCustomModeClass GetModeClass(TqvEditMaskKind) const override { return MaskModeOf<THoursMode>::Create; }
};

class THoursEdit : public TqvCustomMaskEdit {
public:
    using TqvCustomMaskEdit::TqvCustomMaskEdit;
    const ClassInfo& GetPropertiesClass() const override { return THoursProperties::Info(); }

protected:
    bool IsCharValidForPosition(char32_t& character, int position) override {
        if (position == 1 && character > '2') {
            SetInnerEditDisplayValue(u'0' + ComposeDisplayText().sliced(1));
            SetSelStart(1);
        }
        if (character == '!')
            character = 0;
        return character != '?';
    }
};

TEST_F(MaskedEditor, DescendantHasItsSayInEachPosition) {
    const auto without_parent = MakeOwned<THoursEdit>();
    without_parent->SetText(u"123"_s);
    EXPECT_EQ(ValueOf(*without_parent), "12 3");

    THoursEdit& edit = Enter<THoursEdit>(Standard, "00 C");
    Press("Home '7?!");
    EXPECT_EQ(Shown(edit), "07 [_]");
    EXPECT_EQ(beeps, 1);
    Press("'p Ctrl+A Del");
    EXPECT_EQ(Shown(edit), "[0]0 p");
}

TEST_F(MaskedEditor, FilterGetsAnExtendedCopyAndNoLike) {
    const TqvCustomFilterEditHelper* const helper =
        GetFilterEditsController().GetHelperClass(TqvMaskEditProperties::Info());
    ASSERT_EQ(helper, &FilterMaskEditHelper);
    TqvMaskEditProperties source;
    const auto offers_like = [&] {
        return helper->GetAllowedOperators(source, &TqvStringValueType, FilterOperatorSet::Simple)
            .Contains(TqvFilterControlOperator::Like);
    };
    EXPECT_TRUE(offers_like());
    SetMask(source, RegExpr, R"(\+7\d+)");
    EXPECT_FALSE(offers_like());

    auto& edit = dynamic_cast<TqvMaskEdit&>(*helper->GetValueEditClass()(form.get(), EditPlacement::Inplace));
    helper->PrepareEdit(edit, source);
    EXPECT_EQ(edit.Properties().MaskKind(), RegExprEx);
    EXPECT_EQ(edit.Properties().EditMask(), source.EditMask());
    EXPECT_FALSE(edit.Properties().AutoSelect());
    EXPECT_EQ(edit.Text(), u"+7"_s);
}

// It arrives when the editor has been left already.
TEST_F(MaskedEditor, ALetterWhoseOwnKeyMovesOnIsStoredOrRefused) {
    auto& next = Enter(Standard, "");
    const auto type_into = [&](TqvEditMaskKind kind, const char* mask) -> TqvMaskEdit& {
        auto& edit = Enter(kind, mask);
        edit.OnKeyPress = [&](TWinControl&, QChar&) { next.SetFocus(); };
        hand.Type(u"1"_s);
        return edit;
    };
    for (const auto& [kind, mask] :
         {std::pair(Standard, "09;1;_"), std::pair(RegExpr, "\\d+"), std::pair(RegExprEx, "\\d+")}) {
        SCOPED_TRACE(mask);
        const TqvMaskEdit& edit = type_into(kind, mask);
        EXPECT_TRUE(next.Focused());
        EXPECT_EQ(ValueOf(edit).substr(0, 1), "1");
    }
    const TqvMaskEdit& edit = type_into(Standard, Phone);
    EXPECT_TRUE(edit.Focused());
    EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

}  // namespace
}  // namespace kwv
