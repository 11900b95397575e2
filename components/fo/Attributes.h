#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"
#include "document/model/tables/RtfColorTable.h"

namespace folioport::fo {

inline constexpr double twipsInPoint = 20;

/// With at most four decimals: "1.15".
std::string decimal(double number);
/// "5.4pt".
std::string pointsText(double points);
inline std::string twipsText(double twips) { return pointsText(twips / twipsInPoint); }
/// Four lengths in twips as one value, in the order of `padding`.
std::string sidesText(double top, double right, double bottom, double left);

/// "#ff0080".
std::string colorText(const document::RtfColor& color);
/// `automatic` where the table has no such colour.
std::string colorText(const document::RtfColorTable& colors, document::Number reference, std::string_view automatic);
/// The one colour that a pattern on its ground looks like, or "transparent".
std::string shadingText(const document::RtfColorTable& colors, const document::RtfShading& shading);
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
