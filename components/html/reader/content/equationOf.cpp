#include "components/html/reader/content/equationOf.h"

#include <algorithm>
#include <span>
#include <vector>

#include "components/common/singleSpaced.h"
#include "components/html/tree/names.h"
#include "document/model/text/mathFields.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

using namespace document;

namespace {

using Nodes = std::span<const pugi::xml_node>;

constexpr std::string_view wideBlank = "\u2003";
/// For an operand that isn't there, before a script or a sign: word processors would show a mark for it.
constexpr std::string_view missingOperand = "\u200A";

/// Signs that stand above others as letters of their own, and the accents that a document has for them.
struct Accent {
    std::string_view sign, accent;
};
constexpr Accent accents[] = {{"^", "\u0302"}, {"ˆ", "\u0302"}, {"~", "\u0303"}, {"˜", "\u0303"},      {"˙", "\u0307"},
                              {"¨", "\u0308"}, {"ˇ", "\u030C"}, {"˘", "\u0306"}, {"´", "\u0301"},      {"`", "\u0300"},
                              {"˚", "\u030A"}, {"→", "\u20D7"}, {"←", "\u20D6"}, {"\u20D7", "\u20D7"}, {"↔", "\u20E1"}};

bool isElement(pugi::xml_node node) { return node.type() == pugi::node_element; }

std::vector<pugi::xml_node> partsOf(pugi::xml_node element) {
    std::vector<pugi::xml_node> parts;
    for (const pugi::xml_node child : element.children()) {
        if (isElement(child) && !isOneOf(child.name(), {"annotation", "annotation-xml"})) parts.push_back(child);
    }
    return parts;
}

/// Those between U+2061 and U+2064 only say what is meant, as "times"; few fonts know to show nothing for them.
std::string signsOf(pugi::xml_node token) {
    const std::string all = textOf(token), text = common::singleSpaced(all);
    std::string seen;
    for (std::string_view rest = text; !rest.empty();) {
        if (const char32_t character = takeCharacter(rest); character < 0x2061 || character > 0x2064)
            appendUtf8(seen, character);
    }
    const bool partsWords = all.ends_with(' ') && token.name() == std::string_view("mtext");
    return partsWords ? seen + ' ' : seen;
}

pugi::xml_node onlyElementIn(pugi::xml_node node) {
    const pugi::xml_node first = node.find_child(isElement);
    pugi::xml_node next = first.next_sibling();
    while (next && !isElement(next)) next = next.next_sibling();
    return next ? pugi::xml_node() : first;
}

/// The `mo` that an element is or only groups; empty for any other.
pugi::xml_node operatorIn(pugi::xml_node node) {
    while (isOneOf(node.name(), {"mrow", "mstyle", "mpadded"})) node = onlyElementIn(node);
    return node.name() == std::string_view("mo") ? node : pugi::xml_node();
}

/// Whether an element is hidden from those who can't see, or a picture with the formula's source as its text.
bool isDrawingOf(pugi::xml_node math, pugi::xml_node element) {
    if (element.attribute("aria-hidden").value() == std::string_view("true")) return true;
    const std::string_view text = element.attribute("alt").value();
    return !text.empty() &&
           (text == math.attribute("alttext").value() || text == textOf(math.child("semantics").child("annotation")));
}

bool appliesFunction(pugi::xml_node node) { return trim(operatorIn(node).text().get()) == "\u2061"; }

/// Whether it is a name as "lim".
bool isName(std::string_view signs) {
    const auto isLetter = [](char letter) { return (letter | 0x20) >= 'a' && (letter | 0x20) <= 'z'; };
    return signs.size() > 1 && std::ranges::all_of(signs, isLetter);
}

/// Some write the function as an operator, others end it with the sign for its application.
bool isFunction(pugi::xml_node node) { return isName(signsOf(operatorIn(node))) || appliesFunction(node.last_child()); }

bool isLargeOperator(std::string_view sign) {
    if (sign.empty()) return false;
    const char32_t character = takeCharacter(sign);
    const auto isBetween = [&](char32_t first, char32_t last) { return character >= first && character <= last; };
    return sign.empty() &&
           (isBetween(U'∏', U'∑') || isBetween(U'∫', U'∳') || isBetween(U'⋀', U'⋃') || isBetween(U'⨀', U'⨜'));
}

/// Whether it is a bracket that grows with what it holds.
bool isFence(pugi::xml_node node) {
    const pugi::xml_node sign = operatorIn(node);
    if (!sign || sign.attribute("stretchy").value() == std::string_view("false")) return false;
    return sign.attribute("fence").value() == std::string_view("true") ||
           isOneOf(signsOf(sign), {"(", ")", "[", "]", "{", "}", "|", "‖", "⟨", "⟩", "⌈", "⌉", "⌊", "⌋"});
}

/// Of a line of a table; the number of an equation comes first there, and last here.
std::vector<pugi::xml_node> cellsOf(pugi::xml_node line) {
    std::vector<pugi::xml_node> cells = partsOf(line);
    if (line.name() == std::string_view("mlabeledtr") && !cells.empty()) std::ranges::rotate(cells, cells.begin() + 1);
    return cells;
}

std::string_view takeWord(std::string_view& words) {
    words = trim(words);
    const std::string_view word = words.substr(0, words.find(' '));
    words.remove_prefix(word.size());
    return word;
}

/// An element with something below or above its first child, or at that one's right.
struct Scripts {
    pugi::xml_node base, below, above;
    bool areLimits = false;

