#include "library/editors/set/calculator/keypad.h"

#include "platform/base/library_texts.h"
#include "platform/values/formats.h"
#include "platform/values/rounding.h"
#include "platform/windows/keys.h"

namespace kwv {

namespace {

constexpr int MemoryColumn = -1, WideRow = 0;

struct ButtonRow {
    const char* Caption;
    int Row, Column;  // the wide buttons are counted from the right
    const char* Characters = "";
    int Key = 0;
    bool WithCtrl = false;
};

// clang-format off
// In the order of TqvCalcButtonKind.
constexpr ButtonRow Buttons[CalcButtonCount] = {
    {"Back", WideRow, 2, "\b"},
    {"CE",   WideRow, 1, "", VK_DELETE},
    {"C",    WideRow, 0, "", 'C'},
    {"MC",   1, MemoryColumn, "", 'L', true},
    {"MR",   2, MemoryColumn, "", 'R', true},
    {"MS",   3, MemoryColumn, "", 'M', true},
    {"M+",   4, MemoryColumn, "", 'P', true},
    {"0",    4, 0, "0"},
    {"1",    3, 0, "1"},  {"2", 3, 1, "2"},  {"3", 3, 2, "3"},
    {"4",    2, 0, "4"},  {"5", 2, 1, "5"},  {"6", 2, 2, "6"},
    {"7",    1, 0, "7"},  {"8", 1, 1, "8"},  {"9", 1, 2, "9"},
    {"+/-",  4, 1, "", VK_F9},
    {",",    4, 2, ".,"},
    {"/",    1, 3, "/"},
    {"*",    2, 3, "*"},
    {"-",    3, 3, "-"},
    {"+",    4, 3, "+"},
    {"sqrt", 1, 4, "@"},
    {"%",    2, 4, "%"},
    {"1/x",  3, 4, "", 'R'},
    {"=",    4, 4, "=", VK_RETURN},
};
// clang-format on

template <class Test>
TqvCalcButtonKind FindButton(Test test) {
    return TqvCalcButtonKind(std::ranges::find_if(Buttons, test) - std::begin(Buttons));
}

}  // namespace

KeypadLayout::KeypadLayout(int button_height)
    : height_(button_height), width_(MulDiv(button_height, 28, 22)), wide_(MulDiv(width_, 17, 10)),
      gap_(MulDiv(button_height, 3, 22)) {}

KeypadLayout KeypadLayout::Fitting(TSize room) {
    constexpr int LargestButtonHeight = 1000;
    const int target = std::min(room.Height, MulDiv(room.Width, 131, 198));
    const auto miss = [target](int height) { return std::abs(KeypadLayout(height).Size().Height - target); };
    int height = SmallestButtonHeight;
    while (height < LargestButtonHeight && miss(height + 1) < miss(height))
        ++height;
    return KeypadLayout(height);
}

TSize KeypadLayout::Size() const { return {6 * width_ + 8 * gap_ + 4, 5 * height_ + 6 * gap_}; }
int KeypadLayout::FontSize() const { return MulDiv(height_, 8, 22); }

TRect KeypadLayout::BoundsOf(TqvCalcButtonKind kind) const {
    if (kind >= TqvCalcButtonKind::None)
        return {};
    const ButtonRow& button = Buttons[int(kind)];
    const int top = gap_ + button.Row * (height_ + gap_);
    if (button.Row == WideRow) {
        const int right = BoundsOf(TqvCalcButtonKind::Equal).Right - button.Column * (wide_ + gap_);
        return {right - wide_, top, right, top + height_};
    }
    const int left = button.Column == MemoryColumn ? gap_ : width_ + 3 * gap_ + 4 + button.Column * (width_ + gap_);
    return RectFromBounds(left, top, width_, height_);
}

TqvCalcButtonKind KeypadLayout::ButtonAt(TPoint at) const {
    return FindButton([&](const ButtonRow& row) { return BoundsOf(TqvCalcButtonKind(&row - Buttons)).Contains(at); });
}

QString CalcButtonCaption(TqvCalcButtonKind kind) {
    if (kind == TqvCalcButtonKind::Decimal)
        return FormatSettings().DecimalSeparator;
    if (kind >= TqvCalcButtonKind::None)
        return {};
    const QString caption = QString::fromLatin1(Buttons[int(kind)].Caption);
    return caption.front().isLetter() ? TranslateLibraryText(caption)
                                      : caption;  // Digits and signs need no translator.
}

TqvCalcButtonKind CalcButtonOfKey(int key, ShiftState shift) {
    if (key == VK_ESCAPE)
        return TqvCalcButtonKind::Clear;
    const bool is_letter = key >= 'A' && key <= 'Z';
    const bool with_ctrl = is_letter && shift.testFlag(Shift::Ctrl);
    return FindButton([&](const ButtonRow& row) { return key != 0 && row.Key == key && row.WithCtrl == with_ctrl; });
}

TqvCalcButtonKind CalcButtonOfCharacter(QChar character) {
    return FindButton([&](const ButtonRow& row) { return QLatin1String(row.Characters).contains(character); });
}

}  // namespace kwv
