#include "components/html/css/properties/longhands.h"

#include <algorithm>

#include "components/html/css/properties/keywords.h"
#include "components/html/css/syntax/calculate.h"
#include "components/html/css/syntax/parseColor.h"
#include "components/html/css/syntax/parseContent.h"
#include "components/html/css/syntax/parseGridColumns.h"

namespace folioport::html {

namespace {

/// What a declared value comes to in a style; empty for a wrong one.
template <class Value>
using Formula = std::function<Value(const ComputedStyle&)>;

template <class Value>
Formula<Value> constant(Value value) {
    return [value](const ComputedStyle&) { return value; };
}

template <const auto& table>
auto keywordOf(const Token& token) {
    const auto meaning = meaningOf(token, table);
    return meaning ? constant(*meaning) : nullptr;
}

bool isBareNumber(const Token& token) { return token.is(Token::Kind::number, ""); }

/// What `meaning` makes of a length once the size of the letters is known.
template <class Value>
Formula<Value> lengthFormula(const Token& token, Value (*meaning)(const GivenLength&, const ComputedStyle&)) {
    const std::optional<GivenLength> usual = GivenLength::parse(token);
    if (!usual) return {};
    if (token.kind == Token::Kind::number) return [=](const ComputedStyle& style) { return meaning(*usual, style); };
    return [=, name = token.text, inside = std::string(token.inside)](const ComputedStyle& style) {
        const Token function{Token::Kind::function, name, 0, inside};
        const std::optional<GivenLength> given = GivenLength::parse(function, {style.fontSize, style.rootFontSize});
        return meaning(given.value_or(*usual), style);
    };
}

Length lengthIn(const GivenLength& given, const ComputedStyle& style) {
    const float points = given.points(style.fontSize, style.rootFontSize, 0);
    const float share = given.count(GivenLength::percent);
    return share == 0 ? Length{points} : Length{share + points * 100 / windowWidth, Length::Unit::percent};
}

Formula<Length> indentOf(const Token& token) { return lengthFormula(token, lengthIn); }

Formula<Length> marginOf(const Token& token) { return token.isWord("auto") ? constant(automatic) : indentOf(token); }

/// A negative number is wrong, but a sum that comes to less than nothing is nothing.
Formula<Length> paddingOf(const Token& token) {
    const Formula<Length> given = token.number < 0 ? nullptr : indentOf(token);
    if (!given || token.kind == Token::Kind::number) return given;
    return [given](const ComputedStyle& style) {
        const Length length = given(style);
        return Length{std::max(length.value, 0.0f), length.unit};
    };
}

Formula<Length> extentOf(const Token& token) { return token.isWord("auto") ? marginOf(token) : paddingOf(token); }

/// Whether nothing is left of the element: pages keep texts for screen readers in a box of a pixel at most.
Formula<bool> clipOf(const Token& token) {
    if (token.kind != Token::Kind::function) return constant(false);
    std::string_view inside = token.inside;
    std::vector<Token> edges = takeTokensUpTo(inside, ';');
    std::erase_if(edges, [](const Token& edge) { return edge.isSign(','); });
    const auto isNumber = [](const Token& edge) { return edge.kind == Token::Kind::number; };
    if (!std::ranges::all_of(edges, isNumber)) return constant(false);
    const auto isThin = [&](Side near, Side far) { return edges[far].number - edges[near].number <= 1; };
    if (token.is(Token::Kind::function, "rect"))
        return constant(edges.size() == 4 && isThin(topSide, bottomSide) && isThin(leftSide, rightSide));
    return constant(token.is(Token::Kind::function, "inset") && edges.size() == 1 && edges[0].text == "%" &&
                    edges[0].number >= 50);
}

/// Of "translate: -100% 0" or "transform: translate(-100%, 0)". What else moves or turns an element doesn't count.
Formula<Shift> shiftOf(Tokens value) {
    std::vector<Token> way(value.begin(), value.end());
    bool isDown = false;
    for (const Token& token : value) {
        if (token.kind != Token::Kind::function || !lowerCase(token.text).starts_with("translate")) continue;
        std::string_view inside = token.inside;
        way = takeTokensUpTo(inside, ';');
        std::erase_if(way, [](const Token& part) { return part.isSign(','); });
        isDown = token.is(Token::Kind::function, "translateY");
    }
    Formula<Length> across = way.empty() ? nullptr : indentOf(way[0]);
    Formula<Length> down = way.size() < 2 ? nullptr : indentOf(way[1]);
    if (isDown) std::swap(across, down);
    return [across, down](const ComputedStyle& style) {
        return Shift{across ? across(style) : Length(), down ? down(style) : Length()};
    };
}

/// When one direction hides what reaches over the edge, the other does too.
Formula<bool> overflowOf(Tokens value) {
    const auto isHidden = [](const Token& token) { return meaningOf(token, keywords::overflow).value_or(false); };
    return constant(std::ranges::any_of(value, isHidden));
}

Formula<float> borderWidthOf(const Token& token) {
    if (token.number < 0) return {};
    const std::optional<GivenLength> given =
        token.kind == Token::Kind::word ? meaningOf(token, keywords::borderWidth) : GivenLength::parse(token);
    if (!given || given->count(GivenLength::percent) != 0) return {};
    return [given](const ComputedStyle& style) { return given->points(style.fontSize, style.rootFontSize); };
}

float fontSizeIn(const GivenLength& given, const ComputedStyle& style) {
    constexpr float smallest = 1, largest = 1638;
    const float ofParent = style.parent->fontSize;
    const float points = given.points(ofParent, style.rootFontSize);
    if (points == 0) return points;  // pages hide text so
    const float size = std::clamp(points, smallest, largest);
    // A document makes raised and lowered text smaller by itself.
    return !given.isFixed() && style.isRaisedOrLowered() ? std::max(size, ofParent) : size;
}

Formula<float> fontSizeOf(const Token& token) {
    if (token.number < 0) return {};
    if (token.kind != Token::Kind::word) return lengthFormula(token, fontSizeIn);
    const std::optional<GivenLength> named = meaningOf(token, keywords::fontSize);
    if (!named) return {};
    return [named](const ComputedStyle& style) { return fontSizeIn(*named, style); };
}

Formula<bool> boldnessOf(const Token& token) {
    constexpr double lightestBold = 600;
    if (isBareNumber(token) && token.number >= 1) return constant(token.number >= lightestBold);
    return keywordOf<keywords::bold>(token);
}

std::string usualFontOf(FontKind kind) {
    return kind == FontKind::serif ? "Times New Roman" : kind == FontKind::sansSerif ? "Arial" : "Courier New";
}

/// The first name, with the kind that the last one says.
Formula<FontFamily> fontFamilyOf(Tokens families) {
    constexpr std::size_t longestName = 255;
    if (const auto kind = meaningOf(families[0], keywords::fontKind))
        return constant(FontFamily{usualFontOf(*kind), *kind});
    const FontKind kind = meaningOf(families.back(), keywords::fontKind).value_or(FontKind::unknown);
    std::string name;
    for (const Token& token : families) {
        if (token.isSign(',')) break;
        if (token.kind != Token::Kind::word && token.kind != Token::Kind::string) return {};
        name += ' ' + token.text;
    }
    name = std::string(trim(name));
    return name.empty() || name.size() > longestName ? nullptr : constant(FontFamily{name, kind});
}

Formula<TextAlign> textAlignOf(const Token& token) {
    if (token.isWord("-internal-table")) {
        return [](const ComputedStyle& style) {
            return style.parent->alignsBlocks ? TextAlign::start : style.parent->textAlign;
        };
    }
    if (!token.isWord("-internal-heading")) return keywordOf<keywords::textAlign>(token);
    return [](const ComputedStyle& style) {
        const TextAlign ofRow = style.parent->textAlign;
        return ofRow == TextAlign::start ? TextAlign::center : ofRow;
    };
}

Formula<LineHeight> lineHeightOf(const Token& token) {
    if (token.isWord("normal")) return constant(LineHeight{});
    if (token.number < 0) return {};
    const std::optional<Amount> amount = calculate(token);
    if (!amount) return {};
    if (!amount->length) return constant(LineHeight{boundedSize(amount->number), LineHeight::Unit::factor});
    return [given = amount->length](const ComputedStyle& style) {
        return LineHeight{given->points(style.fontSize, style.rootFontSize), LineHeight::Unit::points};
    };
}

Formula<VerticalAlign> verticalAlignOf(const Token& token) {
    const std::optional<GivenLength> shift = GivenLength::parse(token);
    if (!shift) return keywordOf<keywords::verticalAlign>(token);
    const float height = shift->points(1, 1);
    if (height == 0) return constant(VerticalAlign::baseline);
    return constant(height > 0 ? VerticalAlign::super : VerticalAlign::sub);
}

Formula<std::optional<Color>> colorOf(const Token& token) {
    const std::optional<GivenColor> given = parseColor(token);
    if (!given) return {};
    if (given->kind == GivenColor::Kind::ofText) return [](const ComputedStyle& style) { return style.color; };
    return constant(given->kind == GivenColor::Kind::fixed ? std::optional(given->color) : std::nullopt);
}

Formula<std::optional<Color>> borderColorOf(const Token& token) {
    const std::optional<GivenColor> given = parseColor(token);
    const bool isTransparent = given && given->kind == GivenColor::Kind::transparent;
    return isTransparent ? constant(std::optional(Border::transparent)) : colorOf(token);
}

/// A name or one or two lengths, and how the paper lies.
Formula<PaperSize> paperSizeOf(Tokens value) {
    PaperSize paper;
    std::vector<float> lengths;
    for (const Token& token : value) {
        if (const auto named = meaningOf(token, keywords::paperSize)) {
            lengths = {named->width, named->height};
        } else if (const auto length = GivenLength::parse(token); length && length->isFixed()) {
            lengths.push_back(length->points(0, 0));
        } else if (const auto isWide = meaningOf(token, keywords::landscape)) {
            paper.isTurned = *isWide;
        } else if (!token.isWord("auto")) {
            return {};
        }
    }
    if (lengths.empty()) return constant(paper);
    paper.width = lengths.front();
    paper.height = lengths.back();
    if (std::exchange(paper.isTurned, false)) std::swap(paper.width, paper.height);
    return constant(paper);
}

Formula<SharedList<ContentPart>> contentOf(Tokens value) {
    const auto content = parseContent(value);
    return content ? constant(*content) : nullptr;
}

template <std::int32_t usual>
Formula<SharedList<CounterChange>> counterChangesOf(Tokens value) {
    const auto changes = parseCounters(value, usual);
    return changes ? constant(*changes) : nullptr;
}

Formula<float> growthOf(const Token& token) {
    return isBareNumber(token) && token.number >= 0 ? constant(boundedSize(token.number)) : nullptr;
}

Formula<Length> gapOf(const Token& token) { return token.isWord("normal") ? constant(Length{}) : paddingOf(token); }

/// "auto", "span 2", "1 / -1", or lines and areas, which only a browser knows.
Formula<int> gridSpanOf(Tokens value) {
    const auto isLine = [](const Token& token, double number) { return isBareNumber(token) && token.number == number; };
    if (value.size() == 3 && isLine(value[0], 1) && value[1].isSign('/') && isLine(value[2], -1))
        return constant(ComputedStyle::wholeRow);
    if (value.size() == 1 && value[0].isWord("auto")) return constant(1);
    const bool isSpan = value.size() == 2 && value[0].isWord("span") && isBareNumber(value[1]);
    return constant(isSpan ? static_cast<int>(std::clamp(value[1].number, 1.0, 100.0)) : ComputedStyle::ownPlace);
}

/// "16 / 9" or "1.5". With "auto" a picture keeps its own.
Formula<float> aspectRatioOf(Tokens value) {
    const bool isShare = value.size() == 3 && isBareNumber(value[0]) && value[1].isSign('/') &&
                         isBareNumber(value[2]) && value[2].number > 0;
    if (isShare) return constant(boundedSize(value[0].number / value[2].number));
    return constant(value.size() == 1 && isBareNumber(value[0]) ? boundedSize(value[0].number) : 0.0f);
}

Formula<SharedList<GridColumn>> gridColumnsOf(Tokens value) { return constant(parseGridColumns(value)); }

Formula<bool> transparencyOf(const Token& token) {
    return token.kind == Token::Kind::number ? constant(token.number <= 0) : nullptr;
}

Formula<std::string> pageNameOf(const Token& token) {
    if (token.kind != Token::Kind::word) return {};
    return constant(token.isWord("auto") ? std::string() : token.text);
}

/// A line that reaches an element from above stays, whatever the element says.
Longhand textDecoration() {
    const auto parse = [](Tokens value) -> Setter {
        const auto has = [&](std::string_view word) {
            return std::ranges::any_of(value, [&](const Token& token) { return token.isWord(word); });
        };
        return [underline = has("underline"), lineThrough = has("line-through")](ComputedStyle& style) {
            style.underline |= underline;
            style.lineThrough |= lineThrough;
        };
    };
    const Setter addNothing = [](ComputedStyle&) {};
    return {"text-decoration-line", parse, addNothing, addNothing};
}

/// A second word says that an old attribute or tag aligns.
Longhand textAlign() {
    const auto parse = [](Tokens value) -> Setter {
        const bool alignsBlocks = value.size() == 2 && value[1].isWord("-internal-blocks");
        const Formula<TextAlign> alignment = value.size() == 1 || alignsBlocks ? textAlignOf(value[0]) : nullptr;
        if (!alignment) return {};
        return [=](ComputedStyle& style) {
            style.textAlign = alignment(style);
            style.alignsBlocks = alignsBlocks;
        };
    };
    const auto copyFrom = [](ComputedStyle& style, const ComputedStyle& other) {
        style.textAlign = other.textAlign;
        style.alignsBlocks = other.alignsBlocks;
    };
    return {"text-align", parse, [=](ComputedStyle& style) { copyFrom(style, *style.parent); },
            [=](ComputedStyle& style) { copyFrom(style, {}); }};
}

/// Only a shadow that fills the whole element: some frameworks give rows their stripes so.
Longhand boxShadow() {
    const auto parse = [](Tokens value) -> Setter {
        bool isInside = false;
        float reach = 0;
        Formula<std::optional<Color>> color;
        for (const Token& token : value) {
            isInside |= token.isWord("inset");
            if (const std::optional<GivenLength> length = GivenLength::parse(token)) reach = length->points(0, 0);
            if (const auto named = colorOf(token)) color = named;
        }
        if (!color || !isInside || reach < windowWidth) return [](ComputedStyle&) {};
        return [color](ComputedStyle& style) {
            if (const std::optional<Color> ground = color(style)) style.backgroundColor = ground;
        };
    };
    const Setter changeNothing = [](ComputedStyle&) {};
    return {"box-shadow", parse, changeNothing, changeNothing};
}

/// `field` finds the property in a style; `parse` makes a Formula of all tokens, or of the only one.
template <class Field, class Parse>
Longhand longhand(std::string name, Field field, Parse parse) {
    const auto formulaOf = [parse](Tokens value) {
        if constexpr (std::invocable<Parse, Tokens>) {
            return parse(value);
        } else {
            return value.size() == 1 ? parse(value[0]) : nullptr;
        }
    };
    const auto setterOf = [field, formulaOf](Tokens value) -> Setter {
        auto formula = formulaOf(value);
        if (!formula) return {};
        return [field, formula](ComputedStyle& style) { std::invoke(field, style) = formula(style); };
    };
    return {std::move(name), setterOf,
            [field](ComputedStyle& style) { std::invoke(field, style) = std::invoke(field, *style.parent); },
            [field, initial = std::invoke(field, ComputedStyle{})](ComputedStyle& style) {
                std::invoke(field, style) = initial;
            }};
}

/// A side as properties name it, which may depend on the direction of the text.
struct NamedSide {
    std::string name;
    Side leftToRight;
    Side rightToLeft = leftToRight;

