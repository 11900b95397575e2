#include "components/pages/CKwEffectPainter.h"

#include "components/common/requireSuccess.h"
#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport {
namespace {

/// What is left of a page's width or height between its margins, which a small page can't afford in full.
double insideMargins(double length) {
    constexpr double margin = 10;
    return std::max(length - 2 * margin, length / 2);
}

/// Where something begins that stands at the start (0), in the middle (1) or at the end (2) of the page's side.
double aligned(double length, double pageLength, std::int32_t place) {
    const double room = insideMargins(pageLength);
    return (pageLength - room) / 2 + (room - length) * place / 2;
}

}  // namespace

HRESULT CKwEffectPainter::SetWatermarks(const std::string& xml) {
    return answer([&] {
        const auto document = XmlDocument::parse(xml);
        const pugi::xml_node element = document->root();
        const auto number = [&]<class Number>(const char* name, Number otherwise) {
            return parseNumber<Number>(trim(element.attribute(name).value())).value_or(otherwise);
        };
        mark_ = {.text = std::string(trim(textOf(element))),
                 .font = element.attribute("font").as_string("Arial"),
                 .size = std::clamp(number("size", 48.0), 1.0, 10'000.0),
                 .color = number("color", 0x808080),
                 .alpha = number("alpha", 64),
                 .style = number("style", 0),
                 .align = std::clamp(number("align", 4), 0, 8)};
        std::ranges::replace_if(
            mark_.text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; }, ' ');
    });
}

HRESULT CKwEffectPainter::DrawWatermarks(IKwRenderer& target) {
    return mark_.text.empty() ? S_OK : answer([&] { draw(target); });
}

void CKwEffectPainter::draw(IKwRenderer& target) const {
    const auto font =
        graphics::findFont(mark_.font, mark_.style & IKwRenderer::boldStyle, mark_.style & IKwRenderer::italicStyle);
    const double fullWidth = widthOf(graphics::shapeText(font, mark_.size, mark_.text));
    const double shrinking = std::min(1.0, insideMargins(target.Width()) / fullWidth);
    const double size = mark_.size * shrinking, em = size * graphics::millimetresPerPoint;
    const double ascent = font.metrics.horizontalHeader.ascent * em;
    const double height = ascent + font.metrics.horizontalHeader.descent * em;

    const graphics::CommandGroup saved(target, IKwRenderer::saved);
    target.ResetTransform();
    target.SetShadowVisible(false);
    target.SetBrushType(IKwRenderer::solidBrush);
    target.SetBrushColor1(mark_.color);
    target.SetBrushAlpha1(mark_.alpha);
    target.SetFontName(mark_.font);
    target.SetFontSize(size);
    target.SetFontStyle(mark_.style);
    const double left = aligned(fullWidth * shrinking, target.Width(), mark_.align % 3);
    const double top = aligned(height, target.Height(), mark_.align / 3);
    common::requireSuccess(target.CommandDrawTextEx(mark_.text, "", "", left, top, 0, height, ascent, 0), target,
                           "the watermark can't be drawn");
}

}  // namespace folioport
