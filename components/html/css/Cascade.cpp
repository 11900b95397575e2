#include "components/html/css/Cascade.h"

#include <algorithm>
#include <array>
#include <map>

#include "components/html/css/SheetLibrary.h"
#include "components/html/css/builtInRules.h"
#include "components/html/css/isPartOfText.h"
#include "components/html/css/oldAttributesAsCss.h"
#include "components/html/tree/PageTree.h"
#include "components/html/tree/names.h"
#include "components/html/tree/neighboursOf.h"

namespace folioport::html {

namespace {

// About a second, and then some microseconds for each element: beyond that, rules are left out.
constexpr std::int64_t effortAtFirst = 200'000'000;
constexpr std::int64_t effortPerElement = 2'000;

/// All that a computed style follows from.
struct StyleKey {
    const ComputedStyle* parent;
    const ParagraphStyle* paragraphStyle = nullptr;
    std::vector<const Declarations*> declarations;  // the weakest first

    bool operator==(const StyleKey&) const = default;

    struct Hash {
        std::size_t operator()(const StyleKey& key) const {
            constexpr std::size_t prime = 1'000'003;
            const std::hash<const void*> hashOf;
            std::size_t hash = hashOf(key.parent);
            for (const Declarations* list : key.declarations) hash = hash * prime + hashOf(list);
            return hash;
        }
    };
};

/// The "NAME" of a selector that is just "p.NAME" or "h1.NAME" to "h6.NAME"; else null.
const std::string* styleClassOf(const Selector& selector) {
    const Selector::Step& step = selector.steps.front();
    const bool isPlain = selector.steps.size() == 1 && step.conditions.size() == 1 && !step.hasState();
    if (!isPlain || !step.conditions[0].isClass()) return nullptr;
    return step.type == "p" || headingLevelOf(step.type) > 0 ? &step.conditions[0].value : nullptr;
}

/// What an icon font draws isn't what its letters say.
bool isIconFont(const FontFamily& family) {
    const std::string name = lowerCase(family.name);
    const auto isInName = [&](std::string_view word) { return name.find(word) != std::string::npos; };
    return std::ranges::any_of(std::array{"icon", "awesome", "glyph", "symbols"}, isInName);
}

/// For the texts that sheets add on one side of the elements.
struct TextRules {
    RuleIndex adding;  // only those with a text
    RuleIndex all;

    TextRules() = default;
    TextRules(std::span<const StyleSheet* const> sheets, Part side)
        : adding(RuleIndex::ofTexts(sheets, side)), all(sheets, side) {}
};

}  // namespace

struct Cascade::State {
    struct Styles {
        const ComputedStyle& printed;
        const ComputedStyle& onScreen;

        bool isHiddenInPrint() const { return isHidden(printed) && !isHidden(onScreen); }
        bool isOnlyInPrint() const { return !isHidden(printed) && isHidden(onScreen); }
        static bool isHidden(const ComputedStyle& style) { return style.display == Display::none; }
    };

    const ComputedStyle& styleOf(pugi::xml_node element, const ComputedStyle& parent);
    Styles stylesOf(pugi::xml_node element, const ComputedStyle& parent);
    const ComputedStyle& styleFor(const StyleKey& key);
    const ComputedStyle& styleInBody(std::string_view elementName, const std::string& className);
    void addPageRules(std::string_view pageName, StyleKey& key);
    void addInline(std::string css, StyleKey& key);
    const ParagraphStyle& paragraphStyle(const std::string& elementName, const std::string& className);

