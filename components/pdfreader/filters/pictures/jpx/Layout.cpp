/*
 * Finds the code stream in a JPEG 2000 file, reads its size segment and decides which components,
 * through which palettes, give the colours and the opacity. readLayout() goes through the source
 * once, forwards: readBoxes() collects the colour boxes and stops just behind the mark, where
 * readSize() must take over. chooseColors() comes last, since it needs the number of components.
 * The offsets in the helpers count from the start of a box's content or, in readSize(), from just
 * behind the mark.
 */
#include "components/pdfreader/filters/pictures/jpx/Layout.h"

#include <limits>
#include <map>

#include "platform/files/bigEndian.h"

namespace folioport::pdfreader::jpx {
namespace {

constexpr std::uint32_t mostChannels = 32;
constexpr std::string_view codeStreamMark = "\xFF\x4F\xFF\x51";

enum ColorSpace { cmyk = 12, srgb = 16, gray = 17, sycc = 18 };

/// The content of the first box of each type that describes colours.
struct ColorBoxes {
    // Null for a type that has nothing to do with colours, which readBoxes() then skips.
    std::string* find(std::string_view type) {
        return type == "colr"   ? &space
               : type == "pclr" ? &palette
               : type == "cmap" ? &mapping
               : type == "cdef" ? &roles
                                : nullptr;
    }

