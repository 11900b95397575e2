#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/sfnt.h"

namespace folioport::graphics {

/// The descriptions of a TrueType font's glyphs, found wherever its "loca" has them, to be laid out anew.
class GlyphData {
public:
    struct Layout {
        std::string glyf;
        std::string loca;
        bool hasLongLoca;

        void replaceIn(sfnt::Tables& tables) &&;
    };

    explicit GlyphData(const CFontFileTrueType& font);

    /// An offset lay before the one before it, or a description was too short to be one.
    bool wasDisordered() const { return wasDisordered_; }

    /// Empty for a glyph that the font doesn't have.
    std::string_view descriptionOf(std::size_t glyph) const {
        return glyph < descriptions_.size() ? descriptions_[glyph] : "";
    }
    /// One more glyph. Its bytes must outlive this object.
    void add(std::string_view description) { descriptions_.push_back(description); }

    /// For each glyph whether it is one of these, a part of one, however deep, or glyph 0.
    std::vector<bool> closureOf(std::span<const std::uint16_t> glyphs) const;

    /// The kept glyphs in the order of their numbers; the others are empty.
    Layout layOut(const std::vector<bool>& kept) const;

private:
    std::vector<std::uint32_t> readOffsets(const CFontFileTrueType& font);

    std::vector<std::string_view> descriptions_;
    bool hadLongLoca_;
    bool wasDisordered_ = false;
};

}  // namespace folioport::graphics
