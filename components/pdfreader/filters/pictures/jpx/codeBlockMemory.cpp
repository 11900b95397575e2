#include "components/pdfreader/filters/pictures/jpx/codeBlockMemory.h"

#include <algorithm>
#include <cmath>

#include "platform/files/bigEndian.h"

namespace folioport::pdfreader::jpx {
namespace {

constexpr std::string_view defaultStyleMark("\xFF\x52\0", 3);  // with the high byte of the segment's length
constexpr std::string_view componentStyleMark("\xFF\x53\0", 3);

/// How a segment divides the samples of a tile.
struct CodingStyle {
    int levels;
    int blockWidthBits;
    int blockHeightBits;
    std::string_view precincts;  // for each resolution the bits of their height and width; empty when it is one
    std::uint32_t layers;        // 0 in the style of a component
};

/// Nothing when what follows the mark is no style.
std::optional<CodingStyle> readCodingStyle(std::string_view segment) {
    constexpr std::size_t markerSize = 2, layersPlace = 6, fixedSize = 5;
    constexpr int leastBlockBits = 2, mostBlockBits = 12, mostLevels = 32;
    const bool isDefault = segment.starts_with(defaultStyleMark);
    const std::size_t flagsPlace = isDefault ? 4 : 5, levelsPlace = isDefault ? 9 : 6;
    const auto at = [&](std::size_t place) -> int { return bigEndianAt(segment, place, 1); };

    CodingStyle style{at(levelsPlace),
                      leastBlockBits + at(levelsPlace + 1),
                      leastBlockBits + at(levelsPlace + 2),
                      {},
                      isDefault ? bigEndianAt(segment, layersPlace, 2) : 0};
    const std::size_t precinctCount = at(flagsPlace) & 1 ? style.levels + 1 : 0;
    const std::size_t size = markerSize + bigEndianAt(segment, markerSize, 2);
    if (size != levelsPlace + fixedSize + precinctCount || size > segment.size()) return std::nullopt;
    if (style.levels > mostLevels || style.blockWidthBits + style.blockHeightBits > mostBlockBits) return std::nullopt;
    style.precincts = segment.substr(size - precinctCount, precinctCount);
    return style;
}

// Each resolution but the lowest has three bands of half its size. No block is larger than its precinct.
double blockCountOf(const CodingStyle& style, double width, double height) {
    constexpr int largestPrecinct = 0xFF;
    double count = 0;
    for (int resolution = 0; resolution <= style.levels; ++resolution) {
        const int precinct = style.precincts.empty() ? largestPrecinct : bytesOf(style.precincts)[resolution];
        const auto blocksAlong = [&](double length, int blockBits, int precinctBits) {
            const int bits = std::min(blockBits + (resolution > 0), precinctBits);
            return std::ceil(std::ldexp(length, resolution - style.levels - bits));
        };
        count += (resolution > 0 ? 3 : 1) * blocksAlong(width, style.blockWidthBits, precinct % 16) *
                 blocksAlong(height, style.blockHeightBits, precinct / 16);
    }
    return count;
}

}  // namespace

// Every tile and component may have a style of its own, and the library finds them also amid damage. So all bytes are
// searched, and the worst counts.
double codeBlockMemory(std::string_view codeStream, const Layout& layout) {
    constexpr double ofBlock = 500, ofPacket = 2;
    const double width = std::min<double>(layout.tileWidth, layout.width);
    const double height = std::min<double>(layout.tileHeight, layout.height);
    double blocks = 0, layers = 0, resolutions = 0;
    for (const std::string_view mark : {defaultStyleMark, componentStyleMark}) {
        for (std::size_t place = 0; (place = codeStream.find(mark, place)) != codeStream.npos; ++place) {
            const std::optional<CodingStyle> style = readCodingStyle(codeStream.substr(place));
            if (!style) continue;
            blocks = std::max(blocks, blockCountOf(*style, width, height));
            layers = std::max<double>(layers, style->layers);
            resolutions = std::max<double>(resolutions, style->levels + 1);
        }
    }
    return layout.components * blocks * (ofBlock + ofPacket * layers * resolutions);
}

}  // namespace folioport::pdfreader::jpx
