#include "components/html/css/properties/Declarations.h"

#include <algorithm>

#include "components/html/css/properties/OpenValue.h"
#include "components/html/css/properties/isOutOfSight.h"
#include "components/html/css/properties/longhands.h"
#include "components/html/css/properties/parseProperty.h"
#include "components/html/css/syntax/parseContent.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

bool endsAsImportant(Tokens value) {
    return value.size() >= 2 && value[value.size() - 2].isSign('!') && value.back().isWord("important");
}

bool mayLackUnit(std::string_view property) {
    return property.starts_with("margin") || property.starts_with("padding") || property.ends_with("width") ||
           isOneOf(property, {"height", "font-size", "text-indent"});
}

/// What stands behind the colon of a declaration, without its end and "!important".
std::string_view valueTextOf(std::string_view declaration, bool isImportant) {
    if (declaration.ends_with(';')) declaration.remove_suffix(1);
    takeToken(declaration);
    takeToken(declaration);
    return trim(isImportant ? declaration.substr(0, declaration.rfind('!')) : declaration);
}

void addPixelUnits(std::vector<Token>& tokens) {
    for (Token& token : tokens) {
        if (token.is(Token::Kind::number, "")) token.text = "px";
    }
}

ComputedStyle inheritedFrom(const ComputedStyle& parent) {
    ComputedStyle style{static_cast<const InheritedProperties&>(parent), &parent};
    style.underline = parent.underline;
    style.lineThrough = parent.lineThrough;
    return style;
}

void enterLine(ComputedStyle& style) {
    style.isBoxInLine = style.display == Display::inlineBlock;
    if (style.isBoxInLine) style.display = Display::inlined;
}

/// The items of a container are blocks.
void becomeItem(ComputedStyle& style) {
    if (style.parent->arrangesItems() && style.display == Display::inlined) style.display = Display::block;
}

/// In a container that joins its items everything stands in its line.
void joinLine(ComputedStyle& style) {
    if (!style.parent->joinsItems || style.display == Display::none) return;
    style.touchesWords = style.display == Display::inlined && style.width.isAutomatic() && style.basis.isAutomatic();
    style.display = Display::inlined;
    style.joinsItems = true;
}

void followRaisedParent(ComputedStyle& style) {
    if (style.parent->isRaisedOrLowered() && style.display == Display::inlined && !style.isRaisedOrLowered())
        style.verticalAlign = style.parent->verticalAlign;
}

/// A share of the width above or below text is small. A larger one keeps the room for a picture or a film that a
/// browser lays over it, and which here has its own.
void leaveOutKeptRoom(ComputedStyle& style) {
    constexpr float leastRoom = 20;  // percent
    for (const Side side : {topSide, bottomSide}) {
        Length& padding = style.padding[side];
        if (padding.unit == Length::Unit::percent && padding.value >= leastRoom) padding = {};
    }
}

}  // namespace

Declarations::Declarations(std::string_view css, Origin origin) {
    while (!css.empty()) {
        const char* begin = css.data();
        std::vector<Token> tokens = takeTokensUpTo(css, ';');
        if (tokens.size() < 2 || tokens[0].kind != Token::Kind::word || !tokens[1].isSign(':')) continue;
        const std::string name = lowerCase(tokens[0].text);
        if (origin == Origin::pageWithQuirks && mayLackUnit(name)) addPixelUnits(tokens);
        Tokens value = Tokens(tokens).subspan(2);
        Weight weight = Weight::normal;
        if (endsAsImportant(value)) {
            value = value.first(value.size() - 2);
            weight = origin == Origin::builtIn ? Weight::fixed : Weight::important;
        }
        const std::string_view declaration(begin, css.data());
        if (name == "content")
            mayAddText_ |= OpenValue::hasVariables(declaration) || parseContent(value).value_or(nullptr);
        const auto text = [&] { return valueTextOf(declaration, weight != Weight::normal); };
        if (name.starts_with("--")) {
            VariableTexts& variables = weight == Weight::normal ? variables_ : importantVariables_;
            if (declaration.size() <= OpenValue::longestVariable) variables[tokens[0].text] = text();
        } else if (OpenValue::hasVariables(declaration)) {
            declarations_.push_back({0, weight, {}, std::make_shared<OpenValue>(name, text())});
        } else {
            for (auto& [property, set] : parseProperty(name, value)) add({property, weight, std::move(set)});
        }
    }
}

void Declarations::add(Declaration declaration) {
    const auto earlier = std::ranges::find_if(
        declarations_, [&](const Declaration& one) { return !one.open && one.property == declaration.property; });
    if (earlier != declarations_.end()) {
        if (declaration.weight < earlier->weight) return;
        declarations_.erase(earlier);  // the new one comes behind open values
    }
    declarations_.push_back(std::move(declaration));
}

void Declarations::declareVariables(std::span<const Declarations* const> lists, ComputedStyle& style, Effort& effort) {
    constexpr int costOfVariable = 10;
    std::shared_ptr<Variables> own;
    const auto declare = [&](const VariableTexts& variables) {
        for (const auto& [name, value] : variables) {
            effort.spend(costOfVariable);
            if (effort.isUsedUp()) return;
            const std::string* known = own ? own->find(name) : style.variables->find(name);
            if (known && *known == value) continue;
            if (!own) own = std::make_shared<Variables>(Variables{{}, style.variables, style.variables->depth + 1});
            own->own[name] = value;
        }
    };
    for (const Declarations* list : lists) declare(list->variables_);
    for (const Declarations* list : lists) declare(list->importantVariables_);
    if (effort.isUsedUp()) return;
    if (own) style.variables = std::move(own);
}

ComputedStyle Declarations::apply(std::span<const Declarations* const> lists, const ComputedStyle& parent,
                                  Effort& effort) {
    struct Winner {
        Weight weight;
        const Setter* set = nullptr;
        int order = 0;
    };
    std::vector<Winner> winners(longhands().size());
    int order = 0;
    const auto consider = [&](std::size_t property, Weight weight, const Setter& set) {
        Winner& winner = winners[property];
        if (!winner.set || weight >= winner.weight) winner = {weight, &set, ++order};
    };
    ComputedStyle style = inheritedFrom(parent);
    declareVariables(lists, style, effort);
    for (const Declarations* list : lists) {
        for (const Declaration& declaration : list->declarations_) {
            if (!declaration.open) {
                consider(declaration.property, declaration.weight, declaration.set);
            } else {
                for (const auto& [property, set] : declaration.open->settingsWith(style.variables, effort))
                    consider(property, declaration.weight, set);
            }
        }
    }
    const auto rivals = std::ranges::find(longhands(), true, &Longhand::hasOtherName) - longhands().begin();
    std::ranges::sort(std::span(winners).subspan(rivals), {},
                      [](const Winner& winner) { return std::pair(winner.weight, winner.order); });
    for (const Winner& winner : winners) {
        if (winner.set) (*winner.set)(style);
    }
    enterLine(style);
    becomeItem(style);
    style.isClippedAway |= isOutOfSight(style);
    joinLine(style);
    followRaisedParent(style);
    leaveOutKeptRoom(style);
    return style;
}

}  // namespace folioport::html
