#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "document/model/drawings/RtfPicture.h"
#include "platform/files/PackageFolder.h"

namespace folioport::document {

/// The shares of a picture that are cut off at its sides.
struct PictureCrop {
    double left = 0;
    double top = 0;
    double right = 0;
    double bottom = 0;

    /// Nothing is left of a picture that loses more than its width or height: such a crop doesn't count.
    bool isUsable() const { return left + right < 0.999 && top + bottom < 0.999; }
};

/// The pictures of a package, each looked at once. They go into the model as the files they are. A kind of picture that
/// the model has no type for (TIFF) is left to the writer.
class PictureFiles {
public:
    explicit PictureFiles(const PackageFolder& package) : package_(package) {}

    /// A picture in its own size; null for a part that is missing, damaged or no picture. Throws Failure when all
    /// pictures together are absurdly large.
    std::unique_ptr<RtfPicture> open(const std::optional<std::string>& part);

    /// Gives a picture the size at which it is shown, in twips. A size of 0 leaves its own.
    static void resize(RtfPicture& picture, std::int64_t width, std::int64_t height, const PictureCrop& crop);

private:
    struct Known {
        bool isPicture = false;
        RtfPicture::TypeCode type = RtfPicture::None;
        std::int32_t width = 0;  // pixels, 0 for a metafile
        std::int32_t height = 0;
    };

    Known lookAt(const std::filesystem::path& file);

    const PackageFolder& package_;
    std::unordered_map<std::string, Known> known_;
    std::int64_t pixels_ = 0;        // of all of them
    std::size_t unpackedBytes_ = 0;  // of compressed metafiles
};

}  // namespace folioport::document
