#pragma once

#include "components/pdfreader/objects/ObjectCache.h"
#include "components/pdfreader/patterns/GrPattern.h"
#include "components/pdfreader/patterns/tiles/TextureCache.h"

namespace folioport::pdfreader {

/// The patterns and shadings of a document, each parsed once. One thread uses it at a time.
class PatternCache {
public:
    explicit PatternCache(ColorCache& colors) : colors_(colors) {}

    /// Null when the object is unusable; the answer lives as long as the cache. A stop while a mesh is read throws
    /// Cancelled.
    const GrPattern* pattern(const PdfObject& object, const std::stop_token& stop = {});
    const GrShading* shading(const PdfObject& object, const std::stop_token& stop = {});
    TextureCache& textures() { return textures_; }
    /// Roughly what it takes of memory.
    std::size_t bytes() const { return bytes_ + textures_.bytes(); }

private:
    static constexpr std::size_t capacity = 512 << 20;  // beyond it further shadings are unusable

    ColorCache& colors_;
    ObjectCache<std::shared_ptr<const GrPattern>> patterns_;
    ObjectCache<std::shared_ptr<const GrShading>> shadings_;
    TextureCache textures_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::pdfreader
