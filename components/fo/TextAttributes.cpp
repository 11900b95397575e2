#include "components/fo/TextAttributes.h"

#include <array>

#include "components/fo/Attributes.h"

namespace folioport::fo {
namespace {

using document::RtfCharProperty;

std::string_view underlineText(document::Number kind) {
    switch (kind.value_or(RtfCharProperty::UnderlineNone)) {
        case RtfCharProperty::UnderlineSingle: return "solid";
        case RtfCharProperty::UnderlineWords: return "solid words";
        case RtfCharProperty::UnderlineDouble: return "double";
        case RtfCharProperty::UnderlineDotted: return "dotted";
        case RtfCharProperty::UnderlineDash: return "dashed";
        case RtfCharProperty::UnderlineLongDash: return "long-dashed";
        case RtfCharProperty::UnderlineDotDash: return "dot-dash";
        case RtfCharProperty::UnderlineDotDotDash: return "dot-dot-dash";
        case RtfCharProperty::UnderlineWave: return "wave";
        case RtfCharProperty::UnderlineDoubleWave: return "double-wave";
        case RtfCharProperty::UnderlineThick: return "solid thick";
        case RtfCharProperty::UnderlineThickDotted: return "dotted thick";
        case RtfCharProperty::UnderlineThickDash: return "dashed thick";
        case RtfCharProperty::UnderlineThickLongDash: return "long-dashed thick";
        case RtfCharProperty::UnderlineThickDashDot: return "dot-dash thick";
        case RtfCharProperty::UnderlineThickDashDotDot: return "dot-dot-dash thick";
        case RtfCharProperty::UnderlineHeavyWave: return "wave thick";
        default: return "none";
    }
}

std::string familyText(const document::RtfDocument& document, const RtfCharProperty& format) {
    const document::RtfFont* font = document.Fonts.GetFont(format.Font);
    if (!font) font = document.Fonts.GetFont(document.Property.DefaultFont);
    return font ? font->Name : "serif";
}

std::int64_t halfPointsOf(const document::RtfDocument& document, const RtfCharProperty& format) {
    return format.FontSize.value_or(document.DefaultCharProperty.FontSize.value_or(0));
}

/// Every attribute with its value, always in the same order.
auto allOf(const document::RtfDocument& document, const RtfCharProperty& format) {
    const document::RtfColorTable& colors = document.Colors;
    const std::int64_t size = halfPointsOf(document, format);
    const auto truth = [](bool isTrue) { return isTrue ? "true" : "false"; };
    return std::to_array<std::pair<std::string_view, std::string>>({
        {"font-family", familyText(document, format)},
        {"font-size", pointsText(size / 2.0)},
        {"font-weight", format.Bold.isOn() ? "bold" : "normal"},
        {"font-style", format.Italic.isOn() ? "italic" : "normal"},
        {"font-variant", format.SmallCaps.isOn() ? "small-caps" : "normal"},
        {"text-transform", format.Caps.isOn() ? "uppercase" : "none"},
        {"color", colorText(colors, format.Color, "auto")},
        {"letter-spacing", twipsText(format.CharSpacing.value_or(0))},
        {"x:script", format.Superscript.isOn() ? "super"
                     : format.Subscript.isOn() ? "sub"
                                               : "baseline"},
        {"x:raise", pointsText((format.Up.value_or(0) - format.Down.value_or(0)) / 2.0)},
        {"x:scaling", decimal(format.Scaling > 0 ? *format.Scaling : 100)},
        {"x:kerning", truth(format.Kerning > 0 && size >= *format.Kerning)},
        {"x:ligatures", truth(format.Ligatures.isOn())},
        {"x:right-to-left", truth(format.RightToLeft.isOn())},
        {"x:outline", truth(format.Outline.isOn())},
        {"x:underline", std::string(underlineText(format.UnderlineKind))},
        {"x:underline-color", colorText(colors, format.UnderlineColor, "auto")},
        {"x:strike", format.DoubleStrike.isOn() ? "double"
                     : format.Strike.isOn()     ? "single"
                                                : "none"},
        {"x:highlight", colorText(colors, format.Highlight, "transparent")},
        {"x:shading", shadingText(colors, format.Shading)},
        {"x:text-border", borderText(colors, format.Border)},
    });
}

}  // namespace

const std::string& TextAttributes::difference(const CharFormat& format, const CharFormat& around) {
    constexpr std::size_t mostKnown = 10'000;
    const std::pair key(format.identity(), around.identity());
    if (const auto found = known_.find(key); found != known_.end()) return found->second.attributes;
    if (known_.size() >= mostKnown) known_.clear();

    std::string attributes;
    const auto own = allOf(document_, *format), inherited = allOf(document_, *around);
    for (std::size_t i = 0; i < own.size(); ++i)
        if (own[i].second != inherited[i].second) Attributes(attributes).text(own[i].first, own[i].second);
    return known_.emplace(key, Known{format, around, std::move(attributes)}).first->second.attributes;
}

std::string TextAttributes::ofRoot() const {
    std::string attributes;
    Attributes(attributes)
        .text("font-family", familyText(document_, {}))
        .points("font-size", halfPointsOf(document_, {}) / 2.0);
    return attributes;
}

}  // namespace folioport::fo
