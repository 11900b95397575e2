#include "components/html/writer/style/StyleSheet.h"

#include "document/model/properties/valueTexts.h"
#include "document/model/tables/inheritance.h"

namespace folioport::html::writer {
namespace {

constexpr std::string_view styleStart = " style=\"";

struct StyledTag {
    std::size_t start, at;  // of the tag and of its `style` attribute
    std::string_view style;
};

// In text and values "<" and ">" are escaped.
std::vector<StyledTag> styledTags(std::string_view markup) {
    std::vector<StyledTag> tags;
    for (std::size_t start = 0, end; (start = markup.find('<', start)) != markup.npos; start = end) {
        end = markup.find('>', start);
        const std::size_t at = markup.substr(start, end - start).find(styleStart);
        if (at == markup.npos) continue;
        const std::string_view rest = markup.substr(start + at + styleStart.size());
        tags.push_back({start, start + at, rest.substr(0, rest.find('"'))});
    }
    return tags;
}

}  // namespace

StyleSheet::StyleSheet(const document::RtfDocument& document, TextLooks& looks, Ink ink)
    : document_(document), looks_(looks), ink_(ink), usual_(makeStyle(document::styleOf(document, {}), "")) {}

BlockStyle StyleSheet::makeStyle(const document::RtfParagraphStyle* style, std::string className) {
    const auto paragraph = style ? inheritedByParagraphs(document_, *style) : document_.DefaultParagraphProperty;
    auto characters = style ? inheritedByRuns(document_, *style) : document_.DefaultCharProperty;
    if (!characters.Font.has_value()) characters.Font = document_.Property.DefaultFont;
    TextLook text = looks_.make(characters, inkOn(document_.Colors, paragraph.Shading, ink_));
    if (text.family.empty()) text.family = "serif";
    text.own = {};
    return {style ? style->Name : "", std::move(className), &looks_.unified(text),
            BoxLook::of(document_.Colors, paragraph, text)};
}

const BlockStyle& StyleSheet::styleOf(const document::RtfParagraphProperty& property) {
    const document::RtfParagraphStyle* style = document::styleOf(document_, property);
    if (!style || style->StyleNumber == document::usualStyleNumber) return usual_;
    if (const auto found = styles_.find(style); found != styles_.end()) return found->second;
    const std::string& name = style->Name.empty() ? style->StyleId : style->Name;
    return styles_.emplace(style, makeStyle(style, freeClassName(name))).first->second;
}

std::string StyleSheet::freeClassName(std::string_view styleName) {
    std::string name = className(styleName);
    for (int count; (count = ++classNames_[name]) > 1;) name += '_' + std::to_string(count);
    return name;
}

const std::string& StyleSheet::startTag(const BlockTag& tag) {
    constexpr std::size_t mostKnown = 10'000;
    const TagKey key(tag.element, tag.property.identity(), tag.text, tag.place, tag.turnsDirection);
    if (const auto found = tags_.find(key); found != tags_.end()) return found->second.text;
    if (tags_.size() >= mostKnown) tags_.clear();
    return tags_.emplace(key, KnownTag{tag.property, makeStartTag(tag)}).first->second.text;
}

std::string StyleSheet::makeStartTag(const BlockTag& tag) {
    const BlockStyle& style = styleOf(*tag.property);
    addRule(tag.element, style);

    const bool isRightToLeft = tag.property->RightToLeft.isOn();
    Declarations own;
    const BoxLook box = BoxLook::of(document_.Colors, *tag.property, *tag.text, tag.place);
    declare(own, *tag.text, box, *style.text, style.box, isRightToLeft);

    std::string text = '<' + std::string(tag.element), classes = style.className;
    if (box.reachesOut) {
        requireOnPhone(".out{margin-inline-start:0!important;text-indent:0!important}");
        classes += classes.empty() ? "out" : " out";
    }
    const bool hasWideIndent = box.margin.find('%') != box.margin.npos;
    if (hasWideIndent) requireOnPhone("div>p{min-width:6rem}");  // room for a word
    if (!classes.empty()) text += " class=\"" + classes + '"';
    if (tag.turnsDirection) text += isRightToLeft ? " dir=\"rtl\"" : " dir=\"ltr\"";
    return text + own.attribute() + '>';
}

void StyleSheet::declare(Declarations& declarations, const TextLook& text, const BoxLook& box,
                         const TextLook& givenText, const BoxLook& givenBox, bool isRightToLeft) const {
    const bool hasOwnGround = box.background != givenBox.background && box.background != "transparent";
    text.declare(declarations, givenText, hasOwnGround, usual_.text->color);
    box.declare(declarations, givenBox, isRightToLeft);
}

void StyleSheet::declareGround(Declarations& declarations, std::string_view color) const {
    if (color != "transparent") declarations.add("background-color", color).add("color", usual_.text->color);
}

void StyleSheet::addRule(std::string_view element, const BlockStyle& style) {
    elements_.insert(element);
    if (&style == &usual_ || !ruled_.emplace(element, &style).second) return;
    Declarations declarations;
    declare(declarations, *style.text, style.box, *usual_.text, usual_.box);
    rules_ += declarations.rule(selectorOf(element, style.className));
}

const std::string& StyleSheet::sharedClass(std::string_view element, const Declarations& declarations,
                                           std::string_view part) {
    const auto [entry, isNew] = sharedClasses_.try_emplace(declarations.rule(std::string(element).append(part)));
    if (isNew) {
        const std::string name = 'c' + std::to_string(sharedClasses_.size());
        rules_ += declarations.rule(selectorOf(element, name).append(part));
        entry->second = " class=\"" + name + '"';
    }
    return entry->second;
}

void StyleSheet::countStyles(std::string_view markup) {
    for (const StyledTag& tag : styledTags(markup)) {
        auto known = repeatedStyles_.find(tag.style);
        if (known == repeatedStyles_.end()) {
            known = repeatedStyles_.try_emplace(std::string(tag.style)).first;
            inOrder_.push_back(&*known);
        }
        ++known->second.uses;
    }
}

// The rules weigh as much as those of the paragraph styles and stand behind them. As they name no element, a program
// that reads the page takes none for a paragraph style.
void StyleSheet::shareStyles() {
    constexpr int fewestUses = 3;  // a rule costs about as much as two attributes
    int count = 0;
    for (const RepeatedStyles::pointer entry : inOrder_) {
        auto& [style, repeated] = *entry;
        if (repeated.uses < fewestUses) continue;
        repeated.className = freeClassName("s" + std::to_string(++count));
        rules_.append("body .").append(repeated.className).append("{").append(style).append("}\n");
    }
}

std::string StyleSheet::withSharedStyles(std::string_view markup) const {
    constexpr std::string_view classStart = " class=\"";
    std::string result;
    std::size_t copied = 0;
    for (const StyledTag& tag : styledTags(markup)) {
        const std::string& shared = repeatedStyles_.find(tag.style)->second.className;
        if (shared.empty()) continue;
        const std::size_t own = markup.substr(tag.start, tag.at - tag.start).find(classStart);
        if (own == markup.npos) {
            result.append(markup.substr(copied, tag.at - copied)).append(classStart).append(shared) += '"';
        } else {
            const std::size_t names = tag.start + own + classStart.size();
            result.append(markup.substr(copied, names - copied)).append(shared) += ' ';
            result.append(markup.substr(names, tag.at - names));
        }
        copied = tag.at + styleStart.size() + tag.style.size() + 1;
    }
    return result.append(markup.substr(copied));
}

std::string StyleSheet::usualRule() const {
    std::string selectors;
    for (const std::string_view element : elements_) selectors.append(selectors.empty() ? "" : ",").append(element);

    TextLook browser;
    if (elements_.begin()->starts_with('h')) browser.isBold = !usual_.text->isBold;  // headings have their own weight
    Declarations declarations;
    declare(declarations, *usual_.text, usual_.box, browser, {});
    declarations.add("white-space", "pre-wrap");
    if (const document::Number tab = document_.Property.DefaultTab; tab > 0)
        declarations.add("tab-size", document::twipsText(*tab));
    return declarations.rule(selectors);
}

std::string StyleSheet::text() const {
    std::string text;
    for (const std::string_view rule : required_) text.append(rule) += '\n';
    text += usualRule() + rules_;
    if (requiredOnPhone_.empty()) return text;
    text += "@media(max-width:600px){";
    for (const std::string_view rule : requiredOnPhone_) text += rule;
    return text + "}\n";
}

}  // namespace folioport::html::writer
