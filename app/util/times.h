#pragma once

#include <QString>
#include <cstdint>

namespace folioport::DorvUTILS {

/// "01:02:03", followed by tenths (1), hundredths (2) or milliseconds (3) of a second, or none (0).
QString TimeToStr(std::int64_t milliseconds, int fraction);

/// A clock text in one of eight styles (the table beside the function); any other number is the fullest, "0:01:05.000".
QString FormatTime(std::int64_t milliseconds, int style);

/// Reads "hours:minutes:seconds.milliseconds" as far as it is there.
std::int64_t StrToTime(const QString& text);

/// The local date and time, for file names: "2024-05-31_09.07.00".
QString GetDateTime();

}  // namespace folioport::DorvUTILS
