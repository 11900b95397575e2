/*
 * Draws a push button and turns the mouse calls it receives into events for the owner. Draw works
 * out the state from the mouse position and presses that the layouts remember, then paints the
 * background, which leaves an inner area for icon and caption. The mouse methods end in raise,
 * which asks for a repaint where needed and then sends the event. Skin and skin name come from the
 * layouts through UpdateSkinData.
 */
#include "app/itemview/subcontrols/UcpScButton.h"

#include <QPainter>

#include "app/controls/DevicePixels.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/model/UcpGraphicContainer.h"
#include "app/itemview/subcontrols/UcpScLayouts.h"
#include "app/itemview/views/drawCaption.h"

namespace folioport::itemview {

// Capturing both buttons matters for clicks, since the layouts record a press only while the mouse
// is captured. With double clicks off, the second press of a quick pair arrives as a normal
// MouseDown, so fast clicking counts every click.
UcpScButton::UcpScButton() {
    SetCaptureLeftButton(true);
    SetCaptureRightButton(true);
    SetHandleDblClick(false);
    SetSkinPrefix(DefaultSkinPrefix);
    backgroundPainter_.SetRgbaModeEnabled(true);
    iconPainter_.SetRgbaModeEnabled(true);
}

void UcpScButton::Draw(UcpDrawDescriptor* descriptor) {
    if (!descriptor || descriptor->GetDrawRect().isEmpty()) return;
    // Mouse points are compared with this rectangle, so the descriptor's rectangle must be in the
    // same coordinates as the mouse events.
    const QRect rect = GetControlRect(descriptor->GetDrawRect());
    UcpStateFlags state;
    // Disabled wins over everything else. A button held down while the pointer is outside it has
    // no flags and looks idle, until the pointer returns.
    if (!enabled_)
        state = sfDisabled;
    else if (IsActive(rect))
        state = IsLeftDown(rect) || IsRightDown(rect) ? sfActivated | sfPressed : UcpStateFlags(sfActivated);

    QRect content = rect;
    // The layout hands the same descriptor to its controls one after the other, so each change of
    // the rectangle is enclosed in a push and a pop.
    descriptor->PushState();
    descriptor->GetDrawRect() = rect;
    DrawBackground(descriptor, state, content);
    descriptor->PopState();
    descriptor->PushState();
    descriptor->GetDrawRect() = content;
    DrawContent(descriptor, state);
    descriptor->PopState();
}

void UcpScButton::DrawBackground(UcpDrawDescriptor* descriptor, UcpStateFlags state, QRect& content) {
    // For the default prefix the name is SubControls.Common.DefaultButton, a dot, the state's
    // prefix and Solid.
    backgroundPainter_.SetRectName(QStringLiteral("%1.Common.%2.%3Solid")
                                       .arg(UcpScLayouts::GlobalSkinPrefix, SkinPrefix(), UcpStateToNamePrefix(state)));
    if (backgroundPainter_.DrawSkinRect(*descriptor, &content)) return;
    // Without a skin rectangle a grey box with a black outline stands in, and the content may use
    // all of it.
    content = descriptor->GetDrawRect();
    QPainter& painter = descriptor->painter();
    painter.setPen(Qt::black);
    painter.setBrush(QColor(128, 128, 128));
    // A one pixel pen draws the right and bottom lines just outside the given size, hence one less
    // each way.
    painter.drawRect(content.adjusted(0, 0, -1, -1));
}

void UcpScButton::DrawContent(UcpDrawDescriptor* descriptor, UcpStateFlags state) {
    const QRect area = descriptor->GetDrawRect();
    QPainter& painter = descriptor->painter();
    painter.setClipRect(area, Qt::IntersectClip);

    QSize icon(0, 0);
    // A picture of its own takes precedence over the skin icon, whose name isn't looked at then.
    if (graphicContainer_) {
        icon = graphicContainer_->GetGraphic().deviceIndependentSize().toSize();
    } else if (!iconName_.isEmpty()) {
        iconPainter_.SetRectName(QStringLiteral("%1.%2.%3.%4Solid")
                                     .arg(UcpScLayouts::GlobalSkinPrefix, UcpScLayouts::IconsSkinPrefix, iconName_,
                                          UcpStateToNamePrefix(state)));
        // The size belongs to the rectangle named just before, so the name must be set first. It
        // includes the state, so the icon's size may differ between states.
        icon = iconPainter_.GetSkinRectBounds();
    }
    // Spacing counts only between an icon and a caption that both exist.
    const int beforeCaption = icon.width() + (icon.isEmpty() || caption_.isEmpty() ? 0 : spacing_);
    const int free = area.width() - beforeCaption - painter.fontMetrics().horizontalAdvance(caption_);
    int x = area.x();
    // In an area 100 wide, an icon of 16, spacing of 3 and a caption of 41 leave 40 free: centred
    // content starts at 20, right-aligned content at 40. When nothing is free, content starts at
    // the left edge, so that its beginning stays visible.
    if (free > 0 && alignment_ != TAlignment::taLeftJustify) x += alignment_ == TAlignment::taCenter ? free / 2 : free;

    // An icon taller than the area gets a negative offset and sticks out above and below, where
    // the clip cuts it off.
    const QRect iconRect({x, area.y() + (area.height() - icon.height()) / 2}, icon);
    if (graphicContainer_ && !icon.isEmpty()) {
        const controls::DevicePixels pixels(painter);
        painter.drawImage(pixels.map(iconRect), graphicContainer_->GetGraphic());
    } else if (!icon.isEmpty()) {
        descriptor->PushState();
        descriptor->GetDrawRect() = iconRect;
        iconPainter_.DrawSkinRect(*descriptor);
        descriptor->PopState();
    }

    const controls::Skin* skin = backgroundPainter_.SkinData();
    painter.setPen(!skin ? QColor(Qt::black) : enabled_ ? skin->colors().text : skin->colors().disabledText);
    x += beforeCaption;
    // Alignment is already contained in x, so the caption is placed at the left of the remaining
    // width.
    drawCaption(painter, {x, area.y(), area.x() + area.width() - x, area.height()}, caption_,
                TAlignment::taLeftJustify);
}

void UcpScButton::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    raise(UcpScMouseEventDescription::ekMouseDown, button, modifiers, x, y);
}

