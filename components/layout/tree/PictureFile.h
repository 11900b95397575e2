#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "interfaces/drawing/Picture.h"
#include "platform/object/Lazy.h"

namespace folioport::layout {

/// The file of a picture. It is read when it is first painted, and once however often it is shown.
class PictureFile {
public:
    /// Both are empty for a file that can't be read.
    struct Content {
        std::shared_ptr<const Picture> picture;
        std::string metafile;
    };

    explicit PictureFile(std::filesystem::path path) : path_(std::move(path)) {}

    const Content& content() const;

private:
    std::filesystem::path path_;
    Lazy<Content> content_;
};

}  // namespace folioport::layout
