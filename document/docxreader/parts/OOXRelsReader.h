#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/files/PackageFolder.h"

namespace folioport::document {

/// The relationships of one part.
class OOXRelsReader {
public:
    OOXRelsReader(const PackageFolder& package, std::string part);
    OOXRelsReader(const OOXRelsReader&) = delete;
    OOXRelsReader& operator=(const OOXRelsReader&) = delete;

    /// The target as written, also an external one: an address for a link. Null for an unknown id.
    const std::string* GetTargetById(std::string_view id) const;
    /// The part of the package that an id leads to. An external target leads to none.
    std::optional<std::string> partById(std::string_view id) const;
    std::optional<std::string> partByType(std::string_view type) const {
        return partByType(type, [](const std::string&) { return true; });
    }
    /// The first part of the type that `fits`.
    template <class Fits>
    std::optional<std::string> partByType(std::string_view type, Fits&& fits) const {
        for (const Relationship& relationship : relationships_) {
            if (relationship.type != type) continue;
            if (auto part = package_.find(part_, relationship); part && fits(*part)) return part;
        }
        return std::nullopt;
    }

private:
    const PackageFolder& package_;
    std::string part_;
    std::vector<Relationship> relationships_;
    std::unordered_map<std::string_view, const Relationship*> byId_;
};

}  // namespace folioport::document
