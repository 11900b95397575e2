#pragma once

#include <utility>

namespace folioport::pdfreader {

/// Gives a variable its present value back at the end of a scope.
template <class Value>
class Restored {
public:
    explicit Restored(Value& variable) : variable_(variable), value_(variable) {}
    Restored(Value& variable, Value meanwhile) : variable_(variable), value_(std::exchange(variable, meanwhile)) {}
    Restored(const Restored&) = delete;
    Restored& operator=(const Restored&) = delete;
    ~Restored() { variable_ = std::move(value_); }

private:
    Value& variable_;
    Value value_;
};

}  // namespace folioport::pdfreader