    static Scripts of(pugi::xml_node element) {
        const std::string_view name = element.name();
        const bool hasBelow = isOneOf(name, {"msub", "msubsup", "munder", "munderover"});
        const bool hasAbove = isOneOf(name, {"msup", "msubsup", "mover", "munderover"});
        if (!hasBelow && !hasAbove) return {element};
        const std::vector<pugi::xml_node> parts = partsOf(element);
        if (parts.size() != std::size_t(1) + hasBelow + hasAbove) return {element};
        return {parts[0], hasBelow ? parts[1] : pugi::xml_node(), hasAbove ? parts.back() : pugi::xml_node(),
                !name.starts_with("ms")};
    }
    explicit operator bool() const { return below || above; }
};

RtfMathSpecProp ordinaryText() {
    RtfMathSpecProp look;
    look.NormalText = 1;
    return look;
}

/// Without a variant, letters are as in any equation, which are italic.
RtfMathSpecProp lookOf(pugi::xml_node token, std::string_view signs) {
    const std::string_view variant = token.attribute("mathvariant").value();
    if (isOneOf(token.name(), {"mtext", "ms"}) || (variant.empty() && isName(signs))) return ordinaryText();
    RtfMathSpecProp look;
    if (variant.empty()) return look;
    const auto has = [&](std::string_view word) { return variant.find(word) != variant.npos; };
    look.Style = has("bold") + 2 * has("italic");
    for (const Code& script : mathScripts) {
        if (has(script.name)) look.Script = script.value;
    }
    return look;
}

RtfMath& append(RtfMath& parent, std::string_view name) {
    auto element = std::make_unique<RtfMath>();
    element->Name = name;
    return *std::get<std::unique_ptr<RtfMath>>(parent.Elements.emplace_back(std::move(element)));
}

using Properties = std::initializer_list<std::pair<std::string_view, std::string_view>>;

RtfMath& append(RtfMath& parent, const std::string& name, Properties properties) {
    RtfMath& element = append(parent, name);
    RtfMath& all = append(element, name + "Pr");
    for (const auto& [property, value] : properties) append(all, property).Value = value;
    return element;
}

RtfMath& propertiesOf(RtfMath& element) { return *std::get<std::unique_ptr<RtfMath>>(element.Elements.front()); }

/// Turns the elements of a formula into those of an equation.
class EquationBuilder {
public:
    EquationBuilder(const Shared<RtfCharProperty>& letters, bool isBlock) : letters_(letters), isBlock_(isBlock) {}

