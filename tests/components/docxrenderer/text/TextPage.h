#pragma once

#include <numeric>

#include "components/docxrenderer/text/findLines.h"
#include "components/docxrenderer/text/glyphs/GlyphCollector.h"
#include "components/docxrenderer/text/glyphs/cleanGlyphs.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

/// A page of text without a font, in 10 points unless that is changed. Each character is a glyph of half an em unless
/// that is changed, too, an East Asian one of a whole.
struct TextPage {
    TextPage() { state.font.size = 10; }

    /// Answers where the text ends.
    double write(double x, double y, std::string_view text, double spacing = 0) {
        constexpr double millimetres = graphics::millimetresPerPoint;
        std::vector<Glyph> glyphs;
        for (std::string_view rest = text; !rest.empty();) {
            const std::size_t start = text.size() - rest.size();
            const char32_t character = takeCharacter(rest);
            const double advance =
                character >= 0x3000 && character < 0xE000 ? state.font.size : state.font.size * letterEm;
            glyphs.push_back({0, float(x * millimetres), float(y * millimetres), float(advance * millimetres), 1,
                              std::uint32_t(start), std::uint16_t(text.size() - rest.size() - start)});
            x += advance + spacing;
        }
        withoutText +=
            collector.add(page, {.text = text, .glyphs = glyphs, .paint = paint}, state, shown, ++order).size();
        return x - spacing;
    }

    double writeSmall(double x, double y, std::string_view text) {
        const double size = std::exchange(state.font.size, 6), end = write(x, y, text);
        state.font.size = size;
        return end;
    }

    std::vector<Line> lines() {
        cleanGlyphs(page);
        GlyphNumbers all(page.glyphs.size());
        std::iota(all.begin(), all.end(), 0);
        return findLines(page, all);
    }

    /// Lines are joined by "|". A tab is ">", one with a leader ":"; superscripts follow a "^", subscripts a "_".
    std::string text() {
        std::string text;
        for (const Line& line : lines()) {
            if (!text.empty()) text += '|';
            for (const Segment& segment : line.segments) {
                if (&segment != &line.segments[0]) text += segment.hasLeader ? ':' : '>';
                for (const Run& run : segment.runs) text += std::array{"", "^", "_"}[run.format.script] + run.text;
            }
        }
        return text;
    }

    DrawnPage page{.width = 600, .height = 800};
    graphics::DrawingState state;
    GlyphRun::Paint paint = GlyphRun::fill;
    graphics::Box shown{0, 0, 600, 800};
    GlyphCollector collector;
    std::uint32_t order = 0;
    double letterEm = 0.5;
    std::size_t withoutText = 0;
};

}  // namespace folioport::docxrenderer
