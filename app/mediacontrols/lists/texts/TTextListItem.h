#pragma once

#include "app/mediacontrols/lists/items/TDynamicListItem.h"
#include "app/mediacontrols/lists/texts/TextPreset.h"

namespace folioport::mediacontrols {

/// Plays the animation of a preset with the view's sample text.
class TTextListItem : public TDynamicListItem {
public:
    using TDynamicListItem::TDynamicListItem;

    const Text::Settings& Settings() const { return settings_; }
    void SetSettings(const Text::Settings& settings);
    /// Of its preset; −1 for an item that has none.
    int Category() const { return category_; }

    void UpdateProgress() override { stepProgress(-0.2, 1.2); }

protected:
    QImage UpdateImage() override;

private:
    friend class TTextListView;

    Text::Settings settings_;
    int category_ = -1;
    const TextListView::TextPreset* preset_ = nullptr;  // only tells whose item it is
};

}  // namespace folioport::mediacontrols
