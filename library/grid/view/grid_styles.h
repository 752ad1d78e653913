// The bases of the style sets of views and of their items.
#pragma once

#include "library/foundation/styles/styles.h"
#include "library/grid/view/choices.h"

namespace kwv {

class TqvCustomGridView;
class TqvCustomLookAndFeelPainter;

// Fires an event whose handler may choose a style.
template <class... Args>
void AskForStyle(const Event<Args...>& event, std::type_identity_t<Args>... args) {
    if (!event)
        return;
    const TqvStyles::Choosing choosing;
    LetChoose(event, std::forward<Args>(args)...);
}

class TqvCustomGridStyles : public TqvStyles {
public:
    explicit TqvCustomGridStyles(TPersistent* owner) : TqvStyles(owner) { ResolvesBitmaps = true; }
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The view that is painted with these styles. Those of a style sheet have none.
    virtual TqvCustomGridView* GridView() const = 0;
    // Only the font, which is the grid's.
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

protected:
    void ItemChanged(int index) override;
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;
};

class TqvCustomGridViewStyles : public TqvCustomGridStyles {
public:
    static constexpr int vsBackground = 0;

    explicit TqvCustomGridViewStyles(TPersistent* owner);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // The style sheet and the background.
    void Assign(const TPersistent& source) override;

    TqvCustomGridView* GridView() const override { return view_; }
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

    TqvStyle* Background() const { return GetStyle(vsBackground); }
    void SetBackground(TqvStyle* style) { SetStyle(vsBackground, style); }

private:
    TqvCustomGridView* view_;
};

}  // namespace kwv
