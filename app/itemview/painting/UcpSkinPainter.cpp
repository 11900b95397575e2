/*
 * Finds a named piece in the skin data and draws it into the descriptor's rectangle with its
 * borders kept. A new skin or data name leads to ChangeSkinData, which looks up itemSkinData_
 * again. DrawSkinRect checks that there is something to draw and works out the client area;
 * drawPiece then counts in device pixels and paints either directly or through an image that the
 * skin keeps.
 */
#include "app/itemview/painting/UcpSkinPainter.h"

#include "app/controls/DevicePixels.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/painting/skinImages.h"

namespace folioport::itemview {

namespace {

// Larger pieces are drawn anew each time: that is as fast, and leaves room for the others.
constexpr qint64 mostPixelsKept = 512 * 1024;

bool isEmptyImage(const QImage& image) {
    // Reads the buffer as 32-bit pixels, so the image must have such a format. In a premultiplied
    // one a fully transparent pixel is 0.
    auto* pixels = reinterpret_cast<const QRgb*>(image.constBits());
    return std::all_of(pixels, pixels + image.sizeInBytes() / 4, [](QRgb pixel) { return pixel == 0; });
}

}  // namespace

void UcpSkinPainter::SetSkinData(controls::Skin* skin) {
    if (skin == skinData_) return;
    skinData_ = skin;
    ChangeSkinData();
}

void UcpSkinPainter::SetSkinDataName(const QString& name) {
    if (name == skinDataName_) return;
    skinDataName_ = name;
    ChangeSkinData();
}

void UcpSkinPainter::ChangeSkinData() {
    // Cleared first, so that a missing skin or name leaves null; a control of another type does so
    // through the cast. DrawSkinRect then returns false.
    itemSkinData_ = nullptr;
    if (!skinData_ || skinDataName_.isEmpty()) return;
    itemSkinData_ =
        dynamic_cast<const controls::UcpSkinData*>(skinData_->GetControl(skinData_->GetControlIndex(skinDataName_)));
}

QRect UcpSkinPainter::GetSkinRect() const { return itemSkinData_ ? itemSkinData_->GetRect(rectName_) : QRect(); }

QRect UcpSkinPainter::GetClRect() const {
    return itemSkinData_ ? itemSkinData_->GetRect(rectName_ + ".Client") : QRect();
}

QRect UcpSkinPainter::ClientToDrawRect(const QRect& client) const {
    if (!itemSkinData_ || rectName_.isEmpty()) return {};
    const QRect inner = GetClRect();
    // The opposite way to DrawSkinRect: from a client area out to the rectangle around it.
    return {client.topLeft() - inner.topLeft(), client.size() + GetSkinRectBounds() - inner.size()};
}

bool UcpSkinPainter::DrawSkinRect(UcpDrawDescriptor& descriptor, QRect* client) {
    const QRect rect = descriptor.GetDrawRect();
    const auto* piece = itemSkinData_ ? itemSkinData_->find(rectName_) : nullptr;
    QPainter& painter = descriptor.painter();
    if (!painter.isActive() || rect.isEmpty() || !piece || piece->rect.isEmpty() || piece->client.isEmpty())
        return false;

    // The borders keep their size and the client takes the difference: a 20 by 20 piece with a 12
    // by 12 client at (4, 4), drawn at (10, 10) in 100 by 40, leaves (14, 14) with 92 by 32.
    const QRect clientArea(rect.topLeft() + piece->client.topLeft(),
                           rect.size() - piece->rect.size() + piece->client.size());
    drawPiece(painter, *piece, rect, clientArea);
    if (client) *client = clientArea;
    return true;
}

void UcpSkinPainter::drawPiece(QPainter& painter, const controls::UcpSkinData::Piece& piece, const QRect& rect,
                               const QRect& client) {
    controls::DevicePixels device(painter);
    const QRect target = device.map(rect);
    if (target.isEmpty()) return;
    const qreal ratio = device.ratio();
    const QRect centre = controls::SkinPicture::devicePixels(piece.centre, ratio);
    // The centre's top left and bottom right corners are the two points that cut the piece into
    // nine parts.
    const controls::NinePartRect source{
        controls::SkinPicture::devicePixels(piece.rect, ratio), centre.topLeft(), {rightOf(centre), bottomOf(centre)}};
    const controls::NinePartRect parts = controls::keepBorders(source, target);
    auto draw = [&](QPainter& to, const QRect& place, quint8 alpha) {
        QImage picture = itemSkinData_->GetRgbaHdc(skinData_, ratio);
        // RGB32 ignores the alpha byte, so the picture is drawn opaque. Only this local image is
        // changed.
        if (blendAlphaFormat_ == 0) picture.reinterpretAsFormat(QImage::Format_RGB32);
        UcpCreateSkinImage(picture, source.rect, source.first, source.second, to, place, parts.first, parts.second,
                           true, {}, alpha);
    };
    const quint8 alpha = rgbaModeEnabled_ ? blendConstantAlpha_ : 255;

    if (!drawClientEnabled_) {
        painter.save();
        // Leaves the client area out, so that just the borders are painted. The save is undone at
        // the end of the method.
        painter.setClipRegion(QRegion(target) - device.map(client), Qt::IntersectClip);
    }
    // Multiplied as qint64 so that large sides don't overflow. 1024 by 512 is just small enough.
    const bool isSmall = qint64(target.width()) * target.height() <= mostPixelsKept;
    if (cachingEnabled_ && isSmall && blendAlphaFormat_ != 0) {
        // The key names neither alpha nor format. So the kept image is drawn at 255, with the
        // alpha added when it's painted, and format 0 takes the other branch.
        QImage drawn = skinData_->drawnPiece({itemSkinData_, piece.rect, target.size(), ratio}, [&] {
            QImage image(target.size(), QImage::Format_ARGB32_Premultiplied);
            image.fill(Qt::transparent);
            // The painter lives only in this statement and has finished before the pixels are
            // read.
            if (QPainter onImage(&image); true) draw(onImage, image.rect(), 255);
            // A fully transparent piece is kept as a null image, which drawImage skips.
            return isEmptyImage(image) ? QImage() : image;
        });
        const qreal opacity = painter.opacity();
        // Multiplied with the painter's own opacity: 0.5 and an alpha of 128 give about 0.25.
        painter.setOpacity(opacity * alpha / 255);
        painter.drawImage(target.topLeft(), drawn);
        painter.setOpacity(opacity);
    } else {
        draw(painter, target, alpha);
    }
    if (!drawClientEnabled_) painter.restore();
}

}  // namespace folioport::itemview
