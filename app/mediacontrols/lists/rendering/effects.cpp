/*
 * Holds the table of effects with their drawing functions. Their painter's target already shows
 * the first picture; apart from the effect that leaves it alone, they stretch the second over all
 * of it, limited by opacity or a clip.
 */
#include "app/mediacontrols/lists/rendering/effects.h"

namespace folioport::mediacontrols {
namespace {

void keepFirst(QPainter&, const QImage&, double) {}

void crossFade(QPainter& painter, const QImage& second, double strength) {
    painter.setOpacity(strength);
    painter.drawImage(painter.window(), second);
}

void wipeFromLeft(QPainter& painter, const QImage& second, double strength) {
    const QRect all = painter.window();
    // Only the clip moves: on a width of 400, strength 0.25 uncovers the left 100 pixels.
    painter.setClipRect(0, 0, qRound(all.width() * strength), all.height());
    painter.drawImage(all, second);
}

void wipeFromTop(QPainter& painter, const QImage& second, double strength) {
    const QRect all = painter.window();
    painter.setClipRect(0, 0, all.width(), qRound(all.height() * strength));
    painter.drawImage(all, second);
}

// Commands name an effect by its id and the first match wins, so ids have to be unique across the
// categories.
constexpr Effect fades[] = {{0, "None", &keepFirst}, {1, "Cross-fade", &crossFade}};
constexpr Effect wipes[] = {{2, "From the left", &wipeFromLeft}, {3, "From the top", &wipeFromTop}};
constexpr EffectCategory categories[] = {{"Fades", fades}, {"Wipes", wipes}};

}  // namespace

std::span<const EffectCategory> effectCategories() { return categories; }

}  // namespace folioport::mediacontrols