    void addRow(RtfMath& row, Nodes nodes, std::string_view separator = {}) {
        while (!nodes.empty()) {
            addNext(row, nodes);
            if (!nodes.empty()) addSigns(row, separator);
        }
    }

private:
    static pugi::xml_node take(Nodes& nodes) {
        const pugi::xml_node first = nodes.front();
        nodes = nodes.subspan(1);
        return first;
    }

    /// Takes one node, and with a function or a large operator also what that is for.
    void addNext(RtfMath& row, Nodes& nodes) {
        const pugi::xml_node node = take(nodes);
        const Scripts scripts = Scripts::of(node);
        const bool isApplied = nodes.size() > 1 && appliesFunction(nodes.front());
        if (isApplied) take(nodes);
        if (const std::string sign = signsOf(operatorIn(scripts.base)); !nodes.empty() && isLargeOperator(sign)) {
            const bool isStacked = scripts.areLimits && isBlock_;
            RtfMath& sum = append(row, "nary", {{"chr", sign}, {"limLoc", isStacked ? "undOvr" : "subSup"}});
            if (!scripts.below) append(propertiesOf(sum), "subHide").Value = "on";
            if (!scripts.above) append(propertiesOf(sum), "supHide").Value = "on";
            addPart(sum, "sub", scripts.below);
            addPart(sum, "sup", scripts.above);
            addPart(sum, "e", take(nodes));
        } else if (!nodes.empty() && (isApplied || isFunction(scripts.base)) && !isOneOf(node.name(), {"mn"})) {
            RtfMath& function = append(row, "func");
            addPart(function, "fName", node);
            addPart(function, "e", take(nodes));
        } else if (scripts) {
            scripts.areLimits ? addLimits(row, scripts) : addScripts(row, scripts);
        } else {
            addElement(row, node);
        }
    }

    RtfMath& addPart(RtfMath& element, std::string_view name, pugi::xml_node node) {
        return addPart(element, name, Nodes(&node, node ? 1 : 0));
    }

    /// What is nested too deep is only its signs, as readers of documents have a bound as well.
    RtfMath& addPart(RtfMath& element, std::string_view name, Nodes nodes, std::string_view separator = {}) {
        constexpr int deepestPart = 40;
        RtfMath& part = append(element, name);
        ++depth_;
        if (depth_ < deepestPart) {
            addRow(part, nodes, separator);
        } else {
            for (const pugi::xml_node node : nodes) addSigns(part, signsOf(node));
        }
        --depth_;
        return part;
    }

    void addScripts(RtfMath& row, const Scripts& scripts) {
        RtfMath& element = append(row, !scripts.above ? "sSub" : !scripts.below ? "sSup" : "sSubSup");
        addPart(element, "e", scripts.base);
        if (scripts.below) addPart(element, "sub", scripts.below);
        if (scripts.above) addPart(element, "sup", scripts.above);
    }

    /// The base, its lower and upper script, and behind `mprescripts` those before it. There may be more, but hardly
    /// are.
    void addScriptsAround(RtfMath& row, Nodes parts) {
        const auto isMark = [](pugi::xml_node part) { return part.name() == std::string_view("mprescripts"); };
        const Nodes behind(parts.begin(), std::ranges::find_if(parts, isMark)), before = parts.subspan(behind.size());
        const bool hasBefore = before.size() > 2;
        RtfMath* whole = &row;
        if (hasBefore) {
            RtfMath& element = append(row, "sPre");
            addPart(element, "sub", before[1]);
            addPart(element, "sup", before[2]);
            whole = &append(element, "e");
        }
        behind.size() > 2 ? addScripts(*whole, {behind[0], behind[1], behind[2]}) : addRow(*whole, behind);
    }

