#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>

#include "document/docxwriter/package/IdGenerator.h"
#include "document/model/drawings/RtfPicture.h"

namespace folioport::document {

/// The picture files of a package. Equal ones are stored once.
class Media {
public:
    Media(const std::filesystem::path& wordFolder, IdGenerator& ids) : wordFolder_(wordFolder), ids_(ids) {}

    /// The name of the picture in the package, such as "media/Image1.png".
    std::string add(const DataFile& picture, std::string_view extension);

private:
    /// Files are read only when a second one of their size comes.
    struct SameSize {
        std::string unread;
        std::unordered_map<std::size_t, std::string> byHash;
    };

    std::string nameByContent(const DataFile& picture, std::string_view extension);
    std::string store(const DataFile& picture, std::string_view extension);

    const std::filesystem::path& wordFolder_;
    IdGenerator& ids_;
    std::unordered_map<std::uintmax_t, SameSize> bySize_;
    std::unordered_map<std::string, std::string> byPath_;  // of the files that stay, which may come many times
};

}  // namespace folioport::document
