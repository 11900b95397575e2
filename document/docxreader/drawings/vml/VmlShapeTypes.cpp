#include "document/docxreader/drawings/vml/VmlShapeTypes.h"

#include "platform/xml/XmlDocument.h"

namespace folioport::document {

void VmlShapeTypes::add(pugi::xml_node type) {
    // Each shape works its type out anew, so a huge one would cost its size many times.
    constexpr std::size_t longestMarkup = 16'384;
    if (markupOf(type).size() > longestMarkup) return;
    pugi::xml_node& copy = byReference_[std::string("#") + type.attribute("id").value()];
    copies_.remove_child(copy);
    copy = copies_.append_copy(type);
}

pugi::xml_node VmlShapeTypes::find(std::string_view reference) const {
    const auto found = byReference_.find(std::string(reference));
    return found == byReference_.end() ? pugi::xml_node() : found->second;
}

}  // namespace folioport::document
