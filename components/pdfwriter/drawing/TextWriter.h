#pragma once

#include <optional>
#include <span>

#include "components/pdfwriter/fonts/CodedGlyph.h"
#include "components/pdfwriter/page/CPdfPage.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfwriter {

/// The operand of "Tr".
enum class TextMode : std::int32_t { fill, stroke, fillAndStroke, invisible };

/// A run of glyphs with all that it needs to be shown.
struct CodedRun {
    const GlyphRun& run;
    std::span<const CodedGlyph> codes;  // one for each glyph
    double size;                        // in points, before the transform
    graphics::Matrix toContent;
    bool fitsAdvances = false;  // the codes show a stand-in, which is made as wide as each glyph
};

/// Shows runs of glyphs in a page's content. Runs that follow each other share a text object, and glyphs on one base
/// line an array of "TJ". It follows the place that a viewer has reached, and corrects it where a glyph would be off.
class TextWriter {
public:
    explicit TextWriter(CPdfPage& page);

    /// Throws realOutOfRange, before it writes anything, for a glyph whose place or size no file can hold.
    void show(const CodedRun& text, TextMode mode);
    /// Must come before any operator but those of paints and lines.
    void endText();

private:
    /// The line that is being filled: its text matrix as written, and how far the glyphs have come in it.
    struct Line {
        graphics::Matrix matrix;
        graphics::Matrix inverse;
        bool isVertical = false;
        double widening = 1;  // how long its unit is on the page
        double advance = 0;
        std::size_t glyphCount = 0;

        /// Its x runs along the line, and y across it.
        graphics::Point placeOf(const graphics::Matrix& glyph) const;
    };

    void beginText();
    void setFont(Reference font, double size);
    void showGlyph(const CodedGlyph& glyph, const graphics::Matrix& matrix);
    bool liesInLine(graphics::Point place) const;
    void beginLine(graphics::Matrix matrix, bool isVertical);
    void moveAlongLine(double way);
    void beginSpan(std::string_view actualText);

    void openString();
    void closeString();
    void closeArray();
    void reopenArray();

    CPdfPage& page_;
    ContentStream& content_;
    bool resetsSpacing_;
    std::optional<Line> line_;  // in a text object
    Reference font_;
    double size_ = 0;
    TextMode mode_;
    enum class Open { nothing, array, string } open_ = Open::nothing;
    std::size_t endOfArray_ = 0;  // the size of the content when the last array was closed
};

}  // namespace folioport::pdfwriter
