#include "components/html/css/properties/Declarations.h"

#include <algorithm>

#include "components/html/css/properties/longhands.h"
#include "components/html/css/properties/parseProperty.h"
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

void followRaisedParent(ComputedStyle& style) {
    if (style.parent->isRaisedOrLowered() && style.display == Display::inlined && !style.isRaisedOrLowered())
        style.verticalAlign = style.parent->verticalAlign;
}

}  // namespace

Declarations::Declarations(std::string_view css, Origin origin) {
    while (!css.empty()) {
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
        for (auto& [property, set] : parseProperty(name, value)) add({property, weight, std::move(set)});
    }
}

void Declarations::add(Declaration declaration) {
    const auto earlier = std::ranges::find(declarations_, declaration.property, &Declaration::property);
    if (earlier == declarations_.end()) {
        declarations_.push_back(std::move(declaration));
    } else if (declaration.weight >= earlier->weight) {
        *earlier = std::move(declaration);
    }
}

ComputedStyle Declarations::apply(std::span<const Declarations* const> lists, const ComputedStyle& parent) {
    std::vector<const Declaration*> winners(longhands().size());
    for (const Declarations* list : lists) {
        for (const Declaration& declaration : list->declarations_) {
            const Declaration*& winner = winners[declaration.property];
            if (!winner || declaration.weight >= winner->weight) winner = &declaration;
        }
    }
    ComputedStyle style = inheritedFrom(parent);
    for (const Declaration* winner : winners) {
        if (winner) winner->set(style);
    }
    if (parent.display == Display::blockOfBlocks && style.display == Display::inlined) style.display = Display::block;
    followRaisedParent(style);
    return style;
}

}  // namespace folioport::html
