/*
 * Turns text styles into sized fonts, line extents and shifts from the base line. A style is
 * resolved once by its address, and styles that agree in all that decides shaping share one
 * SizedFont, with its store of words. The extent of a piece in another face starts from the
 * style's own result and departs from it only for East Asian fallbacks.
 */
#include "components/layout/text/StyledFonts.h"

#include "platform/object/Failure.h"

namespace folioport::layout {
namespace {

constexpr double smallCapitalsShare = 0.8;
constexpr double superscriptShift = 0.35, subscriptShift = -0.14;  // in em
constexpr double eastAsianLeading = 0.15;                          // of the height, above and below

std::optional<graphics::FontKind> kindOf(const FontFamily& family) {
    switch (family.kind) {
        case FontFamily::Kind::serif: return graphics::FontKind::serif;
        case FontFamily::Kind::sans: return graphics::FontKind::sans;
        case FontFamily::Kind::monospace: return graphics::FontKind::mono;
        default: return std::nullopt;
    }
}

// Gives up italic first, then bold, then both: bold italic tries [1][1], [1][0], [0][1], [0][0].
// The wanted bold and italic are passed on whichever file is taken, and a file that fails to load
// only leads to the next.
std::optional<graphics::Font> embeddedFontOf(const FontFamily& family, bool bold, bool italic) {
    for (const auto* file : {&family.embedded[bold][italic], &family.embedded[bold][0], &family.embedded[0][italic],
                             &family.embedded[0][0]}) {
        try {
            if (*file) return graphics::embeddedFont(*file, bold, italic);
        } catch (const Failure&) {  // the next one, or a stand-in
        }
    }
    return std::nullopt;
}

graphics::Font fontOf(const TextStyle& style) {
    const FontFamily& family = *style.family;
    if (auto embedded = embeddedFontOf(family, style.bold, style.italic)) return *embedded;
    graphics::Font font = graphics::findFont(family.name, style.bold, style.italic, kindOf(family));
    // The alternative is looked up only when the named font lacks the same widths. It wins if it
    // has them, or if it alone is known.
    if (font.sameWidths || family.alternative.empty()) return font;
    graphics::Font alternative = graphics::findFont(family.alternative, style.bold, style.italic, kindOf(family));
    return alternative.sameWidths || (alternative.known && !font.known) ? alternative : font;
}

Extent extentIn(const graphics::Font& font, const TextStyle& style) {
    const graphics::VerticalMetrics metrics = graphics::lineMetrics(font);
    // An ascent of 0.88 and a descent of 0.12 give a leading of 0.15, so the line gets 1.03 and
    // 0.27 em. The style's full size counts here, even for superscripts and subscripts. A raise
    // adds to the ascent, a negative one to the descent.
    const double leading = graphics::isEastAsian(font) ? (metrics.ascent + metrics.descent) * eastAsianLeading : 0;
    return {std::llround((metrics.ascent + leading) * style.size) + std::max<Length>(style.raise, 0),
            std::llround((metrics.descent + leading) * style.size) - std::min<Length>(style.raise, 0)};
}

double scriptShare(const TextStyle& style) {
    if (style.script == TextStyle::Script::baseLine) return 1;
    return style.family->name.starts_with("Aptos") ? 0.6 : 0.65;
}

}  // namespace

std::vector<graphics::ShapedRun> SizedFont::shape(std::string_view text, graphics::Direction direction) const {
    return graphics::shapeText(font_, inPoints(size_), text, direction, options_);
}

const std::vector<graphics::ShapedRun>& SizedFont::shapeWord(std::string_view word) {
    constexpr std::size_t mostWords = 10'000;
    // The store is emptied as a whole, even if the word is in it, which is why a returned
    // reference holds only until the next call.
    if (words_.size() == mostWords) words_.clear();
    const auto [known, isNew] = words_.try_emplace(std::string(word));
    if (isNew) known->second = shape(word, graphics::Direction::leftToRight);
    return known->second;
}

const StyledFont& StyledFonts::of(const TextStyle& style) {
    if (const auto known = styles_.find(&style); known != styles_.end()) return known->second;
    // The shares multiply: a superscript of size 200 at 0.65 has letters of 130 and small capitals
    // of 104.
    const Length size = std::llround(style.size * scriptShare(style));
    StyledFont styled{.letters = &sized(style, size)};
    if (style.capitals == TextStyle::Capitals::small)
        styled.smallCapitals = &sized(style, std::llround(size * smallCapitalsShare));
    styled.extent = extentIn(styled.letters->font(), style);
    styled.eastAsian = graphics::isEastAsian(styled.letters->font());
    const double shift = style.script == TextStyle::Script::superscript ? superscriptShift
                         : style.script == TextStyle::Script::subscript ? subscriptShift
                                                                        : 0;
    // The shift is taken from the full size, not the reduced one: at 200, a superscript rises by
    // 70 and a subscript sinks by 28, on top of the raise.
    styled.shift = style.raise + std::llround(shift * style.size);
    return styles_[&style] = styled;
}

Extent StyledFonts::extentOf(const TextStyle& style, const std::shared_ptr<const FontFile>& face) {
    const StyledFont& own = of(style);
    const graphics::Font& font = own.letters->font();
    // A fallback changes the extent only if it is East Asian and the style's own font is neither
    // that nor a symbol font.
    if (own.eastAsian || face == font.file || font.symbols) return own.extent;
    auto fallback = fallbacks_.find(face);
    if (fallback == fallbacks_.end()) fallback = fallbacks_.emplace(face, graphics::fallbackFont(face)).first;
    return graphics::isEastAsian(fallback->second) ? extentIn(fallback->second, style) : own.extent;
}

SizedFont& StyledFonts::sized(const TextStyle& style, Length size) {
    // A ligature has no gap inside to take letter spacing, so spacing turns ligatures off. The key
    // holds the result, not the two settings.
    const bool ligatures = style.ligatures && style.spacing == 0;
    const std::tuple key(style.family, style.bold, style.italic, size, style.kerning, ligatures);
    if (const auto known = fonts_.find(key); known != fonts_.end()) return known->second;
    // The map's nodes stay where they are when others are added, so the pointers kept in each
    // StyledFont remain valid.
    return fonts_
        .try_emplace(key, fontOf(style), size, graphics::ShapingOptions{style.kerning, ligatures, true, ideographs_})
        .first->second;
}

}  // namespace folioport::layout
