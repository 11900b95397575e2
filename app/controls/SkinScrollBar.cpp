/*
 * Maps a range with a page size onto Qt's scroll bar, whose maximum is the last position and not
 * the end of the content. The setters all go through SetRange, and Qt's signals are passed on to
 * the handlers. The skin supplies only the palette; the drawing is left to the shared style.
 */
#include "app/controls/SkinScrollBar.h"

#include <QStyleOptionSlider>

#include "app/controls/Skin.h"
#include "app/controls/SkinStyle.h"

namespace folioport::controls {

SkinScrollBar::SkinScrollBar(Qt::Orientation orientation, QWidget* parent) : QScrollBar(orientation, parent) {
    setStyle(SkinStyle::shared());
    SetRange(0, 100, 1);
    connect(this, &QScrollBar::valueChanged, this, [this] {
        // The copy lets a handler replace OnChange while it runs.
        if (auto handler = OnChange) handler(this);
    });
    connect(this, &QScrollBar::actionTriggered, this, [this](int action) { act(action); });
}

void SkinScrollBar::SetMin(int value) { SetRange(value, max_, pageSize_); }

void SkinScrollBar::SetMax(int value) { SetRange(Min(), value, pageSize_); }

void SkinScrollBar::SetPageSize(int value) { SetRange(Min(), max_, value); }

void SkinScrollBar::SetRange(int min, int max, int pageSize) {
    // Both are stored first because setRange may move the value and so call OnChange, whose
    // handler can ask for them.
    max_ = max;
    pageSize_ = pageSize;
    // For 0 to 99 with a page of 10 the last position is 90. A page longer than the range leaves
    // only `min`.
    setRange(min, std::max(min, max - pageSize + 1));
}

void SkinScrollBar::act(int action) {
    bool isUp = action == SliderSingleStepAdd;
    // Page steps and drags stay with Qt.
    if (!isUp && action != SliderSingleStepSub) return;
    auto handler = isUp ? OnUpButtonClick : OnDownButtonClick;
    if (!handler) return;
    setSliderPosition(value());  // takes back the step that Qt is about to make
    handler(this);
}

void SkinScrollBar::SetSkinData(Skin* skin) {
    skin_ = skin;
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    ChangeSkinData();
}

void SkinScrollBar::ChangeSkinData() { setPalette(skin_ ? skin_->palette() : QPalette()); }

void SkinScrollBar::initStyleOption(QStyleOptionSlider* option) const {
    QScrollBar::initStyleOption(option);
    option->pageStep = pageSize_;  // the slider is as long as the page, not as the step that a click makes
}

}  // namespace folioport::controls
