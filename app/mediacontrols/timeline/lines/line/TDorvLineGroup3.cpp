/*
 * Keeps the state of a group's header and draws it, without owning the lines, which it finds in
 * the container's list behind itself. ExpandCollapse() passes a wish to the handler and leaves the
 * state alone, while setExpanded() stores it and redraws. DrawItem() paints the ground, sets the
 * pen and leaves button and caption to DrawInternalArea(). Drawing and hit testing both take the
 * button's place from ButtonRect(), so they agree.
 */
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

#include <QGuiApplication>
#include <QPalette>

#include "app/controls/drawSurface.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/skin/TDorvGroupLineSkinData.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

namespace {
// Used twice: to the left of the button, and between the button and the caption.
constexpr int buttonMargin = 5;
constexpr int plainButtonSize = 9;
// Compared with an x of the container in HitTest(), not with one inside the item.
constexpr int groupHeadEnd = 25;
}  // namespace

TDorvLine3* TDorvLineGroup3::GetLine(int index) const {
    if (!Param || index < 0 || index >= lineCount_) return nullptr;
    return asLine(Param->Items[static_cast<std::size_t>(GlobalIndex() + 1 + index)].get());
}

// The button exists only with lines, so the header is redrawn when the count leaves or reaches 0;
// from 2 to 3 nothing changes in it.
void TDorvLineGroup3::SetLineCount(int count) {
    const bool changesButton = (count == 0) != (lineCount_ == 0);
    lineCount_ = count;
    if (changesButton) RedrawMe();
}

// A wish for the present state isn't passed on, and without a handler nothing happens.
void TDorvLineGroup3::ExpandCollapse(bool expand) {
    if (expand != isExpanded_ && Param && Param->OnExpandCollapse) Param->OnExpandCollapse(this, expand);
}

void TDorvLineGroup3::setExpanded(bool isExpanded) {
    isExpanded_ = isExpanded;
    RedrawMe();
}

void TDorvLineGroup3::SetHideLineIfHideGroup(bool hides) {
    if (hides == hidesLines_) return;
    hidesLines_ = hides;
    // isShown() of the lines depends on this flag, so the container has to hear of the change.
    if (Param && Param->OnItemVisibleChange) Param->OnItemVisibleChange(this);
}

// Doesn't stop when the group already has the state, so lines that were switched on their own are
// brought into step. GetLine() gives null without a container, hence the test.
void TDorvLineGroup3::SetEnabled(bool isEnabled) {
    for (int i = 0; i < lineCount_; ++i)
        if (TDorvLine3* line = GetLine(i)) line->SetEnabled(isEnabled);
    TDorvDrawItem3::SetEnabled(isEnabled);
}

int TDorvLineGroup3::WidthHead() const { return Param ? Param->GroupHeadWidth : 0; }

// In a header 24 high the corner is at y 8, and the plain button covers rows 8 to 16 around the
// middle row 12.
QRect TDorvLineGroup3::ButtonRect() const {
    const QPoint corner(buttonMargin, GetHeight() / 2 - 4);
    // The corner stays valid without lines, because the caption's place is derived from it.
    if (lineCount_ == 0) return {corner, QSize(0, 0)};
    const auto* skin = skinEntry<TDorvGroupLineSkinData>();
    return {corner, skin ? skin->HeaderRect.size() : QSize(plainButtonSize, plainButtonSize)};
}

int TDorvLineGroup3::HitTest(const QPoint& point, TDorvDrawItem3*) {
    const QRect rect = DrawRect();
    // The button's rectangle is relative to the item, so it is moved to the container first.
    // Without lines it is empty and contains no point.
    if (ButtonRect().translated(rect.topLeft()).contains(point)) return onButton;
    // A point outside the item gets onHeader too.
    return rect.contains(point) && point.x() < groupHeadEnd ? onHead : onHeader;
}

int TDorvLineGroup3::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    if (x < WidthHead()) {
        isExpanded_ = !isExpanded_;
        RedrawMe();
    } else {
        TDorvBaseLine3::MouseDown(button, modifiers, x, y);
    }
    return onButton;
}

