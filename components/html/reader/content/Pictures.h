#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "components/common/formats/ScratchFolder.h"
#include "components/html/css/ComputedStyle.h"
#include "components/html/tree/resources/Resources.h"
#include "document/model/RtfDocument.h"
#include "graphics/pictures/PictureInfo.h"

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

    /// Null for what is no picture that we can read. Browsers turn a photo as the camera was held, unless the page says
    /// otherwise.
    const PictureFile* named(const std::string& name, const Resources& resources, bool isTurned = true);

private:
    std::optional<PictureFile> read(const std::string& name, const Resources& resources, bool isTurned);
    void turnUpright(std::string& bytes, graphics::PictureInfo& info);

    common::ScratchFolder scratch_;
    std::map<std::pair<std::string, bool>, std::optional<PictureFile>> files_;  // by name, and whether they are turned
    std::int64_t emptyPixels_ = 0;  // of turned pictures, beyond what their bytes can fill
};

/// The size that a style asks for; a side that it leaves open follows the other. `wholeWidth` twips are 100 %.
Extent wantedSize(const PictureFile& file, const ComputedStyle& style, int wholeWidth);

/// A picture in the line, scaled down when it is larger than `room`. A cropped one keeps its proportions, and shows its
/// middle.
std::unique_ptr<document::RtfShape> pictureShape(const PictureFile& file, Extent size, Extent room, bool isCropped);

}  // namespace folioport::html
