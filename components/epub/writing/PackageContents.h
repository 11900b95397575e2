#pragma once

#include <string>
#include <vector>

namespace folioport::epub {

/// A file of the book; its address is relative to the package document.
struct ManifestItem {
    std::string href;
    std::string id;
    std::string mediaType;
};

/// What was added to a book, in that order.
struct PackageContents {
    std::vector<ManifestItem> manifest;
    std::vector<ManifestItem> chapters;
    std::vector<std::string> obfuscatedFonts;  // their addresses
};

}  // namespace folioport::epub
