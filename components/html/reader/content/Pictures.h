#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "components/common/formats/ScratchFolder.h"
#include "components/html/css/ComputedStyle.h"
#include "components/html/tree/resources/Resources.h"
#include "document/model/RtfDocument.h"

namespace folioport::html {

/// In twips.
struct Extent {
    double width = 0;
    double height = 0;
};

/// A picture that can be read, in a file that stays until the document is written.
struct PictureFile {
    std::filesystem::path path;
    document::RtfPicture::TypeCode type;
    Extent size;  // at 96 pixels an inch
};

/// Reads each picture of a page or book once.
class Pictures {
public:
    explicit Pictures(const std::filesystem::path& pivotFolder) : scratch_(pivotFolder) {}

    /// Null for what is no picture that we can read.
    const PictureFile* named(const std::string& name, const Resources& resources);

private:
    std::optional<PictureFile> read(const std::string& name, const Resources& resources);

    common::ScratchFolder scratch_;
    std::unordered_map<std::string, std::optional<PictureFile>> files_;
};

/// The size that a style asks for; a side that it leaves open follows the other. `wholeWidth` twips are 100 %.
Extent wantedSize(const PictureFile& file, const ComputedStyle& style, int wholeWidth);

/// A picture in the line, scaled down when it is larger than `room`. A cropped one keeps its proportions, and shows its
/// middle.
std::unique_ptr<document::RtfShape> pictureShape(const PictureFile& file, Extent size, Extent room, bool isCropped);

}  // namespace folioport::html
