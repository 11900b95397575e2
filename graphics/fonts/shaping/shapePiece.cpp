#include "graphics/fonts/shaping/shapePiece.h"

#include <algorithm>

#include "graphics/fonts/faces/Shaper.h"
#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

// Latin letters, and the punctuation and currency signs that go with them.
bool isPlainCharacter(char32_t c) {
    if (c < 0x7F) return c >= ' ';
    return (c >= 0xA0 && c < 0x2B0 && !isInvisible(c)) || (c >= 0x1E00 && c < 0x1F00) || (c >= 0x2010 && c < 0x2028) ||
           (c >= 0x202F && c < 0x2060) || (c >= 0x20A0 && c < 0x20D0);
}

std::vector<ShaperGlyph> glyphsFromTable(const Face& face, const ShaperInput& input) {
    std::vector<ShaperGlyph> glyphs;
    glyphs.reserve(input.end - input.start);
    for (std::uint32_t i = input.start; i < input.end; ++i) {
        const bool shows = !isInvisible(input.text[i]);
        const std::uint32_t id = face.glyphOf(shows ? input.text[i] : ' ');
        glyphs.push_back({id, i, shows ? static_cast<std::int32_t>(face.advance(id)) : 0});
    }
    if (input.direction == Direction::rightToLeft) std::ranges::reverse(glyphs);
    return glyphs;
}

std::vector<ShaperGlyph> glyphsOf(const Piece& piece, const ShapingText& text, const ShapingOptions& options) {
    const Face& face = piece.chosen.face();
    const ShaperInput input{text.codes, piece.start, piece.end, piece.script, piece.direction()};
    const bool mirrors = input.direction == Direction::rightToLeft;
    if (face.shaper() && (piece.needsShaper || mirrors || options.kerning || options.ligatures)) {
        auto glyphs = face.shaper()->shape(input, options);
        if (!glyphs.empty()) return glyphs;
    }
    return glyphsFromTable(face, input);
}

void placeGlyphs(ShapedRun& run, std::span<const ShaperGlyph> shaped, const ShapingText& text, double em) {
    const Face& face = Face::of(*run.font);
    const double scale = em / face.unitsPerEm();
    std::int64_t pen = 0;
    run.glyphs.reserve(shaped.size());
    for (const ShaperGlyph& glyph : shaped) {
        const bool isHidden =
            glyph.advance == 0 && (glyph.id == face.glyphOf(' ') || isInvisible(text.codes[glyph.cluster]));
        run.glyphs.push_back({.id = glyph.id,
                              .x = static_cast<float>((pen + glyph.xOffset) * scale),
                              .y = static_cast<float>(-glyph.yOffset * scale),
                              .advance = isHidden ? 0 : static_cast<float>(face.advance(glyph.id) * scale),
                              .textStart = glyph.cluster});
        run.steps.push_back(static_cast<float>(glyph.advance * scale));
        pen += glyph.advance;
    }
    run.width = pen * scale;
}

// The glyphs are in reading order, and `textStart` is still the place of their cluster's first character.
void attachText(ShapedRun& run, const Piece& piece, const ShapingText& text) {
    std::size_t character = piece.start;
    for (auto first = run.glyphs.begin(); first != run.glyphs.end();) {
        const std::uint32_t cluster = first->textStart, start = run.text.size();
        auto next = first;
        for (; next != run.glyphs.end() && next->textStart <= cluster; ++next) next->textStart = start;
        const std::size_t end = next == run.glyphs.end() ? piece.end : next->textStart;
        for (; character < end; ++character) appendUtf8(run.text, text.meaning[character]);
        first->textLength = run.text.size() - start;
        first = next;
    }
}

// Turns the order of the clusters, and leaves each one's letter before its marks.
void reverseClusters(ShapedRun& run) {
    std::vector<Glyph>& glyphs = run.glyphs;
    std::ranges::reverse(glyphs);
    for (auto first = glyphs.begin(); first != glyphs.end();) {
        const auto next = std::find_if(first, glyphs.end(), [](const Glyph& g) { return g.textLength > 0; }) + 1;
        std::reverse(first, next);
        std::reverse(run.steps.begin() + (first - glyphs.begin()), run.steps.begin() + (next - glyphs.begin()));
        first = next;
    }
}

}  // namespace

ShapedRun shapePiece(const Piece& piece, const ShapingText& text, double em, const ShapingOptions& options) {
    ShapedRun run{.font = *piece.chosen.file, .embolden = piece.chosen.embolden, .slant = piece.chosen.slant};
    placeGlyphs(run, glyphsOf(piece, text, options), text, em);
    const bool backward = piece.direction() == Direction::rightToLeft;
    if (backward) std::ranges::reverse(run.glyphs);
    attachText(run, piece, text);
    if (backward) reverseClusters(run);
    return run;
}

std::optional<ShapedRun> shapePlainText(const Font& font, std::string_view text, double em) {
    const Face& face = Face::of(*font.file);
    const double scale = em / face.unitsPerEm();
    std::vector<Glyph> glyphs;
    glyphs.reserve(text.size());
    std::int64_t pen = 0;
    for (std::size_t start = 0, length = 1; start < text.size(); start += length) {
        char32_t character = static_cast<unsigned char>(text[start]);
        length = 1;
        if (character >= 0x80) {
            std::string_view rest = text.substr(start);
            character = takeCharacter(rest);
            length = text.size() - start - rest.size();
        }
        const std::uint32_t id = isPlainCharacter(character) ? face.glyphOf(character) : 0;
        if (id == 0) return std::nullopt;
        const std::uint32_t advance = face.advance(id);
        Glyph& glyph = glyphs.emplace_back();
        glyph.id = id;
        glyph.x = pen * scale;
        glyph.advance = advance * scale;
        glyph.textStart = start;
        glyph.textLength = length;
        pen += advance;
    }
    return ShapedRun{font.file, std::string(text), std::move(glyphs), font.embolden, font.slant, 0, pen * scale};
}

}  // namespace folioport::graphics
