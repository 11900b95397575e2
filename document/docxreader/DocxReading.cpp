#include "document/docxreader/DocxReading.h"

#include <algorithm>
#include <limits>

#include "platform/object/Failure.h"

namespace folioport::document {

namespace {

// Nothing here goes down with the depth of the markup; what does has a bound of its own.
constexpr XmlOptions xmlOptions{.usualPrefixes = true, .maximumDepth = std::numeric_limits<int>::max()};

}  // namespace

XmlWalk DocxReading::walk(const std::string& part) const { return XmlWalk::load(package.fileOf(part), xmlOptions); }

std::shared_ptr<XmlDocument> DocxReading::loadOptional(const std::optional<std::string>& part,
                                                       std::initializer_list<std::string_view> roots) const {
    if (!part) return nullptr;
    try {
        auto document = XmlDocument::load(package.fileOf(*part), xmlOptions);
        return std::ranges::find(roots, document->root().name()) != roots.end() ? document : nullptr;
    } catch (const Failure&) {
        return nullptr;
    }
}

}  // namespace folioport::document
