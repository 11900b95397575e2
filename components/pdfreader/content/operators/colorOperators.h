#pragma once

#include <ranges>

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/content/operators/Operands.h"

namespace folioport::pdfreader {

/// False for an operator of another kind.
bool performColorOperator(GrInterpreter& interpreter, std::uint32_t code, Operands& operands);

/// The first numbers as the components of a colour.
GrColor colorOf(std::ranges::input_range auto&& numbers) {
    GrColor color;
    std::size_t index = 0;
    for (const PdfObject& number : numbers | std::views::take(mostColorComponents)) {
        color[index++] = toFixed(number.asNumber());
    }
    return color;
}

}  // namespace folioport::pdfreader
