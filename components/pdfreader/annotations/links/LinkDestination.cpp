#include "components/pdfreader/annotations/links/LinkDestination.h"

#include <algorithm>
#include <limits>

namespace folioport::pdfreader {

namespace {

constexpr std::size_t firstViewOperand = 2;

bool readDestinationPage(const PdfObject& page, LinkDestination& destination) {
    if (page.isRef()) destination.pageRef = page.asRef();
    if (page.isInt()) destination.pageNumber = std::min(page.asInt(), std::numeric_limits<std::int32_t>::max() - 1) + 1;
    return page.isRef() || page.isInt();
}

bool readCornerAndZoom(const PdfObject& array, LinkDestination& destination) {
    const auto read = [&](std::size_t index, double& value, bool& changes) {
        const PdfObject& operand = array.arrayElement(firstViewOperand + index);
        value = operand.asNumber();
        changes = operand.isNumber();
        return changes || operand.isNull();
    };
    destination.kind = LinkDestination::Kind::xyz;
    return read(0, destination.left, destination.changeLeft) && read(1, destination.top, destination.changeTop) &&
           read(2, destination.zoom, destination.changeZoom);
}

bool readView(const PdfObject& array, LinkDestination& destination) {
    using enum LinkDestination::Kind;
    const auto read = [&](LinkDestination::Kind kind, std::initializer_list<double*> edges) {
        destination.kind = kind;
        std::size_t index = firstViewOperand;
        for (double* edge : edges) {
            const PdfObject& operand = array.arrayElement(index++);
            *edge = operand.asNumber();
            if (!operand.isNumber()) destination.kind = fit;
        }
        return index <= array.arrayLength();
    };
    const std::string_view name = array.arrayElement(1).asName();
    if (name == "XYZ") return readCornerAndZoom(array, destination);
    if (name == "Fit") return read(fit, {});
    if (name == "FitB") return read(fitB, {});
    if (name == "FitH") return read(fitH, {&destination.top});
    if (name == "FitBH") return read(fitBH, {&destination.top});
    if (name == "FitV") return read(fitV, {&destination.left});
    if (name == "FitBV") return read(fitBV, {&destination.left});
    return name == "FitR" && read(fitR, {&destination.left, &destination.bottom, &destination.right, &destination.top});
}

}  // namespace

std::optional<LinkDestination> LinkDestination::fromArray(const PdfObject& array) {
    LinkDestination destination;
    if (readDestinationPage(array.arrayElementRaw(0), destination) && readView(array, destination)) return destination;
    return std::nullopt;
}

}  // namespace folioport::pdfreader
