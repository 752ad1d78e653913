// Reads whatever the fuzzer makes up as the value of a check list, in each format. What is refused leaves all items
// unchecked, and the states that were read survive being written and read again.
#include "library/editors/set/checks/check_states.h"

#include <cstdlib>

namespace kwv {
namespace {

class Captions final : public IqvCaptionSource {
public:
    int GetCount() const override { return int(captions_.size()); }
    QString FetchCaption(int index) const override { return captions_[index]; }

private:
    QStringList captions_{u"Red"_s, u"Green"_s, u"a;1:b"_s, u"绿色"_s, u"𠮷"_s, QString()};
};

bool Survives(const QString& text, TqvCheckStatesValueFormat format) {
    static const Captions items;
    TqvCheckStates states, again;
    if (!EditValueToCheckStates(text, items, format, states))
        return states == TqvCheckStates(std::size_t(items.GetCount()), TqvCheckBoxState::Unchecked);
    return EditValueToCheckStates(CheckStatesToEditValue(states, items, format), items, format, again) &&
           again == states;
}

}  // namespace
}  // namespace kwv

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    using enum kwv::TqvCheckStatesValueFormat;
    const QString text = QString::fromUtf8(reinterpret_cast<const char*>(bytes), qsizetype(size));
    for (const auto format : {Captions, Indices, Integer, StatesString})
        if (!kwv::Survives(text, format))
            std::abort();
    return 0;
}
