#pragma once

#include <QPointer>

#include "app/itemview/container/UcpViewPart.h"

namespace folioport::itemview {

class UcpDrawDescriptor;
class UcpGroup;
class UcpGroupedView;

/// Draws the headers of groups and handles their input. The view decides where they stand.
class UcpGroupHeaderView : public UcpViewPart {
public:
    explicit UcpGroupHeaderView(QObject* parent = nullptr);
    ~UcpGroupHeaderView() override;

    UcpGroupedView* View() const;
    /// The link can be made from either side.
    virtual void SetView(UcpGroupedView* view);

    /// The descriptor's rectangle is the header's.
    virtual void DrawGroupHeader(UcpGroup* group, UcpDrawDescriptor* descriptor) = 0;
    /// Whether a point belongs to the header, which stands in `rect`. The view decides.
    virtual bool GroupHitTest(int x, int y, UcpGroup* group, const QRect& rect);
    Qt::CursorShape GetCursorAt(int x, int y, bool& handled) override;

protected:
    UcpView* viewOfSubControls() override;

private:
    QPointer<UcpGroupedView> view_;
};

}  // namespace folioport::itemview
