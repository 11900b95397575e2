#include "components/layout/tree/PictureFile.h"

#include "graphics/drawing/makePicture.h"
#include "graphics/metafiles/playMetafile.h"
#include "graphics/pictures/readPictureFile.h"
#include "platform/object/Failure.h"

namespace folioport::layout {

const PictureFile::Content& PictureFile::content() const {
    return content_.get([this] {
        auto content = std::make_unique<Content>();
        try {
            std::string bytes = graphics::readPictureFile(path_);
            if (graphics::metafileSize(bytes)) {
                content->metafile = std::move(bytes);
            } else {
                content->picture = graphics::pictureOfFile(std::move(bytes));
            }
        } catch (const Failure&) {
            // Its place stays free.
        }
        return content;
    });
}

}  // namespace folioport::layout
