#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "graphics/drawing/geometry.h"
#include "graphics/metafiles/records/Record.h"
#include "graphics/metafiles/records/fields.h"

namespace folioport::graphics::metafiles {

/// What a record tells of a line of text, in logical coordinates.
struct Text {
    enum Option : std::uint32_t {
        opaque = 0x2,   // the rectangle is filled with the background
        clipped = 0x4,  // to the rectangle
        glyphNumbers = 0x10,
        rightToLeft = 0x80,
        withoutRectangle = 0x100,
        verticalAdvances = 0x2000
    };

    Point origin;
    std::uint32_t options = 0;
    std::optional<Box> rectangle;
    bool followsMapping = false;  // else the glyphs are neither mirrored nor stretched by it
    std::string characters;
    std::vector<Point> advances;  // one for each character, y growing downwards; none for the font's own

    /// The bytes that the advances of `count` bytes or code units take.
    std::uint64_t advancesSize(std::uint64_t count, Precision precision) const;
    /// These take the record's advances, one for each byte or code unit, or none.
    void setBytes(std::string_view bytes, std::uint8_t characterSet, Record givenAdvances, Precision precision);
    void setUtf16(std::u16string_view units, Record givenAdvances);

private:
    void addAdvance(Record& givenAdvances, Precision precision, std::size_t units);
};

}  // namespace folioport::graphics::metafiles
