/*
 * Maps each name, once under its document and once under its page, to an anchor that is unique
 * among all documents. Documents must be added in their order, since the first to use a name keeps
 * it unchanged.
 */
#include "components/xps/package/Anchors.h"

namespace folioport::xps {

void Anchors::add(const std::string& document, const std::string& page, const std::string& name) {
    std::string& anchor = anchors_[{document, name}];
    if (anchor.empty()) {
        const int use = ++uses_[name];
        // "top" in a second document becomes "top-2", in a third "top-3".
        anchor = use == 1 ? name : name + '-' + std::to_string(use);  // no sound name has a hyphen
    }
    anchors_.emplace(PartAndName(page, name), anchor);
}

bool Anchors::has(std::string_view part, std::string_view name) const {
    return anchors_.contains(PartAndName(part, name));
}

std::string Anchors::anchorOf(std::string_view part, std::string_view name) const {
    const auto found = anchors_.find(PartAndName(part, name));
    return found == anchors_.end() ? std::string(name) : found->second;
}

}  // namespace folioport::xps
