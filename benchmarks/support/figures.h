// Figures are ratios: our work beside a yardstick, both in one run, so that they mean the same on every machine.
#pragma once

#include <functional>
#include <vector>

namespace kwv {

using Work = std::function<void()>;

// For work that needs preparing before each run, which Ratio can't leave out of its time.
double SecondsOf(const Work& work);
double Median(std::vector<double> values);

// Runs both in turn and answers the median time of ours over that of the yardstick.
double Ratio(const Work& ours, const Work& yardstick, int runs = 5);

// The bytes on the heap that the work has added, while what it answers is still kept.
double MemoryInUse();
template <class Make>
double MemoryOf(Make make) {
    const double before = MemoryInUse();
    [[maybe_unused]] const auto kept = make();
    return MemoryInUse() - before;
}

// Ends the program, since a figure would mean nothing, unless both sides have done the work.
void Check(bool holds, const char* what);

struct Target {
    enum class Bound { AtMost, AtLeast } Is;
    double Value;
};
constexpr Target AtMost(double value) { return {Target::Bound::AtMost, value}; }
constexpr Target AtLeast(double value) { return {Target::Bound::AtLeast, value}; }

// Prints one line: name, ratio, target, whether it holds.
void Figure(const char* name, double ratio, Target target);

// The time for four times as many things, to that for a few: 4 when each of them costs the same, 16 when each costs as
// much as there are others. The work is given how many, and answers the seconds that they took.
void GrowthFigure(const char* name, int few, const std::function<double(int count)>& seconds_for);

// What main returns: 1 when a figure fell short.
int ExitCode();

}  // namespace kwv
