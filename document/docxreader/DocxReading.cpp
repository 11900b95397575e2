#include "document/docxreader/DocxReading.h"

#include <algorithm>
#include <limits>

#include "platform/object/Failure.h"

namespace folioport::document {

std::shared_ptr<XmlDocument> DocxReading::load(const std::string& part) const {
    // Nothing here goes down with the depth of the markup; what does has a bound of its own.
    return XmlDocument::load(package.fileOf(part),
                             {.usualPrefixes = true, .maximumDepth = std::numeric_limits<int>::max()});
}

std::shared_ptr<XmlDocument> DocxReading::loadOptional(const std::optional<std::string>& part,
                                                       std::initializer_list<std::string_view> roots) const {
    if (!part) return nullptr;
    try {
        auto document = load(*part);
        return std::ranges::find(roots, document->root().name()) != roots.end() ? document : nullptr;
    } catch (const Failure&) {
        return nullptr;
    }
}

}  // namespace folioport::document
