/*
 * Couples a slider from 1 to 100 with a label that shows its number.
 */
#include "app/frames/options/QualityFrame.h"

#include <QGridLayout>
#include <QLabel>
#include <QSlider>

#include "app/languages/languages.h"

namespace folioport::window {

QualityFrame::QualityFrame(QWidget* parent) : QWidget(parent), slider_(new QSlider(Qt::Horizontal, this)) {
    slider_->setObjectName("sldQuality");
    slider_->setRange(1, 100);
    slider_->setFixedHeight(24);
    auto* label = new QLabel(this);
    label->setBuddy(slider_);
    auto* number = new QLabel(this);
    number->setObjectName("lblQuality");
    auto* layout = new QGridLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(4);
    layout->addWidget(label, 0, 0);
    layout->addWidget(number, 0, 1, Qt::AlignRight);
    layout->addWidget(slider_, 1, 0, 1, 2);
    // Connected before the value is set: the slider's move from 1 to 90 emits the signal that
    // gives the label its first number.
    connect(slider_, &QSlider::valueChanged, number, qOverload<int>(&QLabel::setNum));
    slider_->setValue(usualQuality);
    languages::keepTranslated(this, [this, label] {
        label->setText(languages::text("optQuality"));
        // The slider has no text of its own, so a screen reader gets that of the label.
        slider_->setAccessibleName(label->text());
    });
}

int QualityFrame::quality() const { return slider_->value(); }

}  // namespace folioport::window
