#pragma once

#include <string_view>

namespace folioport::pdfreader {

class CalculatorStack;
using CalculatorOperator = void (*)(CalculatorStack&);

/// Null for a name that is no operator; "if" and "ifelse" are none, since they belong to their blocks.
CalculatorOperator findCalculatorOperator(std::string_view name);

}  // namespace folioport::pdfreader
