#pragma once

#include <QPainter>
#include <QRect>

#include "app/controls/Skin.h"

namespace folioport::mediacontrols {

/// Gives a skin the six entries of the timeline, unless it has them: "DorvTimeline", "DorvScaleSlider3",
/// "DorvGroupLine", "DorvLine", "DorvSelection" and "envelope". Every control that takes a skin calls it.
void addTimelineEntries(controls::Skin& skin);

/// The record of that name. Null without a skin.
template <class SkinData>
const SkinData* findEntry(const controls::Skin* skin, const QString& name) {
    return skin ? dynamic_cast<const SkinData*>(skin->GetControl(skin->GetControlIndex(name))) : nullptr;
}

/// Draws a rectangle of an entry's picture over another, sharp at every ratio. What lies outside `client`, which counts
/// from the source's corner, keeps its size. What was drawn once in a size is kept by the skin.
void drawSkinPiece(QPainter& painter, controls::Skin& skin, const controls::SkinEntry& entry, const QRect& target,
                   const QRect& source, const QRect& client);

}  // namespace folioport::mediacontrols
