#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/CPdfObject.h"

// Checks of the numbers by which callers choose settings.

namespace folioport::pdfwriter {

/// False also for what is no number.
inline bool within(double number, double lowest, double highest) { return number >= lowest && number <= highest; }

template <class Row, std::size_t count>
const Row& chosenRow(const Row (&table)[count], std::int32_t number, CPdfError otherwise) {
    require(static_cast<std::uint32_t>(number) < count, otherwise);
    return table[number];
}

template <std::size_t count>
Name chosenName(const std::string_view (&names)[count], std::int32_t number, CPdfError otherwise) {
    return {std::string(chosenRow(names, number, otherwise))};
}

}  // namespace folioport::pdfwriter
