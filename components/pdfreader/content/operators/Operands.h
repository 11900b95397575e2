#pragma once

#include <algorithm>
#include <span>
#include <string_view>
#include <vector>

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// The up to three letters of an operator as one number; 0 for a longer word.
constexpr std::uint32_t operatorCode(std::string_view name) {
    std::uint32_t code = 0;
    if (name.size() > 3) return code;
    for (const char letter : name) code = code << 8 | static_cast<std::uint8_t>(letter);
    return code;
}

consteval std::uint32_t operator""_op(const char* name, std::size_t length) { return operatorCode({name, length}); }

/// What stands before an operator.
class Operands {
public:
    static constexpr std::size_t maxOperands = 33;

    /// Those beyond the most are dropped.
    void add(PdfObject&& operand) {
        if (objects_.size() < maxOperands) objects_.push_back(std::move(operand));
    }
    void clear() {
        objects_.clear();
        first_ = 0;
    }

    /// Whether the last ones are of these kinds; then only they count. 'n' is a number, 'i' a whole one, 's' a string,
    /// '/' a name and '[' an array.
    bool fit(std::string_view kinds) {
        if (objects_.size() < kinds.size()) return false;
        first_ = objects_.size() - kinds.size();
        return std::ranges::equal(kinds, all(), operandMatches);
    }

    std::span<const PdfObject> all() const { return std::span(objects_).subspan(first_); }
    const PdfObject& operator[](std::size_t index) const { return objects_[first_ + index]; }
    double number(std::size_t index = 0) const { return (*this)[index].asNumber(); }
    Point point(std::size_t index = 0) const { return {number(index), number(index + 1)}; }
    Matrix matrix() const { return {number(0), number(1), number(2), number(3), number(4), number(5)}; }
    std::string_view name() const { return (*this)[0].asName(); }

private:
    static bool operandMatches(char kind, const PdfObject& operand) {
        switch (kind) {
            case 'n': return operand.isNumber();
            case 'i': return operand.isWholeNumber();
            case 's': return operand.isString();
            case '/': return operand.isName();
            default: return operand.isArray();
        }
    }

    std::vector<PdfObject> objects_;
    std::size_t first_ = 0;
};

}  // namespace folioport::pdfreader
