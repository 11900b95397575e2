#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// How the characters of a run are set.
struct RunFormat {
    enum Script : std::uint8_t { onLine, superscript, subscript };

    std::uint32_t look = 0;
    std::int32_t link = PageGlyph::noLink;
    float spacing = 0;  // between its letters, beyond their widths
    Script script = onLine;
    bool underlined = false;
    bool struckOut = false;
    bool rightToLeft = false;
    bool isComplexScript = false;

    auto operator<=>(const RunFormat&) const = default;
};

struct Run {
    std::string text;
    RunFormat format;
};

/// A stretch of a base line.
struct Extent {
    double left = 0;
    double right = 0;

    double width() const { return right - left; }
    double centre() const { return (left + right) / 2; }
    bool touches(Extent other) const { return left < other.right && other.left < right; }
    Extent joined(std::optional<Extent> other) const {
        return other ? Extent{std::min(left, other->left), std::max(right, other->right)} : *this;
    }
};

/// The text of a line between two tabs. It neither begins nor ends with a blank.
struct Segment : Extent {
    std::vector<Run> runs;   // in logical order; at least one, and none is empty
    bool hasLeader = false;  // dots lead up to it; they are in no run and no word
};

/// How often an East Asian letter stands beside another letter or a digit: with a blank, with only some room, or close.
struct MixedPairs {
    int blanks = 0;
    int apart = 0;
    int close = 0;
    double room = 0;  // between those that are apart
};

/// The extents and the base line of a level line are places on the page. Those of any other are measured along and
/// across its own direction, and only its box tells where it is.
struct Line : Extent {
    enum Kind : std::uint8_t { level, vertical, turned };

    Kind kind = level;
    double angle = 0;   // of a turned line, as Look::angle
    graphics::Box box;  // from 0.8 em above the base line to 0.2 em below it
    double baseLine = 0;
    double size = 0;                // of most of its glyphs, scripts apart
    bool rightToLeft = false;       // it is read so; Latin words in it are not
    std::vector<Segment> segments;  // in logical order; at least one
    std::vector<Extent> words;      // from the left; each Chinese or Japanese character is a word
    MixedPairs mixedPairs;
    bool endsWithBlank = false;  // a drawn one, which is in no segment
    GlyphNumbers glyphs;         // all that it was made of
};

}  // namespace folioport::docxrenderer
