// Small companions of an editor, each of which keeps a part of its state.
#pragma once

#include "platform/base/weak_link.h"

#include <cstdint>
#include <exception>

namespace kwv {

class TqvCustomEdit;

// What an in-place editor remembers from one activation to the next, such as the size of its popup. The owner of the
// cells keeps one for each column.
class TqvCustomEditData : public Linkable {
public:
    explicit TqvCustomEditData(TqvCustomEdit& edit);
    virtual ~TqvCustomEditData() = default;

    // Has the editor fill it anew: at once while it is in use, otherwise at its next activation.
    void Clear();

private:
    friend class TqvCustomEdit;

    WeakLink<TqvCustomEdit> edit_;
    bool is_cleared_ = true;
};

// Holds back OnChange and OnEditValueChanged, and an OnClick that is to follow them. When the last lock ends, each that
// was held back fires once.
class TqvEditChangeEventsCatcher {
public:
    enum class Pending : std::uint8_t { Fire, Drop };

    // One lock, for its scope. What the outermost one says of the pending events holds.
    class Lock {
    public:
        Lock(TqvEditChangeEventsCatcher& catcher, Pending pending);
        ~Lock() noexcept(false);
        Lock(const Lock&) = delete;
        Lock& operator=(const Lock&) = delete;

    private:
        TqvEditChangeEventsCatcher& catcher_;
        Pending pending_;
        int exceptions_before_ = std::uncaught_exceptions();
    };

    explicit TqvEditChangeEventsCatcher(TqvCustomEdit& edit) : edit_(edit) {}

    bool IsLocked() const { return locks_ > 0; }
    void DeferChange() { is_change_pending_ = true; }
    void DeferEditValueChanged() { is_value_change_pending_ = true; }
    void DeferClick() { is_click_pending_ = true; }

private:
    void FirePending();

    TqvCustomEdit& edit_;
    int locks_ = 0;
    bool is_change_pending_ = false, is_value_change_pending_ = false, is_click_pending_ = false;
};

struct TqvEditModifiedState {
    bool ModifiedAfterEnter = false;
    bool EditModified = false;
    // Whether the data doesn't have the person's value yet. Unlike EditModified this outlasts validation and Escape.
    bool IsPostDue = false;
    // Whether OnEditing has agreed to the changes. After a key without effect it isn't asked again.
    bool IsAllowed = false;
};

}  // namespace kwv
