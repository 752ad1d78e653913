// The published properties of a filter as the text of a component that has nothing else.
#include "library/data/filter/filter_criteria.h"

#include "platform/base/scope.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

class TFilterWrapper : public TComponent {
public:
    TFilterWrapper(TComponent* owner, TqvFilterCriteria& filter) : TComponent(owner), filter_(filter) {}

    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<TFilterWrapper>("TFilterWrapper", TComponent::Info()).Object("Filter", &TFilterWrapper::Filter);
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

    TqvFilterCriteria& Filter() { return filter_; }

private:
    TqvFilterCriteria& filter_;
};

}  // namespace

void TqvFilterCriteria::LoadFromComponentStream(TStream& stream) {
    const Updating updating(*this);
    ReadComponent(QString::fromUtf8(stream.ReadBytes(stream.Left())), *MakeOwned<TFilterWrapper>(*this));
}

void TqvFilterCriteria::SaveToComponentStream(TStream& stream) {
    const InScope saving(is_saving_component_, true);
    stream.WriteBytes(WriteComponent(*MakeOwned<TFilterWrapper>(*this)).toUtf8());
}

}  // namespace kwv
