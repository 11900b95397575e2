/*
 * Works out the formulas of a shape once, in the constructor, and afterwards answers what a word
 * of its path stands for. The two lookups lean on each other: a formula finds its operands with
 * find, which reads the results that are there so far.
 */
#include "document/docxreader/drawings/vml/VmlFormulas.h"

#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/elements.h"
#include "platform/text/numbers.h"

namespace folioport::document {

VmlFormulas::VmlFormulas(pugi::xml_node formulas, std::vector<double> handles, const graphics::Box& space)
    : handles_(std::move(handles)), space_(space) {
    // Results are appended in document order, so "@n" reaches earlier formulas; one that points at
    // itself or further on is out of range and counts as 0.
    for (const pugi::xml_node formula : formulas.children("v:f")) {
        const double result = compute(valueOf(formula, "eqn"));
        // A division by zero or the root of a negative number must not spread into later formulas
        // or the path.
        results_.push_back(std::isfinite(result) ? result : 0);
    }
}

double VmlFormulas::find(std::string_view word) const {
    if (word.starts_with('@') || word.starts_with('#')) {
        const std::vector<double>& values = word.front() == '@' ? results_ : handles_;
        // A negative index turns into a huge one here and fails the range test.
        const auto index = static_cast<std::size_t>(leadingNumber(word.substr(1)));
        return index < values.size() ? values[index] : 0;
    }
    if (word == "width") return space_.width;
    if (word == "height") return space_.height;
    if (word == "xcenter") return space_.centre().x;
    if (word == "ycenter") return space_.centre().y;
    return leadingNumber(word);
}

double VmlFormulas::compute(std::string_view equation) const {
    constexpr double radiansPerUnit = graphics::radiansPerDegree / shapeFraction;
    std::vector<std::string_view> words = piecesOf(equation, " ,");
    // Operands left out become empty words, which count as 0. "sum width 0 #0" with a width of
    // 21600 and a handle of 5400 gives 21600 + 0 - 5400 = 16200.
    words.resize(4);
    const double x = find(words[1]), y = find(words[2]), z = find(words[3]);
    switch (textHash(words[0])) {
        case "sum"_xml: return x + y - z;
        case "prod"_xml:
        case "product"_xml: return x * y / z;
        case "mid"_xml: return (x + y) / 2;
        case "abs"_xml: return std::abs(x);
        case "min"_xml: return std::min(x, y);
        case "max"_xml: return std::max(x, y);
        case "if"_xml: return x > 0 ? y : z;
        case "mod"_xml: return std::hypot(x, y, z);
        case "atan2"_xml: return std::atan2(y, x) / radiansPerUnit;
        case "sin"_xml: return x * std::sin(y * radiansPerUnit);
        case "cos"_xml: return x * std::cos(y * radiansPerUnit);
        case "tan"_xml: return x * std::tan(y * radiansPerUnit);
        case "cosatan2"_xml: return x * std::cos(std::atan2(z, y));
        case "sinatan2"_xml: return x * std::sin(std::atan2(z, y));
        case "sqrt"_xml: return std::sqrt(x);
        case "sumangle"_xml: return x + (y - z) * shapeFraction;
        case "ellipse"_xml: return z * std::sqrt(1 - x * x / (y * y));
        // Names without a case pass their first operand on.
        default: return x;
    }
}

}  // namespace folioport::document