    void addLimits(RtfMath& row, const Scripts& scripts) {
        if (scripts.below && scripts.above) {
            RtfMath& whole = append(row, "limUpp");
            addLimits(append(whole, "e"), {scripts.base, scripts.below, {}});
            addPart(whole, "lim", scripts.above);
            return;
        }
        const pugi::xml_node limit = scripts.above ? scripts.above : scripts.below;
        const std::string_view place = scripts.above ? "top" : "bot";
        const std::string sign = signsOf(operatorIn(limit));
        const auto accent = std::ranges::find(accents, sign, &Accent::sign);
        if (scripts.above && accent != std::end(accents)) {
            addPart(append(row, "acc", {{"chr", accent->accent}}), "e", scripts.base);
        } else if (isOneOf(sign, {"¯", "ˉ", "‾", "―", "_"})) {
            addPart(append(row, "bar", {{"pos", place}}), "e", scripts.base);
        } else if (isOneOf(sign, {"⏞", "⏟", "⏜", "⏝", "⎴", "⎵"})) {
            const std::string_view baseline = scripts.above ? "bot" : "top";
            addPart(append(row, "groupChr", {{"chr", sign}, {"pos", place}, {"vertJc", baseline}}), "e", scripts.base);
        } else {
            RtfMath& element = append(row, scripts.above ? "limUpp" : "limLow");
            addPart(element, "e", scripts.base);
            addPart(element, "lim", limit);
        }
    }

    void addElement(RtfMath& row, pugi::xml_node node) {
        const std::string_view name = node.name();
        const std::vector<pugi::xml_node> parts = partsOf(node);
        if (name == "mspace") return addSigns(row, " ");
        if (!node.first_child() && isOneOf(name, {"mi", "mrow", "none"}))
            return addSigns(row, missingOperand, ordinaryText());
        if (name == "mtable") return addTable(row, node, parts);
        if (parts.empty() || isOneOf(name, {"mi", "mn", "mo", "mtext", "ms"})) {
            const std::string signs = signsOf(node);
            return addSigns(row, signs, lookOf(node, signs));
        }
        if (name == "mfrac" && parts.size() == 2) return addFraction(row, node, parts);
        if (name == "mroot" && parts.size() == 2) {
            RtfMath& root = append(row, "rad");
            addPart(root, "deg", parts[1]);
            return void(addPart(root, "e", parts[0]));
        }
        if (name == "msqrt") {
            RtfMath& root = append(row, "rad", {{"degHide", "on"}});
            append(root, "deg");
            return void(addPart(root, "e", parts));
        }
        if (name == "mphantom") return void(addPart(append(row, "phant", {{"show", "off"}}), "e", parts));
        if (name == "mfenced") return addFenced(row, node, parts);
        if (name == "mmultiscripts") return addScriptsAround(row, parts);
        addGroup(row, parts);
    }

    void addFraction(RtfMath& row, pugi::xml_node node, Nodes parts) {
        const std::string_view line = node.attribute("linethickness").value();
        const bool hasLine = !line.starts_with('0') || leadingReal(line) > 0;
        RtfMath& fraction = hasLine ? append(row, "f") : append(row, "f", {{"type", "noBar"}});
        addPart(fraction, "num", parts[0]);
        addPart(fraction, "den", parts[1]);
    }

    /// Brackets at the ends of a row belong together, and either may be missing.
    void addGroup(RtfMath& row, Nodes parts) {
        const bool opens = isFence(parts.front()), closes = parts.size() > 1 && isFence(parts.back());
        const int ends = opens + closes;
        if (ends == 0 || std::ranges::count_if(parts, isFence) > ends) return addRow(row, parts);
        RtfMath& brackets =
            append(row, "d",
                   {{"begChr", opens ? signsOf(parts.front()) : ""}, {"endChr", closes ? signsOf(parts.back()) : ""}});
        addPart(brackets, "e", parts.subspan(opens, parts.size() - ends));
    }

