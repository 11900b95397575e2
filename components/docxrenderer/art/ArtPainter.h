#pragma once

#include <memory>
#include <span>
#include <unordered_map>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Paints what becomes pictures of a document, and what several pages show alike only once.
class ArtPainter {
public:
    /// A box of the page on white, with some of its marks (ascending) and the runs of some of its glyphs. The answer is
    /// a PNG file, or a JPEG file where it mostly shows JPEG pictures.
    std::shared_ptr<const Picture> paintingOf(const DrawnPage& page, const graphics::Box& box,
                                              std::span<const std::uint32_t> marks, const GlyphNumbers& glyphs);

private:
    static constexpr std::size_t mostBytes = 16 << 20;

    std::unordered_map<std::uint64_t, std::shared_ptr<const Picture>> paintings_;  // the latest, by their DrawingDigest
    std::size_t bytes_ = 0;
};

}  // namespace folioport::docxrenderer