    std::string space;
    std::string palette;
    std::string mapping;
    std::string roles;
};

// Reads on to behind the mark of the code stream, and answers where that began.
std::optional<std::size_t> readBoxes(Stream& source, ColorBoxes& boxes) {
    constexpr std::size_t field = 4, largestBox = 1 << 18, hasLongLength = 1;
    std::size_t position = 0;
    const auto take = [&](std::size_t count) {
        position += count;
        return source.readAll(count);
    };
    // A bare code stream begins with the mark, so the loop ends at once and the answer is 0.
    // Otherwise these four bytes are the length of a box.
    for (std::string start; (start = take(field)) != codeStreamMark;) {
        const std::size_t boxStart = position - field;
        const std::string type = take(field);
        std::size_t length = bigEndianAt(start, 0);
        // A length of 1 means that the real one follows the type in eight more bytes. They count
        // as part of the box, as do the first eight.
        if (length == hasLongLength) length = bigEndianAt(take(2 * field), field);
        // Only the header of these two is consumed, so the next round reads the first box inside,
        // or the mark itself. Their length doesn't matter.
        if (type == "jp2h" || type == "jp2c") continue;  // what we look for lies inside
        const std::size_t boxEnd = boxStart + length;
        // A short type means that the source has ended without a mark. A box that ends before its
        // own header does, such as one of length 0, would make the subtraction below wrap around.
        if (type.size() < field || boxEnd < position) return std::nullopt;
        if (std::string* content = boxes.find(type); content && content->empty()) {
            *content = take(std::min(boxEnd - position, largestBox));
        }
        // Also passes over what is left of a box that was longer than largestBox.
        position += source.skip(boxEnd - position);
    }
    return position - field;
}

bool readSize(Stream& source, Layout& layout) {
    enum Field { right, bottom, left, top, tileWidth, tileHeight, tileLeft, tileTop, fieldCount };
    constexpr std::size_t firstField = 4, componentsPlace = firstField + 4 * fieldCount;
    const std::string segment = source.readAll(componentsPlace + 2);
    const auto at = [&](Field field) -> std::int64_t { return bigEndianAt(segment, firstField + 4 * field); };
    // The fields are unsigned and have 32 bits, but Layout keeps signed ones. As left and top must
    // be smaller than right and bottom, this one test makes all four values fit.
    if (std::max(at(right), at(bottom)) > std::numeric_limits<std::int32_t>::max()) return false;
    if (at(left) >= at(right) || at(top) >= at(bottom) || at(tileLeft) > at(left) || at(tileTop) > at(top))
        return false;
    // Must come before the divisions that count the tiles.
    if (at(tileWidth) == 0 || at(tileHeight) == 0) return false;
    layout.left = at(left);
    layout.top = at(top);
    layout.width = at(right) - at(left);
    layout.height = at(bottom) - at(top);
    layout.tileWidth = at(tileWidth);
    layout.tileHeight = at(tileHeight);
    // Tiles are counted from their own origin, and a partial one at the edge counts. With right
    // 1000, tileLeft 0 and tileWidth 256 that is 999 / 256 + 1 = 4 across.
    layout.tiles =
        ((at(right) - at(tileLeft) - 1) / at(tileWidth) + 1) * ((at(bottom) - at(tileTop) - 1) / at(tileHeight) + 1);
    layout.components = bigEndianAt(segment, componentsPlace, 2);
    return layout.components > 0 && layout.components <= mostChannels;
}

// The box holds the number of entries in two bytes, the number of columns in one, a depth byte for
// each column, and then the entries row by row. The result is turned round: one table for each
// column.
std::vector<std::vector<std::uint8_t>> paletteColumns(std::string_view box) {
    constexpr std::uint32_t mostEntries = 1024, firstDepth = 3;
    std::vector<std::vector<std::uint8_t>> columns(bigEndianAt(box, 2, 1));
    std::size_t position = firstDepth + columns.size();
    for (std::uint32_t entry = 0; entry < std::min(bigEndianAt(box, 0, 2), mostEntries); ++entry) {
        for (std::size_t index = 0; index < columns.size(); ++index) {
            // The depth byte is one less than the bits, and the remainder drops its sign flag. So
            // 11 means 12 bits in 2 bytes, and a sample of 4095 becomes 4095 >> 4 = 255.
            const int bits = bigEndianAt(box, firstDepth + index, 1) % 32 + 1;
            const int size = (bits + 7) / 8;
            columns[index].push_back(eightBitsOf(bigEndianAt(box, position, size), bits));
            position += size;
        }
    }
    return columns;
}

// An entry of the mapping is a component in two bytes, a byte that is not 0 when a palette
// applies, and the palette's column. The bytes 0, 0, 1, 2 thus send component 0 through column 2.
// Without a usable entry each component is a channel, so the result isn't empty while there are
// components.
std::vector<Channel> allChannels(const ColorBoxes& boxes, std::uint32_t components) {
    constexpr std::size_t entrySize = 4;
    const auto columns = paletteColumns(boxes.palette);
    const std::string_view mapping = std::string_view(boxes.mapping).substr(0, mostChannels * entrySize);
    std::vector<Channel> channels;
    for (std::size_t entry = 0; entry + entrySize <= mapping.size(); entry += entrySize) {
        const std::uint32_t component = bigEndianAt(mapping, entry, 2);
        const std::uint32_t column = bigEndianAt(mapping, entry + 3, 1);
        if (component >= components) continue;
        channels.push_back({component});
        if (mapping[entry + 2] != 0 && column < columns.size()) channels.back().palette = columns[column];
    }
    if (channels.empty()) {
        for (std::uint32_t component = 0; component < components; ++component) channels.push_back({component});
    }
    return channels;
}

enum Role : std::uint32_t { colorRole, opacityRole };

// In the order of the colours that they are or belong to.
std::vector<Channel> channelsWithRole(Role role, std::string_view roles, const std::vector<Channel>& channels) {
    constexpr std::size_t entrySize = 6;
    std::multimap<std::uint32_t, std::uint32_t> byColor;
    // Starts behind the two bytes of the entry count, which isn't used: the size of the box and
    // the number of channels set the bounds. An entry is channel, role and colour, two bytes each.
    for (std::size_t entry = 2; entry + entrySize <= roles.size() && byColor.size() < channels.size();
         entry += entrySize) {
        const std::uint32_t channel = bigEndianAt(roles, entry, 2);
        if (channel < channels.size() && bigEndianAt(roles, entry + 2, 2) == role) {
            byColor.emplace(bigEndianAt(roles, entry + 4, 2), channel);
        }
    }
    std::vector<Channel> found;
    // The map has sorted by colour: if channels 0, 1 and 2 belong to colours 3, 2 and 1, they come
    // out as 2, 1, 0.
    for (const auto& [color, channel] : byColor) found.push_back(channels[channel]);
    return found;
}

// Of a profile, the space with as many colours.
std::uint32_t spaceOf(std::string_view box) {
    constexpr std::size_t content = 3, profileSpace = content + 16, isEnumerated = 1;
    if (bigEndianAt(box, 0, 1) == isEnumerated) return bigEndianAt(box, content);
    // The start is held within the box because substr() throws beyond the end. A short box gives a
    // short name, and so 0.
    const std::string_view name = box.substr(std::min(profileSpace, box.size()), 4);
    return name == "GRAY" ? gray : name == "RGB " ? srgb : 0;
}

void chooseColors(const ColorBoxes& boxes, Layout& layout) {
    const std::vector<Channel> channels = allChannels(boxes, layout.components);
    const std::uint32_t space = spaceOf(boxes.space);
    std::vector<Channel> opacities = channelsWithRole(opacityRole, boxes.roles, channels);
    layout.colors = channelsWithRole(colorRole, boxes.roles, channels);
    if (layout.colors.empty()) {
        layout.colors = channels;
        // Without roles for the colours, one channel more than the space has colours is taken for
        // opacity: the fourth of sRGB, the second of gray. An unknown space gives 0, which matches
        // no picture.
        const std::size_t withOpacity = space == gray ? 2 : space == srgb || space == sycc ? 4 : space == cmyk ? 5 : 0;
        if (channels.size() == withOpacity) {
            opacities = {channels.back()};
            layout.colors.pop_back();
        }
    }
    // With several, the one for the lowest colour number wins.
    if (!opacities.empty()) layout.opacity = std::move(opacities.front());
    layout.isYcc = space == sycc && layout.colors.size() == 3;
}

}  // namespace

std::optional<Layout> readLayout(Stream& source, bool holdsIndexes) {
    ColorBoxes boxes;
    const std::optional<std::size_t> start = readBoxes(source, boxes);
    // One default Channel, component 0 without a palette, is already the right answer for indexes;
    // otherwise chooseColors() replaces it.
    Layout layout{.codeStreamStart = start.value_or(0), .colors = {Channel()}};
    if (!start || !readSize(source, layout)) return std::nullopt;
    if (!holdsIndexes) chooseColors(boxes, layout);
    return layout;
}

}  // namespace folioport::pdfreader::jpx
