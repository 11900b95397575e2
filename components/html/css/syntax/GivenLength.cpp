#include "components/html/css/syntax/GivenLength.h"

#include <algorithm>
#include <numbers>

#include "components/html/css/syntax/calculate.h"
#include "components/html/css/values.h"

namespace folioport::html {

namespace {

constexpr std::pair<std::string_view, GivenLength> lengthUnits[] = {
    {"pt", {1}},
    {"px", {pointsPerCssPixel}},
    {"pc", {12}},
    {"in", {72}},
    {"cm", {72 / 2.54f}},
    {"mm", {72 / 25.4f}},
    {"vw", {windowWidth / 100}},
    {"vh", {windowWidth * std::numbers::sqrt2_v<float> / 100}},  // the window has the shape of paper
    {"em", {1, GivenLength::fontSize}},
    {"ex", {0.5, GivenLength::fontSize}},
    {"ch", {0.5, GivenLength::fontSize}},
    {"%", {1, GivenLength::percent}},
    {"rem", {1, GivenLength::rootFontSize}},
};

}  // namespace

std::optional<GivenLength> GivenLength::parse(const Token& token, const FontSizes& sizes) {
    if (token.kind == Token::Kind::function) {
        const std::optional<Amount> amount = calculate(token, sizes);
        return amount ? amount->length : std::nullopt;
    }
    if (token.kind != Token::Kind::number) return std::nullopt;
    if (token.number == 0 && token.text.empty()) return GivenLength();
    for (const auto& [name, unit] : lengthUnits) {
        if (token.text == name) return unit * token.number;
    }
    return std::nullopt;
}

float GivenLength::points(float ofFont, float ofRoot, float whole) const {
    return boundedSize(counts_[point] + counts_[fontSize] * ofFont + counts_[rootFontSize] * ofRoot +
                       counts_[percent] * whole / 100);
}

GivenLength GivenLength::operator+(const GivenLength& other) const {
    GivenLength sum;
    for (std::size_t base = 0; base < counts_.size(); ++base)
        sum.counts_[base] = boundedSize(counts_[base] + other.counts_[base]);
    return sum;
}

GivenLength GivenLength::operator*(double factor) const {
    GivenLength product;
    for (std::size_t base = 0; base < counts_.size(); ++base)
        product.counts_[base] = boundedSize(counts_[base] * factor);
    return product;
}

float boundedSize(double size) {
    constexpr double largest = 100'000;
    return static_cast<float>(std::clamp(size, -largest, largest));
}

}  // namespace folioport::html
