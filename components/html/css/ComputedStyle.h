#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/text/NumberFormat.h"

namespace folioport::html {

/// Of the window that a page is made for, in points; 720 pixels, about what paper has for text.
inline constexpr float windowWidth = 540;

/// 0xRRGGBB. A colour that shines through is mixed with white.
using Color = std::uint32_t;

/// A size in points, or in percent of the containing block's width; never beyond ±100,000.
struct Length {
    enum class Unit : std::uint8_t { points, percent, automatic };

    float value = 0;
    Unit unit = Unit::points;

    bool isAutomatic() const { return unit == Unit::automatic; }
    /// In points, where `whole` points are 100 %; "auto" gives 0.
    double resolve(double whole) const { return unit == Unit::percent ? value * whole / 100 : value; }
    bool operator==(const Length&) const = default;
};

inline constexpr Length automatic{0, Length::Unit::automatic};

/// The inline kin of flex and grid, and "contents", are `inlined`.
enum class Display : std::uint8_t { inlined, block, flex, grid, listItem, table, rowGroup, row, cell, none };
enum class TextAlign : std::uint8_t { start, end, left, right, center, justify };
enum class VerticalAlign : std::uint8_t { baseline, sub, super, top, middle, bottom };
/// "nowrap" is `unbroken`; "pre" is `verbatim`, "pre-wrap" is `keep`; "pre-line" is `keepLines`.
enum class WhiteSpace : std::uint8_t { collapse, keep, keepLines, unbroken, verbatim };
/// "relative" is `moved`. "sticky" is `usual`, as nobody scrolls paper.
enum class Position : std::uint8_t { usual, moved, absolute, fixed };
enum class PageBreak : std::uint8_t { possible, always, avoided };
enum class Bullet : std::uint8_t { disc, circle, square };
enum class BorderStyle : std::uint8_t { none, solid, dotted, dashed, doubled, groove, ridge, inset, outset };

/// What an inline element is to the directions of the text around it. "embed" is `isolate`.
enum class Embedding : std::uint8_t { none, isolate, override, plaintext };

enum class FontKind : std::uint8_t { unknown, serif, sansSerif, monospace };

struct FontFamily {
    std::string name = "Times New Roman";
    FontKind kind = FontKind::serif;

    bool operator==(const FontFamily&) const = default;
};

struct LineHeight {
    enum class Unit : std::uint8_t { normal, factor, points };

    float value = 0;
    Unit unit = Unit::normal;
};

struct ListMarker {
    NumberFormat format = NumberFormat::Bullet;  // None for no marker
    Bullet bullet = Bullet::disc;
};

struct Border {
    float width = 2.25;  // points
    BorderStyle style = BorderStyle::none;
    std::optional<Color> color;  // none: that of the text

    static constexpr Color transparent = 0xFF000000;  // which no other colour is

    bool isVisible() const { return style != BorderStyle::none && width > 0 && color != transparent; }
};

/// In points; 0 for what a sheet doesn't say.
struct PaperSize {
    float width = 0;
    float height = 0;
    bool isTurned = false;  // the usual paper lies on its side
};

/// A piece of the text that a rule adds before or behind an element's own.
struct ContentPart {
    enum class Kind : std::uint8_t { text, counter, nestedCounters, attribute, openQuote, closeQuote };

    Kind kind = Kind::text;
    std::string text;     // or the name of the counter or attribute
    std::string between;  // the numbers of `nestedCounters`, which has one for each element around this one that counts
    NumberFormat format = NumberFormat::Decimal;
};

struct CounterChange {
    std::string counter;
    std::int32_t value;
};

template <class Item>
using SharedList = std::shared_ptr<const std::vector<Item>>;  // null when it is empty

/// Where the items of a flex or grid container leave room in their row.
enum class Spread : std::uint8_t { toStart, toEnd, toCenter, apart };

/// What a picture does in a box of another shape.
enum class ObjectFit : std::uint8_t { fill, contain, cover };

/// Where a floating element stands beside the text.
enum class Float : std::uint8_t { none, left, right };

struct GridColumn {
    Length width = automatic;  // as the content asks
    float share = 0;           // of the room that the others leave
    bool isRepeated = false;   // as often as `width` has room

    bool operator==(const GridColumn&) const = default;
};

/// How a flex or grid container places its items.
struct Arrangement {
    bool isColumn = false;  // "flex-direction"
    bool mayWrap = false;
    Spread spread = Spread::toStart;
    VerticalAlign align = VerticalAlign::top;
    Length gap;
    SharedList<GridColumn> columns;
    bool areFloats = false;  // which a reader takes for a row of items
};

/// The index into margins, paddings and borders.
enum Side : std::uint8_t { topSide, rightSide, bottomSide, leftSide };
template <class Value>
using Sides = std::array<Value, 4>;

/// How far a "transform" moves an element, to the right and down. Percentages are those of its own size.
struct Shift {
    Length across;
    Length down;
};

/// Custom properties, as "--accent", with their values as the sheet writes them: those of one element, then those
/// around it. Nothing is copied from the outer ones, as thousands of elements may add to thousands of variables.
struct Variables {
    std::unordered_map<std::string, std::string> own;
    std::shared_ptr<const Variables> outer;
    int depth = 0;  // how many lie around it

