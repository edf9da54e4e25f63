#pragma once
// Two ways of doing the same, measured in turns in one run: the ratio holds on any machine, the times don't.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

// Runs `ours` and `bare` in turns and prints the medians. Gives the ratio.
template <class Ours, class Bare>
double compare(const char *what, double goal, int rounds, Ours ours, Bare bare)
{
    using Clock = std::chrono::steady_clock;
    const auto timed = [](auto &work) {
        const auto start = Clock::now();
        work();
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    };
    std::vector<double> ourTimes, bareTimes;
    for (int i = 0; i < rounds; ++i) {
        ourTimes.push_back(timed(ours));
        bareTimes.push_back(timed(bare));
    }
    const auto median = [](std::vector<double> &times) {
        std::ranges::sort(times);
        return times[times.size() / 2];
    };
    const double a = median(ourTimes), b = median(bareTimes), ratio = a / b;
    std::printf("%-60s %9.3f ms against %9.3f ms: %5.2f (goal %.1f)%s\n", what, a, b, ratio, goal, ratio <= goal ? "" : "  MISSED");
    return ratio;
}
