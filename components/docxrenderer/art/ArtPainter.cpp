#include "components/docxrenderer/art/ArtPainter.h"

#include "components/common/paintOnWhite.h"
#include "components/docxrenderer/art/DrawingDigest.h"
#include "components/docxrenderer/thresholds.h"
#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/drawing/recording/PagePlayer.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "platform/object/Failure.h"

namespace folioport::docxrenderer {
namespace {

using graphics::pointsPerInch;

struct PixelSize {
    std::int32_t width;
    std::int32_t height;
};

/// What the pictures among some marks ask of the painting.
struct PicturesInArt {
    double finestDpi = 0;
    double jpegArea = 0;
};

PicturesInArt picturesAmong(const DrawnPage& page, std::span<const std::uint32_t> marks, const graphics::Box& box) {
    PicturesInArt found;
    for (const std::uint32_t number : marks) {
        const Mark& mark = page.marks[number];
        if (!mark.isPicture) continue;
        const PlacedPicture& placed = page.pictures[mark.picture];
        const Picture& picture = *placed.picture;
        const double pixels =
            std::max(graphics::pixelCountOf(picture), picture.mask ? graphics::pixelCountOf(*picture.mask) : 0);
        found.finestDpi = std::max(found.finestDpi, pointsPerInch * std::sqrt(pixels) / placed.place.scale());
        if (picture.format == Picture::file && graphics::pictureFormat(picture.bytes) == graphics::PictureFormat::jpeg)
            found.jpegArea += mark.box.intersection(box).area();
    }
    return found;
}

PixelSize pixelSizeOf(const graphics::Box& box, double finestDpi) {
    const double dpi = std::clamp(finestDpi, threshold::leastPieceDpi, threshold::greatestPieceDpi);
    const double scale = std::min(dpi / pointsPerInch, std::sqrt(threshold::mostPiecePixels / box.area()) * 0.999);
    const auto pixels = [&](double length) { return std::max(1, static_cast<std::int32_t>(length * scale + 0.5)); };
    return {pixels(box.width), pixels(box.height)};
}

std::vector<std::uint32_t> elementsOf(const DrawnPage& page, std::span<const std::uint32_t> marks,
                                      const GlyphNumbers& glyphs) {
    std::vector<std::uint32_t> elements;
    for (const std::uint32_t number : marks) {
        const Mark& mark = page.marks[number];
        const std::uint32_t laterStrips = mark.isPicture ? page.pictures[mark.picture].laterStrips : 0;
        for (std::uint32_t strip = 0; strip <= laterStrips; ++strip) elements.push_back(mark.order + strip);
    }
    for (const std::uint32_t number : glyphs) elements.push_back(page.glyphs[number].order);
    std::ranges::sort(elements);
    elements.erase(std::unique(elements.begin(), elements.end()), elements.end());
    return elements;
}

/// The box becomes the target's page.
void play(const DrawnPage& page, const graphics::Box& box, std::span<const std::uint32_t> elements,
          IKwRenderer& target) {
    // The target only refuses an element that is too much, and those after it.
    const auto checkpoint = [&page] {
        if (page.stop.stop_requested()) throw Cancelled();
        page.work.count(0);
    };
    if (auto* const base = dynamic_cast<graphics::RendererBase*>(&target)) {
        base->resetState(page.stop);
        base->setWorkload(page.work);
    }
    target.SetWidth(box.width);
    target.SetHeight(box.height);
    graphics::PagePlayer::playExcerpt(page.tape, target, elements,
                                      page.fromTape.then(graphics::Matrix::translation(-box.x, -box.y)), checkpoint);
    checkpoint();
}

std::uint64_t sumOf(const DrawnPage& page, const graphics::Box& box, std::span<const std::uint32_t> elements) {
    const auto digest = make<DrawingDigest>();
    play(page, box, elements, *digest);
    return digest->sum();
}

bool isOneColor(const Mark& top, const graphics::Box& box) {
    return top.hidesBox && top.color && top.box.grown(threshold::levelDeviation).contains(box);
}

Picture onePixelOf(graphics::Rgba color) {
    const Picture pixel{Picture::rgb, 1, 1, {char(color.red), char(color.green), char(color.blue)}};
    return {Picture::file, 1, 1, graphics::encodePng(pixel)};
}

Picture paint(const DrawnPage& page, const graphics::Box& box, std::span<const std::uint32_t> elements,
              const PicturesInArt& pictures) {
    const PixelSize size = pixelSizeOf(box, pictures.finestDpi);
    const auto frame = common::paintOnWhite(size.width, size.height,
                                            [&](IKwRenderer& painter) { play(page, box, elements, painter); });
    const graphics::PixelView view{graphics::PixelView::bgra, size.width, size.height, frame->Buffer().data()};
    const bool isJpeg = pictures.jpegArea > threshold::jpegShare * box.area();
    const Picture pixels = graphics::packPixels(
        view, std::clamp(graphics::narrowestFormat(view), isJpeg ? Picture::gray : Picture::bilevel, Picture::rgb));
    return {Picture::file, size.width, size.height,
            isJpeg ? graphics::encodeJpeg(pixels) : graphics::encodePng(pixels)};
}

}  // namespace

std::shared_ptr<const Picture> ArtPainter::paintingOf(const DrawnPage& page, const graphics::Box& box,
                                                      std::span<const std::uint32_t> marks,
                                                      const GlyphNumbers& glyphs) {
    if (glyphs.empty() && !marks.empty() && isOneColor(page.marks[marks.back()], box))
        return std::make_shared<const Picture>(onePixelOf(*page.marks[marks.back()].color));

    const std::vector<std::uint32_t> elements = elementsOf(page, marks, glyphs);
    const std::uint64_t sum = sumOf(page, box, elements);
    if (const auto known = paintings_.find(sum); known != paintings_.end()) return known->second;
    const auto painting = std::make_shared<const Picture>(paint(page, box, elements, picturesAmong(page, marks, box)));
    if ((bytes_ += painting->bytes.size()) > mostBytes) {
        paintings_.clear();
        bytes_ = painting->bytes.size();
    }
    return paintings_[sum] = painting;
}

}  // namespace folioport::docxrenderer
