#include "document/docxreader/parts/OOXRelsReader.h"

namespace folioport::document {

OOXRelsReader::OOXRelsReader(const PackageFolder& package, std::string part)
    : package_(package), part_(std::move(part)), relationships_(package.relationships(part_)) {
    for (const Relationship& relationship : relationships_) byId_.try_emplace(relationship.id, &relationship);
}

const std::string* OOXRelsReader::GetTargetById(std::string_view id) const {
    const auto found = byId_.find(id);
    return found == byId_.end() ? nullptr : &found->second->target;
}

std::optional<std::string> OOXRelsReader::partById(std::string_view id) const {
    const auto found = byId_.find(id);
    return found == byId_.end() ? std::nullopt : package_.find(part_, *found->second);
}

}  // namespace folioport::document
