#include "components/pages/recording/packGlyphs.h"

namespace folioport::pages {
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

Glyph likelyAfter(Glyph glyph) {
    glyph.x += glyph.advance;
    glyph.textStart += glyph.textLength;
    return glyph;
}

}  // namespace

void packGlyphs(std::span<const Glyph> glyphs, Tape& tape) {
    tape.put(static_cast<std::uint32_t>(glyphs.size()));
    Glyph likely;
    for (const Glyph& glyph : glyphs) {
        FieldBits differing = 0;
        forEachGlyphField([&](auto field, FieldBits bit) { differing |= glyph.*field != likely.*field ? bit : 0; });
        tape.put(differing);
        forEachGlyphField([&](auto field, FieldBits bit) {
            if (differing & bit) tape.put(glyph.*field);
        });
        likely = likelyAfter(glyph);
    }
}

void unpackGlyphs(Tape::Reader& tape, std::vector<Glyph>& glyphs) {
    glyphs.resize(tape.next<std::uint32_t>());
    Glyph likely;
    for (Glyph& glyph : glyphs) {
        glyph = likely;
        const auto differing = tape.next<FieldBits>();
        forEachGlyphField([&](auto field, FieldBits bit) {
            if (differing & bit) tape.take(glyph.*field);
        });
        likely = likelyAfter(glyph);
    }
}

}  // namespace folioport::pages
