#pragma once

#include <cstdint>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "components/docxrenderer/page/Mark.h"
#include "graphics/drawing/DrawingState.h"
#include "graphics/drawing/Workload.h"
#include "graphics/drawing/recording/Tape.h"

namespace folioport::docxrenderer {

/// From the millimetres of drawing commands.
inline constexpr graphics::Matrix toPoints{.a = 1 / graphics::millimetresPerPoint,
                                           .d = 1 / graphics::millimetresPerPoint};

/// All of a glyph that isn't its place or its text. Equal looks of a page have the same number.
struct Look {
    enum Sight : std::uint8_t { seen, invisible, covered };  // a cover makes the text under or on it `covered`

    std::string family;  // as the document will name it
    double size = 0;     // along the glyph's upright, in points on the page
    double angle = 0;    // of the base line, in degrees clockwise, from 0 to under 360
    graphics::Rgba color;
    std::optional<graphics::Rgba> outline;  // of white text
    bool bold = false;
    bool italic = false;
    Sight sight = seen;

    bool operator==(const Look&) const = default;
};

/// A cluster of glyphs with usable text.
struct PageGlyph {
    static constexpr std::int32_t noLink = -1;

    float x = 0;  // the origin on the base line
    float y = 0;
    float advance = 0;            // along the base line
    float cutBefore = 0;          // the share of it that a clip cuts off, as the next cell of a spreadsheet does
    float cutBehind = 0;          // likewise at its end
    std::uint32_t textStart = 0;  // in the page's text
    std::uint16_t textLength = 0;
    bool underlined = false;
    bool struckOut = false;
    std::uint32_t look = 0;
    std::uint32_t order = 0;  // of its run among all that is drawn on the page, as Mark::order
    std::int32_t link = noLink;
};

struct Link {
    std::string target;  // a URL, or "#" and an anchor's name
    graphics::Box area;
};

struct Anchor {
    std::string name;
    graphics::Point place;
};

/// What was drawn on one page. Here and in all that is made of it, lengths are points from the top left corner.
struct DrawnPage {
    double width = 0;
    double height = 0;
    std::string text;
    std::vector<Look> looks;
    std::vector<PageGlyph> glyphs;
    std::vector<Mark> marks;  // in the order of drawing
    std::vector<PlacedPicture> pictures;
    std::vector<Link> links;
    std::vector<Anchor> anchors;
    graphics::Tape tape;  // for painting: an `order` is the number of an element in it
    graphics::Matrix fromTape = toPoints;
    std::stop_token stop;      // of the painting
    graphics::Workload work;   // likewise
    bool rightToLeft = false;  // most of its letters are

    graphics::Box box() const { return {0, 0, width, height}; }

    std::string_view textOf(const PageGlyph& glyph) const {
        return std::string_view(text).substr(glyph.textStart, glyph.textLength);
    }
};

/// Numbers in DrawnPage::glyphs.
using GlyphNumbers = std::vector<std::uint32_t>;

}  // namespace folioport::docxrenderer
