#include "library/foundation/controls/input.h"

#include "platform/values/formats.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

TEST(Input, ClassesOfCharacters) {
    PinFormats([](TFormatSettings& formats) { formats.DecimalSeparator = u','; });
    constexpr struct {
        int Character;
        bool Prints, ModifiesText;
        int NumbersFrom;  // the first kind of number that it may stand in; 3: none
        // clang-format off
    } rows[] = {
        {'0', true, true, 0},  {'9', true, true, 0},   {'+', true, true, 0},   {'-', true, true, 0},
        {',', true, true, 1},  {'.', true, true, 3},   {'e', true, true, 2},   {'E', true, true, 2},
        {' ', true, true, 3},  {0x0663, true, true, 3} /* an Arabic digit */,  {0x4E2D, true, true, 3},
        {8, false, true, 3},   {22, false, true, 3},   {24, false, true, 3},   {3, false, false, 3},
        {13, false, false, 3}, {31, false, false, 3},
    };
    // clang-format on
    for (const auto& row : rows) {
        const QChar character(row.Character);
        EXPECT_EQ(IsPrintableChar(character), row.Prints) << row.Character;
        EXPECT_EQ(IsPrintableOrBackspace(character), row.Prints || row.Character == 8) << row.Character;
        EXPECT_EQ(IsTextModifyingChar(character), row.ModifiesText) << row.Character;
        for (int kind = 0; kind < 3; ++kind)
            EXPECT_EQ(IsNumericInputChar(character, NumberInput(kind)), kind >= row.NumbersFrom)
                << row.Character << " in kind " << kind;
    }
    UnpinFormats();
}

TEST(Input, KeysThatGiveNoCharacter) {
    QString keys;
    for (int key = 0, first = -1; key <= 300; ++key) {
        if (IsNonCharacterKey(key) && first < 0)
            first = key;
        if (!IsNonCharacterKey(key) && first >= 0)
            keys += u"%1-%2 "_s.arg(std::exchange(first, -1), 0, 16).arg(key - 1, 0, 16);
    }
    EXPECT_EQ(keys, u"3-3 8-9 c-d 10-14 1b-1b 21-2f 5b-91 a0-a5 e5-e5 f6-fe "_s);
}

TEST(Input, PressesThatBeginSomething) {
    constexpr struct {
        ShiftState State;
        bool Single, AlsoDouble;
    } rows[] = {
        {Shift::Left, true, true},
        {Shift::Left | Shift::Double, false, true},
        {Shift::Left | Shift::Ctrl, false, false},
        {Shift::Left | Shift::Right, false, false},
        {Shift::Double, false, false},
        {{}, false, false},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(IsLeftButtonOnly(row.State, false), row.Single) << row.State.toInt();
        EXPECT_EQ(IsLeftButtonOnly(row.State, true), row.AlsoDouble) << row.State.toInt();
    }
    EXPECT_TRUE(IsWithinDragThreshold({10, 10}, {14, 6}));
    EXPECT_FALSE(IsWithinDragThreshold({10, 10}, {10, 5}));
    EXPECT_FALSE(IsWithinDragThreshold({10, 10}, {15, 10}));
}

class InputOf : public WindowTest {};

TEST_F(InputOf, AControlNeedsAllItsParents) {
    TWitness* const outer = Add("outer", 10, 10);
    TWitness* const inner = Add("inner", 0, 0);
    inner->SetParent(outer);
    Show();
    EXPECT_TRUE(IsWindowChainEnabled(*inner));
    outer->SetEnabled(false);
    EXPECT_FALSE(IsWindowChainEnabled(*inner));
    outer->SetEnabled(true);
    const auto dialog = MakeOwned<TForm>();
    InNextLoop([&] {
        EXPECT_FALSE(IsWindowChainEnabled(*inner)) << "a modal form is open";
        dialog->Close();
    });
    dialog->ShowModal();
    EXPECT_TRUE(IsWindowChainEnabled(*inner));
}

}  // namespace kwv
