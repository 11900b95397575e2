#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "graphics/fonts/files/cff/CffIndex.h"

namespace folioport::graphics {

using CffMatrix = std::array<double, 6>;

/// What holds for a whole CFF font. Texts are numbers of strings, 0 for none; offsets count from the font's start.
struct CffTopDict {
    /// The first operators that tell a font's kind.
    static constexpr int synthetic = 0x0C14, cidKeyed = 0x0C1E;

    int firstOperator = -1;
    int version = 0, notice = 0, copyright = 0, fullName = 0, familyName = 0, weight = 0;
    bool isFixedPitch = false;
    double italicAngle = 0;
    double underlinePosition = -100;
    double underlineThickness = 50;
    int paintType = 0;
    int charStringType = 2;
    std::optional<CffMatrix> fontMatrix;
    int uniqueId = 0;
    std::array<double, 4> fontBox{};
    double strokeWidth = 0;
    int charsetOffset = 0, encodingOffset = 0, charStringsOffset = 0;
    int privateSize = 0, privateOffset = 0;
    int registry = 0, ordering = 0, supplement = 0;
    int fontDictionariesOffset = 0, fontDictSelectOffset = 0;
};

/// The hints, widths and subroutines that a group of a CFF font's glyphs shares.
struct CffPrivateDict {
    std::optional<CffMatrix> fontMatrix;  // in a CID-keyed font only
    std::vector<double> blueValues, otherBlues, familyBlues, familyOtherBlues;
    double blueScale = 0.039625;
    int blueShift = 7;
    int blueFuzz = 1;
    std::optional<double> standardHorizontalStem, standardVerticalStem;
    std::vector<double> horizontalStems, verticalStems;
    std::optional<bool> forceBold;
    double forceBoldThreshold = 0;
    int languageGroup = 0;
    double expansionFactor = 0.06;
    int initialRandomSeed = 0;
    CffIndex subroutines;  // empty also when they are damaged
    double defaultWidth = 0;
    double nominalWidth = 0;
};

/// All three answer nothing for a damaged dictionary.
std::optional<CffTopDict> readTopDictionary(std::string_view dictionary);
std::optional<CffPrivateDict> readPrivateDictionary(std::string_view font, int offset, int size);
/// The private dictionary that an entry of a CID-keyed font's list leads to, with that entry's matrix.
std::optional<CffPrivateDict> readFontDictionary(std::string_view font, std::string_view dictionary);

}  // namespace folioport::graphics
