// The native look: whose turn it is, and what the recording engine notes.
#include "platform/drawing/visual_style.h"

#include "platform/windows/desk.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(VisualStyle, TellsOfAChangeAndOpensSomeClassesTogether) {
    std::vector<int> told;
    const Listening listening =
        Desk::Get().SettingsChanged.Add([&](TMessage& message) { told.push_back(message.Msg); });
    EXPECT_EQ(VisualStyleFor(StyleClass::Tab), nullptr);

    auto engine = std::make_unique<RecordingStyle>();
    RecordingStyle& style = *engine;
    SetVisualStyle(std::move(engine));
    EXPECT_EQ(VisualStyleFor(StyleClass::Button), &style);
    style.Unknown = {StyleClass::Window, StyleClass::Edit};
    EXPECT_EQ(VisualStyleFor(StyleClass::Button), nullptr);
    EXPECT_EQ(VisualStyleFor(StyleClass::Edit), nullptr);
    EXPECT_EQ(VisualStyleFor(StyleClass::Tab), &style);

    EXPECT_EQ(SetVisualStyle(nullptr).get(), &style);
    EXPECT_EQ(told, (std::vector<int>{WM_THEMECHANGED, WM_THEMECHANGED}));
}

TEST(VisualStyle, TheRecordingEngineNotesWhatWasAsked) {
    RecordingStyle style;
    QImage sheet = Sheet(6, 2);
    TCanvas canvas(sheet);
    const StylePart box{StyleClass::Button, 3, 5};
    const TRect rect{0, 0, 6, 2}, clip{1, 0, 9, 1};
    style.Draw(canvas, box, rect, &clip);
    style.DrawText(canvas, box, u"Port"_s, {0, 0, 0, 0}, 0);
    EXPECT_EQ(Letters(sheet, {{clWhite, '.'}, {RecordingStyle::FillOf(box), 'x'}}), "\n.xxxxx\n......\n");
    EXPECT_EQ(style.Drawn,
              (std::vector<RecordingStyle::Entry>{{box, rect, RecordingStyle::Call::Draw, {}},
                                                  {box, {0, 0, 0, 0}, RecordingStyle::Call::Text, u"Port"_s}}));
}

}  // namespace kwv
