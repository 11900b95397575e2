#include "components/layout/math/MathSetting.h"

#include "components/layout/math/mathLetters.h"
#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

MathBox boxOfSign(const MathFont::Sign& sign, std::string_view text, const MathSetting& setting) {
    const double em = inMillimetres(setting.size());
    graphics::ShapedRun run{MathFont::standard().font().file, std::string(text)};
    for (const auto& part : sign.parts) {
        run.glyphs.push_back({part.glyph, float(part.x * em), float(-part.y * em), float(part.advance * em)});
    }
    run.glyphs.front().textLength = text.size();
    return {.boxes = {{{}, Glyphs{std::move(run), setting.style, setting.size(), setting.color()}}},
            .width = setting.em(sign.width),
            .ascent = setting.em(sign.ascent),
            .descent = setting.em(sign.descent),
            .isOneSign = true,
            .italicCorrection = setting.em(sign.italicCorrection),
            .accentPlace = setting.em(sign.accentPlace)};
}

MathBox boxOfText(std::string_view text, const graphics::Font& font, const MathSetting& setting) {
    constexpr double usualAscent = 0.75, usualDescent = 0.2;
    auto runs = graphics::shapeText(font, inPoints(setting.size()), text);
    MathBox box{{}, fromMillimetres(graphics::widthOf(runs)), setting.em(usualAscent), setting.em(usualDescent)};
    for (auto& run : runs)
        box.boxes.push_back({{}, Glyphs{std::move(run), setting.style, setting.size(), setting.color()}});
    return box;
}

std::optional<MathFont::Sign> stretchedSign(std::string_view text, bool upright, Length length,
                                            const MathSetting& setting) {
    if (text.empty()) return std::nullopt;
    const char32_t character = takeCharacter(text);
    return text.empty() ? MathFont::standard().stretched(character, upright, 1.0 * length / setting.size())
                        : std::nullopt;
}

}  // namespace

void MathSetting::addSigns(const Equation& signs, std::vector<MathBox>& row) const {
    const MathSetting own{signs.style, level, display};
    const MathFont& math = MathFont::standard();
    if (signs.ordinary) {
        return row.push_back(boxOfText(
            signs.text, graphics::findFont(own.style->family->name, own.style->bold, own.style->italic), own));
    }
    for (std::string_view rest = signs.text; !rest.empty();) {
        std::string_view text = rest;
        const char32_t character = takeCharacter(rest);
        text.remove_suffix(rest.size());
        if (character >= U'\u2061' && character <= U'\u2064') continue;  // these only bind
        if (character == '&') {  // for the space around it, it is like the sign before it
            row.push_back({.role = row.empty() ? MathBox::Role::opening : row.back().role, .aligns = true});
            continue;
        }
        const auto sign = math.sign(mathLetterOf(character, signs));
        row.push_back(sign ? boxOfSign(*sign, text, own) : boxOfText(text, math.font(), own));
        row.back().role = roleOf(character);
    }
}

MathBox MathSetting::tallSign(std::string_view text, Length height) const {
    const auto sign = stretchedSign(text, true, height, *this);
    if (!sign) return text.empty() ? MathBox{} : boxOfText(text, MathFont::standard().font(), *this);
    MathBox box = boxOfSign(*sign, text, *this), centred{.italicCorrection = box.italicCorrection};
    const Length raise = (*this)[Constant::axisHeight] - (box.ascent - box.descent) / 2;
    centred.append(std::move(box), raise);
    return centred;
}

MathBox MathSetting::wideSign(std::string_view text, Length width) const {
    const auto sign = stretchedSign(text, false, width, *this);
    if (!sign) return text.empty() ? MathBox{} : boxOfText(text, MathFont::standard().font(), *this);
    MathBox box = boxOfSign(*sign, text, *this);
    moveBoxes(box.boxes, -em(sign->inkLeft), 0);
    box.width = em(sign->inkRight - sign->inkLeft);
    return box;
}

}  // namespace folioport::layout
