#include "components/html/css/oldAttributesAsCss.h"

#include <algorithm>
#include <cstring>

#include "components/html/tree/names.h"
#include "document/model/text/TextDirections.h"
#include "platform/text/numbers.h"
#include "platform/text/textHash.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

std::string declared(std::string_view property, std::string_view value) {
    return std::string(property).append(":").append(value).append(";");
}

std::string alignmentAsCss(pugi::xml_node element, std::string value) {
    if (isOneOf(element.name(), {"img"})) return value == "left" || value == "right" ? declared("float", value) : "";
    if (isOneOf(element.name(), {"object", "caption"})) return {};  // says where it stands
    if (value == "middle") value = "center";
    if (!isOneOf(element.name(), {"table", "hr"})) return declared("text-align", value + " -internal-blocks");
    if (value == "center") return "margin-left:auto;margin-right:auto;";
    return value == "right" ? "margin-left:auto;" : value == "left" ? "margin-right:auto;" : "";
}

/// Pixels or a percentage, whatever follows the number.
std::string extentAsCss(pugi::xml_node element, std::string_view property, std::string_view value) {
    const std::string_view number = value.substr(0, value.find_first_not_of("0123456789."));
    if (number.empty() || (leadingReal(number) == 0 && isOneOf(element.name(), {"table", "td", "th"}))) return {};
    const std::string_view unit = value.substr(number.size());
    if (unit == "*") return {};
    // SVG has the units of CSS.
    if (isOneOf(element.name(), {"svg", "image"}) && !unit.empty()) return declared(property, value);
    return declared(property, std::string(number) + (unit.starts_with('%') ? "%" : "px"));
}

std::string colorAsCss(std::string_view property, std::string_view value) {
    const bool lacksSign = value.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
    return declared(property, std::string(lacksSign ? "#" : "").append(value));
}

/// "auto" is the direction of the first letter inside.
std::string directionAsCss(pugi::xml_node element, std::string_view value) {
    constexpr std::size_t longestSearch = 1000;  // bytes of text; a node counts as one more
    const std::string css = declared("unicode-bidi", isOneOf(element.name(), {"bdo"}) ? "bidi-override" : "isolate");
    if (!equalIgnoringCase(value, "auto")) return css + declared("direction", value);
    std::optional<bool> isRightToLeft;
    std::size_t length = 0;
    element.find_node([&](pugi::xml_node node) {
        const std::string_view text(node.value(), strnlen(node.value(), longestSearch));
        isRightToLeft = document::beginsRightToLeft(text);
        return isRightToLeft || (length += text.size() + 1) > longestSearch;
    });
    return css + declared("direction", isRightToLeft.value_or(false) ? "rtl" : "ltr");
}

/// 1 to 7, or so many steps away from 3.
std::string fontSizeAsCss(std::string_view value) {
    constexpr std::string_view sizes[] = {"x-small", "small", "medium", "large", "x-large", "xx-large", "xxx-large"};
    constexpr std::int64_t usualSize = 3;
    const std::optional<std::int32_t> number = leadingNumberIfAny(value);
    if (!number) return {};
    const std::int64_t size = *number + (value.starts_with('+') || value.starts_with('-') ? usualSize : 0);
    return declared("font-size", sizes[std::clamp<std::int64_t>(size, 1, std::size(sizes)) - 1]);
}

std::string_view markerOfType(std::string_view type) {
    switch (textHash(type)) {
        case textHash("1"): return "decimal";
        case textHash("a"): return "lower-alpha";
        case textHash("A"): return "upper-alpha";
        case textHash("i"): return "lower-roman";
        case textHash("I"): return "upper-roman";
        default: return type;
    }
}

/// For a value that is read again for every cell or link, and so must not be long.
std::string_view startOf(pugi::xml_attribute attribute) {
    constexpr std::size_t longestValue = 32;
    return trim({attribute.value(), strnlen(attribute.value(), longestValue)});
}

/// In pixels; a `border` without a number is 1.
std::int32_t widthOfBorder(pugi::xml_attribute border) { return leadingNumberIfAny(startOf(border)).value_or(1); }

std::string borderAsCss(std::int32_t pixels) {
    return pixels > 0 ? declared("border", std::to_string(pixels) + "px solid") : "";
}

std::string attributeAsCss(pugi::xml_node element, pugi::xml_attribute attribute) {
    const auto value = [&] { return trim(attribute.value()); };
    const auto isFont = [&] { return isOneOf(element.name(), {"font"}); };
    switch (textHash(attribute.name())) {
        case textHash("align"): return alignmentAsCss(element, lowerCase(value()));
        case textHash("valign"): return declared("vertical-align", value());
        case textHash("nowrap"): return declared("white-space", "nowrap");
        case textHash("dir"): return directionAsCss(element, value());
        case textHash("width"):
        case textHash("height"): return extentAsCss(element, attribute.name(), value());
        case textHash("bgcolor"): return colorAsCss("background-color", value());
        case textHash("text"): return isOneOf(element.name(), {"body"}) ? colorAsCss("color", value()) : "";
        case textHash("color"): return isFont() ? colorAsCss("color", value()) : "";
        case textHash("face"): return isFont() ? declared("font-family", value()) : "";
        case textHash("size"): return isFont() ? fontSizeAsCss(value()) : "";
        case textHash("clear"):
            if (!isOneOf(element.name(), {"br"})) return {};
            return declared("clear", equalIgnoringCase(value(), "all") ? "both" : value());
        case textHash("border"):
            return isOneOf(element.name(), {"table", "img"}) ? borderAsCss(widthOfBorder(attribute)) : "";
        case textHash("type"):
            return isOneOf(element.name(), {"ol", "ul", "li"}) ? declared("list-style-type", markerOfType(value()))
                                                               : "";
        default: return {};
    }
}

/// A table's `border` also gives its cells a thin one, and its `cellpadding` their padding.
std::string tableAttributesAsCss(pugi::xml_node cell) {
    pugi::xml_node table = cell.parent().parent();
    if (!isOneOf(table.name(), {"table"})) table = table.parent();
    std::string css;
    if (const pugi::xml_attribute border = table.attribute("border"); border && widthOfBorder(border) > 0)
        css += "border:1px solid;";
    if (const pugi::xml_attribute padding = table.attribute("cellpadding"))
        css += declared("padding", std::to_string(leadingNumber(startOf(padding))) + "px");
    return css;
}

}  // namespace

std::string oldAttributesAsCss(pugi::xml_node element) {
    std::string css = isOneOf(element.name(), {"td", "th"}) ? tableAttributesAsCss(element) : "";
    if (isOneOf(element.name(), {"bdi"}) && !element.attribute("dir")) css += directionAsCss(element, "auto");
    for (const pugi::xml_attribute attribute : element.attributes()) css += attributeAsCss(element, attribute);
    return css;
}

std::string linkColorAsCss(pugi::xml_node body) {
    const std::string_view color = startOf(body.attribute("link"));
    return color.empty() ? "" : colorAsCss("color", color);
}

}  // namespace folioport::html
