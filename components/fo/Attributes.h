#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "document/model/properties/valueTexts.h"

namespace folioport::fo {

using document::colorText;
using document::decimal;
using document::pointsText;
using document::shadingText;
using document::sidesText;
using document::twipsInPoint;
using document::twipsText;

/// "0.5pt solid #000000", with its space behind if it has one; or "none".
std::string borderText(const document::RtfColorTable& colors, const document::RtfBorder& border);

/// Appends attributes to a start tag, and ends it.
class Attributes {
public:
    explicit Attributes(std::string& xml) : xml_(xml) {}

    /// An empty value gives no attribute, nor does an unset number or a flag that is off.
    Attributes& text(std::string_view name, std::string_view value);
    Attributes& number(std::string_view name, document::Number value);
    Attributes& flag(std::string_view name, bool isOn) { return text(name, isOn ? "true" : ""); }
    Attributes& points(std::string_view name, double length) { return text(name, pointsText(length)); }
    Attributes& twips(std::string_view name, document::Number length);
    /// A height of the model: `min-height`, or `height` for a negative one.
    Attributes& height(document::Number length);
    /// `border-SIDE` where XSL-FO can say it, else `x:border-SIDE`; nothing for a border that isn't set.
    Attributes& border(std::string_view side, const document::RtfColorTable& colors, const document::RtfBorder& border);
    /// All four sides of what has them.
    Attributes& borders(const document::RtfColorTable& colors, const auto& source) {
        return border("top", colors, source.BorderTop)
            .border("right", colors, source.BorderRight)
            .border("bottom", colors, source.BorderBottom)
            .border("left", colors, source.BorderLeft);
    }
    Attributes& background(const document::RtfColorTable& colors, const document::RtfShading& shading);
    /// Attributes that were written before.
    Attributes& markup(std::string_view attributes) {
        xml_ += attributes;
        return *this;
    }

    void beginContent() { xml_ += '>'; }
    void endElement() { xml_ += "/>"; }

private:
    std::string& xml_;
};

inline Attributes startTag(std::string& xml, std::string_view name) { return Attributes((xml += '<') += name); }

}  // namespace folioport::fo
