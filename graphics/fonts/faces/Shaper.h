#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

#include "graphics/fonts/shapeText.h"
#include "interfaces/IKwTextShaper.h"

namespace folioport::graphics {

/// A piece of a text in one script, to be shaped in the sight of its neighbours.
struct ShaperInput {
    std::u32string_view text;
    std::size_t start;
    std::size_t end;
    std::uint32_t script;  // its tag in ISO 15924
    Direction direction;
};

/// In the face's units, y growing upwards.
struct ShaperGlyph {
    std::uint32_t id;
    std::uint32_t cluster;  // where the cluster's first character stands in the text
    std::int32_t advance;
    std::int32_t xOffset = 0;
    std::int32_t yOffset = 0;
};

/// Throws Failure when the component is missing.
const IKwTextShaper& textShaper();

/// Shapes text with HarfBuzz in one face. Threads that shape at the same time get a HarfBuzz font each.
class Shaper {
public:
    Shaper(std::string_view program, std::int32_t faceIndex);

    /// The glyphs from left to right.
    std::vector<ShaperGlyph> shape(const ShaperInput& input, const ShapingOptions& options) const;
    /// The glyph of a character in vertical text, where brackets and dashes look otherwise; 0 when there is none.
    std::uint32_t verticalGlyphOf(char32_t character) const;

private:
    std::unique_ptr<IKwTextShaper::Face> takeFace() const;
    void giveBack(std::unique_ptr<IKwTextShaper::Face> face) const;

    std::string_view program_;
    std::int32_t faceIndex_;
    mutable std::mutex mutex_;
    mutable std::vector<std::unique_ptr<IKwTextShaper::Face>> idleFaces_;
};

}  // namespace folioport::graphics
