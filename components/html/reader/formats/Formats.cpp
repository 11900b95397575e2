#include "components/html/reader/formats/Formats.h"

#include <algorithm>

#include "components/html/reader/formats/contrast.h"
#include "components/html/reader/formats/units.h"
#include "document/model/properties/paragraphFields.h"

namespace folioport::html {

using namespace document;

namespace {

constexpr int thinnestLine = 5;  // twips, as the next
constexpr int longestLineSpacing = 31'680;

Number flagOf(bool isOn) { return isOn ? Number(1) : Number(); }
Number unlessZero(int value) { return value != 0 ? Number(value) : Number(); }

std::optional<Color> inlineBackgroundOf(const ComputedStyle& style) {
    for (const ComputedStyle* inner = &style; inner && inner->display == Display::inlined; inner = inner->parent) {
        if (inner->backgroundColor) return inner->backgroundColor;
    }
    return std::nullopt;
}

/// False for white text whose dark background is a picture, a gradient or a variable, which a document doesn't get.
bool isLegible(Color color, const ComputedStyle& style) {
    constexpr Color paper = 0xFFFFFF;
    constexpr int leastContrast = 32;
    const ComputedStyle* ground = &style;
    while (ground && !ground->backgroundColor) ground = ground->parent;
    return contrast(color, ground ? *ground->backgroundColor : paper) >= leastContrast;
}

RtfFont fontOf(const FontFamily& family) {
    switch (family.kind) {
        case FontKind::serif: return {.Family = RtfFont::Roman, .Name = family.name};
        case FontKind::sansSerif: return {.Family = RtfFont::Swiss, .Name = family.name};
        case FontKind::monospace: return {.Family = RtfFont::Modern, .Pitch = RtfFont::Fixed, .Name = family.name};
        default: return {.Name = family.name};
    }
}

RtfBorder::KindCode lineKindOf(BorderStyle style) {
    switch (style) {
        case BorderStyle::dotted: return RtfBorder::Dotted;
        case BorderStyle::dashed: return RtfBorder::Dashed;
        case BorderStyle::doubled: return RtfBorder::Double;
        default: return RtfBorder::Single;
    }
}

Number alignmentOf(const Box& box) {
    const bool isLeftwards = box.style->rightToLeft;
    switch (box.isCentred ? TextAlign::center : box.style->textAlign) {
        case TextAlign::start: break;
        case TextAlign::end: return isLeftwards ? RtfParagraphProperty::Left : RtfParagraphProperty::Right;
        case TextAlign::left: return RtfParagraphProperty::Left;
        case TextAlign::right: return RtfParagraphProperty::Right;
        case TextAlign::center: return RtfParagraphProperty::Centred;
        case TextAlign::justify: return RtfParagraphProperty::Justified;
    }
    return {};
}

/// A height is a least one, so that it cuts off no picture.
void setLineHeight(RtfParagraphProperty& paragraph, LineHeight height) {
    // CSS multiplies the font's size; a word processor its line, which is about this much higher.
    constexpr double usualLine = 1.15;
    constexpr double singleSpacing = 240;
    constexpr double tightestFactor = 0.8;
    if (height.unit == LineHeight::Unit::factor) {
        const double spacing = std::max<double>(height.value, tightestFactor) / usualLine * singleSpacing;
        paragraph.LineSpacing = std::min<long>(std::lround(spacing), longestLineSpacing);
        paragraph.LineSpacingMultiple = 1;
    } else if (height.unit == LineHeight::Unit::points && height.value > 0) {
        paragraph.LineSpacing = std::min(toTwips(height.value), longestLineSpacing);
        paragraph.LineSpacingMultiple = 0;
    }
}

int indentOf(const ComputedStyle& style, Side side, int outerWidth) {
    return toTwips(style.margin[side], outerWidth) + borderWidth(style, side) +
           toTwips(style.padding[side], outerWidth);
}

/// What "margin-left: auto" leaves free before a block of a given width, as the totals of an invoice are.
int roomBeside(const ComputedStyle& style, int outerWidth) {
    if (!style.margin[leftSide].isAutomatic() || style.margin[rightSide].isAutomatic()) return 0;
    const int width = toTwips(style.width, outerWidth);
    return width > 0 ? std::max(outerWidth - width, 0) : 0;
}

}  // namespace

const Shared<RtfCharProperty>& Formats::runOf(const ComputedStyle& style, bool isRightToLeft) {
    const auto [entry, isNew] = runs_[isRightToLeft].try_emplace(&style);
    Shared<RtfCharProperty>& run = entry->second;
    if (isNew) {
        run = charactersOf(style);
        if (isRightToLeft) run.edit().RightToLeft = 1;
    }
    return run;
}

std::int64_t Formats::fontSizeOf(const ComputedStyle& style) const {
    constexpr long smallestSize = 2, largestSize = 3276;
    const std::int64_t size = std::clamp(std::lround(style.fontSize * 2), smallestSize, largestSize);
    if (style.whiteSpace != WhiteSpace::verbatim) return size;
    return std::min(size, std::max(static_cast<std::int64_t>(listingScale_ * size), smallestListingSize));
}

RtfCharProperty Formats::charactersOf(const ComputedStyle& style) {
    RtfCharProperty characters;
    characters.Font = document_.Fonts.AddItem(fontOf(style.fontFamily));
    characters.FontSize = fontSizeOf(style);
    characters.Bold = flagOf(style.bold);
    characters.Italic = flagOf(style.italic);
    characters.Caps = flagOf(style.upperCase);
    characters.SmallCaps = flagOf(style.smallCaps && !style.upperCase);
    characters.Strike = flagOf(style.lineThrough);
    if (style.underline) characters.UnderlineKind = RtfCharProperty::UnderlineSingle;
    if (style.color && isLegible(*style.color, style)) characters.Color = colorOf(*style.color);
    if (style.display == Display::inlined) {
        characters.Subscript = flagOf(style.verticalAlign == VerticalAlign::sub);
        characters.Superscript = flagOf(style.verticalAlign == VerticalAlign::super);
        characters.Shading = shadingOf(inlineBackgroundOf(style));
        if (std::ranges::all_of(style.border, &Border::isVisible)) characters.Border = borderOf(style, topSide);
    }
    return characters;
}

Box Formats::boxInside(const Box& outer, const ComputedStyle& style, bool isWindow) {
    Box box = outer;
    box.style = &style;
    box.isWindow = isWindow;
    // However far blocks are indented, a third of the width stays for their text.
    const int room = std::max(outer.areaWidth - std::max(outer.areaWidth / 3, outer.longestWord), 0);
    if (!isWindow) {
        const int left = outer.left + roomBeside(style, outer.width()) + indentOf(style, leftSide, outer.width());
        const int right = outer.right + indentOf(style, rightSide, outer.width());
        box.left = std::clamp(left, -box.overhang, room - std::max(outer.right, 0));
        box.right = std::clamp(right, -box.overhang, room - std::max(box.left, 0));
    }
    if (style.backgroundColor) box.background = style.backgroundColor;

    for (const Side side : {topSide, rightSide, bottomSide, leftSide})
        box.borders[side] = blockBorderOf(style, side, outer.width());
    if (box.left != outer.left || box.right != outer.right) box.frame.reset();
    // The line of a paragraph stands beside its text, so that of an outer block can't follow a further indent.
    if (!box.borders[leftSide].isSet() && box.left == outer.left) box.borders[leftSide] = outer.borders[leftSide];
    if (!box.borders[rightSide].isSet() && box.right == outer.right) box.borders[rightSide] = outer.borders[rightSide];
    return box;
}

RtfBorder Formats::blockBorderOf(const ComputedStyle& style, Side side, int outerWidth) {
    RtfBorder border = borderOf(style, side);
    if (border.isSet()) border.Space = toTwips(style.padding[side], outerWidth);
    return border;
}

std::optional<Sides<RtfBorder>> Formats::frameOf(const Box& box) {
    const ComputedStyle& style = *box.style;
    Sides<RtfBorder> lines = box.borders;
    for (const Side side : {topSide, rightSide, bottomSide, leftSide}) {
        if (style.border[side].isVisible()) continue;
        const int padding = toTwips(style.padding[side], box.width());
        if (padding <= 0 || !style.backgroundColor || !box.shading()) return std::nullopt;
        lines[side] = {RtfBorder::Single, thinnestLine, padding, colorOf(*style.backgroundColor)};
    }
    return lines;
}

RtfParagraphProperty Formats::paragraphOf(const Box& box) {
    const ComputedStyle& style = *box.style;
    RtfParagraphProperty paragraph;
    paragraph.Style = box.paragraphStyle;
    if (box.headingLevel > 0) paragraph.OutlineLevel = box.headingLevel - 1;
    const bool staysWithNext = box.headingLevel > 0 || style.pageBreakAfter == PageBreak::avoided;
    if (staysWithNext && !box.isInOnlyRow) paragraph.KeepNext = 1;
    paragraph.RightToLeft = flagOf(style.rightToLeft);
    paragraph.Alignment = alignmentOf(box);
    paragraph.LeftIndent = unlessZero(box.left);
    paragraph.RightIndent = unlessZero(box.right);
    const int start = style.rightToLeft ? box.right : box.left;
    paragraph.FirstIndent =
        unlessZero(std::clamp(toTwips(style.textIndent, box.width()), -start - box.overhang, box.width() * 3 / 4));
    LineHeight lineHeight = style.lineHeight;
    if (style.whiteSpace == WhiteSpace::verbatim && style.fontSize > 0 && lineHeight.unit == LineHeight::Unit::points)
        lineHeight.value *= static_cast<float>(fontSizeOf(style)) / (2 * style.fontSize);
    setLineHeight(paragraph, lineHeight);
    paragraph.BorderLeft = box.borders[leftSide];
    paragraph.BorderRight = box.borders[rightSide];
    if (box.frame) {
        paragraph.BorderTop = (*box.frame)[topSide];
        paragraph.BorderBottom = (*box.frame)[bottomSide];
    }
    paragraph.Shading = shadingOf(box.shading());
    return paragraph;
}

Shared<RtfParagraphProperty> Formats::shared(RtfParagraphProperty record) {
    if (record != *lastParagraph_) {
        lastParagraph_ = std::move(record);
        paragraphs_.unify(lastParagraph_);
    }
    return lastParagraph_;
}

RtfBorder Formats::borderOf(const ComputedStyle& style, Side side) {
    constexpr int strokesAndGap = 3;  // of a double line, whose width in the model is that of one stroke
    const Border& border = style.border[side];
    if (!border.isVisible()) return {};
    const int width = toTwips(border.width) / (border.style == BorderStyle::doubled ? strokesAndGap : 1);
    RtfBorder line{.Kind = lineKindOf(border.style), .Width = std::max(width, thinnestLine)};
    if (const std::optional<Color> color = border.color ? border.color : style.color) line.Color = colorOf(*color);
    return line;
}

RtfBorder Formats::ruleOf(const ComputedStyle& style) {
    constexpr Color grey = 0x808080;
    for (const Side side : {bottomSide, topSide}) {
        if (style.border[side].isVisible()) return borderOf(style, side);
    }
    return {.Kind = RtfBorder::Single, .Width = twipsPerPixel, .Color = colorOf(style.backgroundColor.value_or(grey))};
}

RtfShading Formats::shadingOf(std::optional<Color> color) {
    return color ? RtfShading{.BackColor = colorOf(*color)} : RtfShading();
}

}  // namespace folioport::html
