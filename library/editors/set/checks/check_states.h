// The checks of a list as one value. With Red checked, Green grayed and Blue unchecked:
//
//     Captions        5:Green;3:Red    The grayed ones, then ";" and the checked ones, each behind its length.
//     Indices         1;0              The same by index. Several are joined by ",".
//     Integer         1                A bit for each of the first 64 items, set when it is checked.
//     StatesString    120              The number of each item's state.
//
// The length of a caption is that of its bytes in the code page. A character that the code page lacks counts as one.
#pragma once

#include "library/foundation/look/painter_arguments.h"
#include "platform/values/variant.h"

namespace kwv {

using TqvCheckStates = std::vector<TqvCheckBoxState>;

// Custom says that the owner of the items converts by itself. It can't be chosen or stored.
enum class TqvCheckStatesValueFormat : std::uint8_t { Captions, Indices, Integer, StatesString, Custom };
template <>
struct NamesOf<TqvCheckStatesValueFormat> {
    static constexpr const char* Names[] = {"cvfCaptions", "cvfIndices", "cvfInteger", "cvfStatesString"};
};

// Where Custom may stand too.
using TqvCheckStatesValueFormatEx = TqvCheckStatesValueFormat;

constexpr int MaxChecksInInteger = 64;

class IqvCaptionSource {
public:
    virtual ~IqvCaptionSource() = default;
    virtual int GetCount() const = 0;
    virtual QString FetchCaption(int index) const = 0;
};

// There is one state for each item. The value is Null for Custom.
Variant CheckStatesToEditValue(const TqvCheckStates& states, const IqvCaptionSource& items,
                               TqvCheckStatesValueFormatEx format);

// Gives one state for each item, and answers whether the value is well formed. If it isn't, all are unchecked.
bool EditValueToCheckStates(const Variant& value, const IqvCaptionSource& items, TqvCheckStatesValueFormatEx format,
                            TqvCheckStates& states);

}  // namespace kwv
