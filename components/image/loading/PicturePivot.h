#pragma once

#include <filesystem>

#include "document/docxwriter/OOXWriter.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::image {

/// Writes a pivot folder with one section for each picture, which fills its page.
class PicturePivot {
public:
    explicit PicturePivot(const std::filesystem::path& folder);

    /// `file` is an upright JPEG, PNG or GIF.
    void add(const PageSize& size, const Picture& file);
    void finish() { writer_.finish(); }

private:
    document::RtfPicture store(const Picture& file);

    TemporaryFolder scratch_;
    document::RtfDocument document_;
    document::OOXWriter writer_;
    int count_ = 0;
};

}  // namespace folioport::image
