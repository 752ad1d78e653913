// Frames around an edit: each border in each state. Those in the first column live; the others keep their look.
#include "library/foundation/containers/inner_control.h"
#include "platform/controls/memo.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

using enum TqvContainerStateItem;

using TInnerEdit = TqvInnerControl<TCustomEdit>;
using TInnerMemo = TqvInnerControl<TMemo>;

template <class Inner>
class TFramed : public TqvContainer {
public:
    using TqvContainer::TqvContainer;

    Inner& Inside() const { return static_cast<Inner&>(*InnerControl()); }
    void Keep(TqvContainerStateItem state) {
        kept_ = state;
        SetEnabled(state != Disabled);
        RefreshState();
    }

protected:
    void Initialize() override {
        TqvContainer::Initialize();
        Style().LookAndFeel().SetNativeStyle(false);
        CreateInnerControl<Inner>();
    }
    bool Focused() const override { return kept_ == Active || TqvContainer::Focused(); }
    TRect GetHotTrackBounds() const override {
        constexpr TRect Everywhere{-1, -1, 9999, 9999};
        return kept_ == Hot ? Everywhere : TqvContainer::GetHotTrackBounds();
    }
    bool HasScrollBars() const override { return std::is_same_v<Inner, TInnerMemo>; }

private:
    std::optional<TqvContainerStateItem> kept_;
};

}  // namespace

void ShowContainers(GalleryPage& page) {
    constexpr struct {
        const char* Name;
        std::optional<TqvContainerStateItem> Kept;
    } states[] = {{"live", {}}, {"hot", Hot}, {"focused", Active}, {"disabled", Disabled}};
    constexpr const char* borders[] = {"None", "Single", "Thick", "Flat", "3D", "UltraFlat", "Office11"};

    for (const auto& state : states) {
        for (std::size_t border = 0; border < std::size(borders); ++border) {
            const std::string heading = std::string(borders[border]) + ", " + state.Name;
            auto& container = page.Add<TFramed<TInnerEdit>>(heading.c_str(), 121, 21);
            container.Style().SetBorderStyle(TqvContainerBorderStyle(border));
            container.Inside().SetText(u"Text to edit"_s);
            if (state.Kept)
                container.Keep(*state.Kept);
        }
        page.BeginColumn();
    }

    const auto edit = [&](const char* heading, int height = 21) -> TqvContainerStyle& {
        auto& container = page.Add<TFramed<TInnerEdit>>(heading, 121, height);
        container.Inside().SetText(u"Text to edit"_s);
        return container.Style();
    };
    edit("Shadow", 24).SetShadow(true);
    edit("Above and below").SetEdges(Sides::Top | Sides::Bottom);
    edit("Coloured").SetColor(clInfoBk);
    edit("Native").LookAndFeel().SetNativeStyle(true);
    auto& memo = page.Add<TFramed<TInnerMemo>>("Its own scroll bar", 121, 120);
    memo.Inside().SetScrollBars(ScrollStyle::Vertical);
    memo.Inside().SetText(
        u"The bar of the container lies over the strip that the memo keeps free for it.\r\n"_s.repeated(5));
}

}  // namespace kwv