    SheetLibrary library;
    Origin origin = Origin::page;
    std::string linkCss;
    std::vector<const StyleSheet*> pageSheets;
    RuleIndex pageRules;
    TextRules before, after;
    Matching pageMatching{Effort(effortAtFirst)};
    Matching builtInMatching{Effort(effortAtFirst)};
    const ComputedStyle initial{};
    const ComputedStyle* body = &initial;
    std::unordered_map<std::string, Declarations> inlineDeclarations;
    std::unordered_map<StyleKey, ComputedStyle, StyleKey::Hash> styles;
    std::map<std::pair<std::string, std::string>, ParagraphStyle> paragraphStyles;  // by element and class
};

const ComputedStyle& Cascade::State::styleOf(pugi::xml_node element, const ComputedStyle& parent) {
    const Styles styles = stylesOf(element, parent);
    if (!styles.isHiddenInPrint() || !isPartOfText(element, styles.onScreen)) return styles.printed;
    // Print may have something else in its place, as a still for a film or an address for a link.
    const bool isReplaced = std::ranges::any_of(neighboursOf(element), [&](pugi::xml_node neighbour) {
        return neighbour.type() == pugi::node_element && stylesOf(neighbour, parent).isOnlyInPrint();
    });
    return isReplaced ? styles.printed : styles.onScreen;
}

Cascade::State::Styles Cascade::State::stylesOf(pugi::xml_node element, const ComputedStyle& parent) {
    builtInMatching.effort.allow(effortPerElement);
    pageMatching.effort.allow(effortPerElement);

    StyleKey key{&parent};
    for (const Rule* rule : builtInRules().rulesFor(element, builtInMatching))
        key.declarations.push_back(rule->declarations.get());
    if (element.name() == std::string_view("a") && element.attribute("href")) addInline(linkCss, key);
    if (element.name() == std::string_view("table") && origin == Origin::pageWithQuirks)
        addInline("text-align:start", key);
    addInline(oldAttributesAsCss(element), key);
    std::vector<const Declarations*> forPrint, withoutScripts;
    for (const Rule* rule : pageRules.rulesFor(element, pageMatching)) {
        key.declarations.push_back(rule->declarations.get());
        if (rule->medium == Medium::print) forPrint.push_back(rule->declarations.get());
        if (rule->medium == Medium::withoutScripts) withoutScripts.push_back(rule->declarations.get());
        if (const std::string* className = styleClassOf(rule->selector))
            key.paragraphStyle = &paragraphStyle(element.name(), *className);
    }
    addInline(element.attribute("style").value(), key);
    const auto styleApartFrom = [&](const std::vector<const Declarations*>& others) -> const ComputedStyle& {
        std::erase_if(key.declarations,
                      [&](const Declarations* list) { return std::ranges::find(others, list) != others.end(); });
        return styleFor(key);
    };

    const ComputedStyle* printed = &styleFor(key);
    // What is hidden above the page, as a menu, waits for a click and not for a script that runs by itself.
    if (!withoutScripts.empty() && printed->position > Position::moved) printed = &styleApartFrom(withoutScripts);
    return {*printed, forPrint.empty() ? *printed : styleApartFrom(forPrint)};
}

const ComputedStyle& Cascade::State::styleFor(const StyleKey& key) {
    if (const auto known = styles.find(key); known != styles.end()) return known->second;
    ComputedStyle style = Declarations::apply(key.declarations, *key.parent, pageMatching.effort);
    style.paragraphStyle = key.paragraphStyle;
    if (key.parent == &initial) style.rootFontSize = style.fontSize;
    return styles.emplace(key, std::move(style)).first->second;
}

const ComputedStyle& Cascade::State::styleInBody(std::string_view elementName, const std::string& className) {
    pugi::xml_document page;
    pugi::xml_node parent = page.append_child("html").append_child("body");
    parent.append_child("br");  // so that rules for a first child don't count
    pugi::xml_node element = parent.append_child(std::string(elementName).c_str());
    if (!className.empty()) element.append_attribute("class") = className.c_str();
    return styleOf(element, *body);
}

void Cascade::State::addPageRules(std::string_view pageName, StyleKey& key) {
    for (const StyleSheet* sheet : pageSheets) {
        for (const PageRule& rule : sheet->pageRules()) {
            if (rule.pageName == pageName) key.declarations.push_back(rule.declarations.get());
        }
    }
}

void Cascade::State::addInline(std::string css, StyleKey& key) {
    if (css.empty()) return;
    const Declarations& declarations = inlineDeclarations.try_emplace(css, css, origin).first->second;
    if (!declarations.empty()) key.declarations.push_back(&declarations);
}

const ParagraphStyle& Cascade::State::paragraphStyle(const std::string& elementName, const std::string& className) {
    const auto [entry, isNew] = paragraphStyles.try_emplace({elementName, className});
    ParagraphStyle& defined = entry->second;
    if (isNew) {
        defined.name = className;
        std::ranges::replace(defined.name, '_', ' ');
        defined.headingLevel = headingLevelOf(elementName);
        defined.style = &styleInBody(elementName, className);
    }
    return defined;
}

Cascade::Cascade() : state_(std::make_unique<State>()) {}

Cascade::~Cascade() = default;

void Cascade::beginPage(const PageTree& page, const std::string& address, const Resources& resources) {
    const pugi::xml_node root = page.root();
    state_->origin = page.hasQuirks() ? Origin::pageWithQuirks : Origin::page;
    state_->linkCss = linkColorAsCss(root.child("body"));
    std::vector<const StyleSheet*> sheets = state_->library.sheetsOf(root, address, resources, state_->origin);
    if (sheets != state_->pageSheets) {
        state_->pageRules = RuleIndex(sheets);
        state_->before = TextRules(sheets, Part::before);
        state_->after = TextRules(sheets, Part::after);
    }
    state_->pageSheets = std::move(sheets);
    for (Matching* matching : {&state_->pageMatching, &state_->builtInMatching}) *matching = {matching->effort};
    state_->body = &styleOf(root, initialStyle());
    if (const pugi::xml_node body = root.child("body")) state_->body = &styleOf(body, *state_->body);
}

const ComputedStyle& Cascade::initialStyle() const { return state_->initial; }

const ComputedStyle& Cascade::styleOf(pugi::xml_node element, const ComputedStyle& parent) {
    return state_->styleOf(element, parent);
}

const ComputedStyle* Cascade::styleOfText(Part part, pugi::xml_node element, const ComputedStyle& style) {
    const TextRules& page = part == Part::before ? state_->before : state_->after;
    std::vector<const Rule*> builtIn;
    if (element.name() == std::string_view("q"))  // no other element has a text in the built-in sheet
        builtIn = builtInRules(part).rulesFor(element, state_->builtInMatching);
    if (builtIn.empty() && page.adding.rulesFor(element, state_->pageMatching).empty()) return nullptr;
    StyleKey key{&style};
    for (const auto& rules : {builtIn, page.all.rulesFor(element, state_->pageMatching)}) {
        for (const Rule* rule : rules) key.declarations.push_back(rule->declarations.get());
    }
    const ComputedStyle& text = state_->styleFor(key);
    const bool isFlat = text.display != Display::inlined && text.height == Length();  // only ends floats
    const bool isSeen = text.content && text.display != Display::none && !text.isHidden && !text.isClippedAway &&
                        !text.isTransparent && !isFlat && !isIconFont(text.fontFamily);
    return isSeen ? &text : nullptr;
}

Clear Cascade::clearedBehind(pugi::xml_node element, const ComputedStyle& style) {
    StyleKey key{&style};
    for (const Rule* rule : state_->after.all.rulesFor(element, state_->pageMatching))
        key.declarations.push_back(rule->declarations.get());
    if (key.declarations.empty()) return Clear::none;
    const ComputedStyle& text = state_->styleFor(key);
    return text.display == Display::inlined || text.display == Display::none ? Clear::none : text.clears;
}

const ComputedStyle& Cascade::styleOfPaper(const std::string& pageName) {
    StyleKey key{&initialStyle()};
    state_->addPageRules({}, key);
    if (!pageName.empty()) state_->addPageRules(pageName, key);
    return state_->styleFor(key);
}

const ComputedStyle& Cascade::styleInBody(std::string_view elementName) { return state_->styleInBody(elementName, {}); }

}  // namespace folioport::html
