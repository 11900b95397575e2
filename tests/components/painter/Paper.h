#pragma once

#include <string>

#include "components/common/makeWhite.h"
#include "components/pages/CKwDocumentPainter.h"
#include "components/pages/CKwUncompressedVideoFrame.h"
#include "graphics/raster/PixelBox.h"

namespace folioport::pages {

inline graphics::Rgba pixelOf(IKwUncompressedVideoFrame& frame, int x, int y) {
    const std::uint8_t* pixel = &frame.Buffer()[y * frame.Stride(0) + 4 * x];
    return {pixel[2], pixel[1], pixel[0], pixel[3]};
}

/// A white frame, and a painter whose page fills it with a pixel for each millimetre.
struct Paper {
    Ref<IKwUncompressedVideoFrame> frame = make<CKwUncompressedVideoFrame>();
    Ref<IKwDocumentPainter> painter = make<CKwDocumentPainter>();

    Paper(int width, int height) {
        common::makeWhite(*frame, width, height);
        painter->SetTarget(frame, 0, 0, width, height);
        painter->SetWidth(width);
        painter->SetHeight(height);
    }

    IKwDocumentPainter& operator*() const { return *painter; }
    IKwDocumentPainter* operator->() const { return &*painter; }
    graphics::Rgba at(int x, int y) const { return pixelOf(*frame, x, y); }
    std::string bytes() const { return {frame->Buffer().begin(), frame->Buffer().end()}; }

    /// How much green is missing, in black pixels, and where.
    struct Ink {
        double amount = 0;
        graphics::PixelBox box;
    };
    Ink ink() const {
        Ink ink;
        for (int y = 0; y < frame->Height(); ++y) {
            for (int x = 0; x < frame->Width(); ++x) {
                ink.amount += 1 - at(x, y).green / 255.0;
                if (at(x, y).green < 255) ink.box = ink.box.united({x, y, x + 1, y + 1});
            }
        }
        return ink;
    }
};

}  // namespace folioport::pages
