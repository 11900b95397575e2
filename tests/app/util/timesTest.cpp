/*
 * Checks clock texts in both directions, with times as whole milliseconds, and a stopwatch that
 * measures in seconds.
 */
#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "app/util/DorvStopWatch.h"
#include "app/util/times.h"

namespace folioport {
namespace {

using namespace DorvUTILS;

TEST(Times, clockTexts) {
    constexpr std::int64_t fiveSeconds = 5'000, minute = 60'000, hour = 3'600'000;
    // 3'723'456 ms is 1 h, 2 min, 3 s and 456 ms; TimeToStr cuts the fraction instead of rounding,
    // so two digits give ".45". The second argument of FormatTime selects a layout, and some
    // layouts leave out empty hours: layout 2 gives "1:05.000" for 65 s but "1:00:05.000" once an
    // hour is reached.
    const std::pair<QString, QString> cases[] = {
        {TimeToStr(3'723'456, 0), "01:02:03"},
        {TimeToStr(3'723'456, 1), "01:02:03.4"},
        {TimeToStr(3'723'456, 2), "01:02:03.45"},
        {TimeToStr(3'723'456, 3), "01:02:03.456"},
        {TimeToStr(123 * hour, 0), "123:00:00"},
        {TimeToStr(-5, 0), "00:00:00"},
        {FormatTime(minute + fiveSeconds, 0), "0:01:05.000"},
        {FormatTime(minute + fiveSeconds, 1), "01:05.000"},
        {FormatTime(minute + fiveSeconds, 2), "1:05.000"},
        {FormatTime(minute + fiveSeconds, 3), "1:5.0"},
        {FormatTime(minute + fiveSeconds, 4), "0:1:5.0"},
        {FormatTime(minute + fiveSeconds, 5), "1:5.0"},
        {FormatTime(minute + fiveSeconds, 8), "00:01:05"},
        {FormatTime(hour + fiveSeconds, 2), "1:00:05.000"},
        {FormatTime(hour + fiveSeconds, 3), "1:0:5.0"},
        {FormatTime(hour, 7), "1:0:0.0"},
        {FormatTime(fiveSeconds, 6), "5.0"},
        {FormatTime(0, 3), "0"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Times, clockTextsAreRead) {
    // Two parts are hours and minutes, so "1:30" is 90 minutes, or 5'400'000 ms.
    const std::pair<const char*, std::int64_t> cases[] = {
        {"01:02:03.450", 3'723'450},
        {"100:00:00", 360'000'000},
        {"1:30", 5'400'000},
        {"0:00:07", 7'000},
        {"", 0},
        {"soon", 0},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(StrToTime(text), expected) << text;
}

TEST(Times, stopWatchGoesOn) {
    DorvStopWatch watch;
    watch.Start();
    const double first = watch.Stop();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    // Stop neither halts nor resets the watch: the second reading includes the first. The bound of
    // 4 ms stays below the 5 ms slept.
    EXPECT_GT(watch.Stop(), first + 0.004);
}

}  // namespace
}  // namespace folioport
