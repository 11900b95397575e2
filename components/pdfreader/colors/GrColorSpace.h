#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "components/pdfreader/colors/GrColor.h"
#include "components/pdfreader/functions/Function.h"

namespace folioport::pdfreader {

enum class GrColorSpaceMode {
    DeviceGray,
    CalGray,
    DeviceRGB,
    CalRGB,
    DeviceCMYK,
    Lab,
    ICCBased,
    Indexed,
    Separation,
    DeviceN,
    Pattern
};

/// Tells what the components of a colour mean. Calibration is not read, and of a profile only whether it is for Lab:
/// such spaces convert as those of the device do. It is immutable, so any number of threads may use it.
class GrColorSpace {
public:
    static constexpr int modeCount = static_cast<int>(GrColorSpaceMode::Pattern) + 1;
    static constexpr int deepestNesting = 16;
    static std::string_view modeName(GrColorSpaceMode mode);

    /// From a name or an array; empty when that describes no usable space.
    static std::shared_ptr<const GrColorSpace> create(const PdfObject& object);
    /// Shares the tint transforms that `functions` has. `level` counts the spaces that this one lies within.
    static std::shared_ptr<const GrColorSpace> create(const PdfObject& object, FunctionCache& functions, int level = 0);

    /// The spaces that a name alone gives. They live as long as the process.
    static const GrColorSpace& deviceGray();
    static const GrColorSpace& deviceRGB();
    static const GrColorSpace& deviceCMYK();
    /// One of those three; null for another count.
    static const GrColorSpace* deviceSpaceOf(std::size_t componentCount);

    virtual ~GrColorSpace() = default;

    virtual GrColorSpaceMode mode() const = 0;
    virtual std::size_t componentCount() const = 0;
    /// Of an Indexed space, and of a Pattern space that names one; else null.
    virtual const GrColorSpace* baseSpace() const { return nullptr; }
    /// The space of the device that gives the same RGB for all components, if there is one.
    virtual const GrColorSpace* deviceEquivalent() const { return nullptr; }
    virtual bool marksNothing() const { return false; }

    virtual GrColorComponent toGray(const GrColor& color) const = 0;
    virtual GrRgbValue toRGB(const GrColor& color) const = 0;
    virtual GrCmykValue toCMYK(const GrColor& color) const = 0;
    std::int32_t toBgrValue(const GrColor& color) const { return toRGB(color).toBgrValue(); }

    virtual GrColor defaultColor() const { return {}; }
    /// For each component, what the samples 0 and `maxImagePixel` of an image stand for.
    virtual std::vector<Interval> defaultDecodeRanges(std::int32_t /*maxImagePixel*/) const {
        return std::vector<Interval>(componentCount());
    }

protected:
    static GrColor colorNearestToZero(std::span<const Interval> ranges);
};

/// Points to a space that is kept alive elsewhere.
inline std::shared_ptr<const GrColorSpace> unowned(const GrColorSpace* space) {
    return {std::shared_ptr<const GrColorSpace>(), space};
}

}  // namespace folioport::pdfreader
