#include "graphics/drawing/recording/GlyphPacker.h"

#include <bit>

#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

using FieldBits = std::uint16_t;

/// Calls `visit` with each field of a glyph and a bit of its own.
template <class Visit>
void forEachGlyphField(Visit visit) {
    FieldBits bit = 1;
    const auto each = [&](auto... fields) { ((visit(fields, bit), bit <<= 1), ...); };
    each(&Glyph::x, &Glyph::y, &Glyph::id, &Glyph::advance, &Glyph::stretch, &Glyph::textStart, &Glyph::textLength,
         &Glyph::code, &Glyph::cid, &Glyph::codeLength);
}
constexpr FieldBits onlyX = 1;

/// A glyph whose place is off by no more than rounding takes one byte: this, and by how many floats. Of others it is
/// the first byte, and the differing fields follow.
constexpr std::int32_t noStep = 127, fieldsFollow = 255;

std::int32_t bitsOf(float value) { return std::bit_cast<std::int32_t>(value); }

}  // namespace

void GlyphPacker::pack(std::span<const Glyph> glyphs, std::string_view text, Tape& tape) {
    tape.put(static_cast<std::uint32_t>(glyphs.size()));
    before_ = &beginning_;
    for (const Glyph& glyph : glyphs) {
        const Glyph guess = guessNext(text);
        FieldBits differing = 0;
        forEachGlyphField([&](auto field, FieldBits bit) { differing |= glyph.*field != guess.*field ? bit : 0; });
        const std::int64_t step = std::int64_t{bitsOf(glyph.x)} - bitsOf(guess.x) + noStep;
        if (differing <= onlyX && step >= 0 && step < fieldsFollow) {
            tape.put(static_cast<std::uint8_t>(step));
        } else {
            tape.put(static_cast<std::uint8_t>(fieldsFollow));
            tape.put(differing);
            forEachGlyphField([&](auto field, FieldBits bit) {
                if (differing & bit) tape.put(glyph.*field);
            });
        }
        learn(glyph);
    }
}

void GlyphPacker::unpack(Tape::Reader& tape, std::string_view text, std::vector<Glyph>& glyphs) {
    glyphs.resize(tape.next<std::uint32_t>());
    before_ = &beginning_;
    for (Glyph& glyph : glyphs) {
        glyph = guessNext(text);
        if (const std::int32_t step = tape.next<std::uint8_t>(); step != fieldsFollow) {
            glyph.x = std::bit_cast<float>(bitsOf(glyph.x) + (step - noStep));
        } else {
            const auto differing = tape.next<FieldBits>();
            forEachGlyphField([&](auto field, FieldBits bit) {
                if (differing & bit) tape.take(glyph.*field);
            });
        }
        learn(glyph);
    }
}

Glyph GlyphPacker::guessNext(std::string_view text) {
    const Glyph& before = before_->glyph;
    const std::uint32_t textStart = before.textStart + before.textLength;
    std::string_view rest = text.substr(std::min<std::size_t>(textStart, text.size()));
    next_ = &byCharacter_[(rest.empty() ? 0 : takeCharacter(rest)) % byCharacter_.size()];
    Glyph guess = next_->glyph;
    guess.x = before.x + before_->step;
    guess.y = before.y;
    guess.textStart = textStart;
    return guess;
}

void GlyphPacker::learn(const Glyph& glyph) {
    before_->step = glyph.x - before_->glyph.x;
    next_->glyph = glyph;
    before_ = next_;
}

}  // namespace folioport::graphics