    Side in(const ComputedStyle& style) const { return style.rightToLeft ? rightToLeft : leftToRight; }
};

const NamedSide namedSides[] = {{"top", topSide},
                                {"right", rightSide},
                                {"bottom", bottomSide},
                                {"left", leftSide},
                                {"block-start", topSide},
                                {"block-end", bottomSide},
                                {"inline-start", leftSide, rightSide},
                                {"inline-end", rightSide, leftSide}};

auto onSide(Sides<Length> ComputedStyle::*lengths, const NamedSide& side) {
    return [ =, &side ](auto&& style) -> auto& { return (style.*lengths)[side.in(style)]; };
}

template <class Value>
auto inBorder(Value Border::*part, const NamedSide& side) {
    return [ =, &side ](auto&& style) -> auto& { return style.border[side.in(style)].*part; };
}

template <class Value>
auto inItems(Value Arrangement::*part) {
    return [=](auto&& style) -> auto& { return style.items.*part; };
}

std::vector<Longhand> makeLonghands() {
    using Style = ComputedStyle;
    std::vector<Longhand> all{
        longhand("display", &Style::display, keywordOf<keywords::display>),
        longhand("direction", &Style::rightToLeft, keywordOf<keywords::rightToLeft>),
        longhand("unicode-bidi", &Style::embedding, keywordOf<keywords::embedding>),
        longhand("vertical-align", &Style::verticalAlign, verticalAlignOf),
        longhand("font-size", &Style::fontSize, fontSizeOf),
        longhand("font-family", &Style::fontFamily, fontFamilyOf),
        longhand("font-weight", &Style::bold, boldnessOf),
        longhand("font-style", &Style::italic, keywordOf<keywords::italic>),
        longhand("font-variant", &Style::smallCaps, keywordOf<keywords::smallCaps>),
        longhand("color", &Style::color, colorOf),
        longhand("background-color", &Style::backgroundColor, colorOf),
        boxShadow(),
        textDecoration(),
        longhand("text-transform", &Style::upperCase, keywordOf<keywords::upperCase>),
        textAlign(),
        longhand("text-indent", &Style::textIndent, indentOf),
        longhand("line-height", &Style::lineHeight, lineHeightOf),
        longhand("white-space", &Style::whiteSpace, keywordOf<keywords::whiteSpace>),
        longhand("list-style-type", &Style::listMarker, keywordOf<keywords::listMarker>),
        longhand("page-break-before", &Style::pageBreakBefore, keywordOf<keywords::pageBreak>),
        longhand("page-break-after", &Style::pageBreakAfter, keywordOf<keywords::pageBreak>),
        longhand("visibility", &Style::isHidden, keywordOf<keywords::hidden>),
        longhand("image-orientation", &Style::turnsPictures, keywordOf<keywords::imageOrientation>),
        longhand("clip", &Style::isClippedAway, clipOf),
        longhand("box-sizing", &Style::widthHoldsPadding, keywordOf<keywords::borderBox>),
        longhand("width", &Style::width, extentOf),
        longhand("max-width", &Style::maxWidth, extentOf),
        longhand("height", &Style::height, extentOf),
        longhand("min-height", &Style::minHeight, extentOf),
        longhand("max-height", &Style::maxHeight, extentOf),
        longhand("overflow", &Style::hidesOverflow, overflowOf),
        longhand("transform", &Style::shift, shiftOf),
        longhand("position", &Style::position, keywordOf<keywords::position>),
        longhand("content", &Style::content, contentOf),
        longhand("opacity", &Style::isTransparent, transparencyOf),
        longhand("counter-reset", &Style::counterResets, counterChangesOf<0>),
        longhand("counter-increment", &Style::counterSteps, counterChangesOf<1>),
        longhand("object-fit", &Style::objectFit, keywordOf<keywords::objectFit>),
        longhand("aspect-ratio", &Style::aspectRatio, aspectRatioOf),
        longhand("float", &Style::floating, keywordOf<keywords::floating>),
        longhand("clear", &Style::clears, keywordOf<keywords::clearing>),
        longhand("flex-direction", inItems(&Arrangement::isColumn), keywordOf<keywords::inColumn>),
        longhand("flex-wrap", inItems(&Arrangement::mayWrap), keywordOf<keywords::wrapping>),
        longhand("justify-content", inItems(&Arrangement::spread), keywordOf<keywords::spread>),
        longhand("align-items", inItems(&Arrangement::align), keywordOf<keywords::itemAlign>),
        longhand("column-gap", inItems(&Arrangement::gap), gapOf),
        longhand("grid-template-columns", inItems(&Arrangement::columns), gridColumnsOf),
        longhand("flex-grow", &Style::growth, growthOf),
        longhand("flex-basis", &Style::basis, extentOf),
        longhand("grid-column", &Style::gridSpan, gridSpanOf),
        longhand("page", &Style::pageName, pageNameOf),
        longhand("size", &Style::paperSize, paperSizeOf),
        longhand("mso-page-orientation", &Style::isPaperWide, keywordOf<keywords::landscape>),
    };
    for (const Side side : {topSide, rightSide, bottomSide, leftSide})
        all.push_back(longhand(sideNames[side], onSide(&Style::offset, namedSides[side]), marginOf));
    const std::size_t firstOnSide = all.size();
    for (const NamedSide& side : namedSides) {
        const std::string& name = side.name;
        all.push_back(longhand("margin-" + name, onSide(&Style::margin, side), marginOf));
        all.push_back(longhand("padding-" + name, onSide(&Style::padding, side), paddingOf));
        all.push_back(longhand("border-" + name + "-width", inBorder(&Border::width, side), borderWidthOf));
        all.push_back(
            longhand("border-" + name + "-style", inBorder(&Border::style, side), keywordOf<keywords::borderStyle>));
        all.push_back(longhand("border-" + name + "-color", inBorder(&Border::color, side), borderColorOf));
    }
    for (std::size_t index = firstOnSide; index < all.size(); ++index) all[index].hasOtherName = true;
    return all;
}

}  // namespace

const std::vector<Longhand>& longhands() {
    static const std::vector<Longhand> all = makeLonghands();
    return all;
}

}  // namespace folioport::html
