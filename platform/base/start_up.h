// Start-up is a written list: the steps run in order from main and from the tests, and are undone in reverse. No
// static object does work.
#pragma once

#include <span>
#include <vector>

namespace kwv {

struct StartStep {
    const char* Name;
    void (*Start)();
    void (*Stop)() = nullptr;
};

class StartUp {
public:
    explicit StartUp(std::span<const StartStep> steps) : StartUp() { Run(steps); }
    explicit StartUp(std::initializer_list<std::span<const StartStep>> lists) : StartUp() {
        for (const std::span<const StartStep> steps : lists)
            Run(steps);
    }
    ~StartUp() {
        for (; !done_.empty(); done_.pop_back())
            if (done_.back().Stop)
                done_.back().Stop();
    }
    StartUp(const StartUp&) = delete;
    StartUp& operator=(const StartUp&) = delete;

private:
    StartUp() = default;  // once this has run, a step that throws lets the destructor undo those before it

    void Run(std::span<const StartStep> steps) {
        for (const StartStep& step : steps) {
            step.Start();
            done_.push_back(step);
        }
    }

    std::vector<StartStep> done_;
};

}  // namespace kwv
