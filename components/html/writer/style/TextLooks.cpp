#include "components/html/writer/style/TextLooks.h"

namespace folioport::html::writer {
namespace {

// The script is innermost, since it makes smaller whatever size is said round it.
RunTags makeRunTags(const TextLook& run, TextLook block) {
    std::vector<std::string_view> elements;
    if (run.isBold && !std::exchange(block.isBold, true)) elements.push_back("strong");
    if (run.isItalic && !std::exchange(block.isItalic, true)) elements.push_back("em");
    Declarations declarations;
    run.declare(declarations, block);
    std::string style = declarations.attribute();
    if (elements.empty() && !style.empty()) elements.push_back("span");
    if (!run.own.script.empty()) elements.push_back(run.own.script);

    RunTags tags;
    for (const std::string_view element : elements) {
        tags.start.append("<").append(element).append(std::exchange(style, {})).append(">");
        tags.end.insert(0, "</" + std::string(element) + '>');
    }
    return tags;
}

}  // namespace

const TextLook& TextLooks::of(const document::Shared<document::RtfCharProperty>& property, Ink ink) {
    constexpr std::size_t mostKnown = 10'000;
    const std::pair key(property.identity(), ink);
    if (const auto found = known_.find(key); found != known_.end()) return *found->second.look;
    if (known_.size() >= mostKnown) known_.clear();
    return *known_.emplace(key, Known{property, &unified(make(*property, ink))}).first->second.look;
}

const RunTags& TextLooks::tagsOf(const TextLook& run, const TextLook& block) {
    const auto [entry, isNew] = tags_.try_emplace({&run, &block});
    if (isNew) {
        entry->second = makeRunTags(run, block);
        if (!run.fontName.empty() && namedFonts_.insert(run.fontName).second) fontNames_.push_back(run.fontName);
    }
    return entry->second;
}

}  // namespace folioport::html::writer
