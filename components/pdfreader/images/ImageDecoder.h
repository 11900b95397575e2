#pragma once

#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "components/pdfreader/images/ColorKey.h"
#include "components/pdfreader/images/ImageLayout.h"
#include "components/pdfreader/images/RowConverter.h"
#include "components/pdfreader/images/codedPicture.h"

namespace folioport::pdfreader {

/// Reads one image stream, once, and without the masks that are streams of their own. It answers nothing for an image
/// that is unusable or has no data. On a stop it throws Cancelled, or the data end early. It counts what it decodes.
class ImageDecoder {
public:
    /// `space` is the one that the dictionary names, or null. It and the image must outlive the decoder.
    ImageDecoder(const PdfObject& image, const GrColorSpace* space, std::stop_token stop,
                 const graphics::Workload& work);

    /// A JPEG passes as a `file` where that gives the right colours. `colorKey` counts when it is an array.
    std::optional<Picture> colors(const PdfObject& colorKey);
    /// A `pdfImage`, where that can say the same.
    std::optional<Picture> coded() const {
        return layout_ ? codedPicture(image_, *layout_, stop_, work_) : std::nullopt;
    }
    /// Never `rgb`, and no `file`.
    std::optional<Picture> grays() { return pixels(RowConverter::Wanted::grays, std::nullopt); }
    /// The opacity that a JPEG 2000 brings along, once its colours have been read.
    std::optional<Picture> opacity() const;
    /// For a stencil: a `bilevel` picture, which is 1 where it paints.
    std::optional<Picture> paintedBits();
    /// The bytes of a JPEG of one or three components.
    std::optional<std::string> jpegFile();

private:
    GrImageColorMap colorMap() const { return {layout_->bits, image_.dictGet("Decode", "D"), *layout_->space}; }
    std::optional<Picture> plainJpeg();
    std::optional<Picture> pixels(RowConverter::Wanted wanted, const std::optional<ColorKey>& key);
    bool hasSamples();

    const PdfObject& image_;
    std::stop_token stop_;
    graphics::Workload work_;
    std::unique_ptr<Stream> stream_;
    std::optional<ImageLayout> layout_;
};

}  // namespace folioport::pdfreader
