#include "document/docxreader/drawings/vml/VmlShapeTypes.h"

#include "platform/xml/XmlDocument.h"

namespace folioport::document {

// Each shape works its type out anew, so a huge one, or a large one for many shapes, would fill the memory.
void VmlShapeTypes::add(pugi::xml_node type) {
    constexpr std::size_t longestMarkup = 16'384;
    const std::size_t length = markupOf(type).size();
    if (length > longestMarkup) return;

    Type& known = byReference_[std::string("#") + type.attribute("id").value()];
    copies_.remove_child(known.copy);
    known = {copies_.append_copy(type), length};
}

pugi::xml_node VmlShapeTypes::find(std::string_view reference) {
    constexpr std::size_t mostMarkup = 32 << 20;
    const auto found = byReference_.find(std::string(reference));
    if (found == byReference_.end() || (markupUsed_ += found->second.length) > mostMarkup) return {};
    return found->second.copy;
}

}  // namespace folioport::document
