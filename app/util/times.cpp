/*
 * Writes times in milliseconds as clock texts and reads such texts again. One table of lengths
 * splits a time into hours, minutes, seconds and milliseconds for the writers, and the reader adds
 * the parts up with the same table. The styles differ only in a table of digit counts, which go to
 * LongToString() part by part.
 */
#include "app/util/times.h"

#include <QDateTime>
#include <algorithm>
#include <array>
#include <charconv>
#include <string>

#include "app/util/strings.h"

namespace folioport::DorvUTILS {
namespace {

/// Hours, minutes, seconds and milliseconds.
using Parts = std::array<std::int64_t, 4>;

constexpr Parts partLengths{3'600'000, 60'000, 1'000, 1};

// Each division leaves its remainder to the next smaller part: 3725004 gives 1, 2, 5 and 4.
Parts partsOf(std::int64_t milliseconds) {
    Parts parts;
    for (std::size_t index = 0; index < parts.size(); ++index) {
        parts[index] = milliseconds / partLengths[index];
        milliseconds %= partLengths[index];
    }
    return parts;
}

/// The digits of each part: 0 as many as it needs, -1 the same, but none for a zero before which nothing stands.
constexpr std::array<std::array<int, 4>, 8> styles{{
    {0, 2, 2, 3},
    {-1, 2, 2, 3},
    {-1, -1, 2, 3},
    {-1, -1, -1, 0},
    {0, 0, 0, 0},
    {-1, 0, 0, 0},
    {-1, -1, 0, 0},
    {-1, -1, -1, 0},
}};

}  // namespace

QString TimeToStr(std::int64_t milliseconds, int fraction) {
    // A negative time is shown as zero.
    const auto [hours, minutes, seconds, rest] = partsOf(std::max<std::int64_t>(milliseconds, 0));
    const QString clock = LongToStr(hours, 2) + ':' + LongToStr(minutes, 2) + ':' + LongToStr(seconds, 2);
    if (fraction == 0) return clock;
    const QString digits = LongToStr(rest, 3);
    // Digits are cut off, not rounded: 1999 with one digit ends in "01.9".
    return clock + '.' + (fraction == 1 || fraction == 2 ? digits.left(fraction) : digits);
}

QString FormatTime(std::int64_t milliseconds, int style) {
    if (style == 8) return TimeToStr(milliseconds, 0);
    // A number outside 1 to 7 counts as style 0.
    const auto& digits = styles[style >= 1 && style <= 7 ? style : 0];
    const Parts parts = partsOf(milliseconds);
    QString text;
    for (std::size_t index = 0; index < parts.size(); ++index) {
        // Tells whether a bigger part has been written: in style 2, 65004 has no hours and gives
        // "1:05.004". The last count in a row of `styles` must not be negative, or `index + 1`
        // below would lead past its end.
        const bool isFirst = text.isEmpty();
        // Behind another part, one that could have been left out is as wide as the one after it: "1:00:05.000".
        const int width = digits[index] < 0 && !isFirst ? std::max(digits[index + 1], 0) : digits[index];
        text += LongToString(parts[index], width, index < 2 ? ":" : index == 2 ? "." : "");
    }
    return text;
}

std::int64_t StrToTime(const QString& text) {
    const std::string clock = text.trimmed().toStdString();
    const char* const end = clock.data() + clock.size();
    const char* position = clock.data();
    std::int64_t time = 0;
    // The parts count from the left, hours first: "1:02:03.004" is 3723004, and "5:30" is five and
    // a half hours.
    for (std::size_t index = 0; index < partLengths.size(); ++index) {
        std::int32_t number = 0;
        const auto [after, error] = std::from_chars(position, end, number);
        // Missing digits or a number beyond 32 bits end the reading, but the parts before them
        // still count.
        if (error != std::errc()) break;
        time += number * partLengths[index];
        // Each part needs its own sign behind it, a point only after the seconds; "1:02x" stops at
        // one hour and two minutes.
        if (after == end || *after != "::.\0"[index]) break;
        position = after + 1;
    }
    return time;
}

// Local time without colons or slashes, so it can be part of a file name.
QString GetDateTime() { return QDateTime::currentDateTime().toString("yyyy-MM-dd_HH.mm.ss"); }

}  // namespace folioport::DorvUTILS
