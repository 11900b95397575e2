/*
 * Plays metafiles in two ways, so that tests can compare the result. Sheet draws on a real painter
 * into a frame in memory and sums up the pixels as a few letters, while elementsOf plays a
 * metafile on a renderer that keeps the drawn elements themselves. Both work on the same box of 80
 * by 40 millimetres.
 */
#pragma once

#include <map>
#include <string>

#include "graphics/drawing/commands.h"
#include "graphics/metafiles/playMetafile.h"
#include "interfaces/IKwDocumentPainter.h"
#include "platform/object/create.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::graphics {

inline constexpr int red = 0x0000FF, green = 0x00FF00, blue = 0xFF0000;

/// A green page with two pixels to the millimetre.
class Sheet {
public:
    static constexpr Box box{0, 0, 80, 40};

    Sheet() {
        frame_->SetWidth(width);
        frame_->SetHeight(height);
        frame_->SetStride(0, 4 * width);
        frame_->SetDataSize(4 * width * height);
        painter->SetTarget(frame_, 0, 0, width, height);
        painter->NewPage();
        painter->SetWidth(box.width);
        painter->SetHeight(box.height);
        painter->SetBrushColor1(green);
        drawPath(*painter, Path::rectangle(box), IKwRenderer::fillNonZero);
    }

    std::span<const std::uint8_t> pixels() const { return frame_->Buffer(); }

    /// The colours in the middles of squares of 10 millimetres, row by row.
    std::string squares() const {
        // The first byte of a pixel becomes the highest of the key, so the bytes 00 00 FF give
        // 0x0000FF, which is red here. A colour outside this map gives '?'.
        const std::map<int, char> letters{{green, '.'}, {0, '#'}, {red, 'r'}, {blue, 'b'}, {0xFFFFFF, 'w'}};
        std::string text;
        // A square is 20 pixels wide, so the samples lie at x 10, 30 to 150 and y 10, 30, 50, 70:
        // four words of eight letters.
        for (int y = 10; y < height; y += 20) {
            if (!text.empty()) text += ' ';
            for (int x = 10; x < width; x += 20) {
                const auto* pixel = &pixels()[4 * (y * width + x)];
                const auto letter = letters.find(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
                text += letter == letters.end() ? '?' : letter->second;
            }
        }
        return text;
    }

    const Ref<IKwDocumentPainter> painter = create<IKwDocumentPainter>("CKwDocumentPainter");

private:
    static constexpr int width = 160, height = 80;

    const Ref<IKwUncompressedVideoFrame> frame_ = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
};

// Whether playing succeeded is ignored, so a damaged metafile still gives the elements drawn
// before the damage.
inline std::vector<NotingRenderer::Element> elementsOf(const std::string& metafile) {
    NotingRenderer renderer;
    playMetafile(metafile, renderer, Sheet::box);
    return renderer.elements;
}

}  // namespace folioport::graphics
