#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace folioport::pdfreader {

/// The operands of a calculator program. Nothing fails: a push that doesn't fit is lost, and a pop that finds no value
/// of its kind answers 0 and takes nothing.
class CalculatorStack {
public:
    static constexpr std::int32_t capacity = 100;

    void push(bool value) { pushEntry({Kind::boolean, value ? 1.0 : 0.0}); }
    void push(std::int32_t value) { pushEntry({Kind::integer, static_cast<double>(value)}); }
    void push(double value) { pushEntry({Kind::real, value}); }

    bool popBool() { return has(Kind::boolean, 0) && take() != 0; }
    std::int32_t popInteger() { return hasInteger() ? static_cast<std::int32_t>(take()) : 0; }
    double popNumber() { return hasNumber() ? take() : 0; }
    void drop() { size_ = std::max(size_ - 1, 0); }

    /// Depth 0 is the top.
    bool hasInteger(std::int32_t depth = 0) const { return has(Kind::integer, depth); }
    bool hasNumber(std::int32_t depth = 0) const { return depth < size_ && !has(Kind::boolean, depth); }

    /// These do nothing when they would reach beyond the stack.
    void copy(std::int32_t count) {
        if (count < 0 || count > size_ || count > capacity - size_) return;
        std::copy(end() - count, end(), end());
        size_ += count;
    }
    void index(std::int32_t depth) {
        if (depth >= 0 && depth < size_) pushEntry(end()[-1 - depth]);
    }
    void roll(std::int32_t count, std::int32_t places) {
        if (count <= 0 || count > size_) return;
        std::rotate(end() - count, end() - (places % count + count) % count, end());
    }

private:
    enum class Kind { boolean, integer, real };
    struct Entry {
        Kind kind;
        double value;
    };

    Entry* end() { return entries_.data() + size_; }
    bool has(Kind kind, std::int32_t depth) const { return depth < size_ && entries_[size_ - 1 - depth].kind == kind; }
    double take() { return entries_[--size_].value; }
    void pushEntry(Entry entry) {
        if (size_ < capacity) entries_[size_++] = entry;
    }

    std::array<Entry, capacity> entries_;
    std::int32_t size_ = 0;
};

}  // namespace folioport::pdfreader
