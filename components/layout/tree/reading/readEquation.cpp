/*
 * Turns the element of a formula into a tree of Equation parts by recursion. The name of an
 * element selects its kind; signs are the leaves, which hold text, and the other kinds get their
 * properties from attributes and their parts from child elements. Parts that a kind needs but the
 * input lacks are filled in as empty ones, so a part can be found by its position. Only the
 * outermost equation gets a display alignment.
 */
#include "components/layout/tree/reading/readEquation.h"

#include "components/layout/tree/Equation.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {
namespace {

// Bounds the recursion of readEquationPart; elements nested deeper are left out.
constexpr int deepestEquation = 250;

/// The kind of an element, and the least number of its parts.
std::pair<Equation::Kind, std::size_t> equationKindOf(pugi::xml_node node) {
    using Kind = Equation::Kind;
    switch (elementOf(node)) {
        case "signs"_element: return {Kind::signs, 0};
        case "fraction"_element: return {Kind::fraction, 2};
        case "scripts"_element: return {Kind::scripts, 3};
        case "scripts-before"_element: return {Kind::scriptsBefore, 3};
        case "radical"_element: return {Kind::radical, 2};
        case "operator"_element: return {Kind::largeOperator, 3};
        case "limit-below"_element: return {Kind::limitBelow, 2};
        case "limit-above"_element: return {Kind::limitAbove, 2};
        case "function"_element: return {Kind::function, 2};
        case "accent"_element: return {Kind::accent, 1};
        case "brace"_element: return {Kind::brace, 1};
        case "bar"_element: return {Kind::bar, 1};
        case "border-box"_element: return {Kind::borderBox, 1};
        case "phantom"_element: return {Kind::phantom, 1};
        case "brackets"_element: return {Kind::brackets, 1};
        case "matrix"_element: return {Kind::matrix, 0};
        case "array"_element: return {Kind::array, 0};
        // An unknown element becomes a row, so what is inside it is kept.
        default: return {Kind::row, 0};
    }
}

// A missing or empty attribute gives the usual sign, while the word "none" gives no sign at all.
std::string signOf(pugi::xml_node node, const char* attribute, std::string_view usual) {
    const std::string_view sign = valueOf(node, attribute);
    return std::string(sign.empty() ? usual : sign == "none" ? "" : sign);
}

void readSigns(FoReading& reading, pugi::xml_node node, const Format& format, Equation& signs) {
    const std::string_view style = valueOf(node, "style");
    signs.text = textOf(node);
    signs.style = reading.formats.of(node, format).text;
    signs.alphabet = choiceOf<Equation::Alphabet>(
        valueOf(node, "alphabet"), {"roman", "script", "fraktur", "double-struck", "sans-serif", "monospace"});
    // Any style that begins with b is bold, but only "p" and "b" are upright: "bi" is bold and not
    // upright.
    signs.bold = style.starts_with('b');
    signs.upright = style == "p" || style == "b";
    signs.ordinary = isTrue(node, "ordinary");
}

ParagraphStyle::Alignment alignmentOf(std::string_view name) {
    return choiceOf<ParagraphStyle::Alignment>(name, {"start", "center", "end"});
}

void readEquationProperties(pugi::xml_node node, Equation& element) {
    using Kind = Equation::Kind;
    // An attribute that is there counts as on, even with an empty value; only "off" or its absence
    // turns it off.
    const auto isOn = [&](const char* name) { return node.attribute(name) && valueOf(node, name) != "off"; };
    const std::string_view type = valueOf(node, "type"), limits = valueOf(node, "limLoc");
    // The type "skw" is set like "lin", and an unknown or missing type gets a bar.
    element.fraction = type == "noBar"                  ? Equation::Fraction::noBar
                       : type == "lin" || type == "skw" ? Equation::Fraction::linear
                                                        : Equation::Fraction::bar;
    // Without the attribute, stackedLimits keeps the value it already had, so that "not given"
    // stays distinct from the two choices.
    if (!limits.empty()) element.stackedLimits = limits == "undOvr";
    element.below = valueOf(node, "pos") != "top";
    // The attributes say what to hide and the fields what to draw, hence the negations, in the
    // order top, right, bottom, left.
    element.sides = {!isOn("hideTop"), !isOn("hideRight"), !isOn("hideBot"), !isOn("hideLeft")};
    for (std::string_view words = valueOf(node, "columns"), word; !(word = takeWord(words)).empty();)
        element.columns.push_back(alignmentOf(word));
    element.columnsTouch = isTrue(node, "touching");
    element.shown = valueOf(node, "show") != "off";
    element.hasWidth = !isOn("zeroWid");
    element.hasAscent = !isOn("zeroAsc");
    element.hasDescent = !isOn("zeroDesc");
    // The usual signs are an integral for an operator, a combining circumflex for an accent and a
    // curly bracket below for a brace.
    if (element.kind == Kind::largeOperator) element.text = signOf(node, "chr", "\u222B");
    if (element.kind == Kind::accent) element.text = signOf(node, "chr", "\u0302");
    if (element.kind == Kind::brace) element.text = signOf(node, "chr", "\u23DF");
    if (element.kind != Kind::brackets) return;
    element.opening = signOf(node, "begChr", "(");
    // For brackets, text holds the separator between the parts.
    element.text = signOf(node, "sepChr", "|");
    element.closing = signOf(node, "endChr", ")");
}

Equation readEquationPart(FoReading& reading, pugi::xml_node node, const Format& format, int depth) {
    const auto [kind, leastParts] = equationKindOf(node);
    Equation element{kind};
    if (kind == Equation::Kind::signs) {
        readSigns(reading, node, format, element);
        return element;
    }
    // This needs the kind to be set already, because the usual signs depend on it.
    if (kind != Equation::Kind::row) readEquationProperties(node, element);
    for (const pugi::xml_node child : node.children()) {
        if (child.type() == pugi::node_element && depth < deepestEquation)
            element.parts.push_back(readEquationPart(reading, child, format, depth + 1));
    }
    // Only too short a list is changed: a fraction with one part gets an empty second one, while
    // surplus parts stay.
    if (element.parts.size() < leastParts) element.parts.resize(leastParts);
    return element;
}

}  // namespace

std::shared_ptr<const Equation> readEquation(FoReading& reading, pugi::xml_node node, const Format& format) {
    Equation equation = readEquationPart(reading, node, format, 0);
    // This looks at the finished tree, so an element that has children but nothing to show can
    // give null too.
    if (equation.isEmpty()) return nullptr;
    if (const std::string_view display = valueOf(node, "display"); !display.empty())
        equation.display = alignmentOf(display);
    return std::make_shared<const Equation>(std::move(equation));
}

}  // namespace folioport::layout
