#include "graphics/drawing/recording/GlyphPacker.h"

#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

using FieldBits = std::uint16_t;

/// Calls `visit` with each field of a glyph and a bit of its own.
template <class Visit>
void forEachGlyphField(Visit visit) {
    FieldBits bit = 1;
    const auto each = [&](auto... fields) { ((visit(fields, bit), bit <<= 1), ...); };
    each(&Glyph::id, &Glyph::x, &Glyph::y, &Glyph::advance, &Glyph::stretch, &Glyph::textStart, &Glyph::textLength,
         &Glyph::code, &Glyph::cid, &Glyph::codeLength);
}

}  // namespace

void GlyphPacker::pack(std::span<const Glyph> glyphs, std::string_view text, Tape& tape) {
    tape.put(static_cast<std::uint32_t>(glyphs.size()));
    Glyph before;
    for (const Glyph& glyph : glyphs) {
        Glyph& guess = guessAfter(before, text);
        FieldBits differing = 0;
        forEachGlyphField([&](auto field, FieldBits bit) { differing |= glyph.*field != guess.*field ? bit : 0; });
        tape.put(differing);
        forEachGlyphField([&](auto field, FieldBits bit) {
            if (differing & bit) tape.put(glyph.*field);
        });
        before = guess = glyph;
    }
}

void GlyphPacker::unpack(Tape::Reader& tape, std::string_view text, std::vector<Glyph>& glyphs) {
    glyphs.resize(tape.next<std::uint32_t>());
    Glyph before;
    for (Glyph& glyph : glyphs) {
        Glyph& guess = guessAfter(before, text);
        const auto differing = tape.next<FieldBits>();
        forEachGlyphField([&](auto field, FieldBits bit) {
            if (differing & bit) tape.take(guess.*field);
        });
        before = glyph = guess;
    }
}

/// The caller makes the guess the true glyph, which is so kept for the next time.
Glyph& GlyphPacker::guessAfter(const Glyph& before, std::string_view text) {
    const std::uint32_t textStart = before.textStart + before.textLength;
    std::string_view rest = text.substr(std::min<std::size_t>(textStart, text.size()));
    Glyph& guess = lastByCharacter_[(rest.empty() ? 0 : takeCharacter(rest)) % lastByCharacter_.size()];
    guess.x = before.x + before.advance;
    guess.y = before.y;
    guess.textStart = textStart;
    return guess;
}

}  // namespace folioport::graphics
