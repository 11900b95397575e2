#pragma once

#include <atomic>
#include <cstddef>
#include <list>
#include <map>
#include <memory>

#include "components/pdfreader/objects/PdfObject.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

/// The pictures that a drawing context made last of image objects. One thread uses it at a time.
class ImageCache {
public:
    /// The bytes that all caches of a document hold together, beside the picture that each gave last.
    static constexpr std::size_t capacity = 64 << 20;
    using Usage = std::shared_ptr<std::atomic<std::size_t>>;
    /// A new PDF gets other pictures than those who draw.
    enum class Use { drawing, newPdf };

    /// Caches with the same `usage` share the capacity.
    explicit ImageCache(Usage usage = std::make_shared<std::atomic<std::size_t>>()) : usage_(std::move(usage)) {}
    ImageCache(const ImageCache&) = delete;
    ImageCache& operator=(const ImageCache&) = delete;
    ~ImageCache();

    /// Null for an image that isn't known; the picture is empty for one that is known to be unusable.
    const std::shared_ptr<const Picture>* find(const PdfObject& image, Use use = Use::drawing);
    /// For an image that isn't known.
    void keep(const PdfObject& image, std::shared_ptr<const Picture> picture, Use use = Use::drawing);

private:
    struct Entry {
        PdfObject image;  // keeps its address from being used again
        Use use;
        std::shared_ptr<const Picture> picture;
    };

    void dropOldest();

    Usage usage_;
    std::list<Entry> entries_;  // the last used first
    std::map<std::pair<const void*, Use>, std::list<Entry>::iterator> places_;
};

}  // namespace folioport::pdfreader