int TDorvLineGroup3::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    TDorvBaseLine3::MouseUp(button, modifiers, x, y);
    if (Param && Param->Owner) Param->Owner->unsetCursor();
    return onButton;
}

// Moves have no effect here, and `accept` stays as the caller has set it.
int TDorvLineGroup3::MouseMove(Qt::KeyboardModifiers, int, int, bool&) { return onButton; }

QRect TDorvLineGroup3::GetRectForPaint() const {
    const auto* skin = skinEntry<TDorvGroupLineSkinData>();
    return DrawRect().adjusted(XOffset(), skin ? -skin->DrawOffset : 0, 0, 0);
}

void TDorvLineGroup3::DrawItem(QPainter& painter, const QRect& rect) {
    if (!DefaultDraw()) return;
    if (const auto* skin = skinEntry<TDorvGroupLineSkinData>()) {
        // Disabled goes before selected, and a state without a picture keeps the normal one.
        QRect source = skin->SkinRect;
        if (!Enabled() && !skin->DisabledRect.isEmpty())
            source = skin->DisabledRect;
        else if ((Selected() || HeaderSelected()) && !skin->ActivedRect.isEmpty())
            source = skin->ActivedRect;
        // Without any picture, the button and the caption are left out as well.
        if (source.isEmpty()) return;
        drawSkinPiece(painter, *Param->SkinData, *skin, rect, source, skin->ClRect);
        painter.setPen(Enabled() ? skin->TextColor : skin->DisabledTextColor);
    } else {
        const QPalette palette = QGuiApplication::palette();
        const QColor face = palette.color(QPalette::Button);
        controls::drawSurface(painter, rect, 0, Enabled() && Selected() ? util::ColorChannelsChange(face, 30) : face,
                              palette.color(QPalette::Dark));
        painter.setPen(palette.color(Enabled() ? QPalette::Active : QPalette::Disabled, QPalette::ButtonText));
    }
    DrawInternalArea(painter, rect);
}

void TDorvLineGroup3::DrawInternalArea(QPainter& painter, const QRect& rect) {
    const QRect button = ButtonRect();
    if (const auto* skin = skinEntry<TDorvGroupLineSkinData>(); skin && lineCount_ > 0) {
        const bool isMarked = Selected() || HeaderSelected();
        auto choose = [&](const QRect& normal, const QRect& selected, const QRect& disabled) {
            if (!Enabled() && !disabled.isEmpty()) return disabled;
            return isMarked && !selected.isEmpty() ? selected : normal;
        };
        // ButtonRect() takes its size from HeaderRect in both states, so the picture for the open
        // group is drawn into that size too.
        const QRect source =
            isExpanded_ ? choose(skin->OpenHeaderRect, skin->OpenHeaderSelectedRect, skin->OpenHeaderDisabledRect)
                        : choose(skin->HeaderRect, skin->HeaderSelectedRect, skin->HeaderDisabledRect);
        if (source.isEmpty()) return;
        drawSkinPiece(painter, *Param->SkinData, *skin, button, source, {{}, source.size()});
    } else if (lineCount_ > 0) {
        const QPalette palette = QGuiApplication::palette();
        const QColor face = palette.color(QPalette::Button), shadow = palette.color(QPalette::Dark);
        controls::drawSurface(painter, button, 0,
                              HeaderSelected() ? util::ColorChannelsChange(face, 90) : palette.color(QPalette::Light),
                              shadow);
        // A minus while open; the second bar makes it a plus when closed. For a button at (5, 8),
        // they cover x 7 to 11 at y 12, and y 10 to 14 at x 9, crossing in the middle.
        painter.fillRect(button.x() + 2, button.y() + 4, 5, 1, shadow);
        if (!isExpanded_) painter.fillRect(button.x() + 4, button.y() + 2, 1, 5, shadow);
    }
    // With the plain button the caption starts at 5 + 9 + 5 = 19, and without lines at 5 + 0 + 5 =
    // 10.
    const int left = button.x() + button.width() + buttonMargin;
    util::DrawAlignText(painter, Caption(), {left, 1, rect.width() - left - 1, rect.height() - 2}, GetFont(),
                        TLTextAlign());
}

}  // namespace folioport::mediacontrols
