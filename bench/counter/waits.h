#pragma once
// How long somebody waited for one kind of thing, again and again.
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

constexpr double frame = 16;             // milliseconds

inline double processorTime(clockid_t clock)
{
    timespec now;
    clock_gettime(clock, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

struct Waits {
    std::vector<double> seen = {};       // by the person
    std::vector<double> worked = {};     // by the program's own thread: nearly the same however busy the machine is

    static double at(std::vector<double> times, double part)
    {
        std::ranges::sort(times);
        return times.empty() ? 0 : times[std::min(times.size() - 1, size_t(part * double(times.size())))];
    }
    static void title()
    {
        std::printf("%-32s %5s  %-34s %s\n", "milliseconds", "", "seen: median 95% 99% worst", "worked: median 95% 99% worst");
    }
    void report(const char *what, double goal = frame) const
    {
        std::printf("%-32s %5zu", what, seen.size());
        for (const auto *times : {&seen, &worked})
            std::printf("  %7.1f %7.1f %7.1f %7.1f", at(*times, 0.5), at(*times, 0.95), at(*times, 0.99), at(*times, 1));
        std::printf("%s\n", at(seen, 0.99) <= goal ? "" : at(worked, 0.99) <= goal ? "  (late: busy machine)" : "  MISSED");
        std::fflush(stdout);
    }
};
