/*
 * Writes the VML shapetype definitions for the preset shape numbers. knownShapeType first brings a
 * number into the supported range, and shapeType then joins the tag, its number and a piece of
 * markup from outline.
 */
#include "document/docxwriter/drawings/shapeTypes.h"

#include "document/model/drawings/RtfShape.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

constexpr std::int64_t lastConnector = 40;
constexpr std::int64_t firstArtText = 136;
constexpr std::int64_t lastArtText = 175;
constexpr std::int64_t lastType = 202;

// Like every outline here, this one closes the start tag itself and may add child elements. So all
// other attributes must be written before it.
constexpr std::string_view rectangle = R"( path="m,l,21600r21600,l21600,xe"><v:stroke joinstyle="miter"/>)";
constexpr std::string_view line = R"( path="m,l21600,21600e" filled="f">)";

// Letters fill the room between the upper and the lower line.
constexpr std::string_view artText = R"( path="m,l21600,m,21600l21600,21600e"><v:path textpathok="t"/>)"
                                     R"(<v:textpath on="t" fitshape="t"/>)";

std::string_view outline(std::int64_t type) {
    if (type >= firstArtText && type <= lastArtText) return artText;
    switch (type) {
        case RtfShape::RoundRectangle:
            // The formulas make @0 the corner size 3600, and @1 and @2 the width and height less
            // that, 18000 each in a box of 21600. The corners thus take a sixth of each side.
            return R"( adj="3600" path="m@0,qx0@0l0@2qy@0,21600l@1,21600qx21600@2l21600@0qy@1,xe"><v:formulas>)"
                   R"(<v:f eqn="val #0"/><v:f eqn="sum width 0 #0"/><v:f eqn="sum height 0 #0"/></v:formulas>)";
        case RtfShape::Oval: return R"( path="m10800,qx,10800,10800,21600,21600,10800,10800,xe">)";
        case RtfShape::PictureFrame:
            // Fill and line are off here, and appendLookAttributes relies on that for picture
            // frames.
            return R"( o:preferrelative="t" path="m,l,21600r21600,l21600,xe" filled="f" stroked="f">)"
                   R"(<v:stroke joinstyle="miter"/>)";
        case RtfShape::Line: return line;
        default: return type >= RtfShape::Connector && type <= lastConnector ? line : rectangle;
    }
}

}  // namespace

std::int64_t knownShapeType(std::int64_t type) {
    // 0, negative numbers and those from 203 up become a rectangle.
    return type > 0 && type <= lastType ? type : std::int64_t{RtfShape::Rectangle};
}

// The number is used unchecked in both the id and o:spt: 202 gives the id "_x0000_t202".
std::string shapeType(std::int64_t type) {
    std::string xml = "<v:shapetype";
    appendAttribute(xml, "id", "_x0000_t" + std::to_string(type));
    xml += R"( coordsize="21600,21600")";
    appendAttribute(xml, "o:spt", type);
    xml += outline(type);
    return xml += "</v:shapetype>";
}

}  // namespace folioport::document
