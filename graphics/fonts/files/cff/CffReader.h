#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace folioport::graphics {

/// The code of an operator of two bytes.
constexpr int cffEscaped(int second) { return 0x0C00 + second; }

/// The numbers before an operator. Those that don't fit are dropped, those that aren't there read as 0.
class CffOperands {
public:
    void push(double number) {
        if (count_ < std::ssize(numbers_)) numbers_[count_++] = number;
    }
    double pop() { return count_ > 0 ? numbers_[--count_] : 0; }
    void clear() { count_ = 0; }

    int count() const { return count_; }
    std::span<const double> all() const { return std::span(numbers_).first(count_); }
    double operator[](int index) const { return index < count_ ? numbers_[index] : 0; }
    /// Cut towards zero, and held within 32 bits.
    int integer(int index) const;

private:
    std::array<double, 49> numbers_;
    int count_ = 0;
};

/// Reads the numbers and operators of a CFF dictionary or of a glyph's program.
class CffReader {
public:
    enum class Mode { dictionary, charString };

    CffReader(std::string_view bytes, Mode mode) : rest_(bytes), mode_(mode) {}

    /// Adds the numbers up to the next operator to `operands`. Nothing at the end.
    std::optional<int> nextOperator(CffOperands& operands);
    void skip(std::size_t count) { rest_.remove_prefix(std::min(count, rest_.size())); }
    /// The bytes ended within a number or an operator.
    bool failed() const { return failed_; }

private:
    std::optional<double> readNumber(int first);
    double readReal();
    std::uint32_t take(int size);

    std::string_view rest_;
    Mode mode_;
    bool failed_ = false;
};

}  // namespace folioport::graphics
