#include "components/html/writer/text/blockLook.h"

#include <algorithm>

namespace folioport::html::writer {
namespace {

const TextLook& lookOfEmptyLine(TextLooks& looks, const TextLook& style, const TextLook& mark) {
    if (mark.halfPoints == style.halfPoints) return style;
    TextLook look = style;
    look.halfPoints = mark.halfPoints;
    return looks.unified(look);
}

TextLook lookRoundRuns(TextLook look, const std::vector<const TextLook*>& runs) {
    const auto follow = [&](auto TextLook::*member) {
        if (std::ranges::none_of(runs, [&](const TextLook* run) { return run->*member == look.*member; }))
            look.*member = runs.front()->*member;
    };
    if (!runs.front()->family.empty()) follow(&TextLook::family);
    follow(&TextLook::halfPoints);
    if (look.isBold) follow(&TextLook::isBold);
    if (look.isItalic) follow(&TextLook::isItalic);
    follow(&TextLook::hasSmallCaps);
    follow(&TextLook::isUpperCase);
    follow(&TextLook::color);
    // No run can take away the lines of its block.
    if (std::ranges::any_of(runs, [&](const TextLook* run) { return run->decoration != look.decoration; }))
        look.decoration = "none";
    return look;
}

}  // namespace

const TextLook& blockLookOf(Writing& writing, const document::SeenParagraph& paragraph, Pieces pieces, Ink ink) {
    const TextLook& style = *writing.sheet.styleOf(*paragraph.property).text;
    std::vector<const TextLook*> runs;
    for (const document::SeenPiece& piece : pieces)
        if (holds_alternative<document::SeenText>(piece.content))
            runs.push_back(&writing.looks.of(piece.property, ink));
    if (runs.empty()) return lookOfEmptyLine(writing.looks, style, writing.looks.of(paragraph.markProperty, ink));
    const bool isUsual = std::ranges::count(runs, &style) == std::ssize(runs);
    return isUsual ? style : writing.looks.unified(lookRoundRuns(style, runs));
}

}  // namespace folioport::html::writer
