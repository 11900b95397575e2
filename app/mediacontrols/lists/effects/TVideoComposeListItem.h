#pragma once

#include "app/mediacontrols/lists/items/TDynamicListItem.h"

namespace folioport::mediacontrols {

/// Plays an effect between the two pictures of its view.
class TVideoComposeListItem : public TDynamicListItem {
public:
    using TDynamicListItem::TDynamicListItem;

    int EffectID() const { return effectID_; }
    void SetEffectID(int id) { effectID_ = id; }
    void UpdateProgress() override { stepProgress(-0.1, 0.9); }

protected:
    QImage UpdateImage() override;

private:
    int effectID_ = -1;
};

}  // namespace folioport::mediacontrols
