#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "components/pdfreader/images/ImageCache.h"
#include "components/pdfreader/objects/PdfObject.h"
#include "graphics/drawing/Workload.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

class ColorCache;
class GrResources;
class ImageDecoder;

/// An image that a page paints. Nothing is decoded before a device asks for the picture.
class GrImage {
public:
    /// An inline image is kept with the text of a form, a cell or a glyph; that of a page is met only once.
    enum class Origin { object, keptInline, passingInline };

    /// All that is given by reference must outlive it.
    GrImage(const PdfObject& stream, Origin origin, const GrResources& resources, ColorCache& colors,
            ImageCache& images, std::stop_token stop, const graphics::Workload& work = {})
        : stream_(stream),
          origin_(origin),
          resources_(resources),
          colors_(colors),
          images_(images),
          stop_(std::move(stop)),
          work_(work) {}

    const PdfObject& object() const { return stream_; }
    bool isInline() const { return origin_ != Origin::object; }
    bool isStencil() const { return stream_.dictGet("ImageMask", "IM").asBool(); }
    /// Whether it is a stencil of one pixel, which paints. PostScript drivers draw rectangles so.
    bool isPaintedPixel() const;
    /// It takes the place of the graphics state's. Other masks come on top of that.
    bool hasSoftMask() const { return stream_.dictGet("SMask").isStream() || hasOpacityInData(); }

    /// With its mask, in the smallest format that loses nothing; empty when nothing can be drawn. An image that comes
    /// again gives the same pointer while the cache holds it. Throws Cancelled on a stop.
    std::shared_ptr<const Picture> picture() const { return picture(ImageCache::Use::drawing); }
    /// The same, where possible with the data as they are.
    std::shared_ptr<const Picture> pictureForPdf() const { return picture(ImageCache::Use::newPdf); }
    /// The bytes of a JPEG of one or three components, whatever the dictionary adds to it. Throws Cancelled on a stop.
    std::optional<std::string> jpegFile() const;

private:
    std::shared_ptr<const Picture> picture(ImageCache::Use use) const;
    bool hasOpacityInData() const { return stream_.dictGet("SMaskInData").asInt() > 0; }
    std::optional<Picture> decodeStencil() const;
    std::optional<Picture> readColors(ImageCache::Use use) const;
    std::optional<Picture> readMask(const ImageDecoder& decodedColors, bool mayStayCoded) const;
    std::optional<Picture> readSoftMask(const PdfObject& mask, bool mayStayCoded) const;
    std::optional<Picture> decodeExplicitMask(const PdfObject& mask) const;

    const PdfObject& stream_;
    Origin origin_;
    const GrResources& resources_;
    ColorCache& colors_;
    ImageCache& images_;
    std::stop_token stop_;
    graphics::Workload work_;
};

/// How many bytes the samples of an inline image take; nothing when it has a filter, or its dictionary doesn't tell.
std::optional<std::size_t> unfilteredImageLength(const PdfDict& dictionary, const GrResources& resources,
                                                 ColorCache& colors);

}  // namespace folioport::pdfreader
