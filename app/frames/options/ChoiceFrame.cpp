/*
 * Puts a caption above a combo box whose entries match choices_ by index, so the chosen position
 * is enough to find the value.
 */
#include "app/frames/options/ChoiceFrame.h"

#include <QComboBox>
#include <QLabel>
#include <QVBoxLayout>

#include "app/languages/languages.h"

namespace folioport::window {

ChoiceFrame::ChoiceFrame(const char* name, const char* caption, const std::vector<Choice>& choices, QWidget* parent)
    : QWidget(parent), choices_(choices), box_(new QComboBox(this)) {
    box_->setObjectName(name);
    box_->setFixedHeight(32);
    // The entries are made once and empty; the callback below only sets their texts, so running it
    // again keeps the user's choice.
    for (std::size_t index = 0; index < choices_.size(); ++index) box_->addItem({});
    auto* label = new QLabel(this);
    label->setBuddy(box_);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(4);
    layout->addWidget(label);
    layout->addWidget(box_);
    languages::keepTranslated(this, [this, label, caption] {
        label->setText(languages::text(caption));
        for (std::size_t index = 0; index < choices_.size(); ++index)
            box_->setItemText(static_cast<int>(index), languages::text(choices_[index].text));
    });
}

const char* ChoiceFrame::value() const {
    // Index 0 is the default and -1 an empty box. Both give null, so the value of the first choice
    // is never returned.
    return box_->currentIndex() > 0 ? choices_[box_->currentIndex()].value : nullptr;
}

}  // namespace folioport::window
