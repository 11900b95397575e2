#pragma once

#include <algorithm>
#include <vector>

#include "components/docxrenderer/text/Line.h"
#include "components/docxrenderer/text/characterKinds.h"

namespace folioport::docxrenderer {

/// A glyph on its way into a line. It is measured along and across the direction of its text.
struct LineGlyph {
    enum Gap : std::uint8_t { none, drawnBlank, room, blank, fraction, tab, leader };

    float left = 0;
    float right = 0;
    float baseLine = 0;
    float size = 0;
    std::uint32_t number = 0;  // in the page's glyphs
    float spacing = 0;         // as RunFormat::spacing
    CharacterKind kind = CharacterKind::other;
    RunFormat::Script script = RunFormat::onLine;
    Gap gap = none;  // on its left

    bool isBlank() const { return kind == CharacterKind::blank; }
    bool isLetter() const { return kind >= CharacterKind::letter; }
    bool isEastAsian() const { return kind >= CharacterKind::hangul; }
};

/// Whether an East Asian letter stands beside a digit or a letter of another alphabet.
inline bool areMixed(const LineGlyph& one, const LineGlyph& other) {
    return one.isEastAsian() != other.isEastAsian() && std::min(one.kind, other.kind) >= CharacterKind::digit;
}

using LineGlyphs = std::vector<LineGlyph>;

}  // namespace folioport::docxrenderer
