#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

/// The operators of a page as they are written, operands first: `content.coordinate(x).coordinate(y).write("m")`. It
/// checks nothing but numbers: one that is huge or no number throws realOutOfRange.
class ContentStream {
public:
    ContentStream& integer(std::int64_t number) {
        appendInteger(text_, number);
        return blank();
    }
    ContentStream& real(double number, int decimals = usualDecimals) {
        appendReal(text_, number, decimals);
        return blank();
    }
    /// To a hundredth of a point.
    ContentStream& coordinate(double points) { return real(points, 2); }
    /// To seven significant digits.
    ContentStream& precise(double number) {
        appendPreciseReal(text_, number);
        return blank();
    }
    ContentStream& matrix(const graphics::Matrix& matrix) {
        appendMatrix(text_, matrix);
        return blank();
    }
    ContentStream& name(std::string_view name) {
        appendName(text_, name);
        return blank();
    }

    /// Ends the line with its operator.
    void write(std::string_view operatorName) { text_.append(operatorName).push_back('\n'); }
    /// A whole line, or nothing when an operand is refused.
    void write(std::initializer_list<double> operands, std::string_view operatorName) {
        for (const double operand : operands) requireWritable(operand);
        for (const double operand : operands) real(operand);
        write(operatorName);
    }

    /// Runs `work`; when it throws, what it has written is taken back.
    template <class Work>
    void allOrNothing(Work&& work) {
        const std::size_t size = text_.size();
        try {
            work();
        } catch (...) {
            text_.resize(size);
            throw;
        }
    }

    /// For strings and arrays, with the functions of tokens.h.
    std::string& text() { return text_; }
    const std::string& text() const { return text_; }

private:
    ContentStream& blank() {
        text_ += ' ';
        return *this;
    }

    std::string text_;
};

}  // namespace folioport::pdfwriter
