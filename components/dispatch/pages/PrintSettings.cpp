#include "components/dispatch/pages/PrintSettings.h"

#include <algorithm>
#include <numbers>

#include "components/common/formats/Options.h"
#include "graphics/drawing/geometry.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::dispatch {

namespace {

bool isSet(pugi::xml_attribute attribute) {
    const std::string value = lowerCase(attribute.value());
    return !value.empty() && value != "0" && value != "false";
}

struct Size {
    double width;
    double height;

    Size turned() const { return {height, width}; }
    bool fitsInto(const Size& other) const { return width <= other.width && height <= other.height; }
    bool isWide() const { return width > height; }
    bool isTall() const { return width < height; }
    double surface() const { return width * height; }
    /// The part of this that is seen on the other, corner on corner.
    double surfaceOn(const Size& other) const { return std::min(width, other.width) * std::min(height, other.height); }
    /// The largest one of these proportions in the other.
    Size fittedInto(const Size& other) const {
        const double scale = std::min(other.width / width, other.height / height);
        return {width * scale, height * scale};
    }
};

/// Lengths in millimetres, from the corner of the area to print on.
struct Placed {
    Size size;
    bool isTurned;
    graphics::Point centre;
};

Placed place(const Size& page, const PrintSettings& settings, const Size& area) {
    const graphics::Point middle{area.width / 2, area.height / 2};
    const Placed atTop{page, false, {std::max(area.width, page.width) / 2, page.height / 2}};
    const Placed atRight{page, true, {area.width - page.height / 2, middle.y}};
    const bool differs = (page.isWide() && area.isTall()) || (page.isTall() && area.isWide());
    const bool turns = settings.rotates && differs;
    const bool fitsTurned = settings.rotates && page.turned().fitsInto(area);

    if (settings.mode == PrintSettings::trueSize) {
        if (!settings.rotates || page.fitsInto(area)) return atTop;
        if (fitsTurned) return atRight;
        if (page.surfaceOn(area) < page.turned().surfaceOn(area)) {
            return {page, true, {atRight.centre.x, page.width / 2}};
        }
        return {page, false, {page.width / 2, page.height / 2}};
    }
    if (settings.mode == PrintSettings::stretched) return {turns ? area.turned() : area, turns, middle};
    if (settings.zooms) return {page.fittedInto(turns ? area.turned() : area), turns, middle};
    if (page.fitsInto(area)) return atTop;
    if (fitsTurned) return atRight;
    const Size fitted = page.fittedInto(area), fittedTurned = page.fittedInto(area.turned());
    if (settings.rotates && fitted.surface() < fittedTurned.surface()) return {fittedTurned, true, middle};
    return {fitted, false, middle};
}

}  // namespace

PrintSettings::PrintSettings(const std::string& xml) {
    const common::Options options(xml);
    const pugi::xml_node settings = options.root();
    if (settings.name() != std::string_view("PrintSettings")) return;
    const auto number = [&](const char* name) { return leadingNumber(settings.attribute(name).as_string("-1")); };
    width = number("Width");
    height = number("Height");
    mode = number("Mode");
    const pugi::xml_node details = settings.child("Mode");
    zooms = isSet(details.attribute("ZoomEnable"));
    rotates = isSet(details.attribute("RotateEnable"));
    usesPrintableArea = isSet(details.attribute("PrintableAreaEnable"));
    if (const pugi::xml_node element = settings.child("WaterMarks")) watermarks = markupOf(element);
}

PagePlace placeOnSheet(const PageSize& page, const PrintSettings& settings, const IKwPrintDevice& device) {
    const double perMillimetreX = device.DpiX() / graphics::millimetresPerInch;
    const double perMillimetreY = device.DpiY() / graphics::millimetresPerInch;
    const bool isGiven = settings.width > 0 && settings.height > 0;
    const bool isWhole = !settings.usesPrintableArea;
    const double width = isGiven ? settings.width : isWhole ? device.SheetWidth() : device.PrintableWidth();
    const double height = isGiven ? settings.height : isWhole ? device.SheetHeight() : device.PrintableHeight();

    const auto [size, isTurned, centre] =
        place({page.width, page.height}, settings, {width / perMillimetreX, height / perMillimetreY});
    PagePlace place{};
    place.width = size.width * (isTurned ? perMillimetreY : perMillimetreX);
    place.height = size.height * (isTurned ? perMillimetreX : perMillimetreY);
    place.x = centre.x * perMillimetreX - place.width / 2 - (isWhole ? device.OffsetX() : 0);
    place.y = centre.y * perMillimetreY - place.height / 2 - (isWhole ? device.OffsetY() : 0);
    place.angle = isTurned ? std::numbers::pi / 2 : 0;
    return place;
}

}  // namespace folioport::dispatch
