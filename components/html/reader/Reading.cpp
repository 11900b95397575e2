#include "components/html/reader/Reading.h"

namespace folioport::html {

namespace {

const ComputedStyle* ifSeen(const ComputedStyle& style) {
    return style.display == Display::none || style.isClippedAway ? nullptr : &style;
}

}  // namespace

const ComputedStyle* Reading::styleIfSeen(pugi::xml_node element, const ComputedStyle& parent) {
    if (!rememberedStyles.empty()) {
        const auto known = rememberedStyles.find(element.internal_object());
        if (known != rememberedStyles.end() && known->second->parent == &parent) return ifSeen(*known->second);
    }
    if (lastElement != element || lastStyle->parent != &parent) {
        lastElement = element;
        lastStyle = &cascade.styleOf(element, parent);
    }
    return ifSeen(*lastStyle);
}

const ComputedStyle* Reading::rememberedStyleIfSeen(pugi::xml_node element, const ComputedStyle& parent) {
    const ComputedStyle*& known = rememberedStyles[element.internal_object()];
    if (!known || known->parent != &parent) known = &cascade.styleOf(element, parent);
    return ifSeen(*known);
}

const ComputedStyle& Reading::variantOf(const ComputedStyle& style, int variant,
                                        const std::function<void(ComputedStyle&)>& change) {
    const auto [entry, isNew] = styleVariants.try_emplace({&style, variant}, style);
    if (isNew) change(entry->second);
    return entry->second;
}

const PictureFile* Reading::pictureAt(std::string_view address) {
    const std::optional<std::string> name = resources->find(address, resources->pageName());
    return name ? pictures.named(*name, *resources) : nullptr;
}

}  // namespace folioport::html
