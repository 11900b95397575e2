#include "components/pdfreader/colors/GrColorSpace.h"

#include "components/pdfreader/colors/GrDeviceNColorSpace.h"
#include "components/pdfreader/colors/GrICCBasedColorSpace.h"
#include "components/pdfreader/colors/GrIndexedColorSpace.h"
#include "components/pdfreader/colors/GrLabColorSpace.h"
#include "components/pdfreader/colors/GrPatternColorSpace.h"
#include "components/pdfreader/colors/deviceColorSpaces.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {
namespace {

using SharedSpace = std::shared_ptr<const GrColorSpace>;

constexpr std::array<std::string_view, GrColorSpace::modeCount> colorFamilyNames = {
    "DeviceGray", "CalGray", "DeviceRGB",  "CalRGB",  "DeviceCMYK", "Lab",
    "ICCBased",   "Indexed", "Separation", "DeviceN", "Pattern"};

std::optional<GrColorSpaceMode> colorFamilyOf(std::string_view name) {
    using enum GrColorSpaceMode;
    if (name == "G") return DeviceGray;
    if (name == "RGB") return DeviceRGB;
    if (name == "CMYK") return DeviceCMYK;
    if (name == "I") return Indexed;
    const auto found = std::ranges::find(colorFamilyNames, name);
    if (found == colorFamilyNames.end()) return std::nullopt;
    return static_cast<GrColorSpaceMode>(found - colorFamilyNames.begin());
}

template <class Space>
const Space& lastingSpace() {
    static const Space space;
    return space;
}

/// Makes the space that a name or an array describes.
class ColorSpaceReader {
public:
    ColorSpaceReader(const PdfObject& description, FunctionCache& functions, int level)
        : description_(description), functions_(functions), level_(level) {}

    SharedSpace read() const {
        const auto family = colorFamilyOf((description_.isName() ? description_ : element(0)).asName());
        if (!family) return nullptr;
        using enum GrColorSpaceMode;
        switch (*family) {
            case DeviceGray: return unowned(&GrColorSpace::deviceGray());
            case DeviceRGB: return unowned(&GrColorSpace::deviceRGB());
            case DeviceCMYK: return unowned(&GrColorSpace::deviceCMYK());
            case CalGray: return element(1).isDict() ? unowned(&lastingSpace<GrCalGrayColorSpace>()) : nullptr;
            case CalRGB: return element(1).isDict() ? unowned(&lastingSpace<GrCalRGBColorSpace>()) : nullptr;
            case Lab: return element(1).isDict() ? std::make_shared<GrLabColorSpace>(element(1)) : nullptr;
            case ICCBased: return readICCBased();
            case Indexed: return readIndexed();
            case Separation: return readSeparation();
            case DeviceN: return readDeviceN();
            case Pattern: return readPattern();
        }
        return nullptr;
    }

private:
    const PdfObject& element(std::size_t index) const { return description_.arrayElement(index); }
    std::size_t length() const { return description_.arrayLength(); }
    SharedSpace inner(const PdfObject& space) const { return GrColorSpace::create(space, functions_, level_ + 1); }

    /// Ghostscript writes such for the Lab colours that spot colours stand for. The space is told at this place.
    static bool isLabProfile(const PdfObject& profile) {
        constexpr std::string_view lab = "Lab ";
        constexpr std::size_t place = 16;
        return profile.openStream()->readAll(place + lab.size()).ends_with(lab);
    }

    SharedSpace readICCBased() const {
        const PdfObject &profile = element(1), &given = profile.dictGet("N");
        if (!profile.isStream() || !given.isWholeNumber() || given.asInt() < 1) return nullptr;
        const std::size_t count = std::min<std::size_t>(given.asInt(), mostColorComponents);
        SharedSpace alternate = count == 3 && isLabProfile(profile) ? unowned(&lastingSpace<GrLabColorSpace>())
                                                                    : inner(profile.dictGet("Alternate"));
        if (!alternate || alternate->componentCount() != count) {
            alternate = unowned(GrColorSpace::deviceSpaceOf(count));
        }
        return alternate ? std::make_shared<GrICCBasedColorSpace>(std::move(alternate), profile) : nullptr;
    }

    SharedSpace readIndexed() const {
        const PdfObject &highIndex = element(2), &palette = element(3);
        if (length() != 4 || !highIndex.isWholeNumber() || highIndex.asInt() < 0) return nullptr;
        SharedSpace base = inner(element(1));
        if (!base || !(palette.isString() || palette.isStream())) return nullptr;
        return std::make_shared<GrIndexedColorSpace>(std::move(base), highIndex.asInt(), palette);
    }

    SharedSpace readSeparation() const {
        if (length() != 4 || !element(1).isName()) return nullptr;
        return withTintTransform<GrSeparationColorSpace>({element(1).asName()});
    }

    SharedSpace readDeviceN() const {
        const PdfObject& names = element(1);
        if ((length() != 4 && length() != 5) || !names.isArray()) return nullptr;
        std::vector<std::string_view> colorants;
        for (std::size_t i = 0; i < std::min(names.arrayLength(), mostColorComponents); ++i) {
            if (!names.arrayElement(i).isName()) return nullptr;
            colorants.push_back(names.arrayElement(i).asName());
        }
        return withTintTransform<GrDeviceNColorSpace>(colorants);
    }

    template <class Space>
    SharedSpace withTintTransform(const std::vector<std::string_view>& colorants) const {
        SharedSpace alternate = inner(element(2));
        auto transform = Function::create(element(3), functions_);
        if (!alternate || !transform) return nullptr;
        return std::make_shared<Space>(colorants, std::move(alternate), std::move(transform));
    }

    SharedSpace readPattern() const {
        if (length() < 2) return unowned(&lastingSpace<GrPatternColorSpace>());
        SharedSpace base = inner(element(1));
        return base && length() == 2 ? std::make_shared<GrPatternColorSpace>(std::move(base)) : nullptr;
    }

    const PdfObject& description_;
    FunctionCache& functions_;
    int level_;
};

}  // namespace

std::string_view GrColorSpace::modeName(GrColorSpaceMode mode) { return colorFamilyNames[static_cast<int>(mode)]; }

SharedSpace GrColorSpace::create(const PdfObject& object) {
    FunctionCache functions;
    return create(object, functions);
}

SharedSpace GrColorSpace::create(const PdfObject& object, FunctionCache& functions, int level) {
    return level < deepestNesting ? ColorSpaceReader(object, functions, level).read() : nullptr;
}

const GrColorSpace& GrColorSpace::deviceGray() { return lastingSpace<GrDeviceGrayColorSpace>(); }
const GrColorSpace& GrColorSpace::deviceRGB() { return lastingSpace<GrDeviceRGBColorSpace>(); }
const GrColorSpace& GrColorSpace::deviceCMYK() { return lastingSpace<GrDeviceCMYKColorSpace>(); }

const GrColorSpace* GrColorSpace::deviceSpaceOf(std::size_t componentCount) {
    for (const GrColorSpace* space : {&deviceGray(), &deviceRGB(), &deviceCMYK()}) {
        if (space->componentCount() == componentCount) return space;
    }
    return nullptr;
}

GrColor GrColorSpace::colorNearestToZero(std::span<const Interval> ranges) {
    GrColor color;
    for (std::size_t i = 0; i < ranges.size(); ++i) color[i] = toFixed(ranges[i].clamp(0));
    return color;
}

}  // namespace folioport::pdfreader
