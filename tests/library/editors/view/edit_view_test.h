// Properties, a style and a sheet to paint on, for tests of layout and painting. The native look is off.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "library/editors/view/edit_view_data.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

class EditViewTest : public ControlTest {
protected:
    static constexpr TColor Untouched = Rgb(1, 2, 3);

    EditViewTest() {
        style.LookAndFeel().SetNativeStyle(false);
        style.SetFont(BoxFont());
        style.SetColor(clYellow);
    }

    TqvEditButton& AddButton(TqvEditButtonKind kind = TqvEditButtonKind::Down, int width = 0) {
        TqvEditButton& button = properties.Buttons().Add();
        button.SetKind(kind);
        button.SetWidth(width);
        return button;
    }

    std::unique_ptr<TqvCustomEditViewData> ViewData() {
        auto view_data = properties.CreateViewData(style, placement);
        if (prepare)
            prepare(*view_data);
        return view_data;
    }
    void LayOut(const EditMouse& mouse = {}) { ViewData()->ComputeLayout(canvas, bounds, mouse, info); }

    std::vector<TRect> ButtonRects() const {
        std::vector<TRect> rects;
        for (int index = 0; index < info.ButtonCount(); ++index)
            rects.push_back(info.Button(index).ButtonBounds);
        return rects;
    }

    // Lays out and paints. The editor's background is "y", and what isn't painted ".".
    std::string Picture(const EditMouse& mouse = {}) {
        LayOut(mouse);
        canvas.FillRect(bounds, Untouched);
        info.Paint(canvas);
        return Letters(sheet.copy(bounds.ToQt()), letters);
    }

    static ColorLetters UsualLetters() {
        ColorLetters usual = SystemLetters();
        usual[Untouched] = '.';
        usual[clYellow] = 'y';
        usual[clRed] = 'r';
        usual[ColorToRGB(clHighlight)] = 'h';
        return usual;
    }

    TqvCustomEditProperties properties;
    TqvEditStyle style{nullptr, false, nullptr, ContainerState::Normal};
    EditPlacement placement = EditPlacement::Standalone;
    TRect bounds{0, 0, 121, 21};
    std::function<void(TqvCustomEditViewData&)> prepare;
    TqvCustomEditViewInfo info;

    ColorLetters letters = UsualLetters();
    QImage sheet{130, 30, QImage::Format_RGB32};
    TCanvas canvas{sheet};
};

}  // namespace kwv
