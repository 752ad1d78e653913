// The settings that make a panel of a group box: a closed frame, with the caption inside it.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "platform/base/names_of.h"

#include <cstdint>

namespace kwv {

class TqvCustomGroupBox;

// What fills a panel in the Office11 look: the gradient of the headers, their mean colour, or that of the style.
enum class TqvPanelOffice11BackgroundKind : std::uint8_t { Gradient, Office11Color, StyleColor };
template <>
struct NamesOf<TqvPanelOffice11BackgroundKind> {
    static constexpr const char* Names[] = {"pobkGradient", "pobkOffice11Color", "pobkStyleColor"};
};

class TqvPanelStyle : public TqvInterfacedPersistent {
public:
    static constexpr int LeastCaptionIndent = 2;

    explicit TqvPanelStyle(TqvCustomGroupBox& box);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // Copies all but BorderWidth.
    void Assign(const TPersistent& source) override;

    // The other settings count only while this is on.
    bool Active() const { return active_; }
    void SetActive(bool value);
    // A margin between the frame and the children that are aligned in it.
    int BorderWidth() const { return border_width_; }
    void SetBorderWidth(int value);
    int CaptionIndent() const { return caption_indent_; }
    void SetCaptionIndent(int value);
    TqvPanelOffice11BackgroundKind OfficeBackgroundKind() const { return office_background_kind_; }
    void SetOfficeBackgroundKind(TqvPanelOffice11BackgroundKind value);
    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value);

private:
    template <class Value>
    void Change(Value& setting, Value value);

    TqvCustomGroupBox& box_;
    bool active_ = false, word_wrap_ = false;
    int border_width_ = 0, caption_indent_ = LeastCaptionIndent;
    TqvPanelOffice11BackgroundKind office_background_kind_ = TqvPanelOffice11BackgroundKind::Office11Color;
};

}  // namespace kwv
