// The samples as records of the library: a column for each of their values.
#pragma once

#include "benchmarks/data/samples.h"
#include "library/data/storage/value_def.h"

namespace kwv {

// clang-format off
constexpr const TqvValueType* SampleColumns[] = {
    &TqvIntegerValueType,  &TqvIntegerValueType, &TqvLargeIntValueType, &TqvFloatValueType,  &TqvFloatValueType,
    &TqvDateTimeValueType, &TqvBooleanValueType, &TqvStringValueType,   &TqvStringValueType, &TqvStringValueType,
};
// clang-format on

// Gives the samples one after the other, each from its first column to its last.
class SampleReader : public TqvValueDefReader {
public:
    Variant ProvideValue(const TqvValueDef& def) override {
        if (def.Index() == 0)
            sample_ = &Samples()[std::size_t(next_++)];
        switch (def.Index()) {
            case 0: return sample_->Number;
            case 1: return sample_->Amount;
            case 2: return sample_->Account;
            case 3: return sample_->Price;
            case 4: return sample_->HasWeight ? Variant(sample_->Weight) : Variant::Null();
            case 5: return DateValue{sample_->Day};
            case 6: return sample_->IsOpen;
            case 7: return Variant::Text(sample_->Name);
            case 8: return Variant::Text(sample_->City);
            default: return Variant::Text(sample_->Note);
        }
    }

private:
    const Sample* sample_ = nullptr;
    int next_ = 0;
};

}  // namespace kwv
