// Looks that an application adds to the five of the library. A control takes one when its look-and-feel has that
// SkinName and NativeStyle is off:
//
//     ExtendedStylePainterList().Register(u"Harbour"_s, harbour_painter);
//     RootLookAndFeel()->SetNativeStyle(false);
//     RootLookAndFeel()->SetSkinName(u"Harbour"_s);
#pragma once

#include "platform/base/literals.h"

#include <QString>
#include <vector>

namespace kwv {

class TqvCustomLookAndFeelPainter;

class TqvExtendedStylePainters {
public:
    struct Entry {
        QString Name;
        const TqvCustomLookAndFeelPainter* Painter;
    };

    // Controls follow both at once. The painter has to outlive all that were laid out with it.
    void Register(const QString& name, const TqvCustomLookAndFeelPainter& painter);
    void Unregister(const QString& name);

    int Count() const { return int(entries_.size()); }
    const Entry& GetItem(int index) const;
    // Case doesn't count, and of two equal names the first does. They answer −1 and null for an unknown one.
    int IndexOfName(const QString& name) const;
    const TqvCustomLookAndFeelPainter* FindPainter(const QString& name) const;

private:
    std::vector<Entry> entries_;
};

TqvExtendedStylePainters& ExtendedStylePainterList();

}  // namespace kwv
