#pragma once

#include <optional>
#include <string>
#include <vector>

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/content/operators/Operands.h"
#include "components/pdfreader/text/ShownGlyph.h"

namespace folioport::pdfreader {

/// Sets the text state and shows the strings of one run of a stream.
class TextOperators {
public:
    TextOperators(GrInterpreter& interpreter, bool inGlyph)
        : interpreter_(interpreter), text_(interpreter.state().text), awaitsGlyphBox_(inGlyph) {}

    /// False for an operator of another kind.
    bool perform(std::uint32_t code, Operands& operands);
    /// Comes before any operator is performed, as glyphs may still wait for the end of their piece.
    void prepareFor(std::uint32_t code) {
        if (!glyphs_.empty() && !keepsLook(code)) flushGlyphs();
    }
    /// At the end of the stream.
    void finish() { flushGlyphs(); }

private:
    /// Marked content whose glyphs stand for its text together.
    struct Piece {
        std::string text;            // empty once glyphs have taken it
        std::size_t innerMarks = 0;  // that are open
    };

    static bool keepsLook(std::uint32_t code);
    void setRenderMode(std::int32_t mode);
    void setFont(std::string_view name, double size);
    void setTextMatrix(const Matrix& matrix);
    void moveLine(Point offset);
    void nextLine() { moveLine({0, -text_.leading}); }
    void endTextBlock();
    void setGlyphBox(const Box& box);
    /// A string, or the array of TJ.
    void show(const PdfObject& operand);
    void showString(std::string_view bytes);
    void beginPiece(const PdfObject& properties);
    void flushGlyphs();
    void addGlyphsToClip();

    GrInterpreter& interpreter_;
    GrTextState& text_;
    bool awaitsGlyphBox_;
    Point lineStart_;                 // in text space
    Point point_;                     // in user space
    std::vector<ShownGlyph> glyphs_;  // placed, and not yet painted
    std::optional<Piece> piece_;
    std::optional<GrPath> clip_;  // of this text object, in device space
};

}  // namespace folioport::pdfreader
