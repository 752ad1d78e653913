// The smallest view there can be, with one button, in a grid of 200 × 100. It writes down the changes that it carries
// out.
#pragma once

#include "library/data/controller/data_controller.h"
#include "library/foundation/start_up.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_cell_view_info.h"
#include "library/grid/view/view_info.h"
#include "platform/objects/class_info.h"
#include "platform/windows/hints.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

namespace kwv {

class TPlainHint : public THintWindow {
public:
    using THintWindow::THintWindow;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TPlainHint>("TPlainHint", THintWindow::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

class TPlainView : public TqvCustomGridView {
public:
    static constexpr TRect ButtonBounds{10, 10, 50, 30};

    using TqvCustomGridView::TqvCustomGridView;

    Log Executed;
    QString Caption;
    int Layouts = 0, Clicks = 0;
    TqvGridFocusMove LastMove;
    Event<> OnParams, OnLeaving, OnExecute;

    void LeavingFocus() override { OnLeaving(); }

protected:
    class Button : public TqvCustomGridViewCellViewInfo {
    public:
        using TqvCustomGridViewCellViewInfo::TqvCustomGridViewCellViewInfo;

    protected:
        TPlainView& View() const { return static_cast<TPlainView&>(GridView()); }
        std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::FilterCloseButton; }
        bool IsPressable() const override { return true; }
        bool CaptureMouseOnPress() const override { return true; }
        bool ExcludeFromClipping() const override { return true; }
        bool HasHint() const override { return true; }
        void Click() override { ++View().Clicks; }
        QString GetText() override { return View().Caption; }
        TqvViewParams GetViewParams() override {
            View().OnParams();
            return {nullptr, clRed, BoxFont(), clBlack};
        }
    };

    class Layout : public TqvCustomGridViewInfo {
    public:
        using TqvCustomGridViewInfo::TqvCustomGridViewInfo;
        LatePtr<Button> Cell;

    protected:
        void CreateViewInfos() override { Cell = MakeLate<Button>(*this); }
        void DoCalculate() override {
            RecreateViewInfos();
            Cell->CalculateFromBounds(ButtonBounds);
            ++static_cast<TPlainView&>(GridView()).Layouts;
        }
        TqvGridHitTest GetDefaultHitTest(TPoint at) override {
            return Cell->GetHitTest(at).value_or(TqvCustomGridViewInfo::GetDefaultHitTest(at));
        }
    };

    class WithoutItems : public TqvDataController {
        using TqvDataController::TqvDataController;
        TPersistent* GetItem(int) const override { return nullptr; }
    };

    class ButtonPainter : public TqvCustomGridPainter {
        using TqvCustomGridPainter::TqvCustomGridPainter;
        void PaintContent() override { static_cast<Layout&>(ViewInfo()).Cell->Paint(Canvas()); }
    };

    class PlainController : public TqvCustomGridController {
        using TqvCustomGridController::TqvCustomGridController;
        const ClassInfo& GetHintWindowClass() const override { return TPlainHint::Info(); }
    };

    std::unique_ptr<TqvCustomGridController> CreateController() override {
        return std::make_unique<PlainController>(*this);
    }
    std::unique_ptr<TqvCustomDataController> CreateDataController() override {
        return std::make_unique<WithoutItems>(this);
    }
    std::unique_ptr<TqvCustomGridPainter> CreatePainter() override { return std::make_unique<ButtonPainter>(*this); }
    std::unique_ptr<TqvCustomGridViewData> CreateViewData() override {
        return std::make_unique<TqvCustomGridViewData>(*this);
    }
    std::unique_ptr<TqvCustomGridViewInfo> CreateViewInfo() override { return std::make_unique<Layout>(*this); }

    void ExecuteChange(const TqvGridChange& change) override {
        constexpr const char* Names[] = {"repaint", "layout", "size", "data", "record", "focus"};
        Executed.push_back(Names[change.Kind] + std::string(Control()->IsChangeLocked() ? ", locked" : ""));
        LastMove = change.Focus;
        OnExecute();
        TqvCustomGridView::ExecuteChange(change);
    }
};

struct RunningFoundation {
    const StartUp foundation{LibraryFoundationStartUp()};
};

class PlainViewTest : private RunningFoundation, public WindowTest {
protected:
    PlainViewTest() {
        grid->SetParent(form.get());
        grid->SetBounds(0, 0, 200, 100);
        grid->Levels().Add().SetGridView(&view);
        view.Executed.clear();
        view.Layouts = 0;
    }

    TPlainView& AddView(TqvGridLevel& parent) {
        auto& added = grid->CreateView<TPlainView>();
        parent.Add().SetGridView(&added);
        return added;
    }

    TqvGridControl* grid = Create<TqvGridControl>(form.get());
    TPlainView& view = grid->CreateView<TPlainView>();
};

}  // namespace kwv
