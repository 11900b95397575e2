#include "components/xps/text/GlyphLine.h"

#include "components/xps/markup/values.h"
#include "components/xps/text/GlyphEntry.h"
#include "graphics/fonts/faces/Face.h"
#include "interfaces/IKwRenderer.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// What a Glyphs element says, whatever its font.
struct Writing {
    explicit Writing(pugi::xml_node node)
        : text(valueOf(node, "UnicodeString")),
          indices(valueOf(node, "Indices")),
          origin{numberOf(node, "OriginX"), numberOf(node, "OriginY")},
          em(numberOf(node, "FontRenderingEmSize")),
          isRightToLeft(leadingNumber(valueOf(node, "BidiLevel")) % 2 != 0),
          isSideways(flagOf(node, "IsSideways")),
          embolden(valueOf(node, "StyleSimulations").starts_with("Bold")),
          slant(valueOf(node, "StyleSimulations").ends_with("ItalicSimulation")) {
        constexpr std::string_view escape = "{}";
        if (text.starts_with(escape)) text.remove_prefix(escape.size());
    }

    std::string_view text;
    std::string_view indices;
    Point origin;
    double em;
    bool isRightToLeft, isSideways, embolden, slant;
};

std::shared_ptr<const FontFile> fontOf(const Element& glyphs, Package& package) {
    constexpr std::int32_t lastFace = 255;
    const std::string_view address = valueOf(glyphs.node, "FontUri");
    const std::size_t sign = address.rfind('#');
    const std::int32_t face = sign == address.npos ? 0 : leadingNumber(address.substr(sign + 1));
    const auto part = package.find(glyphs.scope.part, address.substr(0, sign));
    return part && face >= 0 && face <= lastFace ? package.font(*part, face) : nullptr;
}

/// Whole characters, of at least so many units of UTF-16.
std::string_view takeCharacters(std::string_view& text, int units) {
    constexpr char32_t lastSingleUnit = 0xFFFF;
    const std::string_view before = text;
    while (units > 0 && !text.empty()) units -= takeCharacter(text) > lastSingleUnit ? 2 : 1;
    return before.substr(0, before.size() - text.size());
}

/// Sets one glyph after another in the element's own font.
class Typesetter {
public:
    Typesetter(const Writing& writing, const graphics::Face& face) : writing_(writing), face_(face) {}

    std::vector<Glyph> set() {
        std::string_view text = writing_.text, indices = writing_.indices;
        while (!text.empty() || !indices.empty()) {
            const GlyphEntry first = GlyphEntry::take(indices);
            const std::string_view characters = takeCharacters(text, first.characters);
            if (!first.index && characters.empty()) continue;
            Glyph& carrier = add(first, characters);
            carrier.textStart = static_cast<std::uint32_t>(characters.data() - writing_.text.data());
            carrier.textLength = static_cast<std::uint16_t>(characters.size());
            for (int i = 1; i < first.glyphs && !indices.empty(); ++i) add(GlyphEntry::take(indices), characters);
        }
        return std::move(glyphs_);
    }

private:
    Glyph& add(const GlyphEntry& entry, std::string_view characters) {
        const std::uint32_t id = entry.index          ? *entry.index
                                 : characters.empty() ? 0
                                                      : face_.glyphOf(takeCharacter(characters));
        const double width = face_.advance(id) / face_.unitsPerEm();
        const Point place = writing_.origin + advance(entry, width) * writing_.em;
        return glyphs_.emplace_back(Glyph{id, static_cast<float>(place.x), static_cast<float>(place.y),
                                          static_cast<float>(width * writing_.em)});
    }

    /// Moves the pen, and answers where the glyph stands; in em from the origin.
    Point advance(const GlyphEntry& entry, double width) {
        const graphics::VerticalMetrics& heights = face_.metrics().typographic;
        const double along = pen_ + entry.uOffset;
        pen_ += entry.advance.value_or(writing_.isSideways ? heights.ascent + heights.descent : width);
        // Seen upright, sideways glyphs hang below each other, by the middle of their tops.
        if (writing_.isSideways) return {entry.vOffset - width / 2, along + heights.ascent};
        return {writing_.isRightToLeft ? -along - width : along, -entry.vOffset};
    }

    const Writing& writing_;
    const graphics::Face& face_;
    double pen_ = 0;
    std::vector<Glyph> glyphs_;
};

std::int32_t styleBits(bool bold, bool italic) {
    return (bold ? IKwRenderer::boldStyle : 0) | (italic ? IKwRenderer::italicStyle : 0);
}

GlyphLine setInOwnFont(const Writing& writing, const std::shared_ptr<const FontFile>& font) {
    constexpr Matrix quarterTurnToTheLeft{0, -1, 1, 0, 0, 0};
    const graphics::Face& face = graphics::Face::of(*font);
    GlyphLine line{.turn = writing.isSideways ? quarterTurnToTheLeft.about(writing.origin) : Matrix(),
                   .em = writing.em,
                   .family = face.family(),
                   .style = styleBits(face.style().bold || writing.embolden, face.style().italic || writing.slant)};
    line.runs.push_back(
        {font, std::string(writing.text), Typesetter(writing, face).set(), writing.embolden, writing.slant});
    return line;
}

GlyphLine setInStandIn(const Writing& writing) {
    using graphics::Direction;
    constexpr const char* family = "Arial";
    auto runs =
        graphics::shapeText(graphics::findFont(family, writing.embolden, writing.slant), inPoints(writing.em),
                            writing.text, writing.isRightToLeft ? Direction::rightToLeft : Direction::leftToRight);
    const double left = writing.origin.x - (writing.isRightToLeft ? graphics::widthOf(runs) : 0);
    return {std::move(runs), Matrix::translation(left, writing.origin.y), writing.em, family,
            styleBits(writing.embolden, writing.slant)};
}

}  // namespace

GlyphLine GlyphLine::read(const Element& glyphs, Package& package) {
    const Writing writing(glyphs.node);
    if (writing.em <= 0) return {};
    const auto font = fontOf(glyphs, package);
    return font ? setInOwnFont(writing, font) : setInStandIn(writing);
}

Box GlyphLine::bounds() const {
    constexpr double ascent = 1, descent = 0.25;
    std::optional<Box> bounds;
    for (const graphics::ShapedRun& run : runs) {
        for (const Glyph& glyph : run.glyphs)
            extend(bounds, Box{glyph.x, glyph.y - ascent * em, glyph.advance, (ascent + descent) * em});
    }
    return turn.around(bounds.value_or(Box()));
}

}  // namespace folioport::xps