    /// Null for an unknown name.
    const std::string* find(const std::string& name) const {
        for (const Variables* scope = this; scope; scope = scope->outer.get()) {
            if (const auto found = scope->own.find(name); found != scope->own.end()) return &found->second;
        }
        return nullptr;
    }
};
inline const auto noVariables = std::make_shared<const Variables>();

/// What an element has from its parent unless a rule says otherwise.
struct InheritedProperties {
    FontFamily fontFamily;
    float fontSize = 12;  // points
    float rootFontSize = 12;
    bool bold = false;
    bool italic = false;
    bool smallCaps = false;
    bool upperCase = false;
    std::optional<Color> color;  // none while the page names none
    TextAlign textAlign = TextAlign::start;
    bool alignsBlocks = false;  // not the text in tables, as "center" and "align" do
    Length textIndent;
    LineHeight lineHeight;
    WhiteSpace whiteSpace = WhiteSpace::collapse;
    bool rightToLeft = false;
    bool isHidden = false;  // "visibility"; an element inside may be seen again
    ListMarker listMarker;
    std::shared_ptr<const Variables> variables = noVariables;  // all that hold here

    /// Whether letters have no size or stand outside of the window, as those behind a logo do.
    bool hidesLetters() const { return fontSize == 0 || std::abs(textIndent.resolve(windowWidth)) >= windowWidth; }
    bool keepsBlanks() const { return whiteSpace == WhiteSpace::verbatim || whiteSpace == WhiteSpace::keep; }
    bool keepsLineBreaks() const { return keepsBlanks() || whiteSpace == WhiteSpace::keepLines; }
};

struct ParagraphStyle;

/// All that the cascade says about an element. Elements with the same parent style and the same rules have the same
/// object, so whatever follows from a style and those above it can be kept by its address.
struct ComputedStyle : InheritedProperties {
    const ComputedStyle* parent = nullptr;
    /// What a rule "p.NAME" or "hN.NAME" that matches the element defines.
    const ParagraphStyle* paragraphStyle = nullptr;

    Display display = Display::inlined;
    Embedding embedding = Embedding::none;
    /// The element's own lines and those that reach it from above.
    bool underline = false;
    bool lineThrough = false;
    /// An inline element inside a raised or lowered one is so too. A relative font size doesn't make either smaller.
    VerticalAlign verticalAlign = VerticalAlign::baseline;
    std::optional<Color> backgroundColor;  // the element's own
    PageBreak pageBreakBefore = PageBreak::possible;
    PageBreak pageBreakAfter = PageBreak::possible;
    Sides<Length> margin;
    Sides<Length> padding;
    Sides<Border> border;
    bool isClippedAway = false;
    bool widthHoldsPadding = false;  // "box-sizing"
    Length width = automatic;
    Length maxWidth = automatic;
    Length height = automatic;
    Length minHeight;
    Length maxHeight = automatic;
    bool hidesOverflow = false;
    Position position = Position::usual;
    Sides<Length> offset{automatic, automatic, automatic, automatic};  // "left" and its kin
    Shift shift;
    ObjectFit objectFit = ObjectFit::fill;
    Float floating = Float::none;
    Arrangement items;        // of a flex or grid container, as the next
    bool joinsItems = false;  // to one line of text
    // Of an item in one.
    float growth = 0;
    Length basis = automatic;
    int gridSpan = 1;      // columns; 0 for a place that the sheet names, -1 for the whole row
    std::string pageName;  // of the "@page" for this block; empty for the one around it
    SharedList<CounterChange> counterResets;
    SharedList<CounterChange> counterSteps;
    // Only of text that a rule adds.
    SharedList<ContentPart> content;
    bool isTransparent = false;
    // Only of "@page".
    PaperSize paperSize;
    bool isPaperWide = false;

    bool arrangesItems() const { return display == Display::flex || display == Display::grid; }
    bool partsItems() const { return joinsItems && items.gap.value > 0; }
    /// Leaves only the padding.
    void clearBox() {
        margin = {};
        border = {};
        backgroundColor.reset();
        width = maxWidth = height = automatic;
    }
    bool isRaisedOrLowered() const {
        return display == Display::inlined &&
               (verticalAlign == VerticalAlign::sub || verticalAlign == VerticalAlign::super);
    }
};

/// A named style that a page defines.
struct ParagraphStyle {
    std::string name;                      // the class, with blanks for "_"
    int headingLevel = 0;                  // 1 to 6; 0 for "p"
    const ComputedStyle* style = nullptr;  // of such an element that stands directly in the body
};

}  // namespace folioport::html
