/*
 * Settles size, depth and colour space of an image from its dictionary, lets a header from the
 * data override them, and then checks the result once for both sources. Callers may rely on
 * positive sizes, a space that isn't null and a bounded row.
 */
#include "components/pdfreader/images/ImageLayout.h"

#include <utility>

namespace folioport::pdfreader {

std::optional<ImageLayout> ImageLayout::read(const PdfObject& dictionary, const GrColorSpace* space,
                                             const std::optional<ImageParameters>& header) {
    constexpr std::size_t mostSamplesInRow = 1 << 24;
    constexpr int mostBits = 16;
    // A value of another type counts as missing; the 0 it gets as width, height or bits fails the
    // checks below.
    const auto wholeNumber = [&](std::string_view key, std::string_view shortKey, std::int32_t otherwise = 0) {
        const PdfObject& value = dictionary.dictGet(key, shortKey);
        return value.isWholeNumber() ? value.asInt() : otherwise;
    };
    const PdfObject& stencilFlag = dictionary.dictGet("ImageMask", "IM");
    if (!stencilFlag.isNull() && !stencilFlag.isBool()) return std::nullopt;
    const bool isStencil = stencilFlag.asBool();

    ImageLayout layout{wholeNumber("Width", "W"), wholeNumber("Height", "H"),
                       wholeNumber("BitsPerComponent", "BPC", isStencil ? 1 : 0),
                       isStencil ? &GrColorSpace::deviceGray() : space};
    if (header) {
        // The dictionary's space survives if its number of components agrees with the header;
        // otherwise three components, for example, get the device space for three.
        const bool fits = space && std::cmp_equal(space->componentCount(), header->components);
        layout = {header->width, header->height, header->bits,
                  fits ? space : GrColorSpace::deviceSpaceOf(header->components)};
    }
    if (layout.width < 1 || layout.height < 1 || !layout.space) return std::nullopt;
    if (layout.bits < 1 || layout.bits > (isStencil ? 1 : mostBits)) return std::nullopt;
    // The width is known to be positive here. The limit keeps a row within 32 MiB, as 2^24 samples
    // of 16 bits take 2^25 bytes, so rowSize() times any height fits in 64 bits.
    const std::size_t samplesInRow = layout.width * layout.space->componentCount();
    if (samplesInRow < 1 || samplesInRow > mostSamplesInRow) return std::nullopt;
    return layout;
}

}  // namespace folioport::pdfreader
