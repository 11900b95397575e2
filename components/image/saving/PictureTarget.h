#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <stop_token>

#include "components/image/forEachPage.h"
#include "components/image/saving/PictureOptions.h"
#include "components/image/saving/paintPage.h"

namespace folioport::image {

/// The files of one save. None of them takes its place before commit().
class PictureTarget {
public:
    /// A TIFF holds all pages. Other formats give `file` for one page, and "NAME-1.EXT", "NAME-2.EXT" … for more, with
    /// numbers of one width.
    static std::unique_ptr<PictureTarget> open(const std::filesystem::path& file, std::int32_t pageCount,
                                               const PictureOptions& options);
    virtual ~PictureTarget() = default;

    virtual PixelLimits limits() const = 0;
    /// Any thread may call this; the step writes the page. Throws Failure or Cancelled.
    virtual PageStep encode(const PaintedPage& page, const std::stop_token& stop) = 0;
    virtual void commit() = 0;
};

}  // namespace folioport::image
