#include "benchmarks/support/figures.h"

#include <QtGlobal>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <malloc.h>
#include <vector>

namespace kwv {

namespace {

bool all_hold = true;

}  // namespace

double SecondsOf(const Work& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double Median(std::vector<double> values) {
    const auto middle = values.begin() + std::ptrdiff_t(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

double Ratio(const Work& ours, const Work& yardstick, int runs) {
    std::vector<double> our_times, yard_times;
    for (int run = 0; run < runs; ++run) {
        our_times.push_back(SecondsOf(ours));
        yard_times.push_back(SecondsOf(yardstick));
    }
    return Median(our_times) / Median(yard_times);
}

double MemoryInUse() {
    const struct mallinfo2 info = mallinfo2();
    return double(info.uordblks + info.hblkhd);
}

void Check(bool holds, const char* what) {
    if (!holds)
        qFatal("Not measured: %s", what);
}

void Figure(const char* name, double ratio, Target target) {
    const bool at_most = target.Is == Target::Bound::AtMost;
    const bool holds = at_most ? ratio <= target.Value : ratio >= target.Value;
    all_hold = all_hold && holds;
    std::printf("%-52s %8.3f  %s %-6g %s\n", name, ratio, at_most ? "at most" : "at least", target.Value,
                holds ? "holds" : "falls short");
    std::fflush(stdout);
}

void GrowthFigure(const char* name, int few, const std::function<double(int count)>& seconds_for) {
    std::vector<double> ratios;
    for (int run = 0; run < 3; ++run) {
        const double few_take = seconds_for(few);
        ratios.push_back(seconds_for(4 * few) / few_take);
    }
    Figure(name, Median(ratios), AtMost(6));
}

int ExitCode() { return all_hold ? 0 : 1; }

}  // namespace kwv
