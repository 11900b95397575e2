#pragma once

#include <filesystem>
#include <memory>

#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/page/DrawnPage.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::docxrenderer {

/// Paints and encodes the illustrations of a document, the same Picture only once.
class PictureStore {
public:
    enum class Labels { leftOut, paintedIn };

    explicit PictureStore(const std::filesystem::path& pivotFolder);

    /// A picture frame in the line, of the size of the illustration's box and with its crop; null when the picture
    /// can't be read.
    std::unique_ptr<document::RtfShape> shapeOf(const DrawnPage& page, const Illustration& illustration, Labels labels);
};

}  // namespace folioport::docxrenderer
