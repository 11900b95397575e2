/*
 * Measures characters one by one in a font chosen by family, weight, slant and kind, and gives the
 * widths in the order of the characters, as shares of the em.
 */
#include "components/letterwidths/CKwLetterWidths.h"

#include <optional>

#include "graphics/drawing/geometry.h"
#include "graphics/fonts/shapeText.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

std::optional<graphics::FontKind> kindOf(IKwLetterWidths::Font::Kind kind) {
    using enum IKwLetterWidths::Font::Kind;
    switch (kind) {
        case serif: return graphics::FontKind::serif;
        case sans: return graphics::FontKind::sans;
        case mono: return graphics::FontKind::mono;
        // Any other kind leaves the choice of the font to the remaining properties.
        default: return std::nullopt;
    }
}

}  // namespace

std::vector<float> CKwLetterWidths::WidthsOf(const Font& font, std::u32string_view characters) const try {
    constexpr double size = 1 / graphics::millimetresPerPoint;  // so that an em is one millimetre
    constexpr graphics::ShapingOptions asInLayout{.ownWidths = true};
    const graphics::Font found = graphics::findFont(font.family, font.bold, font.italic, kindOf(font.kind));
    std::vector<float> widths;
    // Each character is shaped alone, so kerning and ligatures between neighbours don't enter into
    // the widths.
    for (const char32_t character : characters) {
        std::string text;
        appendUtf8(text, character);
        const auto runs = graphics::shapeText(found, size, text, graphics::Direction::leftToRight, asInLayout);
        widths.push_back(static_cast<float>(graphics::widthOf(runs)));
    }
    return widths;
} catch (const Failure&) {
    return {};
}

}  // namespace folioport
