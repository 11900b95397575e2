#include "document/model/fields/instructionText.h"

#include <algorithm>
#include <vector>

#include "document/model/fields/FieldInstruction.h"
#include "document/model/seen/linearText.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

bool isLetter(char character) { return (character | 0x20) >= 'a' && (character | 0x20) <= 'z'; }

std::string operand(const std::string& text) { return isOneTerm(text) ? text : '(' + text + ')'; }

std::string joined(const std::vector<std::string>& texts, std::string_view separator) {
    std::string text;
    for (const std::string& part : texts) text.append(text.empty() ? "" : separator) += part;
    return text;
}

// Reads `\f(a+b,2)` and the like: a command of one letter, options of several that only place things, and arguments. A
// backslash makes any other character plain text.
class EquationCode {
public:
    explicit EquationCode(std::string_view code) : rest_(code) {}

    // Up to the end of the argument, or of the code.
    std::string read() {
        std::string text;
        char command = 0;  // whose arguments are still to come
        while (!rest_.empty() &&
               (depth_ == 0 || std::string_view(",;)").find(rest_.front()) == std::string_view::npos)) {
            const char next = takeFront();
            if (next == '\\' && !rest_.empty()) {
                if (!isLetter(rest_.front())) {
                    const char plain = takeFront();
                    if (plain == '*' && depth_ == 0) {
                        takeWord(rest_);  // `\* "Font:Arial"` belongs to the field
                    } else if (command == 0) {
                        text += plain;
                    }
                } else if (const char first = takeLetters(); command == 0) {
                    command = first;
                }
            } else if (next == '(' && command != 0 && depth_ < deepest) {
                text += shown(command, takeArguments());
                command = 0;
            } else if (command == 0) {
                text += next;
            }
        }
        return std::string(trim(text));
    }

private:
    static constexpr int deepest = 50;

    char takeFront() {
        const char front = rest_.front();
        rest_.remove_prefix(1);
        return front;
    }

    char takeLetters() {
        const char first = static_cast<char>(rest_.front() | 0x20);
        rest_.remove_prefix(std::ranges::find_if_not(rest_, isLetter) - rest_.begin());
        return first;
    }

    std::vector<std::string> takeArguments() {
        std::vector<std::string> arguments;
        ++depth_;
        do arguments.push_back(read());
        while (!rest_.empty() && takeFront() != ')');
        --depth_;
        return arguments;
    }

    static std::string shown(char command, const std::vector<std::string>& parts) {
        switch (command) {
            case 'f': return parts.size() == 2 ? operand(parts[0]) + '/' + operand(parts[1]) : joined(parts, "/");
            case 'r': return "√(" + joined(parts, "&") + ')';
            case 'b': return '(' + joined(parts, ",") + ')';
            case 'i':
                return parts.size() == 3 ? "∫_" + operand(parts[0]) + '^' + operand(parts[1]) + ' ' + parts[2]
                                         : "∫" + joined(parts, " ");
            case 'a':
            case 'l': return joined(parts, ", ");
            default: return joined(parts, "");
        }
    }

    std::string_view rest_;
    int depth_ = 0;  // open arguments
};

}  // namespace

std::string textInInstruction(std::string_view instruction) {
    const std::string name = takeWord(instruction);
    if (equalIgnoringCase(name, "EQ")) return EquationCode(instruction).read();
    if (!equalIgnoringCase(name, "MACROBUTTON") && !equalIgnoringCase(name, "GOTOBUTTON")) return {};
    takeWord(instruction);  // what the button does
    return std::string(trim(instruction.substr(0, instruction.find("\\*"))));
}

}  // namespace folioport::document
