// Scroll bars in each look, and a sheet to scroll: with its bars, the wheel and the middle button.
#include "library/foundation/controls/control.h"

#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

class TSheet : public TqvControl {
public:
    explicit TSheet(TComponent* owner) : TqvControl(owner) {
        SetColor(clWindow);
        SetHasBorder(true);
    }

protected:
    static constexpr int RowHeight = 16, RowCount = 200, RowWidth = 500;

    int RowsSeen() const { return GetClientBounds().Height() / RowHeight; }

    void InitScrollBarsParameters() override {
        SetScrollBarInfo(ScrollBarKind::Vertical, {.Max = RowCount - 1, .Page = RowsSeen(), .Position = top_});
        SetScrollBarInfo(ScrollBarKind::Horizontal,
                         {.Max = RowWidth - 1, .Step = 8, .Page = GetClientBounds().Width(), .Position = left_});
    }

    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override {
        const bool is_vertical = kind == ScrollBarKind::Vertical;
        const int step = is_vertical ? 1 : 8;
        const int page = is_vertical ? RowsSeen() : GetClientBounds().Width();
        int& start = is_vertical ? top_ : left_;
        switch (code) {
            case ScrollCode::LineUp: position = start - step; break;
            case ScrollCode::LineDown: position = start + step; break;
            case ScrollCode::PageUp: position = start - page; break;
            case ScrollCode::PageDown: position = start + page; break;
            default: break;
        }
        position = std::clamp(position, 0, (is_vertical ? RowCount : RowWidth) - page);
        const int moved = std::exchange(start, position) - position;
        ScrollWindow(is_vertical ? 0 : moved, is_vertical ? moved * RowHeight : 0, GetClientBounds());
        UpdateScrollBars();
    }

    void Paint(TCanvas& canvas) override {
        TqvControl::Paint(canvas);
        const TRect client = GetClientBounds();
        const QString text = u"Row %1: the quick brown fox jumps over the lazy dog, and on it runs, far away"_s;
        for (int row = top_, y = client.Top; row < RowCount && y < client.Bottom; ++row, y += RowHeight)
            canvas.TextOut(client.Left + 4 - left_, y + 1, text.arg(row + 1));
    }

private:
    int top_ = 0, left_ = 0;
};

}  // namespace

void ShowScrollBars(GalleryPage& page) {
    for (const Look& look : Looks) {
        auto& bar = page.Add<TqvScrollBar>(look.Name, 180, 17);
        SetLook(bar.LookAndFeel(), look);
        bar.LargeChange = 10;
        bar.SetScrollValues({0, 100, 30, 10});
    }
    page.Add<TqvScrollBar>("Disabled", 180, 17).SetEnabled(false);
    auto& upright = page.Add<TqvScrollBar>("Upright, no page", 150, 17);
    upright.SetKind(ScrollBarKind::Vertical);
    page.BeginColumn();
    for (const Look& look : Looks) {
        SetLook(page.Add<TSheet>(look.Name, 235, 120).LookAndFeel(), look);
        if (look.Kind == TqvLookAndFeelKind::UltraFlat)
            page.BeginColumn();
    }
}

}  // namespace kwv
