#pragma once

#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "graphics/pictures/Resolution.h"
#include "interfaces/IKwRarePictures.h"

namespace folioport::graphics {

/// `fax` is CCITT group 4, for `bilevel` pictures only.
enum class TiffCompression { none, lzw, fax };

/// A page whose pixels are compressed and wait for their file.
struct TiffPage {
    Picture shape;  // without bytes
    TiffCompression compression;
    Resolution resolution;
    std::vector<std::string> strips;
};

/// The slow part of writing a page, which any thread may do. Takes `bilevel`, `gray` and `rgb`; throws Failure,
/// and Cancelled after a stop request.
TiffPage encodeTiffPage(const Picture& picture, TiffCompression compression, Resolution resolution = {},
                        const std::stop_token& stop = {});

/// Writes a TIFF file page by page; it is complete after each. Throws Failure (errorFileAccess).
class TiffWriter {
public:
    explicit TiffWriter(const TargetFile& target);

    void add(const TiffPage& page);

private:
    std::unique_ptr<IKwRarePictures::TiffTarget> file_;
};

}  // namespace folioport::graphics
