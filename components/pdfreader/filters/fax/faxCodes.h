#pragma once

#include <array>
#include <cstdint>

// The codes of ITU-T T.4 and T.6. A table has an entry for each pattern of as many bits as its longest code has.

namespace folioport::pdfreader {

struct FaxCode {
    static constexpr int invalid = 0xFFF;

    std::uint16_t length : 4;
    std::uint16_t value : 12;
};

/// The vertical modes are in the order of their distances, -3 to 3.
enum FaxMode { faxLeft3, faxLeft2, faxLeft1, faxVertical, faxRight1, faxRight2, faxRight3, faxPass, faxHorizontal };

/// From here on, a code is followed by another of the same run.
inline constexpr int shortestMakeUpRun = 64;
/// The code for the end of a line is so many zeros and a one; no other has as many.
inline constexpr int zerosOfEndOfLine = 11;

extern const std::array<FaxCode, 1 << 7> faxModeCodes;
extern const std::array<FaxCode, 1 << 12> faxWhiteCodes;
extern const std::array<FaxCode, 1 << 13> faxBlackCodes;

}  // namespace folioport::pdfreader
