// What the random walks over the sample have in common: their dice, their trace, and the picture made the long way.
#pragma once

#include "library/grid/filter/filter_box_view_info.h"
#include "library/grid/filter/filter_button_view_info.h"
#include "library/grid/layout/column_container_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/table/table_navigator.h"
#include "tests/library/grid/sample_grid.h"
#include "tests/support/longer_runs.h"

#include <iostream>
#include <random>
#include <ranges>
#include <sanitizer/common_interface_defs.h>

namespace kwv {

// Called when the sanitizers end the program.
inline std::function<void()> tell_steps;

template <class Sample>
class GridWalk : public Sample {
protected:
    ~GridWalk() override { tell_steps = nullptr; }

    static auto Seeds(int usual_count = 12) {
        const int first = NumberFromOutside("KWV_WALK_SEED", 0);
        return std::views::iota(first, first + NumberFromOutside("KWV_WALKS", usual_count));
    }

    // Each walk has a new sample.
    void BeginWalk(int seed) {
        random_.seed(unsigned(seed));
        trace.clear();
        tell_steps = [this, seed] { std::cout << "seed " << seed << ": " << trace << std::endl; };
        __sanitizer_set_death_callback([] { tell_steps ? tell_steps() : void(); });
        Release(this->grid);
        this->MakeSample();
    }

    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }

    // Keeps a choice for the message of a failure.
    int Noted(const char* what, int value) {
        trace += std::string(what) + " " + std::to_string(value) + "; ";
        return value;
    }

    // A new layout has no hot header. This one would see that the mouse has left only at the next tick of its timer.
    void TakeMouseAway() {
        this->hand.Move(*this->form, 420, 340);
        this->view->Navigator().ViewInfo().MouseMove(TqvNavigatorViewInfo::Outside);
        for (TqvCustomGridPartViewInfo* const part : this->view->ViewInfo().Parts())
            if (const auto* const container = dynamic_cast<TqvGridColumnContainerViewInfo*>(part))
                for (const auto& header : container->Items()) {
                    if (header->FilterButton())
                        header->FilterButton()->SetState(TqvGridCellState::Normal);
                    header->SetState(TqvGridCellState::Normal);
                }
        auto& box = this->view->ViewInfo().FilterViewInfo();
        box.SetState(TqvGridCellState::Normal);
        for (const auto& button : box.Buttons())
            button->SetState(TqvGridCellState::Normal);
    }

    // Laid out, measured and painted anew, on a colour that shows what is left out.
    QImage FreshPicture() {
        this->view->PostSizeChange();
        TqvGridSite& site = this->Site();
        QImage picture = site.Picture();
        picture.fill(Qt::magenta);
        TCanvas canvas(picture);
        site.PaintTo(canvas, {}, {0, 0, site.Width(), site.Height()}, false);
        return picture;
    }

    testing::AssertionResult ShowsFreshPicture() {
        const QImage shown = this->Site().Picture();
        const TRect client = this->view->ViewInfo().SiteClientBounds();
        const QImage fresh = FreshPicture();
        const auto is_same_in = [&](const TRect& rect) {
            const qreal scale = shown.devicePixelRatio();
            const QRect part = QRect(rect.ToQt().topLeft() * scale, rect.ToQt().size() * scale) & shown.rect();
            return part.isEmpty() || shown.copy(part).convertToFormat(QImage::Format_RGB888) ==
                                         fresh.copy(part).convertToFormat(QImage::Format_RGB888);
        };
        const TRect navigator =
            this->view->Navigator().GetNavigatorBounds().Intersected({0, 0, client.Right, this->Site().Height()});
        if (client == this->view->ViewInfo().SiteClientBounds() && is_same_in(client) && is_same_in(navigator))
            return testing::AssertionSuccess();
        SavePictures(shown, fresh);
        return testing::AssertionFailure() << trace;
    }

    static void SavePictures(const QImage& shown, const QImage& fresh) {
        if (const QString folder = qEnvironmentVariable("KWV_WALK_PICTURES"); !folder.isEmpty()) {
            shown.save(folder + u"/shown.png"_s);
            fresh.save(folder + u"/fresh.png"_s);
        }
    }

    std::string trace;

private:
    std::mt19937 random_;
};

}  // namespace kwv
