#include "components/pdfreader/colors/GrIndexedColorSpace.h"

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

GrIndexedColorSpace::GrIndexedColorSpace(std::shared_ptr<const GrColorSpace> baseSpace, std::int32_t highIndex,
                                         const PdfObject& palette)
    : GrDerivedColorSpace(std::move(baseSpace)),
      highIndex_(std::min(highIndex, highestIndex)),
      baseRanges_(base().defaultDecodeRanges(highIndex_)) {
    const std::size_t size = (highIndex_ + 1) * baseRanges_.size();
    palette_ =
        palette.isStream() ? palette.openStream()->readAll(size) : std::string(palette.asString().substr(0, size));
    palette_.resize(size);
}

GrColor GrIndexedColorSpace::toBaseColor(const GrColor& color) const {
    const std::size_t index = std::clamp(static_cast<std::int32_t>(fromFixed(color[0]) + 0.5), 0, highIndex_);
    const Bytes entry = bytesOf(palette_).subspan(index * baseRanges_.size());
    GrColor baseColor;
    for (std::size_t i = 0; i < baseRanges_.size(); ++i) baseColor[i] = toFixed(baseRanges_[i].at(entry[i] / 255.0));
    return baseColor;
}

}  // namespace folioport::pdfreader
