/*
 * Shows or hides a content widget below a caption by changing the fixed height of window_, in
 * which the content lies at its full height and is cut off. A click goes to setRolledOut(), which
 * measures the content with fit() and hands the target height to movement_. fit() runs again when
 * the panel is resized or the content asks for another size, so the height follows the content
 * while it is rolled out.
 */
#include "app/shell/RollUpPanel.h"

#include <QEvent>
#include <QVBoxLayout>

#include "app/icons/icons.h"
#include "app/languages/languages.h"

namespace folioport::window {

namespace {

constexpr int movementTime = 140;

}  // namespace

RollUpPanel::RollUpPanel(const QString& name, QWidget* content, QWidget* parent)
    : QWidget(parent), caption_(new QToolButton(this)), window_(new QWidget(this)), content_(content) {
    setObjectName(name);
    caption_->setObjectName("btnRoll" + name);
    caption_->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    caption_->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    caption_->setFixedHeight(36);
    caption_->setFocusPolicy(Qt::TabFocus);
    languages::keepTranslated(caption_, [this, name] { caption_->setText(languages::text(name)); });
    caption_->installEventFilter(this);
    content_->setParent(window_);
    // window_ has no layout, so Qt sends it a LayoutRequest when the content wants another size;
    // the filter answers that with fit().
    window_->installEventFilter(this);
    window_->setFixedHeight(0);
    window_->hide();

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(0);
    layout->addWidget(caption_);
    layout->addWidget(window_);

    movement_.setDuration(movementTime);
    movement_.setEasingCurve(QEasingCurve::OutCubic);
    connect(&movement_, &QVariantAnimation::valueChanged, this,
            [this](const QVariant& height) { window_->setFixedHeight(height.toInt()); });
    // Hidden only at the end, so that the content can be seen while it rolls up. The flag is read
    // then, not when the movement began.
    connect(&movement_, &QVariantAnimation::finished, this, [this] { window_->setVisible(isRolledOut_); });
    connect(caption_, &QToolButton::clicked, this, [this] {
        setRolledOut(!isRolledOut_);
        // Only a click tells OnRollOut; a call of setRolledOut() from elsewhere doesn't.
        if (isRolledOut_ && OnRollOut) OnRollOut();
    });
    caption_->setIcon(icons::line("next"));
}

void RollUpPanel::setRolledOut(bool isRolledOut) {
    if (isRolledOut == isRolledOut_) return;
    isRolledOut_ = isRolledOut;
    caption_->setIcon(icons::line(isRolledOut ? "down" : "next"));
    fit();
    const int target = isRolledOut ? content_->height() : 0;
    movement_.stop();
    if (isRolledOut) window_->show();  // what is rolled up can't have the focus
    // Nobody would see a movement here, so the end state is set at once.
    if (!isVisible()) {
        window_->setFixedHeight(target);
        window_->setVisible(isRolledOut);
        return;
    }
    movement_.setStartValue(window_->height());
    movement_.setEndValue(target);
    movement_.start();
}

// Reckoned from the content and not from window_, whose height is still changing during a
// movement: a caption of 36 and a content of 200 give 236 from the start.
int RollUpPanel::wantedHeight() const { return caption_->height() + (isRolledOut_ ? content_->height() : 0); }

void RollUpPanel::fit() {
    const int height =
        content_->hasHeightForWidth() ? content_->heightForWidth(width()) : content_->sizeHint().height();
    content_->setGeometry(0, 0, width(), height);
    // During a movement the height belongs to movement_, and setting it here would make the panel
    // jump.
    if (isRolledOut_ && movement_.state() != QAbstractAnimation::Running) window_->setFixedHeight(height);
}

void RollUpPanel::resizeEvent(QResizeEvent*) { fit(); }

bool RollUpPanel::eventFilter(QObject* object, QEvent* event) {
    // The second click of a double click would undo the first.
    if (object == caption_) return event->type() == QEvent::MouseButtonDblClick;
    if (event->type() == QEvent::LayoutRequest) fit();  // the content asks for more or less room
    return QWidget::eventFilter(object, event);
}

}  // namespace folioport::window
