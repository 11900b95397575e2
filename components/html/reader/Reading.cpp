#include "components/html/reader/Reading.h"

namespace folioport::html {

Reading::Reading(document::RtfDocument& document, const std::filesystem::path& pivotFolder, Extent textArea)
    : textArea(textArea),
      formats(document),
      styles(document, cascade, formats, static_cast<int>(textArea.width)),
      lists(document),
      pictures(pivotFolder) {}

const ComputedStyle* Reading::styleIfSeen(pugi::xml_node element, const ComputedStyle& parent) {
    const ComputedStyle& style = cascade.styleOf(element, parent);
    return style.display == Display::none || style.isClippedAway ? nullptr : &style;
}

const PictureFile* Reading::pictureAt(std::string_view address) {
    const std::optional<std::string> name = resources->find(address, resources->pageName());
    return name ? pictures.named(*name, *resources) : nullptr;
}

}  // namespace folioport::html
