/*
 * Translates the text of a calculator program into a flat list of instructions, in one pass and
 * without a syntax tree. Blocks are compiled recursively, and each one inside another must belong
 * to a condition. A condition's keyword follows its blocks, so jumps are added before their
 * targets are known and filled in later. Any unknown word or missing brace makes the whole
 * compilation fail.
 */
#include "components/pdfreader/functions/compileCalculator.h"

#include <algorithm>
#include <cctype>

#include "platform/text/numbers.h"

namespace folioport::pdfreader {
namespace {

/// Reads the text of a program once, and turns its conditions into jumps.
class CalculatorCompiler {
public:
    explicit CalculatorCompiler(std::string_view text) : text_(text) {}

    // Works only once, since it uses up the text and gives the program away. Text behind the
    // closing brace isn't looked at.
    std::optional<CalculatorProgram> compile() {
        if (nextToken() != "{" || !compileBlock(0)) return std::nullopt;
        return std::move(program_);
    }

private:
    using Kind = CalculatorInstruction::Kind;

    // Bounds the recursion between `compileBlock` and `compileCondition`.
    static constexpr int deepestBlock = 256;
    static constexpr std::size_t mostInstructions = 1 << 17;

    static bool isNumberStart(unsigned char byte) {
        return std::isdigit(byte) || byte == '.' || byte == '-' || byte == '+';
    }

    /// Behind its opening brace.
    bool compileBlock(int depth) {
        for (std::string_view token = nextToken(); token != "}"; token = nextToken()) {
            // An empty token means that the text ended before the closing brace.
            if (token.empty() || program_.size() >= mostInstructions) return false;
            if (token == "{") {
                if (depth >= deepestBlock || !compileCondition(depth + 1)) return false;
            } else if (isNumberStart(token.front())) {
                compileNumber(token);
            } else if (const CalculatorOperator run = findCalculatorOperator(token)) {
                program_.push_back({.kind = Kind::operate, .run = run});
            } else {
                return false;
            }
        }
        return true;
    }

    // If "{ 1 } { 2 } ifelse" starts at index 5, the conditional jump is at 5, the 1 at 6, the
    // jump over the second block at 7 and the 2 at 8. The first jump leads to 8, the second to 9.
    bool compileCondition(int depth) {
        const std::size_t overFirst = addJump(Kind::jumpIfFalse);
        if (!compileBlock(depth)) return false;
        const std::string_view token = nextToken();
        if (token != "{") {
            landHere(overFirst);
            return token == "if";
        }
        const std::size_t overSecond = addJump(Kind::jump);
        landHere(overFirst);
        if (!compileBlock(depth)) return false;
        landHere(overSecond);
        return nextToken() == "ifelse";
    }

    // What can't be read as a 32-bit integer, such as 2.5, is pushed as a real.
    void compileNumber(std::string_view token) {
        if (const auto integer = parseNumber<std::int32_t>(token)) {
            program_.push_back({.kind = Kind::pushInteger, .integer = *integer});
        } else {
            program_.push_back({.kind = Kind::pushReal, .real = leadingReal(token)});
        }
    }

    std::size_t addJump(Kind kind) {
        program_.push_back({kind});
        return program_.size() - 1;
    }
    // The target is the instruction added next. It equals the size of the program if the condition
    // is the last thing in it.
    void landHere(std::size_t jump) { program_[jump].integer = static_cast<std::int32_t>(program_.size()); }

    /// Empty at the end.
    std::string_view nextToken() {
        skipSpaceAndComments();
        if (text_.empty()) return {};
        // A byte that starts no known token becomes one by itself, so the text always gets
        // shorter.
        std::size_t length = 1;
        if (isNumberStart(text_.front())) {
            // An "e" belongs to the number only if a digit, a sign or a point follows: "1e-5" is
            // one token, but "2exch" is a number and an operator.
            while (isNumberStart(at(length)) || (std::tolower(at(length)) == 'e' && isNumberStart(at(length + 1)))) {
                ++length;
            }
        } else if (text_.front() != '{' && text_.front() != '}') {
            while (std::isalnum(at(length))) ++length;
        }
        const std::string_view token = text_.substr(0, length);
        text_.remove_prefix(length);
        return token;
    }

    void skipSpaceAndComments() {
        while (std::isspace(at(0)) || at(0) == '%') {
            // A comment in the last line has no line break, and then the rest of the text goes.
            text_.remove_prefix(at(0) == '%' ? std::min(text_.find_first_of("\r\n"), text_.size()) : 1);
        }
    }

    // The 0 behind the end is neither a space, a letter nor a digit, so the loops above stop
    // there. The result is unsigned because the functions of <cctype> don't accept negative
    // values.
    unsigned char at(std::size_t index) const { return index < text_.size() ? text_[index] : 0; }

    std::string_view text_;  // what is left
    CalculatorProgram program_;
};

}  // namespace

std::optional<CalculatorProgram> compileCalculator(std::string_view text) { return CalculatorCompiler(text).compile(); }

}  // namespace folioport::pdfreader
