/*
 * Lends shaping faces from a pool, with the mutex held while a face is taken or given back but not
 * while it shapes. Both public calls take a face, use it alone and return it, so the pool never
 * holds more faces than calls once ran at the same time.
 */
#include "graphics/fonts/faces/Shaper.h"

#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::graphics {

const IKwTextShaper& textShaper() {
    // When the lambda throws, the static stays unset and the next call tries again.
    static const auto& shaper = *new Ref([] {  // outlives every thread
        constexpr std::string_view className = "CKwTextShaper";
        auto component = create<IKwTextShaper>(className);
        if (!component)
            throw Failure(errorUnexpected, whyNotCreated(className, "the component CKwTextShaper is missing"));
        return component;
    }());
    return *shaper;
}

Shaper::Shaper(std::string_view program, std::int32_t faceIndex) : program_(program), faceIndex_(faceIndex) {}

std::unique_ptr<IKwTextShaper::Face> Shaper::takeFace() const {
    const std::lock_guard lock(mutex_);
    if (idleFaces_.empty()) return textShaper().OpenFace(program_, faceIndex_);
    auto face = std::move(idleFaces_.back());
    idleFaces_.pop_back();
    return face;
}

void Shaper::giveBack(std::unique_ptr<IKwTextShaper::Face> face) const {
    const std::lock_guard lock(mutex_);
    idleFaces_.push_back(std::move(face));
}

std::vector<ShaperGlyph> Shaper::shape(const ShaperInput& input, const ShapingOptions& options) const {
    auto face = takeFace();
    // If this throws, the face is destroyed with its pointer instead of going back to the pool.
    auto glyphs = face->shape(input, options);
    giveBack(std::move(face));
    return glyphs;
}

std::uint32_t Shaper::verticalGlyphOf(char32_t character) const {
    auto face = takeFace();
    const std::uint32_t glyph = face->verticalGlyphOf(character);
    giveBack(std::move(face));
    return glyph;
}

}  // namespace folioport::graphics
