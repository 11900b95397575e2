#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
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

/// "contents" is `inlined`. The inline kin of flex and grid are `inlineBlock`, which a computed style tells by
/// `isBoxInLine`.
enum class Display : std::uint8_t {
    inlined,
    inlineBlock,
    block,
    flowRoot,
    flex,
    grid,
    listItem,
    table,
    rowGroup,
    row,
    cell,
    none
};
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

/// Below which floating elements another begins; bits.
enum class Clear : std::uint8_t { none, left, right, both };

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

}  // namespace folioport::html
