/*
 * Reads the attributes of an element into styles for text, paragraphs, cells and tables. A text
 * style starts as a copy of the one around it, and each attribute changes its part. A paragraph
 * style starts fresh and takes over only what is inherited; the rest is read for blocks alone.
 * Lengths may refer to the font's size, so the size has to be known before them. Values that can't
 * be read fall back to the inherited or the usual one, and sizes are kept within limits.
 */
#include "components/layout/tree/reading/readStyles.h"

#include "components/layout/tree/reading/values.h"

namespace folioport::layout {
namespace {

constexpr Length largestFontSize = points(1638);

Length fontSizeOf(std::string_view text, Length around) {
    const auto percent = percentOf(text);
    // A percentage refers to the size around: 150% of 10 pt is 15 pt. Without a readable size the
    // one around stays.
    const Length size = percent ? std::llround(*percent / 100 * around) : lengthOf(text, around).value_or(around);
    return std::clamp(size, points(1), largestFontSize);
}

Length shiftOf(std::string_view text, Length fontSize) {
    return std::clamp(lengthOf(text, fontSize).value_or(0), -largestFontSize, largestFontSize);
}

void setCapitals(TextStyle& style, pugi::xml_node node) {
    using Capitals = TextStyle::Capitals;
    const auto set = [&](const char* attribute, std::string_view on, Capitals kind) {
        const std::string_view value = valueOf(node, attribute);
        if (value == on) style.capitals = kind;
        // An attribute ends only its own kind of capitals: `text-transform` "none" leaves
        // inherited small capitals as they are. If both are switched on, the second call below
        // wins.
        if (!value.empty() && value != on && style.capitals == kind) style.capitals = Capitals::asWritten;
    };
    set("font-variant", "small-caps", Capitals::small);
    set("text-transform", "uppercase", Capitals::all);
}

void setUnderline(TextStyle& style, std::string_view words) {
    // The first word is the kind of line, and what is left of the view is compared as a whole:
    // "solid words" underlines words only.
    style.underline = lineKindOf(takeWord(words));
    style.thickUnderline = words == "thick";
    style.underlineWordsOnly = words == "words";
}

void setDecoration(TextStyle& style, std::string_view words) {
    // The words are applied in order, and each changes only its own line: "no-underline" leaves an
    // inherited strike in place, while "none" ends both.
    for (std::string_view word; !(word = takeWord(words)).empty();) {
        if (word == "underline") setUnderline(style, "solid");
        if (word == "line-through") style.strike = TextStyle::Strike::single;
        if (word == "none" || word == "no-underline") setUnderline(style, "none");
        if (word == "none" || word == "no-line-through") style.strike = TextStyle::Strike::none;
    }
}

// Changes one property and leaves the style alone for a name that isn't listed. Shifts use
// `style.size`, so the caller sets the size first.
void setTextAttribute(TextStyle& style, std::string_view name, std::string_view value) {
    constexpr std::int32_t boldFrom = 600, widestScaling = 600;
    switch (textHash(name)) {
        case textHash("font-weight"):
            // "bolder" begins with "bold" and counts as well.
            style.bold = value.starts_with("bold") || integerOf(value, 0, boldFrom) == boldFrom;
            break;
        case textHash("font-style"): style.italic = value != "normal"; break;
        case textHash("color"): style.color = colorOf(value); break;
        case textHash("letter-spacing"): style.spacing = shiftOf(value, style.size); break;
        case textHash("text-decoration"): setDecoration(style, value); break;
        case textHash("baseline-shift"):
        // The value may be a length or a word. "super" is no length, so the raise becomes 0 and
        // the script is set below.
        case textHash("vertical-align"): style.raise = shiftOf(value, style.size); [[fallthrough]];
        case textHash("x:script"):
            style.script = choiceOf<TextStyle::Script>(value, {"baseline", "super", "sub"});
            break;
        case textHash("x:raise"): style.raise = shiftOf(value, style.size); break;
        case textHash("x:scaling"): style.scaling = integerOf(value, 1, widestScaling).value_or(100); break;
        // Any value but "true" switches the property off, which is how an inherited one ends.
        case textHash("x:kerning"): style.kerning = value == "true"; break;
        case textHash("x:ligatures"): style.ligatures = value == "true"; break;
        case textHash("x:right-to-left"): style.rightToLeft = value == "true"; break;
        case textHash("x:outline"): style.outline = value == "true"; break;
        case textHash("x:underline"): setUnderline(style, value); break;
        case textHash("x:underline-color"): style.underlineColor = colorOf(value); break;
        case textHash("x:strike"):
            style.strike = choiceOf<TextStyle::Strike>(value, {"none", "single", "double"});
            break;
        case textHash("x:highlight"): style.highlight = colorOf(value); break;
        case textHash("x:shading"): style.shading = colorOf(value); break;
        case textHash("x:text-border"): style.border = borderOf(value); break;
    }
}

// Needs the direction and the inherited alignment in `style`, which is what it falls back to.
ParagraphStyle::Alignment textAlignmentOf(pugi::xml_node node, const ParagraphStyle& style) {
    using Alignment = ParagraphStyle::Alignment;
    const std::string_view name = valueOf(node, "text-align");
    if (name == "justify" && valueOf(node, "text-align-last") == "justify") return Alignment::distributed;
    if (name == "left" || name == "right")
        return (name == "right") == style.rightToLeft ? Alignment::start : Alignment::end;
    return choiceOf(name, {"start", "center", "end", "justify"}, style.alignment);
}

std::vector<TabStop> tabStopsOf(std::string_view list) {
    constexpr std::size_t mostStops = 256;
    std::vector<TabStop> stops;
    while (!list.empty() && stops.size() < mostStops) {
        std::string_view words = takeEntry(list);
        // An entry without a readable position is left out. The three words are its position, kind
        // and leader, taken in this order.
        if (const auto position = lengthOf(takeWord(words)))
            stops.push_back({*position, tabKindOf(takeWord(words)), leaderOf(takeWord(words))});
    }
    // Stops at the same position keep the order in which they were given.
    std::ranges::stable_sort(stops, {}, &TabStop::position);
    return stops;
}

// `line-height` is a least height, and a factor refers to the font's size.
void setLineRule(ParagraphStyle& style, pugi::xml_node node, Length fontSize) {
    using LineRule = ParagraphStyle::LineRule;
    constexpr double smallestMultiple = 0.05, largestMultiple = 132;
    // `x:line` wins, and `line-height` counts only without it. With neither, the rule that the
    // caller put in stays.
    if (std::string_view words = valueOf(node, "x:line"); !words.empty()) {
        style.lineRule = choiceOf<LineRule>(takeWord(words), {"multiple", "at-least", "exactly"});
        // The same words are read as a factor and as a length. "multiple 1.5" sets the multiple to
        // 1.5, and "exactly 12pt" sets the height to 12 pt.
        style.lineMultiple = std::clamp(decimalOf(words).value_or(1), smallestMultiple, largestMultiple);
        style.lineHeight = lengthOf(words).value_or(0);
    } else if (const std::string_view height = valueOf(node, "line-height"); !height.empty()) {
        const double factor = decimalOf(height).value_or(percentOf(height).value_or(0) / 100);
        style.lineRule = LineRule::atLeast;
        // 120% at a font size of 10 pt gives at least 12 pt. A word such as "normal" has neither
        // length nor factor, so the least height is 0.
        style.lineHeight = lengthOf(height, fontSize).value_or(std::llround(factor * fontSize));
    }
    style.lineHeight = std::clamp<Length>(style.lineHeight, 0, largestFontSize);
}

ParagraphStyle inheritedStyle(pugi::xml_node node, const ParagraphStyle& around, Length fontSize) {
    const auto length = [&](const char* name, Length usual) {
        return lengthOf(valueOf(node, name), fontSize).value_or(usual);
    };
    // It starts from a new style and not from a copy, so spaces, borders, tabs and page breaks
    // don't pass to the blocks inside.
    ParagraphStyle style;
    // An inherited direction holds only as long as the element doesn't give one itself.
    style.rightToLeft = isRightToLeft(node) || (around.rightToLeft && !node.attribute("direction"));
    // Set first because textAlignmentOf returns it when the element names no alignment.
    style.alignment = around.alignment;
    style.alignment = textAlignmentOf(node, style);
    style.startIndent = length("start-indent", around.startIndent);
    style.endIndent = length("end-indent", around.endIndent);
    style.firstIndent = length("text-indent", around.firstIndent);
    style.lineRule = around.lineRule;
    style.lineMultiple = around.lineMultiple;
    style.lineHeight = around.lineHeight;
    setLineRule(style, node, fontSize);
    // Without the attribute the inherited flag stands in as 2 or 1, so the comparison gives it
    // back unchanged.
    style.widowControl = integerOf(valueOf(node, "widows"), 1, 2).value_or(around.widowControl ? 2 : 1) == 2;
    return style;
}

}  // namespace

TextStyle readTextStyle(pugi::xml_node node, TextStyle style, FontFamilies& families) {
    if (const std::string_view names = valueOf(node, "font-family"); !names.empty())
        style.family = families.family(std::string(names));
    // This comes before the loop, since the shifts in it refer to the new size, wherever
    // `font-size` stands among the attributes.
    style.size = fontSizeOf(valueOf(node, "font-size"), style.size);
    setCapitals(style, node);
    // Attributes apply in the order in which they are written, so of two that set the same
    // property the later one holds.
    for (const pugi::xml_attribute attribute : node.attributes())
        setTextAttribute(style, attribute.name(), attribute.value());
    // Only an inline shades its text. The background of a block belongs to its paragraph, and
    // readParagraphStyle reads it.
    if (const auto ground = colorOf(valueOf(node, "background-color")); ground && elementOf(node) == "inline"_element)
        style.shading = ground;
    return style;
}

ParagraphStyle readParagraphStyle(pugi::xml_node node, const ParagraphStyle& around, Length fontSize) {
    ParagraphStyle style = inheritedStyle(node, around, fontSize);
    // Other elements only pass on what is inherited, so margins or borders on an inline don't
    // count for the paragraph.
    if (elementOf(node) != "block"_element) return style;

    const Sides<Length> margins = sidesOf(node, "margin");
    // The plain attribute goes first, then its ".optimum", then the margin on that side. With a
    // margin of 6 pt and an optimum of 12 pt the space is 12 pt. A negative space becomes 0.
    const auto space = [&](const std::string& name, Length margin) {
        const Length optimum = lengthOf(node, (name + ".optimum").c_str(), margin);
        return std::max<Length>(lengthOf(valueOf(node, name.c_str()), fontSize).value_or(optimum), 0);
    };
    style.name = integerOf(valueOf(node, "x:style"), INT32_MIN, INT32_MAX).value_or(0);
    // Margins add to the inherited indent: a block with a left margin of 10 pt within another such
    // block starts at 20 pt. In text from right to left the start is the right side.
    style.startIndent += style.rightToLeft ? margins.right : margins.left;
    style.endIndent += style.rightToLeft ? margins.left : margins.right;
    style.tabs = tabStopsOf(valueOf(node, "x:tabs"));
    // The attributes with "off" or "no" in their names are turned round, so these properties hold
    // unless they are switched off.
    style.snapToGrid = !isTrue(node, "x:off-grid");
    style.breaksWords = isTrue(node, "x:breaks-words");
    style.signsHang = !isTrue(node, "x:no-hanging-signs");
    style.spaceAtLetters = !isTrue(node, "x:no-space-at-letters");
    style.spaceAtDigits = !isTrue(node, "x:no-space-at-digits");
    style.spaceBefore = space("space-before", margins.top);
    style.spaceAfter = space("space-after", margins.bottom);
    style.automaticBefore = isTrue(node, "x:automatic-before");
    style.automaticAfter = isTrue(node, "x:automatic-after");
    style.contextualSpacing = isTrue(node, "x:contextual-spacing");
    style.keepLines = hasKeep(node, "keep-together");
    style.keepNext = hasKeep(node, "keep-with-next");
    // "page", "even-page" and "odd-page" all count, but only as a break to the next page.
    style.pageBreakBefore = valueOf(node, "break-before").ends_with("page");
    style.suppressLineNumbers = isTrue(node, "x:no-line-numbers");
    style.borders = bordersOf(node);
    style.borderBetween = borderOf(node, "between").value_or(Border());
    style.shading = colorOf(valueOf(node, "background-color"));
    return style;
}

CellStyle readCellStyle(pugi::xml_node node) {
    CellStyle style;
    style.margins = sidesOf(node, "padding");
    // Negative padding becomes 0.
    for (Length* margin : {&style.margins.top, &style.margins.right, &style.margins.bottom, &style.margins.left})
        *margin = std::max<Length>(*margin, 0);
    // Sides without a border stay empty instead of becoming a default one, so whoever uses the
    // style can tell that the cell gives none.
    style.borders = {borderOf(node, "top"), borderOf(node, "right"), borderOf(node, "bottom"), borderOf(node, "left")};
    style.diagonalDown = borderOf(node, "diagonal-down").value_or(Border());
    style.diagonalUp = borderOf(node, "diagonal-up").value_or(Border());
    style.shading = colorOf(valueOf(node, "background-color"));
    style.alignment = verticalAlignmentOf(node);
    style.turn = choiceOf<TextTurn>(valueOf(node, "x:turn"), {"none", "clockwise", "anticlockwise"});
    style.noWrap = isTrue(node, "x:no-wrap");
    return style;
}

TableBorders readTableBorders(pugi::xml_node node) {
    // A line between rows or columns that isn't given becomes a default Border.
    return {bordersOf(node), borderOf(node, "between-rows").value_or(Border()),
            borderOf(node, "between-columns").value_or(Border())};
}

// Tab stops, position tabs and the alignment of labels share these words.
TabStop::Kind tabKindOf(std::string_view name) {
    return choiceOf<TabStop::Kind>(name, {"left", "center", "right", "decimal", "bar"});
}

Leader leaderOf(std::string_view name) {
    return choiceOf<Leader>(name, {"none", "dots", "middle-dots", "hyphens", "underline", "heavy"});
}

// Serves cells as well as the body region of a page.
VerticalAlignment verticalAlignmentOf(pugi::xml_node node) {
    return choiceOf<VerticalAlignment>(valueOf(node, "display-align"), {"before", "center", "after", "justify"});
}

}  // namespace folioport::layout
