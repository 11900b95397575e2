/*
 * Loads one picture, from its file or through an event, and makes a thumbnail of it. Process first
 * calls LoadImage, which tries the two sources in an order set by the loading options, and then
 * GetThumbnailImage. Both sources leave the picture's own size in imageSize_, and the thumbnail's
 * size is computed from that, so loading has to come first. A picture from a file is reduced while
 * it is loaded, unless OnGenerateThumb is set.
 */
#include "app/itemview/folders/UcpTaskLoadThumbnail.h"

#include <QPainter>
#include <QTransform>
#include <algorithm>

#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/folders/UcpImageFileItem.h"
#include "graphics/drawing/geometry.h"
#include "graphics/metafiles/playMetafile.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decodePicture.h"
#include "interfaces/IKwDocumentPainter.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport::itemview {

namespace {

/// On white paper; null without a painter.
QImage paintMetafile(const std::string& bytes, const QSize& size) {
    const auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    const auto painter = create<IKwDocumentPainter>("CKwDocumentPainter");
    if (!frame || !painter) return {};
    const int rowSize = 4 * size.width();
    frame->SetColorSpace(IKwUncompressedVideoFrame::bgra);
    frame->SetWidth(size.width());
    frame->SetHeight(size.height());
    frame->SetStride(0, rowSize);
    if (frame->SetDataSize(rowSize * size.height()) != S_OK) return {};
    // With every byte at 255 the paper is white and opaque before anything is drawn.
    std::ranges::fill(frame->Buffer(), 255);

    const graphics::Box box{0, 0, static_cast<double>(size.width()), static_cast<double>(size.height())};
    painter->SetTarget(frame, 0, 0, size.width(), size.height());
    painter->NewPage();
    painter->SetWidth(box.width);
    painter->SetHeight(box.height);
    if (!graphics::playMetafile(bytes, *painter, box)) return {};
    // This QImage only borrows the frame's buffer, so the copy is what outlives the frame.
    return QImage(frame->Buffer().data(), size.width(), size.height(), rowSize, QImage::Format_RGB32).copy();
}

QImage turnUpright(const QImage& image, graphics::Orientation orientation) {
    // Swaps x and y, so that (3, 1) goes to (1, 3). The flips below apply to the transposed
    // picture; the other order would turn it the wrong way.
    const QTransform transposition(0, 1, 1, 0, 0, 0);
    const QImage turned = orientation.transposes ? image.transformed(transposition) : image;
    return turned.mirrored(orientation.flipsX, orientation.flipsY);
}

QBrush checkerBoard() {
    // Two grey squares of 4 pixels on a white tile of 8; the brush repeats the tile, which gives
    // the checkered pattern.
    QImage tile(8, 8, QImage::Format_RGB32);
    tile.fill(Qt::white);
    QPainter painter(&tile);
    for (const int corner : {0, 4}) painter.fillRect(corner, corner, 4, 4, QColor(159, 159, 159));
    return tile;
}

}  // namespace

UcpTaskLoadThumbnail::UcpTaskLoadThumbnail(const ThumbnailLoading& loading, const QSize& size, UcpImageFileItem& item,
                                           UcpContainer* container)
    : loading_(loading),
      size_(size),
      fileName_(item.Pidl()),
      item_(&item),
      itemGuard_(item.guard()),
      container_(container) {}

bool UcpTaskLoadThumbnail::Process(const std::stop_token& stop) {
    try {
        QImage image;
        if (!LoadImage(image, stop) || image.isNull()) return false;
        thumbnail_ = GetThumbnailImage(image);
        return !thumbnail_.isNull();
    } catch (const std::exception&) {
        return false;
    }
}

bool UcpTaskLoadThumbnail::LoadImage(QImage& image, const std::stop_token& stop) {
    // The second source is tried only when the first returns false. LoadAsync may return true
    // without a picture, which ends the search; Process then fails on the null image.
    if (loading_.AllowDefaultThumbLoading()) return LoadImageFromFile(image, stop) || LoadAsync(image);
    return LoadAsync(image) || LoadImageFromFile(image, stop);
}

