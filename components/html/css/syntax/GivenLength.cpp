#include "components/html/css/syntax/GivenLength.h"

#include <algorithm>
#include <numbers>

#include "components/html/css/ComputedStyle.h"
#include "components/html/css/syntax/computeLength.h"

namespace folioport::html {

namespace {

using Base = GivenLength::Base;

constexpr std::pair<std::string_view, GivenLength> lengthUnits[] = {
    {"pt", {1}},
    {"px", {pointsPerCssPixel}},
    {"pc", {12}},
    {"in", {72}},
    {"cm", {72 / 2.54f}},
    {"mm", {72 / 25.4f}},
    {"em", {1, Base::fontSize}},
    {"ex", {0.5, Base::fontSize}},
    {"ch", {0.5, Base::fontSize}},
    {"%", {1, Base::percent}},
    {"rem", {1, Base::rootFontSize}},
    {"vw", {windowWidth / 100}},
    {"vh", {windowWidth * std::numbers::sqrt2_v<float> / 100}},  // the window has the shape of paper
};

}  // namespace

std::optional<GivenLength> GivenLength::parse(const Token& token) {
    if (token.kind == Token::Kind::function) return computeLength(token);
    if (token.kind != Token::Kind::number) return std::nullopt;
    if (token.number == 0 && token.text.empty()) return GivenLength{};
    for (const auto& [name, unit] : lengthUnits) {
        if (token.text == name) return GivenLength{boundedSize(token.number * unit.count), unit.base};
    }
    return std::nullopt;
}

float GivenLength::points(float fontSize, float rootFontSize) const {
    switch (base) {
        case Base::fontSize: return boundedSize(count * fontSize + more);
        case Base::rootFontSize: return boundedSize(count * rootFontSize + more);
        case Base::percent: return boundedSize(count * fontSize / 100 + more);
        default: return boundedSize(count + more);
    }
}

float boundedSize(double size) {
    constexpr double largest = 100'000;
    return static_cast<float>(std::clamp(size, -largest, largest));
}

}  // namespace folioport::html