    void addFenced(RtfMath& row, pugi::xml_node node, Nodes parts) {
        std::string_view separators = trim(node.attribute("separators").as_string(","));
        std::string separator;
        if (!separators.empty()) appendUtf8(separator, takeCharacter(separators));
        RtfMath& brackets = append(
            row, "d",
            {{"begChr", node.attribute("open").as_string("(")}, {"endChr", node.attribute("close").as_string(")")}});
        addPart(brackets, "e", parts, separator);
    }

    void addTable(RtfMath& row, pugi::xml_node table, Nodes lines) {
        if (lines.empty()) return;
        // A single line is often a formula with its number.
        if (lines.size() == 1) return addRow(row, cellsOf(lines.front()), wideBlank);
        RtfMath& matrix = append(row, "m", {{"plcHide", "on"}});
        RtfMath& properties = propertiesOf(matrix);
        std::string_view alignments = table.attribute("columnalign").value();
        const bool areEquations = alignments.starts_with("right left");  // whose two sides touch
        if (areEquations) {
            constexpr int inTwips = 3;
            properties.Properties.ColumnGapRule = inTwips;
            properties.Properties.ColumnGap = 0;
        }
        addColumns(append(properties, "mcs"), cellsOf(lines.front()).size(), alignments);
        for (const pugi::xml_node line : lines) {
            RtfMath& rowOfMatrix = append(matrix, "mr");
            const std::vector<pugi::xml_node> cells = cellsOf(line);
            for (std::size_t index = 0; index < cells.size(); ++index) {
                RtfMath& part = addPart(rowOfMatrix, "e", cells[index]);
                const bool endsEquation = index % 2 == 1 && index + 1 < cells.size();
                if (areEquations && endsEquation) addSigns(part, wideBlank);
            }
        }
    }

    /// The last alignment holds for all further columns.
    static void addColumns(RtfMath& columns, std::size_t count, std::string_view alignments) {
        for (std::string_view alignment = "center"; count > 0; --count) {
            if (const std::string_view next = takeWord(alignments); !next.empty()) alignment = next;
            append(columns, "mc", {{"count", "1"}, {"mcJc", alignment}});
        }
    }

    void addSigns(RtfMath& row, std::string_view signs, const RtfMathSpecProp& look = {}) {
        if (signs.empty()) return;
        RtfMath& run = append(row, "r");
        run.Properties = look;
        run.Elements.emplace_back(RtfChar{std::string(signs), letters_});
    }

    const Shared<RtfCharProperty>& letters_;
    const bool isBlock_;
    int depth_ = 0;
};

}  // namespace

bool isFormulaBlock(pugi::xml_node math) {
    return math.name() == std::string_view("math") && math.attribute("display").value() == std::string_view("block");
}

pugi::xml_node formulaBesideDrawing(pugi::xml_node element) {
    pugi::xml_node parts[2];
    std::size_t count = 0;
    for (const pugi::xml_node child : element.children()) {
        if (!isElement(child) && trim(child.value()).empty()) continue;
        if (!isElement(child) || count == std::size(parts)) return {};
        parts[count++] = child;
    }
    for (const int place : {0, 1}) {
        const pugi::xml_node math = parts[place].child("math"), drawing = parts[1 - place];
        if (math && isDrawingOf(math, drawing)) return math;
    }
    return {};
}

std::unique_ptr<RtfMath> equationOf(pugi::xml_node math, const Shared<RtfCharProperty>& letters) {
    auto equation = std::make_unique<RtfMath>();
    equation->Name = "oMath";
    EquationBuilder(letters, isFormulaBlock(math)).addRow(*equation, {&math, 1});
    if (equation->Elements.empty()) return nullptr;
    if (!isFormulaBlock(math)) return equation;
    auto paragraph = std::make_unique<RtfMath>();
    paragraph->Name = "oMathPara";
    paragraph->Elements.emplace_back(std::move(equation));
    return paragraph;
}

}  // namespace folioport::html
