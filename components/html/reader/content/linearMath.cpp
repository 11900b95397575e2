#include "components/html/reader/content/linearMath.h"

#include <vector>

#include "components/html/tree/names.h"
#include "document/model/seen/linearText.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

using MathParts = std::vector<std::string>;

/// Those between U+2061 and U+2064 only say what is meant, as "times"; few fonts know to show nothing for them.
std::string withoutInvisibleOperators(std::string_view text) {
    std::string seen;
    while (!text.empty()) {
        if (const char32_t character = takeCharacter(text); character < 0x2061 || character > 0x2064)
            appendUtf8(seen, character);
    }
    return seen;
}

MathParts partsOf(pugi::xml_node element) {
    const bool isText = element.name() == std::string_view("mtext");
    MathParts parts;
    for (const pugi::xml_node child : element.children()) {
        if (child.type() == pugi::node_element) {
            parts.push_back(linearMath(child));
        } else if (const std::string_view text = isText ? child.value() : trim(child.value()); !text.empty()) {
            parts.push_back(withoutInvisibleOperators(text));
        }
    }
    return parts;
}

std::string joined(const MathParts& parts, std::string_view separator = {}) {
    std::string text;
    for (const std::string& part : parts) text.append(&part == parts.data() ? "" : separator).append(part);
    return text;
}

/// In brackets where it would else fall apart.
std::string operand(const std::string& text) {
    const bool hasBrackets = text.starts_with('(') && text.find(')') == text.size() - 1;
    return hasBrackets || document::isOneTerm(text) ? text : '(' + text + ')';
}

std::string script(char sign, const std::string& text) { return text.empty() ? text : sign + operand(text); }

}  // namespace

std::string linearMath(pugi::xml_node element) {
    const std::string_view name = element.name();
    if (isOneOf(name, {"annotation", "annotation-xml", "mphantom"})) return {};
    if (name == "mspace") return " ";
    const MathParts parts = partsOf(element);
    if (parts.size() == 2) {
        if (name == "mfrac") return operand(parts[0]) + '/' + operand(parts[1]);
        if (name == "msup" || name == "mover") return operand(parts[0]) + script('^', parts[1]);
        if (name == "msub" || name == "munder") return operand(parts[0]) + script('_', parts[1]);
        if (name == "mroot") return "√(" + parts[1] + '&' + parts[0] + ')';
    }
    if (parts.size() == 3 && (name == "msubsup" || name == "munderover"))
        return operand(parts[0]) + script('_', parts[1]) + script('^', parts[2]) + ' ';
    if (name == "msqrt") return "√(" + joined(parts) + ')';
    if (name == "mtable") return joined(parts, "; ");
    if (name == "mtr" || name == "mlabeledtr") return joined(parts, ", ");
    if (name != "mfenced") return joined(parts);
    std::string_view separators = trim(element.attribute("separators").as_string(","));
    std::string separator;
    if (!separators.empty()) appendUtf8(separator, takeCharacter(separators));
    return element.attribute("open").as_string("(") + joined(parts, separator) +
           element.attribute("close").as_string(")");
}

}  // namespace folioport::html
