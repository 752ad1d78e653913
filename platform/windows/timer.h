// Timers on the one clock that tests can advance. A tick comes after all waiting messages; late ticks don't pile up.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

class TTimer : public TComponent {
public:
    explicit TTimer(TComponent* owner = nullptr) : TComponent(owner) {}
    ~TTimer() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool value);
    int Interval() const { return interval_; }  // milliseconds
    void SetInterval(int value);                // 0 is ignored
    const TNotifyEvent& OnTimer() const { return on_timer_; }
    void SetOnTimer(TNotifyEvent value);  // without a handler it doesn't run; each setting starts it anew
    bool IsRunning() const { return run_ != 0; }

protected:
    virtual void Tick() { on_timer_(*this); }  // may stop, restart or release the timer

    void BeforeDestruction() override;

private:
    void Restart();
    void Stop();

    bool enabled_ = true;
    int run_ = 0;  // its number while it runs
    int interval_ = 1000;
    TNotifyEvent on_timer_;
};

using TqvTimer = TTimer;

}  // namespace kwv
