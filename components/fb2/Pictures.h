#pragma once

#include <filesystem>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <unordered_map>

#include "components/fb2/DocumentRels.h"

namespace folioport::fb2 {

struct Picture {
    std::string relationship;
    std::int32_t width;  // in EMU, 360000 to the centimetre
    std::int32_t height;
};

/// The pictures inside a book. File and relationship of each are made when it is first shown.
class Pictures {
public:
    /// `wordFolder` has a folder "media".
    Pictures(std::filesystem::path wordFolder, DocumentRels& relationships)
        : wordFolder_(std::move(wordFolder)), relationships_(relationships) {}

    void AddBinary(pugi::xml_node binary, std::string_view id) { pictures_.try_emplace(id, binary); }

    /// The picture that an image's address ("#id") means; nothing when the book has none or it is damaged.
    const Picture* find(std::string_view address);

private:
    struct Entry {
        explicit Entry(pugi::xml_node node) : binary(node) {}
        pugi::xml_node binary;  // empty once it has been read
        std::optional<Picture> picture;
    };

    std::optional<Picture> read(pugi::xml_node binary);

    std::filesystem::path wordFolder_;
    DocumentRels& relationships_;
    std::unordered_map<std::string_view, Entry> pictures_;  // by id; the names lie in the book's text
    int files_ = 0;
};

/// The extents of a picture of the given pixels, made smaller where it is larger than the page's text area.
void fitPictureSize(std::int32_t pixelWidth, std::int32_t pixelHeight, std::int32_t& width, std::int32_t& height);

}  // namespace folioport::fb2
