#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "components/pdfreader/functions/calculatorOperators.h"

namespace folioport::pdfreader {

/// One step of a calculator program. Jumps lead only forward, so every program ends.
struct CalculatorInstruction {
    enum class Kind { pushInteger, pushReal, operate, jump, jumpIfFalse };

    Kind kind;
    std::int32_t integer = 0;  // for a jump, the index of its target
    double real = 0;
    CalculatorOperator run = nullptr;
};

using CalculatorProgram = std::vector<CalculatorInstruction>;

/// Nothing for a text that doesn't begin with a sound block, or is too long or too deeply nested.
std::optional<CalculatorProgram> compileCalculator(std::string_view text);

}  // namespace folioport::pdfreader
