#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace folioport::document {

/// The content types of all parts: [Content_Types].xml.
class OOXContentTypesWriter {
public:
    OOXContentTypesWriter();

    /// A part name begins with "/". The type of an office part may be given without
    /// "application/vnd.openxmlformats-officedocument." before it and "+xml" behind it.
    void AddOverride(std::string_view partName, std::string_view contentType);
    /// For all files with an extension; the first type counts.
    void AddDefault(std::string_view extension, std::string_view contentType);
    void Save(const std::filesystem::path& folder) const;

private:
    std::vector<std::string> extensions_;
    std::string defaults_;
    std::string overrides_;
};

}  // namespace folioport::document
