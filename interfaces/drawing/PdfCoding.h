#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace folioport {

/// What the dictionary of an image in a PDF file tells of its data, which have a single filter.
struct PdfCoding {
    using Parameter = std::pair<std::string, std::variant<bool, std::int32_t>>;

    std::string filter;
    std::vector<Parameter> parameters;
    std::int32_t bits = 8;        // of a sample
    std::int32_t components = 0;  // gray, RGB or CMYK of the device; 0 where the data tell their colours
    std::string palette;          // red, green and blue for each sample, if a pixel has but one; else empty
    std::vector<double> decode;   // empty for the usual range
};

}  // namespace folioport