void UcpScButton::MouseMove(Qt::KeyboardModifiers modifiers, int x, int y) {
    // The left button is only a filler here, as it is for MouseEnter; it doesn't mean that the
    // button is held.
    raise(UcpScMouseEventDescription::ekMouseMove, Qt::LeftButton, modifiers, x, y);
}

void UcpScButton::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    raise(UcpScMouseEventDescription::ekMouseUp, button, modifiers, x, y);
}

void UcpScButton::MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    // Only the click depends on the button being enabled. The other events are raised for a
    // disabled button too.
    if (enabled_) raise(UcpScMouseEventDescription::ekClick, button, modifiers, x, y);
}

void UcpScButton::MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    raise(UcpScMouseEventDescription::ekDblClick, button, modifiers, x, y);
}

void UcpScButton::MouseEnter(int x, int y) {
    raise(UcpScMouseEventDescription::ekMouseEnter, Qt::LeftButton, {}, x, y);
}

void UcpScButton::MouseLeave() { raise(UcpScMouseEventDescription::ekMouseLeave); }

void UcpScButton::raise(UcpScMouseEventDescription::Kind kind, Qt::MouseButton button, Qt::KeyboardModifiers modifiers,
                        int x, int y) {
    // Moves alone don't change the look, as entering and leaving are reported separately. The
    // repaint is requested before the event, because a handler may remove the button from its
    // layout, and then it no longer reaches the owner.
    if (kind != UcpScMouseEventDescription::ekMouseMove) Invalidate();
    HandleEvent(UcpScMouseEventDescription(this, kind, button, modifiers, x, y));
}

void UcpScButton::UpdateSkinData() {
    // Outside of any layouts there is no skin to fetch, and the painters keep what they have.
    if (!layouts()) return;
    for (UcpSkinPainter* painter : {&backgroundPainter_, &iconPainter_}) {
        painter->SetSkinData(layouts()->SkinData());
        painter->SetSkinDataName(layouts()->SkinDataName());
        // Comes after both setters, so that the lookup sees the new skin together with the new
        // name.
        painter->ChangeSkinData();
    }
}

}  // namespace folioport::itemview
