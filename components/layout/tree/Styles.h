#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "components/layout/tree/lengths.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::layout {

/// 0x00BBGGRR, as the drawing commands take it.
using Color = std::int32_t;

/// How a border or an underline is drawn.
enum class LineKind : std::uint8_t {
    none,
    single,
    dotted,
    dashed,
    longDashed,
    dotDash,
    dotDotDash,
    twofold,
    threefold,
    thinThick,
    thickThin,
    thinThickThin,
    wave,
    doubleWave,
    inset,
    outset
};

/// Whether it has several strokes, between which nothing may cross it.
constexpr bool hasGaps(LineKind kind) { return kind >= LineKind::twofold && kind <= LineKind::thinThickThin; }

struct Border {
    LineKind kind = LineKind::none;
    Length width = 0;  // of all its strokes and the gaps between them; 0 for none
    Length space = 0;  // between it and the text
    Color color = 0;

    bool operator==(const Border&) const = default;
    explicit operator bool() const { return kind != LineKind::none; }
};

/// A family as the document names it, with what helps when it is missing.
struct FontFamily {
    enum class Kind : std::uint8_t { unknown, serif, sans, monospace };

    std::string name;
    std::string alternative;
    Kind kind = Kind::unknown;
    std::shared_ptr<const FontFile> embedded[2][2];  // by bold, then italic; mostly empty
};

/// The look of characters. Equal styles are one object.
struct TextStyle {
    enum class Script : std::uint8_t { baseLine, superscript, subscript };
    enum class Capitals : std::uint8_t { asWritten, all, small };
    enum class Strike : std::uint8_t { none, single, twofold };

    const FontFamily* family = nullptr;  // never null in a tree
    Length size = points(10);
    bool bold = false;
    bool italic = false;
    Script script = Script::baseLine;
    Capitals capitals = Capitals::asWritten;
    Length raise = 0;
    Length spacing = 0;          // added to each character
    std::int32_t scaling = 100;  // percent of the width
    bool kerning = false;
    bool ligatures = false;
    bool rightToLeft = false;  // decides for characters without a direction of their own

    std::optional<Color> color;  // none: black, and white on a dark ground
    bool outline = false;
    LineKind underline = LineKind::none;
    bool thickUnderline = false;
    bool underlineWordsOnly = false;
    std::optional<Color> underlineColor;
    Strike strike = Strike::none;
    std::optional<Color> highlight;
    std::optional<Color> shading;
    Border border;

    bool operator==(const TextStyle&) const = default;
};

enum class Leader : std::uint8_t { none, dots, middleDots, hyphens, underline, heavy };

struct TabStop {
    enum class Kind : std::uint8_t { start, centre, end, decimal, bar };

    Length position = 0;
    Kind kind = Kind::start;
    Leader leader = Leader::none;

    bool operator==(const TabStop&) const = default;
};

/// The look of a paragraph. Equal styles are one object. Start and end follow the direction of the text.
struct ParagraphStyle {
    enum class Alignment : std::uint8_t { start, centre, end, justified, distributed };
    enum class LineRule : std::uint8_t { multiple, atLeast, exactly };

    std::int32_t name = 0;  // the same for paragraphs that the document gives the same named style
    bool rightToLeft = false;
    Alignment alignment = Alignment::start;
    Length startIndent = 0;
    Length endIndent = 0;
    Length firstIndent = 0;     // added to the start indent
    std::vector<TabStop> tabs;  // in rising order

    LineRule lineRule = LineRule::multiple;
    double lineMultiple = 1;
    Length lineHeight = 0;  // for the other two rules
    bool snapToGrid = true;
    bool breaksWords = false;    // lines also break between the syllables of Korean words
    bool signsHang = true;       // where the document lets them
    bool spaceAtLetters = true;  // room between East Asian letters and others
    bool spaceAtDigits = true;

    Length spaceBefore = 0;
    Length spaceAfter = 0;
    bool automaticBefore = false;
    bool automaticAfter = false;
    bool contextualSpacing = false;

    bool widowControl = true;
    bool keepLines = false;
    bool keepNext = false;
    bool pageBreakBefore = false;
    bool suppressLineNumbers = false;

    Sides<Border> borders;
    Border borderBetween;
    std::optional<Color> shading;

    bool operator==(const ParagraphStyle&) const = default;
};

}  // namespace folioport::layout