/// Loads no more pixels than the thumbnail needs.
bool UcpTaskLoadThumbnail::LoadImageFromFile(QImage& image, const std::stop_token& stop) {
    constexpr std::size_t largestFile = std::size_t{512} << 20;
    const std::string bytes = readFileStart(fileName_, largestFile);
    const auto info = graphics::pictureInfo(bytes);
    if (!info) return false;
    // A handler of OnGenerateThumb gets the picture in full size, as it makes the reduction
    // itself.
    const auto sizeToLoad = [this](const QSize& size) { return loading_.OnGenerateThumb ? size : thumbnailSize(size); };
    try {
        if (const auto natural = graphics::metafileSize(bytes)) {
            constexpr double pixels = graphics::usualDpi / graphics::millimetresPerInch;
            const QSize size = (QSizeF(natural->x, natural->y) * pixels).toSize().expandedTo({1, 1});
            // A drawing has no pixels of its own, and may say that it is miles wide.
            constexpr QSize largest(4096, 4096);
            QSize painted = sizeToLoad(size);
            // The sizes differ as soon as one side exceeds 4096: 8192 by 2048 is painted as 4096
            // by 1024. A very thin drawing can end with a side of 0 here, hence the minimum of 1
            // below.
            if (painted != painted.boundedTo(largest)) painted.scale(largest, Qt::KeepAspectRatio);
            image = paintMetafile(bytes, painted.expandedTo({1, 1}));
            imageSize_ = size;
        } else {
            // The thumbnail is planned for the upright picture, but the decoder wants the size as
            // stored. With a transposing orientation, 4000 by 3000 stored is 3000 by 4000 upright;
            // for a square of 300 that gives 300 by 400, and the decoder is asked for 400 by 300.
            const auto turned = [&](const QSize& size) {
                return info->orientation.transposes ? size.transposed() : size;
            };
            const QSize size = turned({info->width, info->height});
            const QSize stored = turned(sizeToLoad(size));
            const graphics::Frame frame = graphics::decodePicture(bytes, {stored.width(), stored.height()}, stop);
            image = turnUpright(
                QImage(frame.pixels.data(), frame.width, frame.height, 4 * frame.width, QImage::Format_RGBA8888).copy(),
                info->orientation);
            imageSize_ = size;
        }
    } catch (const std::exception&) {
        image = {};
    }
    return !image.isNull();
}

/// True when there is a picture, or when the event doesn't want the built-in loading.
bool UcpTaskLoadThumbnail::LoadAsync(QImage& image) {
    if (loading_.ThumbLoadCallbackMode() == UcpThumbLoadCallbackMode::tlcmSync) return false;
    bool defaultLoading = false;
    raiseEvent(loading_.OnLoadThumb, fileName_, image, defaultLoading);
    imageSize_ = image.size();
    return !image.isNull() || !defaultLoading;
}

QSize UcpTaskLoadThumbnail::thumbnailSize(const QSize& image) const {
    // In 64 bits, because the product of two sides may not fit into an int.
    const auto area = [](const QSize& size) { return qint64{size.width()} * size.height(); };
    const bool isSmall = image.width() <= size_.width() || image.height() <= size_.height();
    const QSize covering = isSmall ? image : image.scaled(size_, Qt::KeepAspectRatioByExpanding);
    // For a square of 100, a picture of 400 by 200 becomes 200 by 100 and covers it. One of 50000
    // by 200 would need 25000 by 100, more than 100 times the area asked for, so it is fitted
    // inside instead, as 100 by 1.
    if (area(covering) <= 100 * area(size_)) return covering;
    return image.scaled(size_, Qt::KeepAspectRatio).expandedTo({1, 1});  // a very long strip
}

QImage UcpTaskLoadThumbnail::GetThumbnailImage(const QImage& image) const {
    // Taken from imageSize_, because the image itself may have been loaded in a reduced size
    // already.
    const QSize size = thumbnailSize(imageSize_);
    QImage thumbnail;
    raiseEvent(loading_.OnGenerateThumb, image, size.width(), size.height(), thumbnail);
    if (!thumbnail.isNull()) return thumbnail;
    thumbnail = QImage(size, QImage::Format_RGB32);
    QPainter painter(&thumbnail);
    painter.fillRect(thumbnail.rect(), checkerBoard());
    // The size already has the picture's proportions, so they can be ignored here. The checkered
    // ground shows through where the picture is transparent.
    painter.drawImage(0, 0, image.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    return thumbnail;
}

}  // namespace folioport::itemview
