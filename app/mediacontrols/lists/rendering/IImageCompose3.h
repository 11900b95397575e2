#pragma once

#include <QString>
#include <QVariant>

namespace folioport::mediacontrols {

/// A catalogue of ways from one picture to another. Category −1 stands for all of them. What fails answers 0 or an
/// empty text.
class IImageCompose3 {
public:
    virtual ~IImageCompose3() = default;

    virtual void SetParameter(const QString& name, const QVariant& value) = 0;
    virtual int GetCategoriesCount() const = 0;
    virtual QString GetCategoryName(int category) const = 0;
    virtual int GetEffectsCount(int category) const = 0;
    virtual QString GetEffectName(int category, int effect) const = 0;
    /// The id by which a command names the effect.
    virtual int GetEffectAt(int category, int effect) const = 0;
    virtual int TilesWidth() const = 0;
    virtual int TilesHeight() const = 0;
};

}  // namespace folioport::mediacontrols
