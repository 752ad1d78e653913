// A style says how something is drawn: colours, font, background picture. A form defines it once, and any number of
// views use it. Only values that were assigned count; who draws takes the others from elsewhere.
#pragma once

#include "library/foundation/styles/style_repository.h"
#include "platform/base/assignable.h"
#include "platform/base/listeners.h"
#include "platform/base/names_of.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

enum class TqvStyleValue { Bitmap = 1, Color = 2, Font = 4, TextColor = 8 };
Q_DECLARE_FLAGS(TqvStyleValues, TqvStyleValue)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvStyleValues)
template <>
struct NamesOf<TqvStyleValue> {
    static constexpr const char* Names[] = {"svBitmap", "svColor", "svFont", "svTextColor"};
};

class TqvStyle : public TqvRepositoryItem {
public:
    explicit TqvStyle(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvStyleValues AssignedValues() const { return assigned_.All(); }
    void SetAssignedValues(TqvStyleValues values);  // a value that is taken out stays, and can be put back
    bool IsValueAssigned(TqvStyleValue value) const { return assigned_.Has(value); }
    void RestoreDefaults();

    // Setting a value assigns it; clDefault and an empty bitmap take it back.
    TColor Color() const { return color_; }
    void SetColor(TColor value) { TakeColor(color_, value, TqvStyleValue::Color); }
    TColor TextColor() const { return text_color_; }
    void SetTextColor(TColor value) { TakeColor(text_color_, value, TqvStyleValue::TextColor); }
    const TFont& Font() const { return font_; }
    void SetFont(const TFont& value);
    const TBitmap& Bitmap() const { return bitmap_; }
    TBitmap& Bitmap() { return bitmap_; }  // to load or assign

    // Told of each change, and of its end: then no weak link leads here any more.
    Listeners<> Changed;

protected:
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }  // who draws may hold its bitmap
    void ReadState(const std::function<void()>& read, TComponent* parent) override;

private:
    template <TqvStyleValue value>
    bool IsStored() const {
        return IsValueAssigned(value);
    }
    void TakeColor(TColor& color, TColor value, TqvStyleValue which);
    void BitmapChanged();

    Assignable<TqvStyleValues> assigned_;
    TColor color_ = clDefault, text_color_ = clDefault;
    TFont font_;
    TBitmap bitmap_;
};

}  // namespace kwv
