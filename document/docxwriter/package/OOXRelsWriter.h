#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>

#include "document/docxwriter/package/IdGenerator.h"

namespace folioport::document {

/// The relationships of one part, or of the package itself.
class OOXRelsWriter {
public:
    enum Mode { Internal, External };

    explicit OOXRelsWriter(IdGenerator& ids) : ids_(ids) {}

    /// Gives the id of an equal relationship when there is one. A type is the last step of its address ("image") or the
    /// whole address.
    std::string AddRelationship(std::string_view type, std::string_view target, Mode mode = Internal);
    bool empty() const { return xml_.empty(); }
    /// Writes _rels/NAME.rels in `folder`, or nothing when there are no relationships.
    void Save(const std::filesystem::path& folder, std::string_view partName) const;

private:
    IdGenerator& ids_;
    std::string xml_;
    std::unordered_map<std::string, int> numbers_;  // by the attributes
};

}  // namespace folioport::document
