#pragma once

#include <filesystem>
#include <string_view>

#include "document/model/drawings/RtfPicture.h"

namespace folioport::document {

inline constexpr std::string_view xmlDeclaration = "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n";

/// For the root of each part that holds text.
inline constexpr std::string_view textNamespaces =
    " xmlns:w=\"http://schemas.openxmlformats.org/wordprocessingml/2006/main\""
    " xmlns:r=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships\""
    " xmlns:v=\"urn:schemas-microsoft-com:vml\""
    " xmlns:o=\"urn:schemas-microsoft-com:office:office\""
    " xmlns:wp=\"http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing\""
    " xmlns:m=\"http://schemas.openxmlformats.org/officeDocument/2006/math\""
    " xmlns:w10=\"urn:schemas-microsoft-com:office:word\""
    " xmlns:a=\"http://schemas.openxmlformats.org/drawingml/2006/main\"";

// Each of these throws Failure with the name of what can't be written.

/// A folder that exists already is fine.
void makeFolder(const std::filesystem::path& folder);
/// A whole part; `text` is its root element.
void writePart(const std::filesystem::path& file, std::string_view text);
/// Puts the file of a picture or an object into the package.
void storeFile(const DataFile& source, const std::filesystem::path& target);

}  // namespace folioport::document
