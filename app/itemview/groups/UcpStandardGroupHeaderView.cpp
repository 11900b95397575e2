/*
 * Draws the header of a group with a line, a caption and an expand button, and toggles the group
 * on a click. One button serves the headers of all groups, so its icon and state are set anew at
 * each drawing. For the mouse, the view is asked which header lies under the point, and the same
 * question finds the group to toggle.
 */
#include "app/itemview/groups/UcpStandardGroupHeaderView.h"

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/groups/UcpGroupedView.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/subcontrols/UcpScButton.h"
#include "app/itemview/subcontrols/UcpScMouseEventDescription.h"
#include "app/itemview/views/drawCaption.h"

namespace folioport::itemview {

UcpStandardGroupHeaderView::UcpStandardGroupHeaderView(QObject* parent) : UcpGroupHeaderView(parent) {
    auto button = std::make_shared<UcpScButton>();
    button->SetLeftOffset(5);
    button->SetRightOffset(5);
    button->SetAnchors(Qt::RightEdge);
    auto layout = std::make_unique<UcpScLayout>();
    layout->Add(std::move(button));
    Layouts().Add(std::move(layout));
}

// Looks where the constructor put the button: first layout, first sub-control. Null if something
// else stands there, so callers check.
UcpScButton* UcpStandardGroupHeaderView::GetExpandButton() {
    const UcpScLayout* layout = Layouts().GetLayout(0);
    return layout ? dynamic_cast<UcpScButton*>(layout->GetSubControl(0)) : nullptr;
}

void UcpStandardGroupHeaderView::SetExpandButtonAtLeft(bool atLeft) {
    if (atLeft == expandButtonAtLeft_) return;
    expandButtonAtLeft_ = atLeft;
    if (UcpScButton* button = GetExpandButton()) button->SetAnchors(atLeft ? Qt::LeftEdge : Qt::RightEdge);
}

void UcpStandardGroupHeaderView::DrawGroupHeader(UcpGroup* group, UcpDrawDescriptor* descriptor) {
    if (!group || !descriptor) return;
    const QRect area = descriptor->GetDrawRect();
    QPainter& painter = descriptor->painter();
    const controls::Skin* skin = SkinData();
    const QColor grey(175, 175, 175);
    // Without a view or a container the header counts as enabled.
    const bool isEnabled = !View() || !View()->Container() || View()->Container()->isEnabled();
    {
        const controls::DevicePixels pixels(painter);
        // The line lies just below the area, not in it: at scale 1 an area at y 100 with a height
        // of 24 gets it at y 124.
        const QRect line = pixels.map(QRectF(area)).translated(0, pixels.map(QRectF(area)).height());
        painter.fillRect(line.x(), line.y(), line.width(), pixels.map(1.0), skin ? skin->colors().border : grey);
    }
    UcpScButton* button = GetExpandButton();
    if (!button) return;

    const QRect buttonRect = button->GetControlRect(area);
    const int margin = skin ? 6 : 0;  // as the captions of items have it
    // The caption takes the room the button leaves. With a skin, an area at x 0 and a button on
    // the right that starts at x 179, it runs from 6 to 176.
    const int left = expandButtonAtLeft_ ? rightOf(buttonRect) + 3 : area.x() + margin;
    const int right = expandButtonAtLeft_ ? rightOf(area) - 1 - margin : buttonRect.x() - 3;
    if (const auto* standard = dynamic_cast<const UcpStandardGroup*>(group)) {
        painter.setPen(!skin ? grey : isEnabled ? skin->colors().text : skin->colors().disabledText);
        drawCaption(painter, rectOfEdges(left, area.y(), right, bottomOf(area) - 1), standard->Caption(),
                    TAlignment::taLeftJustify);
    }
    button->SetIconName(group->Expanded() ? QStringLiteral("IconExpanded") : QStringLiteral("IconCollapsed"));
    const bool wasEnabled = button->Enabled();
    // A disabled container only makes the button look disabled. Its own setting is put back after
    // drawing, or it would stay disabled for good.
    button->SetEnabled(wasEnabled && isEnabled);
    button->Draw(descriptor);
    button->SetEnabled(wasEnabled);
}

// The answer is layout 0 for every point; what varies is `area`, which the view fills with the
// place of the header. Without a view it stays as it was.
int UcpStandardGroupHeaderView::SubControlsGetActiveLayoutAt(const QPoint& point, QRect& area) {
    if (View()) View()->GetGroupAt(point.x(), point.y(), true, area);
    return 0;
}

// Only clicks count, and the group comes from the point of the click. Which sub-control was hit
// isn't asked.
void UcpStandardGroupHeaderView::SubControlsOnEvent(const UcpScEventDescription* event) {
    const auto* mouse = dynamic_cast<const UcpScMouseEventDescription*>(event);
    if (!mouse || mouse->EventKind != UcpScMouseEventDescription::ekClick || !View()) return;
    QRect rect;
    if (UcpGroup* group = View()->GetGroupAt(mouse->X, mouse->Y, true, rect)) group->SetExpanded(!group->Expanded());
}

}  // namespace folioport::itemview
