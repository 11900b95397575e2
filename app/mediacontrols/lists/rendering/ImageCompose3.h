/*
 * Declares a catalogue without state of its own: what it lists comes from the table in which
 * RarivAriderudaz looks up a command's effect.
 */
#pragma once

#include "app/mediacontrols/lists/rendering/IImageCompose3.h"

namespace folioport::mediacontrols {

/// The effects that RarivAriderudaz can render.
class ImageCompose3 : public IImageCompose3 {
public:
    // Parameters are dropped, as the effects take nothing but a strength.
    void SetParameter(const QString&, const QVariant&) override {}
    int GetCategoriesCount() const override;
    QString GetCategoryName(int category) const override;
    int GetEffectsCount(int category) const override;
    QString GetEffectName(int category, int effect) const override;
    int GetEffectAt(int category, int effect) const override;
    int TilesWidth() const override { return 1; }
    int TilesHeight() const override { return 1; }
};

}  // namespace folioport::mediacontrols
