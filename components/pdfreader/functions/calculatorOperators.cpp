/*
 * Implements the operators of the PostScript calculator as plain functions on a stack, and finds
 * them by name. Small templates pop the operands as integers, reals or truths, depending on what
 * lies on the stack, apply a functor and push its result. The type of that result decides what
 * kind of entry is pushed. The table of names is sorted, since the lookup is a binary search.
 */
#include "components/pdfreader/functions/calculatorOperators.h"

#include <cmath>
#include <functional>
#include <numbers>

#include "components/pdfreader/functions/CalculatorStack.h"
#include "components/pdfreader/functions/Interval.h"

namespace folioport::pdfreader {
namespace calculator {
namespace {

using Stack = CalculatorStack;
/// Integers are worked on in this width, in which nothing overflows, and wrap when they are pushed.
using Wide = std::int64_t;

// Angles on the stack are in degrees, those of the C++ library in radians.
constexpr double degree = std::numbers::pi / 180;

// The type comes from the operation and not from its operands, so comparing two integers pushes a
// truth. A wide result keeps its low 32 bits: 2147483647 plus 1 becomes -2147483648.
template <class Value>
void pushResult(Stack& stack, Value value) {
    if constexpr (std::is_same_v<Value, Wide>) {
        stack.push(static_cast<std::int32_t>(value));
    } else {
        stack.push(value);
    }
}

template <class Value>
Value pop(Stack& stack) {
    if constexpr (std::is_same_v<Value, bool>) return stack.popBool();
    if constexpr (std::is_same_v<Value, Wide>) return stack.popInteger();
    if constexpr (std::is_same_v<Value, double>) return stack.popNumber();
}

template <class Value, class Operation>
void unary(Stack& stack, Operation operation) {
    pushResult(stack, operation(pop<Value>(stack)));
}

// The second operand lies on top and is popped first, in a statement of its own: "7 2 sub" has to
// give 5.
template <class Value, class Operation>
void binary(Stack& stack, Operation operation) {
    const Value top = pop<Value>(stack);
    pushResult(stack, operation(pop<Value>(stack), top));
}

bool hasTwoIntegers(const Stack& stack) { return stack.hasInteger(0) && stack.hasInteger(1); }

template <class Operation>
void onNumber(Stack& stack, Operation operation) {
    stack.hasInteger() ? unary<Wide>(stack, operation) : unary<double>(stack, operation);
}

// Two integers give an integer, while a single real among them makes both real: "1 2 add" pushes
// 3, "1 2.5 add" pushes 3.5.
template <class Operation>
void onNumbers(Stack& stack) {
    hasTwoIntegers(stack) ? binary<Wide>(stack, Operation()) : binary<double>(stack, Operation());
}

// Unless both entries are integers, they are taken as truths.
template <class OnBits, class OnTruths>
void onBitsOrTruths(Stack& stack) {
    hasTwoIntegers(stack) ? binary<Wide>(stack, OnBits()) : binary<bool>(stack, OnTruths());
}

// Numbers may be compared as doubles even if both are integers, because a double holds every
// 32-bit integer exactly.
template <class Comparison>
void onNumbersOrTruths(Stack& stack) {
    stack.hasNumber(0) && stack.hasNumber(1) ? binary<double>(stack, Comparison()) : binary<bool>(stack, Comparison());
}

/// An integer stays as it is.
template <class Rounding>
void makeWhole(Stack& stack, Rounding rounding) {
    // The rounding decides the kind of the result: `std::floor` and its like leave a real,
    // `cutToInteger` an integer.
    if (!stack.hasInteger()) unary<double>(stack, rounding);
}

// `std::atan2` gives angles from -180 to 180 degrees, and the negative ones move up by a full
// turn: -1 over 0 gives 270, not -90.
double angleOf(double numerator, double denominator) {
    const double angle = std::atan2(numerator, denominator) / degree;
    return angle < 0 ? angle + 360 : angle;
}

// A positive shift goes left, a negative one right. The bits are unsigned, so a right shift brings
// in zeros: -1 shifted by -28 gives 15. Shifting 32 bits by 32 or more is undefined in C++, hence
// the 0.
Wide shiftBits(Wide value, Wide shift) {
    const auto bits = static_cast<std::uint32_t>(value);
    return std::abs(shift) >= 32 ? 0 : shift >= 0 ? bits << shift : bits >> -shift;
}

// The clamp comes first, because a value beyond the range would wrap when pushed, or be undefined
// in the cast. 3e9 becomes 2147483647, and -3.7 becomes -3.
Wide cutToInteger(double value) {
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<Wide>(Interval{Limits::min(), Limits::max()}.clamp(value));
}

// The places lie above the count. They are popped in a separate statement, since C++ doesn't fix
// the order in which arguments are evaluated.
void rollEntries(Stack& stack) {
    const std::int32_t places = stack.popInteger();
    stack.roll(stack.popInteger(), places);
}

// The integer 5 becomes -6, as all its bits flip; a truth becomes its opposite.
void invert(Stack& stack) {
    stack.hasInteger() ? unary<Wide>(stack, std::bit_not()) : unary<bool>(stack, std::logical_not());
}

struct NamedOperator {
    std::string_view name;
    CalculatorOperator run;
};

// Lambdas without captures convert to the plain function pointers stored here. "div" works on
// reals even for two integers, while "idiv" and "mod" cut toward zero and give 0 for a zero
// divisor. "round" takes halves upward: 2.5 becomes 3, and -2.5 becomes -2.
constexpr NamedOperator operators[] = {
    {"abs", [](Stack& stack) { onNumber(stack, [](auto x) { return std::abs(x); }); }},
    {"add", onNumbers<std::plus<>>},
    {"and", onBitsOrTruths<std::bit_and<>, std::logical_and<>>},
    {"atan", [](Stack& stack) { binary<double>(stack, angleOf); }},
    {"bitshift", [](Stack& stack) { binary<Wide>(stack, shiftBits); }},
    {"ceiling", [](Stack& stack) { makeWhole(stack, [](double x) { return std::ceil(x); }); }},
    {"copy", [](Stack& stack) { stack.copy(stack.popInteger()); }},
    {"cos", [](Stack& stack) { stack.push(std::cos(stack.popNumber() * degree)); }},
    {"cvi", [](Stack& stack) { makeWhole(stack, cutToInteger); }},
    {"cvr", [](Stack& stack) { stack.push(stack.popNumber()); }},
    {"div", [](Stack& stack) { binary<double>(stack, std::divides()); }},
    {"dup", [](Stack& stack) { stack.index(0); }},
    {"eq", onNumbersOrTruths<std::equal_to<>>},
    {"exch", [](Stack& stack) { stack.roll(2, 1); }},
    {"exp", [](Stack& stack) { binary<double>(stack, [](double x, double y) { return std::pow(x, y); }); }},
    {"false", [](Stack& stack) { stack.push(false); }},
    {"floor", [](Stack& stack) { makeWhole(stack, [](double x) { return std::floor(x); }); }},
    {"ge", onNumbers<std::greater_equal<>>},
    {"gt", onNumbers<std::greater<>>},
    {"idiv", [](Stack& stack) { binary<Wide>(stack, [](Wide x, Wide y) { return y == 0 ? 0 : x / y; }); }},
    {"index", [](Stack& stack) { stack.index(stack.popInteger()); }},
    {"le", onNumbers<std::less_equal<>>},
    {"ln", [](Stack& stack) { stack.push(std::log(stack.popNumber())); }},
    {"log", [](Stack& stack) { stack.push(std::log10(stack.popNumber())); }},
    {"lt", onNumbers<std::less<>>},
    {"mod", [](Stack& stack) { binary<Wide>(stack, [](Wide x, Wide y) { return y == 0 ? 0 : x % y; }); }},
    {"mul", onNumbers<std::multiplies<>>},
    {"ne", onNumbersOrTruths<std::not_equal_to<>>},
    {"neg", [](Stack& stack) { onNumber(stack, std::negate()); }},
    {"not", invert},
    {"or", onBitsOrTruths<std::bit_or<>, std::logical_or<>>},
    {"pop", [](Stack& stack) { stack.drop(); }},
    {"roll", rollEntries},
    {"round", [](Stack& stack) { makeWhole(stack, [](double x) { return std::floor(x + 0.5); }); }},
    {"sin", [](Stack& stack) { stack.push(std::sin(stack.popNumber() * degree)); }},
    {"sqrt", [](Stack& stack) { stack.push(std::sqrt(stack.popNumber())); }},
    {"sub", onNumbers<std::minus<>>},
    {"true", [](Stack& stack) { stack.push(true); }},
    {"truncate", [](Stack& stack) { makeWhole(stack, [](double x) { return std::trunc(x); }); }},
    {"xor", onBitsOrTruths<std::bit_xor<>, std::not_equal_to<>>},
};
// A new operator in the wrong place stops the build here, instead of making the lookup miss names.
static_assert(std::ranges::is_sorted(operators, {}, &NamedOperator::name));

}  // namespace
}  // namespace calculator

CalculatorOperator findCalculatorOperator(std::string_view name) {
    // The search gives the first name that isn't less than the wanted one, so the names must still
    // be compared: "foo" lands on "ge".
    const auto found = std::ranges::lower_bound(calculator::operators, name, {}, &calculator::NamedOperator::name);
    return found != std::end(calculator::operators) && found->name == name ? found->run : nullptr;
}

}  // namespace folioport::pdfreader
