// Where the settings come from that an editor's properties leave unassigned.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "platform/drawing/alignment.h"

namespace kwv {

// What the data says that it keeps in a binary field.
enum class TqvDataBlobKind : std::uint8_t { None, Binary, Picture, Memo, Ole };
enum class TqvDataNumberKind : std::uint8_t { Integer, Float };
// What is asked of a display format: that the data has one at all, or one that fits plain numbers.
enum class DisplayFormatUse : std::uint8_t { AsItIs, ForNumbers };

// Knows the data that an editor shows. This class knows nothing and gives neutral answers; a grid's descendant answers
// for a column. Properties hold it by a weak link, so it may end before they do.
class TqvCustomEditDefaultValuesProvider : public TqvInterfacedPersistent {
public:
    explicit TqvCustomEditDefaultValuesProvider(TPersistent* owner = nullptr) : TqvInterfacedPersistent(owner) {}

    // --- whether the value may change
    virtual bool IsModifiable() const { return true; }
    // Asked after IsModifiable, when a person is about to change the value.
    virtual bool CanStartEditing() const { return true; }
    virtual bool DefaultReadOnly() const { return false; }
    virtual bool DefaultRequired() const { return false; }

    // --- what may be entered
    virtual QString DefaultEditMask() const { return {}; }
    virtual int DefaultMaxLength() const { return 0; }
    virtual double DefaultMaxValue() const { return 0; }
    virtual double DefaultMinValue() const { return 0; }
    virtual bool IsValidChar(QChar) const { return true; }
    // Whether the editor takes the characters too that IsValidChar refuses.
    virtual bool AllowsAnyChar() const { return false; }

    // --- how it is shown
    virtual Alignment DefaultAlignment() const { return Alignment::Left; }
    virtual QString DefaultDisplayFormat() const { return {}; }
    virtual QString DefaultEditFormat() const { return {}; }
    virtual int DefaultPrecision() const { return 15; }
    virtual bool IsDisplayFormatDefined(DisplayFormatUse) const { return false; }
    // Whether the data makes the text for a value itself.
    virtual bool IsDisplayTextProvided() const { return false; }

    // --- what kind of data it is
    virtual TqvDataBlobKind DefaultBlobKind() const { return TqvDataBlobKind::Memo; }
    virtual TqvDataNumberKind DefaultValueKind() const { return TqvDataNumberKind::Integer; }
    virtual bool IsBlobData() const { return false; }
    virtual bool IsCurrencyData() const { return false; }
    virtual bool IsDataAvailable() const { return true; }
    virtual bool IsDataBound() const { return false; }
};

}  // namespace kwv
