#pragma once

#include <cassert>
#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <type_traits>

namespace folioport::document {

/// An integer that may be unset, in four bytes.
///
/// It is read like a `std::optional<int>`: `has_value()`, `*number`, `value_or(0)`, `number == 3`; an unset number
/// equals no value and is less than all. It has no conversion to bool, since `if (Bold)` would be true for a bold that
/// is switched off: ask `isOn()` or `has_value()`. A value comes out with 64 bits, so that sums and products can't
/// overflow, and goes in clamped, so that no value from a file becomes the unset mark.
class Number {
public:
    constexpr Number() = default;
    constexpr Number(std::nullopt_t) {}

    template <class Value>
    requires(std::integral<Value> || std::is_enum_v<Value>) constexpr Number(Value value) : value_(clamped(value)) {}

    constexpr bool has_value() const { return value_ != unset; }
    constexpr std::int64_t operator*() const {
        assert(has_value());
        return value_;
    }
    constexpr std::int64_t value_or(std::int64_t other) const { return has_value() ? value_ : other; }
    constexpr void reset() { value_ = unset; }

    /// A flag that is given and not 0.
    constexpr bool isOn() const { return has_value() && value_ != 0; }

    constexpr bool operator==(const Number&) const = default;
    constexpr auto operator<=>(const Number&) const = default;

private:
    static constexpr std::int32_t unset = std::numeric_limits<std::int32_t>::min();

    template <class Value>
    static constexpr std::int32_t clamped(Value value) {
        if constexpr (std::is_enum_v<Value>) {
            return static_cast<std::int32_t>(value);
        } else if constexpr (std::same_as<Value, bool>) {
            return value;
        } else if constexpr (std::is_signed_v<Value>) {
            if (static_cast<std::int64_t>(value) <= unset) return unset + 1;
            if (static_cast<std::int64_t>(value) > std::numeric_limits<std::int32_t>::max())
                return std::numeric_limits<std::int32_t>::max();
            return static_cast<std::int32_t>(value);
        } else {
            return static_cast<std::uint64_t>(value) > std::uint64_t{std::numeric_limits<std::int32_t>::max()}
                       ? std::numeric_limits<std::int32_t>::max()
                       : static_cast<std::int32_t>(value);
        }
    }

    std::int32_t value_ = unset;
};

static_assert(sizeof(Number) == 4);

}  // namespace folioport::document
