#pragma once

#include <map>

#include "components/pdfreader/patterns/tiles/TileTexture.h"

namespace folioport::pdfreader {

/// The textures that were made of cells. When they take too much memory it begins anew.
class TextureCache {
public:
    struct Key {
        const GrTilingPattern* pattern;
        std::int32_t color;  // of an uncoloured one
        TileGrid grid;

        auto operator<=>(const Key&) const = default;
    };

    /// What these two answer lives until the next texture is kept.
    const TileTexture* find(const Key& key) const {
        const auto found = textures_.find(key);
        return found != textures_.end() ? &found->second : nullptr;
    }
    const TileTexture& keep(const Key& key, TileTexture texture) {
        if (bytes_ + texture.bytes() > capacity) *this = {};
        bytes_ += texture.bytes();
        return textures_.try_emplace(key, std::move(texture)).first->second;
    }
    std::size_t bytes() const { return bytes_; }

private:
    static constexpr std::size_t capacity = 16 << 20;

    std::map<Key, TileTexture> textures_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::pdfreader
