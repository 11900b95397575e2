/*
 * Draws items through a cached picture and keeps the state that decides when it is stale. Draw
 * renders anew after a change, or when size or pixel ratio differ, and then copies the picture to
 * its place. Event handlers run in the middle of this and may release the item, so keepers hold
 * its memory and IsDeleted is checked after the calls.
 */
#include "app/mediacontrols/timeline/items/TDorvDrawItem3.h"

#include <cmath>

#include "app/controls/DevicePixels.h"
#include "app/mediacontrols/timeline/items/callHandler.h"

namespace folioport::mediacontrols {

TDorvDrawItem3::~TDorvDrawItem3() { dropPicture(); }

void TDorvDrawItem3::release(std::unique_ptr<TDorvDrawItem3> item) {
    if (!item) return;
    // The mark comes before the hand-over, because without a keeper the item may be destroyed in
    // that call. Dropping the picture here still reaches overrides of derived classes, which the
    // destructor no longer does.
    item->IsDeleted = true;
    item->dropPicture();
    KeepDeleted::release(std::move(item));
}

int TDorvDrawItem3::Index() const {
    if (OwnerItem)
        OwnerItem->numberMembers();
    else if (Param && Param->OnLayout)
        Param->OnLayout();
    return index_;
}

void TDorvDrawItem3::SetVisible(bool isVisible) {
    if (isVisible == isVisible_) return;
    isVisible_ = isVisible;
    if (Param && Param->OnItemVisibleChange)
        Param->OnItemVisibleChange(this);
    else
        RedrawMe();
}

bool TDorvDrawItem3::Enabled() const { return isSwitchedOn_ && !(Param && Param->Owner && !Param->Owner->isEnabled()); }

void TDorvDrawItem3::SetEnabled(bool isEnabled) {
    if (isEnabled == isSwitchedOn_) return;
    isSwitchedOn_ = isEnabled;
    RedrawMe();
}

void TDorvDrawItem3::SetSelected(bool isSelected) {
    // Only selecting needs an enabled item; a disabled one can still be deselected, though without
    // a redraw.
    if (isSelected == isSelected_ || (isSelected && !Enabled())) return;
    isSelected_ = isSelected;
    if (!Enabled()) return;
    RedrawMe();
    if (isSelected && Param && Param->OnItemSelect) Param->OnItemSelect(this);
}

void TDorvDrawItem3::SetCaption(const QString& caption) {
    if (caption == caption_) return;
    caption_ = caption;
    RedrawMe();
}

void TDorvDrawItem3::SetTLTextAlign(TDorvAlignStyle align) {
    if (align == textAlign_) return;
    textAlign_ = align;
    RedrawMe();
}

void TDorvDrawItem3::SetSkinName(const QString& name) {
    if (name == skinName_) return;
    skinName_ = name;
    RedrawMe();
}

QFont TDorvDrawItem3::GetFont() const {
    if (font_) return *font_;
    if (OwnerItem) return OwnerItem->GetFont();
    return Param && Param->Owner ? Param->Owner->font() : QFont();
}

void TDorvDrawItem3::SetFont(const QFont& font) {
    // An unset font equals none, so setting the very font that is inherited still makes it the
    // item's own.
    if (font_ == font) return;
    font_ = font;
    RedrawMe();
}

bool TDorvDrawItem3::IsVisible() const {
    if (!isVisible_ || !Param) return false;
    const QRect rect = DrawRect();
    // Touching an edge counts as in view: an item at x -20 with width 20 ends at 0 and isn't
    // rejected.
    if (rect.x() + rect.width() < 0 || rect.y() + rect.height() < 0) return false;
    return !Param->Owner || (rect.x() <= Param->Owner->width() && rect.y() <= Param->Owner->height());
}

bool TDorvDrawItem3::DblClick(const QPoint& point) {
    if (!DrawRect().contains(point)) return false;
    if (Param) callHandler(Param->Events->OnDblClick, Param->Sender, this, 0);
    return true;
}

void TDorvDrawItem3::RedrawMe() {
    // An owner item is marked through the same call, and the outermost item tells the container.
    needsRedraw_ = true;
    if (OwnerItem)
        OwnerItem->RedrawMe();
    else if (Param && Param->OnRedraw)
        Param->OnRedraw(this);
}

void TDorvDrawItem3::dropPicture() {
    // Param is touched only when a picture exists, so an item that was never rendered may have
    // none.
    if (picture_.isNull()) return;
    picture_ = {};
    Param->withPicture_.remove(this);
}

void TDorvDrawItem3::Draw(QPainter& painter) {
    if (!IsVisible()) return;
    const QRect rect = GetRectForPaint();
    if (rect.isEmpty()) return;
    // If a handler releases the item during rendering, its members must still be readable below.
    // Its picture is gone by then, so DrawBitmap draws nothing.
    KeepDeleted keepDeleted;
    const qreal ratio = painter.device()->devicePixelRatioF();
    // Rounding up leaves room for a partly covered last pixel: a width of 101 at ratio 1.25 is
    // 126.25, so 127 pixels.
    const QSize size(static_cast<int>(std::ceil(rect.width() * ratio)),
                     static_cast<int>(std::ceil(rect.height() * ratio)));
    if (needsRedraw_ || picture_.size() != size || picture_.devicePixelRatio() != ratio) render(rect, size, ratio);
    DrawBitmap(painter, rect);
}

void TDorvDrawItem3::render(const QRect& rect, QSize size, qreal ratio) {
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    // The redraw flag stays set, so the next Draw tries again.
    if (picture.isNull()) return;  // an absurd size

    QPainter painter(&picture);
    drawParts(painter, {{0, 0}, rect.size()});
    painter.end();
    if (IsDeleted) return;
    picture_ = picture;
    Param->withPicture_.insert(this);
}

void TDorvDrawItem3::drawParts(QPainter& painter, const QRect& whole) {
    KeepDeleted keepDeleted;
    painter.setFont(GetFont());
    // Cleared before the handlers run, so that a RedrawMe from one of them isn't lost and the next
    // Draw renders again.
    needsRedraw_ = false;
    isDrawnByDefault_ = true;
    callHandler(Param->Events->OnBeginDraw, Param->Sender, this, painter, whole, isDrawnByDefault_);
    if (IsDeleted) return;
    DrawItem(painter, whole);
    // Refusing the default drawing also skips OnEndDraw, but not DrawAfterEvent.
    if (isDrawnByDefault_) callHandler(Param->Events->OnEndDraw, Param->Sender, this, painter, whole);
    if (!IsDeleted) DrawAfterEvent(painter);
}

void TDorvDrawItem3::DrawBitmap(QPainter& painter, const QRect& rect) {
    if (picture_.isNull()) return;
    // At a broken ratio the corner may lie between two pixels.
    controls::DevicePixels device(painter);
    const QPoint corner = device.map(QRectF(rect)).topLeft();
    painter.drawImage(QRectF(corner, picture_.size()), picture_, QRectF({0, 0}, picture_.size()));
}

void TDorvDrawItem3::DrawItemRect(QPainter& painter, const QColor& color, const QRect& rect) const {
    if (isDrawnByDefault_) painter.fillRect(rect, color);
}

}  // namespace folioport::mediacontrols
