/*
 * Registers the timeline's entries with a skin and draws pieces of their pictures. A piece is
 * scaled in nine parts into an image of the exact size in device pixels, which the skin keeps for
 * the next time.
 */
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

#include "app/controls/DevicePixels.h"
#include "app/controls/drawNineParts.h"
#include "app/mediacontrols/timeline/skin/TDorvEnvelopeSkinData.h"
#include "app/mediacontrols/timeline/skin/TDorvGroupLineSkinData.h"
#include "app/mediacontrols/timeline/skin/TDorvLineSkinData.h"
#include "app/mediacontrols/timeline/skin/TDorvScaleSliderSkinData3.h"
#include "app/mediacontrols/timeline/skin/TDorvTimelineSkinData.h"

namespace folioport::mediacontrols {

void addTimelineEntries(controls::Skin& skin) {
    // The first name stands for all six, so it must not be added on its own, or the other five
    // would stay missing.
    if (skin.GetControlIndex("DorvTimeline") >= 0) return;
    skin.AddControl("DorvTimeline", &TDorvTimelineSkinData::make);
    skin.AddControl("DorvScaleSlider3", &TDorvScaleSliderSkinData3::make);
    skin.AddControl("DorvGroupLine", &TDorvGroupLineSkinData::make);
    skin.AddControl("DorvLine", &TDorvLineSkinData::make);
    skin.AddControl("DorvSelection", &TDorvSelectionSkinData::make);
    skin.AddControl("envelope", &TDorvEnvelopeSkinData::make);
}

void drawSkinPiece(QPainter& painter, controls::Skin& skin, const controls::SkinEntry& entry, const QRect& target,
                   const QRect& source, const QRect& client) {
    // A rectangle an entry has never set is empty, so such a piece is simply not drawn.
    if (target.isEmpty() || source.isEmpty() || client.isEmpty()) return;
    controls::DevicePixels device(painter);
    const qreal ratio = device.ratio();
    const QRect from = controls::SkinPicture::devicePixels(source, ratio);
    QRect place = device.map(QRectF(target));
    // What isn't stretched keeps its pixels, also where it lies between two.
    if (target.width() == source.width()) place.setWidth(from.width());
    // At ratio 1.5 a height of 11 is 16.5 pixels, which could round either way; the source's own
    // height avoids scaling by one pixel.
    if (target.height() == source.height()) place.setHeight(from.height());
    if (place.isEmpty()) return;
    // The client is not part of the key, so one source must always come with the same client.
    const QImage drawn = skin.drawnPiece({&entry, source, place.size(), ratio}, [&] {
        QImage image(place.size(), QImage::Format_ARGB32_Premultiplied);
        if (image.isNull()) return image;
        // A new QImage holds undefined pixels, and see-through pieces would let them show.
        image.fill(Qt::transparent);
        const QImage& picture = skin.ActivePictures()[static_cast<std::size_t>(entry.PictureIndex)].at(ratio);
        const QRect centre = controls::SkinPicture::devicePixels(client, ratio);
        // The far corner lies just past the centre: from 1 with a width of 14 it is 15, where
        // QRect::right() gives 14.
        const controls::NinePartRect parts{
            from, centre.topLeft(), {centre.x() + centre.width(), centre.y() + centre.height()}};
        QPainter onImage(&image);
        controls::drawNineParts(onImage, controls::keepBorders(parts, image.rect()), picture, parts);
        return image;
    });
    painter.drawImage(place.topLeft(), drawn);
}

}  // namespace folioport::mediacontrols
