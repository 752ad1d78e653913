// The styles of an object that has several numbered parts, such as the header, rows and footer of a view.
//
//     enum { Header, Footer };
//     class TViewStyles : public TqvStyles { … };
//     Describe<TViewStyles>("TViewStyles", TqvStyles::Info())
//         .Reference("Header", &TViewStyles::StyleAt<Header>, &TViewStyles::SetStyleAt<Header>)
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/foundation/drawing/canvas.h"
#include "library/foundation/styles/style.h"
#include "platform/base/scope.h"

#include <map>
#include <set>
#include <unordered_map>

namespace kwv {

class TqvCustomStyleSheet;

// What is drawn, where the defaults depend on it: a record, a cell. Descendants find out by dynamic_cast.
class TqvStyleSubject {
public:
    virtual ~TqvStyleSubject() = default;
};

class TqvStyles : public TqvInterfacedPersistent {
public:
    using TqvInterfacedPersistent::TqvInterfacedPersistent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;  // only the style sheet

    // A part's own style, or else the one that the style sheet has for it. While a form is written, only the own ones
    // count.
    TqvStyle* GetStyle(int index) const;
    void SetStyle(int index, TqvStyle* style);  // none takes the own one away
    void Clear();
    std::set<int> AssignedIndexes() const;  // with those of the style sheet
    template <int index>
    TqvStyle* StyleAt() const {
        return GetStyle(index);
    }
    template <int index>
    void SetStyleAt(TqvStyle* style) {
        SetStyle(index, style);
    }

    // One for objects of this class. It may stand on a sheet itself; a circle is refused.
    TqvCustomStyleSheet* StyleSheet() const { return sheet_.Get(); }
    void SetStyleSheet(TqvCustomStyleSheet* sheet);

    // How to draw a part: each value is that of the chosen style, or of the part's style, or the default. The chosen
    // one is what a handler has answered for this drawing. When it changes, so has the part.
    TqvStyleAttributes ResolveAttributes(int index, const TqvStyleSubject* subject = nullptr,
                                         TqvStyle* chosen = nullptr) const;
    // Stands around the call of such a handler. It may give one style another colour for each cell, which is no change
    // to the cells before.
    class Choosing {
    public:
        Choosing() : counter_(choosing_) {}

    private:
        CountInScope counter_;
    };
    virtual TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const;
    const TBitmap* GetAssignedBitmap(int index) const;  // null when there is none to see
    bool UsesDefaultFont(int index) const;
    void HandleDefaultFontChange(const TFont& font);  // the parts that are drawn with it have changed

protected:
    virtual void ItemChanged(int) {}  // the part looks different now

    bool ResolvesBitmaps = false;  // else attributes never have one

private:
    struct Item {
        WeakLink<TqvStyle> Style;
        Listening Changes;
    };

    void FollowChosen(TqvStyle& style, int index) const;
    void StyleChanged(int index);
    void DoChanged(int index);
    void TellOf(const std::set<int>& indexes);
    bool CanStandOn(const TqvCustomStyleSheet& sheet) const;
    TqvCustomStyleSheet* OwnerSheet() const;  // null unless these are the styles of a sheet

    static inline int choosing_ = 0;

    std::map<int, Item> items_;
    // Each until its next change, after which the handlers are asked anew.
    mutable std::unordered_map<const TqvStyle*, Listening> chosen_;
    WeakLink<TqvCustomStyleSheet> sheet_;
    Listening sheet_changes_;
    mutable int highest_defaulted_ = -1;  // the last index that somebody wanted defaults for
};

}  // namespace kwv
