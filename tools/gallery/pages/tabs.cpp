// Every style of tabs, with switches that turn them to each side and show them in each look.
#include "library/base/geometry.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/controls/label.h"
#include "platform/drawing/image_list.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/switches.h"

namespace kwv {
namespace {

using Change = Switches<TqvTabControl>::Change;

// Arrows, so that it shows how an image is turned.
TCustomImageList& MakeImages(TComponent& owner) {
    TCustomImageList& images = *Create<TCustomImageList>(&owner);
    for (const TColor color : {Rgb(46, 125, 200), Rgb(60, 160, 90), Rgb(200, 70, 60), Rgb(240, 190, 60)}) {
        TBitmap image(16, 16);
        image.Canvas().Pen.Color = clNavy;
        image.Canvas().Brush.Color = color;
        image.Canvas().Polygon(std::vector<TPoint>{{8, 1}, {14, 7}, {11, 7}, {11, 14}, {5, 14}, {5, 7}, {2, 7}});
        images.AddMasked(image, clWhite);
    }
    return images;
}

void AddTabs(TqvTabControl& control) {
    TqvTabs& tabs = control.Tabs();
    tabs.SetLines({u"&Port"_s, u"信号"_s, u"Off"_s, u"Lit"_s, u"Tinted"_s, u"扫频设置"_s, u"Counter"_s});
    tabs[2].SetEnabled(false);
    tabs[3].SetHighlighted(true);
    tabs[4].SetColor(Rgb(255, 225, 160));
    control.SetTabIndex(1);
}

// One tab control for each style, and one that follows the look.
class TStyleSamples : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

    void Fill() {
        Add(0, u"0: by the look"_s);
        for (const TqvPCPainterClass* style : GetPCPaintersFactory()->PainterClasses())
            Add(style->StyleID, u"%1: %2"_s.arg(style->StyleID).arg(QLatin1String(style->StyleName)));
        Arrange();
    }

    void Apply(const Change& change) {
        for (const auto& [label, tabs] : samples_)
            change(*tabs);
        Arrange();
    }

private:
    // The samples are long in the direction of their rows, and rotated tabs need room across them too.
    void Arrange() {
        const TabOrientation orientation = samples_.front().second->Orientation();
        const int columns = orientation.Rotate ? 4 : orientation.AreRowsVertical() ? 5 : 2;
        const int width = Width() / columns;
        const int height = Height() / DivRoundUp(int(samples_.size()), columns);
        for (int index = 0; const auto& [label, tabs] : samples_) {
            const TPoint corner{index % columns * width, index / columns * height};
            label->SetBounds(corner.X, corner.Y + 4, label->Width(), label->Height());
            tabs->SetBounds({corner.X, label->BoundsRect().Bottom + 2, corner.X + width - 12, corner.Y + height});
            ++index;
        }
    }

    void Add(TqvPCStyleID style, const QString& name) {
        auto* const label = Create<TLabel>(this);
        label->SetParent(this);
        label->SetCaption(name);
        auto* const tabs = Create<TqvTabControl>(this);
        tabs->SetParent(this);
        tabs->SetStyle(style);
        tabs->SetHotTrack(true);
        AddTabs(*tabs);
        samples_.emplace_back(label, tabs);
    }

    std::vector<std::pair<TLabel*, TqvTabControl*>> samples_;
};

auto Setting(TqvPCOptions options) {
    return [options](TqvTabControl& tabs, bool is_on) {
        tabs.SetOptions(is_on ? tabs.Options() | options : tabs.Options() & ~options);
    };
}

}  // namespace

void ShowTabs(GalleryPage& page) {
    auto& samples = page.Add<TStyleSamples>("", 700, 500);
    samples.Fill();
    page.BeginColumn();
    const Switches<TqvTabControl>::Apply to_all = [&samples](const Change& change) { samples.Apply(change); };

    Switches<TqvTabControl> sides(page, "Side", 4, to_all);
    for (int side = 0; const char* name : {"Top", "Bottom", "Left", "Right"}) {
        const auto position = TqvTabPosition(side++);
        sides.AddChoice(name, [=](TqvTabControl& tabs) { tabs.SetTabPosition(position); })
            .SetChecked(position == TqvTabPosition::Top);
    }

    AddLookSwitches<TqvTabControl>(page, to_all);

    Switches<TqvTabControl> options(page, "Options", 10, to_all);
    options
        .AddOption("Images", [&images = MakeImages(samples)](TqvTabControl& tabs,
                                                             bool is_on) { tabs.SetImages(is_on ? &images : nullptr); })
        .SetChecked(true);
    options.AddOption("Frame", &TqvTabControl::SetShowFrame).SetChecked(true);
    options.AddOption("Go and close", Setting(TqvPCOption::GoDialog | TqvPCOption::CloseButton));
    options.AddOption("Several rows", &TqvTabControl::SetMultiLine);
    options.AddOption("Opposite rows", &TqvTabControl::SetScrollOpposite);
    options.AddOption("Rotated", [](TqvTabControl& tabs, bool is_on) {
        tabs.SetRotate(is_on && tabs.TabPainter().PainterClass().CanRotateTabs);
    });
    options.AddOption("Text downwards", Setting(TqvPCOption::TopToBottomText));
    options.AddOption("Cut corners", [](TqvTabControl& tabs, bool is_on) {
        tabs.TabSlants().SetKind(is_on ? TqvTabSlantKind::CutCorner : TqvTabSlantKind::Slant);
    });
    options.AddOption("Embedded look", &TqvTabControl::SetEmbeddedLook);
    options.AddOption("Disabled", [](TqvTabControl& tabs, bool is_on) { tabs.SetEnabled(!is_on); });
}

}  // namespace kwv
