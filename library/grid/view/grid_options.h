// The bases of the objects that carry a view's settings.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/controls/inner_control.h"
#include "platform/drawing/bitmap.h"
#include "platform/objects/persistent.h"

#include <algorithm>
#include <map>
#include <type_traits>

namespace kwv {

class TqvCustomGridView;
class TqvCustomLookAndFeelPainter;

class TqvCustomGridOptions : public TPersistent {
public:
    explicit TqvCustomGridOptions(TqvCustomGridView& view) : view_(view) {}
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    // Takes over all that both objects publish, in one update of the view.
    void Assign(const TPersistent& source) override;

    TqvCustomGridView& GridView() const { return view_; }

protected:
    virtual void Changed(TqvViewChangeKind kind);
    // The body of most setters. Answers whether the value is another one.
    template <class T>
    bool Change(T& field, const std::type_identity_t<T>& value, TqvViewChangeKind kind) {
        if (field == value)
            return false;
        field = value;
        Changed(kind);
        return true;
    }
    // The same for a width, a height or a number of lines, which a layout adds to others. The limit lies far beyond any
    // screen.
    static constexpr int MaxExtent = 100'000;
    bool ChangeExtent(int& field, int value, TqvViewChangeKind kind, int least = 0) {
        return Change(field, std::clamp(value, least, MaxExtent), kind);
    }
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;
    bool IsLoading() const;

private:
    TqvCustomGridView& view_;
};

// Pictures that are tiled behind the parts of a view, by the number of the part.
class TqvCustomGridBackgroundBitmaps : public TqvCustomGridOptions {
public:
    static constexpr int bbBackground = 0;

    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // To load or to assign. It is empty at first.
    TBitmap& GetByIndex(int index);
    TBitmap& Background() { return GetByIndex(bbBackground); }
    // What to draw: the part's own bitmap, or else that of its style, or else null.
    virtual const TBitmap* GetBitmap(int index) const;

protected:
    // The style whose bitmap stands in for a part's own, or −1.
    virtual int GetBitmapStyleIndex(int index) const;
    virtual const TBitmap* GetDefaultBitmap(int index) const;

private:
    std::map<int, TBitmap> bitmaps_;
};

class TqvCustomGridOptionsBehavior : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether a detail that is out of view takes over the changes of its pattern only when it is shown again.
    // A clone answers for its pattern.
    bool PostponedSynchronization() const;
    void SetPostponedSynchronization(bool value) { postponed_synchronization_ = value; }

private:
    bool postponed_synchronization_ = true;
};

class TqvCustomGridOptionsData : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
};

class TqvCustomGridOptionsSelection : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
};

class TqvCustomGridOptionsView : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    ScrollStyle ScrollBars() const;
    void SetScrollBars(ScrollStyle value);
};

}  // namespace kwv
