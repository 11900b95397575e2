#pragma once

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// An equation, or any part of one.
struct Equation {
    /// Behind each kind stand its parts, all of which are rows. One that isn't shown is empty.
    enum class Kind : std::uint8_t {
        row,            // any number, of any kind
        signs,          // none
        fraction,       // numerator, denominator
        scripts,        // base, below, above
        scriptsBefore,  // the same
        radical,        // radicand, degree
        largeOperator,  // operand, below, above
        limitBelow,     // base, limit
        limitAbove,     // the same
        function,       // name, argument
        accent,         // base, as the next four
        brace,
        bar,
        borderBox,
        phantom,
        brackets,  // any number
        matrix,    // a row of cells for each line
        array      // a row for each line
    };
    enum class Alphabet : std::uint8_t { roman, script, fraktur, doubleStruck, sans, monospace };
    enum class Fraction : std::uint8_t { bar, noBar, linear };

    Kind kind = Kind::row;
    std::vector<Equation> parts;
    std::string text;  // the signs; the sign of an operator, an accent or a brace; what separates the parts in brackets
    std::string opening, closing;

    const TextStyle* style = nullptr;  // of signs
    Alphabet alphabet = Alphabet::roman;
    bool bold = false, upright = false;
    bool ordinary = false;  // text in the style's own font

    Fraction fraction = Fraction::bar;
    std::optional<bool> stackedLimits;               // of an operator; none: as is usual for its sign
    bool below = false;                              // a brace or a bar
    Sides<bool> sides;                               // that a border box has
    std::vector<ParagraphStyle::Alignment> columns;  // of a matrix; further ones are centred
    bool columnsTouch = false;
    bool shown = true, hasWidth = true, hasAscent = true, hasDescent = true;  // of a phantom

    std::optional<ParagraphStyle::Alignment> display;  // of a whole equation on lines of its own

    bool isEmpty() const { return kind == Kind::row && parts.empty(); }
};

}  // namespace folioport::layout
