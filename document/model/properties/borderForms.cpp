#include "document/model/properties/borderForms.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "document/model/FieldTable.h"
#include "document/model/properties/borderFields.h"

namespace folioport::document {
namespace {

struct Percentage {
    int upTo;  // whole percent
    std::string_view name;
};
constexpr auto percentages =
    std::to_array<Percentage>({{2, "clear"},  {7, "pct5"},   {11, "pct10"}, {13, "pct12"}, {17, "pct15"}, {22, "pct20"},
                               {27, "pct25"}, {32, "pct30"}, {36, "pct35"}, {38, "pct37"}, {42, "pct40"}, {47, "pct45"},
                               {52, "pct50"}, {57, "pct55"}, {61, "pct60"}, {63, "pct62"}, {70, "pct65"}, {80, "pct75"},
                               {86, "pct85"}, {88, "pct87"}, {92, "pct90"}, {97, "pct95"}});

}  // namespace

BorderForm borderForm(const RtfBorder& border) {
    constexpr std::int64_t smallest = 2;
    constexpr std::int64_t largest = 96;
    BorderForm form;
    if (!border.isSet()) return form;
    form.kind = nameOf(borderKinds, border.Kind);
    if (form.kind.empty()) form.kind = "single";
    form.shadow = border.Kind == RtfBorder::Shadowed;
    if (border.Width.has_value()) form.size = std::clamp(*border.Width * 2 / 5, smallest, largest);
    if (border.Kind == RtfBorder::Hairline) form.size = smallest;
    if (border.Space.has_value()) form.space = std::max<std::int64_t>(*border.Space / 20, 0);
    return form;
}

Number borderKind(std::string_view name) { return codeOf(borderKinds, name); }

std::string_view shadingName(const RtfShading& shading) {
    if (!shading.Value.has_value()) {
        const std::string_view pattern = nameOf(cellPatterns, shading.Pattern);
        return pattern.empty() ? "clear" : pattern;
    }
    const auto found = std::ranges::lower_bound(percentages, *shading.Value / 100, {}, &Percentage::upTo);
    return found == percentages.end() ? "solid" : found->name;
}

void setShadingName(RtfShading& shading, std::string_view name) {
    if (name == "clear") {
        shading.Value = 0;
    } else if (name == "solid") {
        shading.Value = 10000;
    } else if (name.starts_with("pct")) {
        int percent = 0;
        std::from_chars(name.data() + 3, name.data() + name.size(), percent);
        const bool half = percent == 12 || percent == 37 || percent == 62 || percent == 87;
        shading.Value = std::int64_t{percent} * 100 + (half ? 50 : 0);
    } else if (const Number pattern = codeOf(cellPatterns, name); pattern.has_value()) {
        shading.Pattern = pattern;
    }
}

}  // namespace folioport::document
