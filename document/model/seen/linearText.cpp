#include "document/model/seen/linearText.h"

#include <algorithm>
#include <utility>

#include "document/model/RtfDocument.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

const RtfMath* elementOf(const MathItem& item) {
    const auto* element = std::get_if<std::unique_ptr<RtfMath>>(&item);
    return element ? element->get() : nullptr;
}

const RtfMath* childOf(const RtfMath& math, std::string_view name) {
    for (const MathItem& item : math.Elements)
        if (const RtfMath* element = elementOf(item); element && element->Name == name) return element;
    return nullptr;
}

std::string settingOf(const RtfMath& math, std::string_view name, std::string_view usual = {}) {
    const RtfMath* settings = childOf(math, math.Name + "Pr");
    const RtfMath* setting = settings ? childOf(*settings, name) : nullptr;
    return setting ? setting->Value : std::string(usual);
}

std::string partOf(const RtfMath& math, std::string_view name) {
    const RtfMath* part = childOf(math, name);
    return part ? linearText(*part) : "";
}

std::string partsOf(const RtfMath& math, std::string_view name, std::string_view separator,
                    std::string (*textOf)(const RtfMath&) = linearText) {
    std::string text;
    std::string_view before;
    for (const MathItem& item : math.Elements) {
        if (const RtfMath* element = elementOf(item); element && element->Name == name)
            (text += std::exchange(before, separator)) += textOf(*element);
    }
    return text;
}

bool hasOwnBrackets(const RtfMath& part) {
    const auto isContent = [](const MathItem& item) {
        const RtfMath* element = elementOf(item);
        return !element || !element->Name.ends_with("Pr");
    };
    const RtfMath* brackets = childOf(part, "d");
    return brackets && !settingOf(*brackets, "begChr", "(").empty() &&
           std::ranges::count_if(part.Elements, isContent) == 1;
}

/// A part, in brackets where it would else fall apart.
std::string operandOf(const RtfMath& math, std::string_view name) {
    const std::string text(trim(partOf(math, name)));
    return isOneTerm(text) || hasOwnBrackets(*childOf(math, name)) ? text : '(' + text + ')';
}

std::string scriptOf(const RtfMath& math, char sign, std::string_view name) {
    const std::string script = operandOf(math, name);
    return script.empty() ? script : sign + script;
}

std::string scriptsOf(const RtfMath& math) { return scriptOf(math, '_', "sub") + scriptOf(math, '^', "sup"); }

std::string rootOf(const RtfMath& math) {
    const std::string degree = partOf(math, "deg");
    return "√(" + (degree.empty() ? degree : degree + '&') + partOf(math, "e") + ')';
}

std::string applied(const std::string& function, const std::string& argument) {
    return argument.empty() || argument.starts_with('(') ? function + argument : function + ' ' + argument;
}

/// A letter or digit, which would join one before it.
bool beginsTerm(std::string_view text) {
    const char32_t sign = takeCharacter(text);
    if (sign < 0x80) return (sign >= '0' && sign <= '9') || ((sign | 0x20) >= 'a' && (sign | 0x20) <= 'z');
    return sign >= 0xC0 && sign != U'×' && sign != U'÷' && (sign < 0x2000 || sign >= 0x2C00);
}

/// In a line of an array of equations "&" only aligns it with the others, and "#" stands before its number.
void replaceSignsOfLine(std::string& text) {
    std::erase(text, '&');
    std::ranges::replace(text, '#', '\t');
}

/// A blank ends an exponent, an index or a denominator that what follows would join.
std::string textBelow(const RtfMath& math, bool isLineOfArray = false) {
    std::string text;
    bool isOpen = false;
    for (const MathItem& item : math.Elements) {
        std::string next;
        const RtfMath* element = elementOf(item);
        if (const RtfChar* run = std::get_if<RtfChar>(&item)) {
            if (run->Property->Hidden != 1) next = run->Text;
            if (isLineOfArray) replaceSignsOfLine(next);
        } else if (element && !element->Name.ends_with("Pr")) {
            next = element->Name == "r" ? textBelow(*element, isLineOfArray) : linearText(*element);
        }
        if (next.empty()) continue;
        if (isOpen && text.back() != ')' && beginsTerm(next)) text += ' ';
        text += next;
        isOpen = element && (element->Name == "f" || element->Name.starts_with("sS"));
    }
    return text;
}

std::string arrayOf(const RtfMath& math) {
    std::string text = partsOf(math, "e", "; ", [](const RtfMath& line) { return textBelow(line, true); });
    const bool hasOneNumber = text.find('\t') == text.rfind('\t');
    if (!hasOneNumber) std::ranges::replace(text, '\t', ' ');
    return text;
}

/// As those with the two sides of equations do.
bool columnsTouch(const RtfMath& matrix) {
    const RtfMath* settings = childOf(matrix, "mPr");
    return settings && settings->Properties.ColumnGap == 0;
}

std::string touchingCellsOf(const RtfMath& line) { return partsOf(line, "e", {}); }

}  // namespace

bool isOneTerm(std::string_view text) {
    const auto isLetter = [](char letter) { return (letter | 0x20) >= 'a' && (letter | 0x20) <= 'z'; };
    if (std::ranges::all_of(text, isLetter) || text.find_first_not_of("0123456789.") == text.npos) return true;
    takeCharacter(text);
    return text.empty();
}

std::string linearText(const RtfMath& math) {
    constexpr std::string_view circumflex = "\u0302", lineAbove = "\u0305", lineBelow = "\u0332";
    const std::string& name = math.Name;
    if (name == "f")
        return operandOf(math, "num") + (settingOf(math, "type") == "noBar" ? "¦" : "/") + operandOf(math, "den");
    if (name == "sSub" || name == "sSup" || name == "sSubSup") return operandOf(math, "e") + scriptsOf(math);
    if (name == "sPre") return applied(scriptsOf(math), partOf(math, "e"));
    if (name == "limLow") return operandOf(math, "e") + scriptOf(math, '_', "lim");
    if (name == "limUpp") return operandOf(math, "e") + scriptOf(math, '^', "lim");
    if (name == "rad") return rootOf(math);
    if (name == "nary") return settingOf(math, "chr", "∫") + scriptsOf(math) + ' ' + partOf(math, "e");
    if (name == "func") return applied(partOf(math, "fName"), partOf(math, "e"));
    if (name == "acc") return operandOf(math, "e") + settingOf(math, "chr", circumflex);
    if (name == "bar") return operandOf(math, "e") += settingOf(math, "pos") == "top" ? lineAbove : lineBelow;
    if (name == "d") {
        return settingOf(math, "begChr", "(") + partsOf(math, "e", settingOf(math, "sepChr", "|")) +
               settingOf(math, "endChr", ")");
    }
    if (name == "m") return partsOf(math, "mr", "; ", columnsTouch(math) ? touchingCellsOf : linearText);
    if (name == "mr") return partsOf(math, "e", ", ");
    if (name == "eqArr") return arrayOf(math);
    if (name == "oMathPara" && childOf(math, "oMath")) return partsOf(math, "oMath", "; ");
    if (name == "phant" && settingOf(math, "show") == "off") return {};
    return textBelow(math);
}

}  // namespace folioport::document
