#pragma once

#include <filesystem>
#include <map>
#include <memory>

#include "components/common/formats/ScratchFolder.h"
#include "components/docxrenderer/art/ArtPainter.h"
#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/page/DrawnPage.h"
#include "document/model/drawings/RtfShape.h"
#include "document/model/text/RtfMath.h"

namespace folioport::docxrenderer {

/// Paints and encodes the illustrations of a document, the same Picture only once. It must outlive their shapes.
class PictureStore {
public:
    /// A cover always has the text painted in that shows on it.
    enum class Labels { leftOut, paintedIn };

    explicit PictureStore(const std::filesystem::path& pivotFolder) : scratch_(pivotFolder) {}

    /// A picture frame in the line, of the size of the illustration's box and with its crop; null when the picture
    /// can't be read.
    std::unique_ptr<document::RtfShape> shapeOf(const DrawnPage& page, const Illustration& illustration, Labels labels);

private:
    struct StoredFile {
        std::filesystem::path path;
        document::RtfPicture::TypeCode type;
        std::int32_t width;
        std::int32_t height;
    };

    StoredFile store(const Picture& file);
    const std::optional<StoredFile>& storeOnce(const std::shared_ptr<const Picture>& picture);
    static std::unique_ptr<document::RtfShape> frameOf(const StoredFile& file, bool isUsedOnce,
                                                       const graphics::Box& whole, const graphics::Box& shown);

    common::ScratchFolder scratch_;
    ArtPainter painter_;
    std::map<std::weak_ptr<const Picture>, std::optional<StoredFile>, std::owner_less<>> pictures_;
};

}  // namespace folioport::docxrenderer
