#include "components/html/css/properties/parseProperty.h"

#include <algorithm>
#include <unordered_map>

#include "components/html/css/properties/longhands.h"

namespace folioport::html {

namespace {

/// Deals a value out: each setting that it leaves empty gets its initial value. False for a wrong value.
using Dealer = bool (*)(Tokens value, std::span<Setting> settings);

/// A name that a declaration may have, and the longhands that it sets.
struct Property {
    Dealer deal;
    std::vector<Setting> unset;
};

bool give(Tokens value, Setting& setting) {
    if (setting.set || value.empty()) return false;
    setting.set = longhands()[setting.property].parse(value);
    return setting.set != nullptr;
}

bool giveToAny(const Token& token, std::span<Setting> settings) {
    return std::ranges::any_of(settings, [&](Setting& setting) { return give({&token, 1}, setting); });
}

bool dealWhole(Tokens value, std::span<Setting> settings) { return give(value, settings[0]); }

/// For a shorthand of which we know only one part.
bool dealKnownPart(Tokens value, std::span<Setting> settings) {
    for (const Token& token : value) giveToAny(token, settings);
    return true;
}

/// One to four values, clockwise from the top; a side without one has that of the opposite side.
bool dealClockwise(Tokens value, std::span<Setting> sides) {
    if (value.size() > sides.size()) return false;
    for (std::size_t side = 0; side < sides.size(); ++side) {
        const std::size_t index = side < value.size() ? side : side % 2 % value.size();
        if (!give(value.subspan(index, 1), sides[side])) return false;
    }
    return true;
}

/// Width, style and colour in any order, for one side after the other.
bool dealBorders(Tokens value, std::span<Setting> settings) {
    constexpr std::size_t partsOfBorder = 3;
    for (; !settings.empty(); settings = settings.subspan(partsOfBorder)) {
        for (const Token& token : value) {
            if (!giveToAny(token, settings.first(partsOfBorder))) return false;
        }
    }
    return true;
}

/// "italic small-caps bold 12pt/14pt Arial, serif", of which size and family are needed.
bool dealFont(Tokens value, std::span<Setting> settings) {
    enum Part { style, variant, weight, size, lineHeight, family };
    while (!value.empty() && (value[0].isWord("normal") || giveToAny(value[0], settings.first(size))))
        value = value.subspan(1);
    if (value.empty() || !give(value.first(1), settings[size])) return false;
    value = value.subspan(1);
    if (value.size() >= 2 && value[0].isSign('/')) {
        if (!give(value.subspan(1, 1), settings[lineHeight])) return false;
        value = value.subspan(2);
    }
    return give(value, settings[family]);
}

/// "2", "1 1 auto", "0 0 50%", "none": growth and basis; how far an item shrinks doesn't count.
bool dealFlex(Tokens value, std::span<Setting> settings) {
    enum Part { growth, basis };
    if (value.size() == 1 && value[0].isWord("none")) return true;
    std::string_view usual = value.size() == 1 && value[0].isWord("auto") ? "1" : "1 0%";
    const std::vector<Token> defaults = takeTokensUpTo(usual, ';');
    for (const Token& token : value) {
        if (token.is(Token::Kind::number, "") && settings[growth].set) continue;
        giveToAny(token, settings);
    }
    for (std::size_t part = 0; part < defaults.size(); ++part) {
        if (!settings[part].set) give({&defaults[part], 1}, settings[part]);
    }
    return true;
}

/// Rows, then columns.
bool dealGap(Tokens value, std::span<Setting> settings) { return give(value.last(1), settings[0]); }

using Names = std::vector<std::string>;

Names namesFor(const Names& sides, const std::string& prefix, std::initializer_list<const char*> suffixes = {""}) {
    Names names;
    for (const std::string& side : sides) {
        for (const char* suffix : suffixes) names.push_back(prefix + side + suffix);
    }
    return names;
}

/// Properties that say the same here, and the longhands that know their values.
constexpr std::pair<const char*, const char*> otherNames[] = {
    {"text-decoration", "text-decoration-line"},
    {"clip-path", "clip"},
    {"grid-column-end", "grid-column"},
    {"grid-area", "grid-column"},
    {"break-before", "page-break-before"},
    {"break-after", "page-break-after"},
    {"translate", "transform"},
    {"overflow-x", "overflow"},
    {"overflow-y", "overflow"},
    {"inline-size", "width"},
    {"max-inline-size", "max-width"},
    {"block-size", "height"},
};

std::unordered_map<std::string, Property> makeProperties() {
    std::unordered_map<std::string, Property> properties;
    for (std::size_t index = 0; const Longhand& one : longhands()) properties[one.name] = {dealWhole, {{index++}}};
    for (const auto& [name, known] : otherNames) properties[name] = Property(properties.at(known));

    const auto shorthand = [&](const std::string& name, Dealer deal, const Names& parts) {
        Property& property = properties[name] = {deal};
        for (const std::string& part : parts) property.unset.push_back(properties.at(part).unset[0]);
    };
    shorthand("font", dealFont,
              {"font-style", "font-variant", "font-weight", "font-size", "line-height", "font-family"});
    shorthand("background", dealKnownPart, {"background-color"});
    shorthand("list-style", dealKnownPart, {"list-style-type"});
    shorthand("flex", dealFlex, {"flex-grow", "flex-basis"});
    shorthand("flex-flow", dealKnownPart, {"flex-direction", "flex-wrap"});
    shorthand("gap", dealGap, {"column-gap"});
    shorthand("grid-gap", dealGap, {"column-gap"});

    const Names sides(sideNames.begin(), sideNames.end());
    shorthand("inset", dealClockwise, sides);
    const std::pair<std::string, Names> groups[] = {
        {"", sides}, {"-block", {"block-start", "block-end"}}, {"-inline", {"inline-start", "inline-end"}}};
    for (const auto& [group, names] : groups) {
        shorthand("margin" + group, dealClockwise, namesFor(names, "margin-"));
        shorthand("padding" + group, dealClockwise, namesFor(names, "padding-"));
        shorthand("border" + group + "-width", dealClockwise, namesFor(names, "border-", {"-width"}));
        shorthand("border" + group + "-style", dealClockwise, namesFor(names, "border-", {"-style"}));
        shorthand("border" + group + "-color", dealClockwise, namesFor(names, "border-", {"-color"}));
        shorthand("border" + group, dealBorders, namesFor(names, "border-", {"-width", "-style", "-color"}));
        for (const std::string& border : namesFor(names, "border-"))
            shorthand(border, dealBorders, {border + "-width", border + "-style", border + "-color"});
    }
    return properties;
}

}  // namespace

std::vector<Setting> parseProperty(const std::string& name, Tokens value) {
    static const std::unordered_map<std::string, Property> properties = makeProperties();
    const auto property = properties.find(name);
    if (property == properties.end() || value.empty()) return {};

    std::vector<Setting> settings = property->second.unset;
    const auto isJust = [&](std::string_view word) { return value.size() == 1 && value[0].isWord(word); };
    if (isJust("inherit")) {
        for (Setting& setting : settings) setting.set = longhands()[setting.property].inherit;
    } else if (isJust("unset")) {
        for (Setting& setting : settings) setting.set = [](ComputedStyle&) {};
    } else if (!isJust("initial") && !property->second.deal(value, settings)) {
        return {};
    }
    for (Setting& setting : settings) {
        if (!setting.set) setting.set = longhands()[setting.property].initial;
    }
    return settings;
}

}  // namespace folioport::html
