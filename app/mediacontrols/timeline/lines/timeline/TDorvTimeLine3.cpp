/*
 * Assembles the timeline widget and keeps its parts in step. A change of the ruler's area updates
 * the horizontal bar and zooms the container, and a change of that bar moves the ruler's view in
 * return. Adding and deleting go to the container while a ruler is linked and do nothing
 * otherwise. Changes to the ruler, the button count, the head width or a bar's visibility end in
 * IsHeadChange(), which places the children.
 */
#include "app/mediacontrols/timeline/lines/timeline/TDorvTimeLine3.h"

#include <QApplication>
#include <algorithm>

#include "app/icons/icons.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"
#include "app/mediacontrols/timeline/lines/timeline/TimelineQueries.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"

namespace folioport::mediacontrols {

// The queries get *this before container_ is set, which works because their constructor just
// stores the reference. The container stays disabled until SetScale() brings a ruler. The buttons
// come last, since dressing them asks the container whether hints are shown.
TDorvTimeLine3::TDorvTimeLine3(QWidget* parent)
    : QWidget(parent),
      queries_(std::make_unique<TimelineQueries>(*this)),
      container_(new TDorvLineContainer3(this)),
      verticalBar_(new controls::SkinScrollBar(Qt::Vertical, this)),
      horizontalBar_(new controls::SkinScrollBar(Qt::Horizontal, this)),
      horizontalScroll_(*horizontalBar_) {
    verticalBar_->hide();
    horizontalBar_->hide();
    horizontalBar_->OnChange = [this](controls::SkinScrollBar*) {
        if (Scale()) horizontalScroll_.moveView(*Scale());
    };
    TDorvTimeLineParam3& param = container_->Param();
    param.Sender = this;
    param.Events = this;
    param.Parent = queries_.get();
    container_->SetTLTextAlign(util::alsCenterCenter);
    container_->SetVertScrollBar(verticalBar_);
    container_->OnItemsChanged = [this] { showVerticalBar(); };
    container_->OnHeadWidthChanged = [this](int width) {
        IsHeadChange();
        callHandler(OnHeadChange, this, width);
    };
    container_->Guides().SetOnChange([this](TDorvMarker3*) {
        if (Scale()) Scale()->update();
    });
    container_->setEnabled(false);
    makeButtons();
}

TDorvTimeLine3::~TDorvTimeLine3() {
    // The ruler is a child widget while linked, so Qt would delete it along with the timeline if
    // it weren't given back first.
    unlink();
    delete container_;  // while events and answers are still there
}

// The ruler.

TDorvScaleSlider3* TDorvTimeLine3::Scale() const { return queries_->scale(); }

void TDorvTimeLine3::SetScale(TDorvScaleSlider3* scale) {
    if (scale == Scale()) return;
    // The old ruler has to be released first, because the queries hold a single ruler and link()
    // would overwrite it.
    unlink();
    if (scale) link(scale);
    container_->setEnabled(scale);
    container_->InvalidateTL(false);
    showHorizontalBar();
    // Needed even after showHorizontalBar(), which lays out just when the bar's visibility
    // changes; a new ruler needs its place in either case.
    IsHeadChange();
}

void TDorvTimeLine3::link(TDorvScaleSlider3* scale) {
    // Set before the rest, so that Scale() already answers with the new ruler if a later step
    // leads back here.
    queries_->setScale(scale);
    // A ruler that never got a size still has Qt's default one. IsHeadChange() takes the larger of
    // height() and CalcMinHeight(), so that default would otherwise count as a wanted height.
    if (!scale->testAttribute(Qt::WA_Resized)) scale->resize(scale->width(), scale->CalcMinHeight());
    scale->setParent(this);
    scale->show();
    scale->Parent = queries_.get();
    scale->EventSender = this;
    scale->OnChangeArea = [this](bool) {
        showHorizontalBar();
        container_->Zoom();
    };
    scale->OnChangeFullLine = [this](bool) { container_->update(); };
    // Covers a ruler deleted by someone else. Its own destructor has already run at this point, so
    // the pointer is cleared before IsHeadChange() could ask it for a height.
    connect(scale, &QObject::destroyed, this, [this] {
        queries_->setScale(nullptr);
        container_->setEnabled(false);
        IsHeadChange();
    });
}

void TDorvTimeLine3::unlink() {
    TDorvScaleSlider3* scale = Scale();
    if (!scale) return;
    queries_->setScale(nullptr);
    // Without this, deleting the old ruler later would run the handler above and clear whichever
    // ruler had been linked since.
    disconnect(scale, nullptr, this, nullptr);
    // Painting the ruler dereferences Parent unchecked, so it gets the neutral answers instead of
    // null.
    scale->Parent = &ParentQueries::none();
    scale->EventSender = nullptr;
    scale->OnChangeArea = nullptr;
    scale->OnChangeFullLine = nullptr;
    // Read before setParent(), which hides a widget. The state is restored under a new parent;
    // without one, showing the ruler would open it as a separate window.
    const bool wasHidden = scale->isHidden();
    scale->setParent(parentWidget());
    if (parentWidget()) scale->setHidden(wasHidden);
}

// Groups and lines.

TDorvLine3* TDorvTimeLine3::AddLine(TDorvLineGroup3* group) { return Scale() ? container_->AddLine(group) : nullptr; }

TDorvLine3* TDorvTimeLine3::InsertLine(TDorvLineGroup3* group, int index) {
    return Scale() ? container_->InsertLine(group, index) : nullptr;
}

TDorvLine3* TDorvTimeLine3::InsertLine(TDorvLineGroup3* group, int index, std::unique_ptr<TDorvLine3> line) {
    return Scale() ? container_->InsertLine(group, index, std::move(line)) : nullptr;
}

void TDorvTimeLine3::DeleteLine(int index) {
    if (Scale()) container_->DeleteLine(index);
}

// Null is ignored. The line is turned into its index, and the overload for indexes checks for the
// ruler.
void TDorvTimeLine3::DeleteLine(const TDorvLine3* line) {
    if (line) DeleteLine(line->Index());
}

TDorvLineGroup3* TDorvTimeLine3::AddGroup() { return Scale() ? container_->AddGroup() : nullptr; }

TDorvLineGroup3* TDorvTimeLine3::InsertGroup(int index) { return Scale() ? container_->InsertGroup(index) : nullptr; }

TDorvLineGroup3* TDorvTimeLine3::InsertGroup(int index, std::unique_ptr<TDorvLineGroup3> group) {
    return Scale() ? container_->InsertGroup(index, std::move(group)) : nullptr;
}

void TDorvTimeLine3::DeleteGroup(int index, bool withLines) {
    if (Scale()) container_->DeleteGroup(index, withLines);
}

void TDorvTimeLine3::DeleteGroup(const TDorvLineGroup3* group, bool withLines) {
    if (group) DeleteGroup(group->Index(), withLines);
}

int TDorvTimeLine3::AddLineToGroup(int lineIndex, int groupIndex) {
    return Scale() ? container_->AddLineToGroup(lineIndex, groupIndex) : -1;
}

// Keeps the line's present group and changes just its place; unlike adding and deleting, this
// doesn't ask for a ruler.
void TDorvTimeLine3::MoveLine(TDorvLine3* line, int index) {
    if (line) container_->MoveLine(line, line->Group(), index);
}

// The container starts at x 0 below the ruler, so Y alone is shifted: with a ruler 30 high, Y 50
// becomes 20 in the container.
TDorvDrawItem3* TDorvTimeLine3::GetObjectByCoordinate(int X, int Y) const {
    return container_->GetObjectByCoordinate(X, Y - container_->y());
}

std::vector<TimelineObject> TDorvTimeLine3::GetObjectsListByCoordinate(int X, int Y) const {
    return container_->GetObjectsListByCoordinate(X, Y - container_->y());
}

void TDorvTimeLine3::CheckDragSelection(TDorvDragDrop3& drop) {
    // Results of an earlier check are cleared first, so whatever the container leaves untouched
    // reads as null or -1.
    drop.HitLine = nullptr;
    drop.StartPos = drop.EndPos = drop.HitStartPos = drop.HitEndPos = -1;
    drop.Y -= container_->y();
    container_->DragSelection(drop);
    // The caller's point is put back into the timeline's coordinates after the container has used
    // it in its own.
    drop.Y += container_->y();
}

// The view.

void TDorvTimeLine3::ZoomIn() {
    if (Scale()) Scale()->ZoomIn();
}

void TDorvTimeLine3::ZoomOut() {
    if (Scale()) Scale()->ZoomOut();
}

void TDorvTimeLine3::ZoomFull() {
    if (Scale()) Scale()->ZoomFull();
}

void TDorvTimeLine3::BeginMoveCursor() {
    if (Scale()) Scale()->BeginMoveCursor();
}

void TDorvTimeLine3::EndMoveCursor() {
    if (Scale()) Scale()->EndMoveCursor();
}

// Ignored unless the ruler is in its cursor mode, which BeginMoveCursor() asks it for.
void TDorvTimeLine3::DrawMoveCursor(double position) {
    if (Scale() && Scale()->MoveCursorMode()) Scale()->DrawMoveCursor(position);
}

double TDorvTimeLine3::GetMoveCursorPos() const {
    return Scale() ? Scale()->MoveCursorPos() : container_->MoveCursorPos();
}

// With a ruler the update is started there, and the ruler can reach the lines through
// TimelineQueries::beginLinesUpdate(). The matching EndUpdate() picks its target anew, so the
// ruler shouldn't be linked or unlinked in between.
void TDorvTimeLine3::BeginUpdate() {
    if (Scale())
        Scale()->BeginUpdate();
    else
        container_->BeginUpdate();
}

void TDorvTimeLine3::EndUpdate() {
    if (Scale())
        Scale()->EndUpdate();
    else
        container_->EndUpdate();
}

// Look.

void TDorvTimeLine3::SetFullCursor(bool isFull) {
    hasFullCursor_ = isFull;
    container_->update();
}

void TDorvTimeLine3::SetFullSelBound(bool isFull) {
    hasFullBounds_ = isFull;
    container_->update();
}

void TDorvTimeLine3::SetShowVScroll(TDorvTLScrollVisible shows) {
    showsVertical_ = shows;
    // With svHide the container is detached from the bar altogether; the other two settings attach
    // it again.
    container_->SetVertScrollBar(shows == svHide ? nullptr : verticalBar_);
    showVerticalBar();
}

void TDorvTimeLine3::SetShowHScroll(TDorvTLScrollVisible shows) {
    showsHorizontal_ = shows;
    showHorizontalBar();
}

void TDorvTimeLine3::showVerticalBar() {
    const bool shows = showsVertical_ == svAlways || (showsVertical_ == svAuto && container_->overflow() > 0);
    // Compares with isHidden() because isVisible() is also false while the timeline itself isn't
    // shown yet. Returning early spares a layout when nothing changes.
    if (shows == !verticalBar_->isHidden()) return;
    verticalBar_->setVisible(shows);
    IsHeadChange();
}

void TDorvTimeLine3::showHorizontalBar() {
    const TDorvScaleSlider3* scale = Scale();
    const bool shows =
        scale && (showsHorizontal_ == svAlways || (showsHorizontal_ == svAuto && HorizontalScroll::isZoomed(*scale)));
    // Comes before the early return, so a bar that is already visible still follows the view.
    if (shows) horizontalScroll_.showView(*scale);
    if (shows == !horizontalBar_->isHidden()) return;
    horizontalBar_->setVisible(shows);
    IsHeadChange();
}

int TDorvTimeLine3::GetVSmallChange() const { return verticalBar_->isHidden() ? 0 : verticalBar_->SmallChange(); }

int TDorvTimeLine3::GetVLargeChange() const { return verticalBar_->isHidden() ? 0 : verticalBar_->LargeChange(); }

// For 640 by 320, a head of 100, bars 16 thick and a ruler 30 high, right is 624 and bottom 304.
// The ruler then gets 524 by 30 at x 100, and the container 624 by 274 at y 30. Without a ruler
// the top strip is a third of the head, here 33. Sizes are kept from going below 0 in a tiny
// window.
void TDorvTimeLine3::IsHeadChange() {
    TDorvScaleSlider3* scale = Scale();
    const int head = HeadWidth();
    const int barWidth = verticalBar_->isHidden() ? 0 : verticalBar_->sizeHint().width();
    const int barHeight = horizontalBar_->isHidden() ? 0 : horizontalBar_->sizeHint().height();
    const int right = std::max(width() - barWidth, 0), bottom = std::max(height() - barHeight, 0);
    const int top = scale ? std::max(scale->height(), scale->CalcMinHeight()) : head / 3;

    if (scale) scale->setGeometry(head, 0, std::max(right - head, 0), top);
    container_->setGeometry(0, top, right, std::max(bottom - top, 0));
    verticalBar_->setGeometry(right, 0, barWidth, bottom);
    horizontalBar_->setGeometry(0, bottom, right, barHeight);
    // makeButtons() keeps at least one button, so the division is defined. The last button takes
    // the remainder: a head of 100 is split into 33, 33 and 34.
    const int count = static_cast<int>(buttons_.size()), buttonWidth = head / count;
    for (int i = 0; i < count; ++i)
        buttons_[static_cast<std::size_t>(i)]->setGeometry(i * buttonWidth, 0,
                                                           i == count - 1 ? head - i * buttonWidth : buttonWidth, top);
}

void TDorvTimeLine3::resizeEvent(QResizeEvent*) { IsHeadChange(); }

void TDorvTimeLine3::SetSkinData(controls::Skin* skin) {
    skin_ = skin;
    container_->SetSkinData(skin);
    verticalBar_->SetSkinData(skin);
    horizontalBar_->SetSkinData(skin);
    // Assigning replaces the former subscription, or leaves an empty one for a null skin.
    // ChangeSkinData() is called directly to apply the new look at once.
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    ChangeSkinData();
}

void TDorvTimeLine3::ChangeSkinData() {
    setPalette(skin_ ? skin_->palette() : QPalette());
    dressButtons();
}

// The buttons in the head.

void TDorvTimeLine3::SetButtonCount(int count) {
    count = std::max(count, 0);
    if (count == buttonCount_) return;
    buttonCount_ = count;
    makeButtons();
    IsHeadChange();
}

// Adds and removes at the end of the list alone, so the index captured by a button's click handler
// stays its place. A count of 0 still leaves one button to fill the head.
void TDorvTimeLine3::makeButtons() {
    while (static_cast<int>(buttons_.size()) > std::max(buttonCount_, 1)) {
        // It may be the one that was clicked.
        buttons_.back()->hide();
        buttons_.back()->deleteLater();
        buttons_.pop_back();
    }
    while (static_cast<int>(buttons_.size()) < std::max(buttonCount_, 1)) {
        const int index = static_cast<int>(buttons_.size());
        auto* button = new QToolButton(this);
        button->setFocusPolicy(Qt::NoFocus);
        button->setAutoRaise(true);
        button->setVisible(true);
        connect(button, &QToolButton::clicked, this, [this, index] { pressButton(index); });
        buttons_.push_back(button);
    }
    dressButtons();
}

// Pictures from the image list come before the three built-in drawings, and a button past those
// three has no icon without a list. A button without a hint of its own gets an empty one, as
// value() returns an empty string past the end.
void TDorvTimeLine3::dressButtons() {
    static const QString drawings[] = {QStringLiteral("zoomIn"), QStringLiteral("zoomOut"), QStringLiteral("fitWidth")};
    for (int i = 0; QToolButton * button : buttons_) {
        const bool isReal = i < buttonCount_;
        QIcon icon;
        if (isReal && images_)
            icon = QIcon(QPixmap::fromImage(images_->GetImage(i)));
        else if (isReal && i < static_cast<int>(std::size(drawings)))
            icon = icons::line(drawings[i]);
        button->setEnabled(isReal);
        button->setIcon(icon);
        button->setToolTip(isReal && ShowHint() ? buttonHints_.value(i) : QString());
        ++i;
    }
}

void TDorvTimeLine3::pressButton(int index) {
    // A handler replaces the zooming completely, and it is called even without a ruler.
    if (OnButtonClick) return callHandler(OnButtonClick, this, index);
    // The ruler takes the index itself as the command, so buttons from the fourth on do nothing
    // here.
    if (Scale() && index < 3) Scale()->Zoomed(index);
}

void TDorvTimeLine3::SetButtonHint(const QStringList& hints) {
    buttonHints_ = hints;
    dressButtons();
}

void TDorvTimeLine3::SetShowHint(bool shows) {
    container_->SetShowHint(shows);
    // Hints are stored in the buttons as tool tips, so switching them takes a new pass over the
    // buttons.
    dressButtons();
}

void TDorvTimeLine3::SetImageList(ImageList* images) {
    images_ = images;
    // The subscription reports changed or deleted images, which is what keeps images_ from
    // outliving its list.
    imagesSubscription_ = images ? images->subscribe(*this) : Subscription();
    dressButtons();
}

void TDorvTimeLine3::imagesChanged() { dressButtons(); }
void TDorvTimeLine3::imagesDeleted() { SetImageList(nullptr); }

}  // namespace folioport::mediacontrols
