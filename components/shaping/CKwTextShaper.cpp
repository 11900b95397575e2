/*
 * Shapes text with HarfBuzz, and finds the vertical glyph and the base letter of single
 * characters. OpenFace gives a face that owns one font and one buffer. Each call on it empties the
 * buffer, fills it, shapes and copies the glyphs out, so the results don't depend on the next
 * call. As its calls share the buffer, two threads must not use one face at the same time.
 */
#include "components/shaping/CKwTextShaper.h"

#include <array>

#include <hb.h>

#include "graphics/fonts/faces/Shaper.h"

namespace folioport {

using namespace graphics;

namespace {

// The whole text goes in with the range to shape, so HarfBuzz sees the characters around it and
// can join an Arabic letter at its edge. Clusters therefore count from the beginning of the text,
// not from input.start.
void fillBuffer(hb_buffer_t* buffer, const ShaperInput& input) {
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(input.text.data()), input.text.size(),
                        input.start, input.end - input.start);
    hb_buffer_set_script(buffer, static_cast<hb_script_t>(input.script));
    hb_buffer_set_direction(buffer, input.direction == Direction::leftToRight ? HB_DIRECTION_LTR : HB_DIRECTION_RTL);
}

/// Nobody names a text's language, so no forms of one count: a face may have those of Urdu in the place of the usual
/// Persian digits.
std::array<hb_feature_t, 4> featuresFor(const ShapingOptions& options) {
    const auto feature = [](const char* tag, bool on) {
        return hb_feature_t{HB_TAG(tag[0], tag[1], tag[2], tag[3]), on, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    };
    // HarfBuzz applies these features by default, so one that is off must be passed with the value
    // 0; leaving it out would keep it on.
    return {feature("kern", options.kerning), feature("liga", options.ligatures), feature("clig", options.ligatures),
            feature("locl", false)};
}

std::vector<ShaperGlyph> glyphsIn(hb_buffer_t* buffer) {
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    // Without positions the result is empty, and the loop doesn't touch the null pointer.
    std::vector<ShaperGlyph> glyphs(places ? count : 0);
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        // After shaping, codepoint holds the number of a glyph, no longer a character.
        glyphs[i] = {infos[i].codepoint, infos[i].cluster, places[i].x_advance, places[i].x_offset, places[i].y_offset};
    }
    return glyphs;
}

class HarfBuzzFace : public IKwTextShaper::Face {
public:
    HarfBuzzFace(std::string_view program, std::int32_t faceIndex) {
        // The blob only points to the program's bytes, so these must outlive the face.
        hb_blob_t* blob = hb_blob_create(program.data(), program.size(), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
        hb_face_t* face = hb_face_create(blob, faceIndex);
        // No scale is set, so advances and offsets come in the font's own units. The font keeps
        // the face and the face keeps the blob, which is why both can be given up below.
        font_.reset(hb_font_create(face));
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }

    std::vector<ShaperGlyph> shape(const ShaperInput& input, const ShapingOptions& options) override {
        fillBuffer(buffer_.get(), input);
        const auto features = featuresFor(options);
        hb_shape(font_.get(), buffer_.get(), features.data(), features.size());
        return glyphsIn(buffer_.get());
    }

    // Shaping from top to bottom makes HarfBuzz apply the font's vertical forms. The result is 0
    // when no glyph comes out, which is also the number of the missing glyph.
    std::uint32_t verticalGlyphOf(char32_t character) override {
        hb_buffer_t* const buffer = buffer_.get();
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(&character), 1, 0, 1);
        hb_buffer_set_direction(buffer, HB_DIRECTION_TTB);
        hb_buffer_set_script(buffer, hb_unicode_script(hb_unicode_funcs_get_default(), character));
        hb_shape(font_.get(), buffer, nullptr, 0);
        const auto glyphs = glyphsIn(buffer);
        return glyphs.empty() ? 0 : glyphs[0].id;
    }

private:
    std::unique_ptr<hb_font_t, decltype(&hb_font_destroy)> font_{nullptr, hb_font_destroy};
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer_{hb_buffer_create(), hb_buffer_destroy};
};

}  // namespace

std::unique_ptr<IKwTextShaper::Face> CKwTextShaper::OpenFace(std::string_view program, std::int32_t faceIndex) const {
    return std::make_unique<HarfBuzzFace>(program, faceIndex);
}

char32_t CKwTextShaper::BaseLetterOf(char32_t character) const {
    hb_codepoint_t base = character, mark = 0;
    // Each round splits off one mark: U+1EA5 becomes U+00E2, then U+0061, which can't be split and
    // ends the loop.
    while (hb_unicode_decompose(hb_unicode_funcs_get_default(), base, &base, &mark)) {
    }
    return base;
}

}  // namespace folioport
