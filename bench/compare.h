#pragma once
// Two ways of doing the same, measured in turns in one run: the ratio holds on any machine, the times don't.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

// Prints the medians and gives their ratio.
inline double compareTimes(const char *what, double goal, std::vector<double> ours, std::vector<double> bare)
{
    const auto median = [](std::vector<double> &times) {
        std::ranges::sort(times);
        return times[times.size() / 2];
    };
    const double a = median(ours), b = median(bare), ratio = a / b;
    std::printf("%-60s %9.3f ms against %9.3f ms: %5.2f (goal %.1f)%s\n", what, a, b, ratio, goal, ratio <= goal ? "" : "  MISSED");
    return ratio;
}

template <class Work>
double timeOf(Work &&work)   // in milliseconds
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Runs `ours` and `bare` in turns.
template <class Ours, class Bare>
double compare(const char *what, double goal, int rounds, Ours ours, Bare bare)
{
    std::vector<double> ourTimes, bareTimes;
    for (int i = 0; i < rounds; ++i) {
        ourTimes.push_back(timeOf(ours));
        bareTimes.push_back(timeOf(bare));
    }
    return compareTimes(what, goal, ourTimes, bareTimes);
}
