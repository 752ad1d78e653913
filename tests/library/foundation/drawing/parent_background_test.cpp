// Controls that let their parent show through.
#include "library/foundation/drawing/parent_background.h"

#include "platform/controls/panel.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

namespace kwv {

namespace {

// Stripes as wide as a letter, with a frame around them.
class TStriped : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

protected:
    TRect FrameInset() const override { return {1, 1, 1, 1}; }
    void PaintFrame(TCanvas& canvas) override { canvas.FillRect({0, 0, Width(), Height()}, clBlack); }
    void Paint(TCanvas& canvas) override {
        for (int x = 0; x < Width(); x += 2)
            canvas.FillRect({x, 0, x + 1, Height()}, clRed);
    }
};

class TFlat : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

protected:
    void Paint(TCanvas& canvas) override { canvas.FillRect(ClientRect(), clBlue); }
};

class TSeeThrough : public TCustomControl {
public:
    using TCustomControl::TCustomControl;
    bool WithSiblings = false;

protected:
    void Paint(TCanvas& canvas) override {
        canvas.FillRect(ClientRect(), clBlack);
        PaintParentBackground(*this, canvas, {1, 0, Width(), Height() - 1}, WithSiblings);
    }
};

class ParentBackground : public WindowTest {};

}  // namespace

TEST_F(ParentBackground, ShowsWhatLiesBehind) {
    auto* const parent = Create<TStriped>(form.get());
    parent->SetParent(form.get());
    parent->SetColor(clWhite);
    parent->SetBounds(10, 10, 40, 30);
    const auto add = [&]<class T>(T* child, const TRect& bounds) {
        child->SetParent(parent);
        child->SetBounds(bounds);
        return child;
    };
    add(Create<TFlat>(form.get()), {3, 0, 6, 2});
    auto* const child = add(Create<TSeeThrough>(form.get()), {2, 1, 8, 4});
    add(Create<TFlat>(form.get()), {7, 0, 20, 20});  // in front of it
    Show();
    const ColorLetters letters = {{clRed, 'R'}, {clWhite, '.'}, {clBlue, 'B'}, {clBlack, 'K'}};
    EXPECT_EQ(Letters(child->Picture(), letters), "\nK.R.R.\nK.R.R.\nKKKKKK\n");
    child->WithSiblings = true;
    child->Invalidate();
    EXPECT_EQ(Letters(child->Picture(), letters), "\nKBBBR.\nK.R.R.\nKKKKKK\n");
}

}  // namespace kwv
