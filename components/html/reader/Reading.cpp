#include "components/html/reader/Reading.h"

#include "components/html/reader/content/noScript.h"

namespace folioport::html {

const ComputedStyle& Reading::styleOf(pugi::xml_node element, const ComputedStyle& parent) {
    const ComputedStyle*& known = knownStyles[element.internal_object()];
    if (!known || known->parent != &parent) known = &cascade.styleOf(element, parent);
    return *known;
}

const ComputedStyle* Reading::styleIfSeen(pugi::xml_node element, const ComputedStyle& parent) {
    const ComputedStyle& style = styleOf(element, parent);
    if (style.display == Display::none || (style.isClippedAway && !showsWhatIsOutOfSight)) return nullptr;
    const bool isForOthers = element.name() == std::string_view("noscript") && !showsNoScript;
    return isForOthers && !holdsOwnPicture(element) ? nullptr : &style;
}

const ComputedStyle& Reading::variantOf(const ComputedStyle& style, int variant,
                                        const std::function<void(ComputedStyle&)>& change) {
    const auto [entry, isNew] = styleVariants.try_emplace({&style, variant}, style);
    if (isNew) change(entry->second);
    return entry->second;
}

Box Reading::boxInBody(pugi::xml_node block, const ComputedStyle& style, const Box& outer) {
    const Box box = formats.boxInside(outer, style);
    return mainText.isAsWideAsPaper(block, box, outer) ? formats.boxInside(outer, style, true) : box;
}

const PictureFile* Reading::pictureAt(std::string_view address, const ComputedStyle& style) {
    const std::optional<std::string> name = resources->find(address, resources->pageName());
    return name ? pictures.named(*name, *resources, style.turnsPictures) : nullptr;
}

const PictureFile* Reading::pictureOf(pugi::xml_node image, const ComputedStyle& style) {
    const PictureFile* other = pictureAt(imageWithoutScript(image).attribute("src").value(), style);
    return other ? other : pictureAt(image.attribute("src").value(), style);
}

}  // namespace folioport::html
