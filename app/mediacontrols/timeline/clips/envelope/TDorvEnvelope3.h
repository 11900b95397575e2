#pragma once

#include <QPainter>
#include <QPoint>
#include <QRect>
#include <QString>

#include "app/mediacontrols/timeline/clips/envelope/EnvelopeCurve.h"
#include "app/mediacontrols/timeline/clips/envelope/EnvelopeScale.h"
#include "app/mediacontrols/timeline/items/TimelineEvents.h"

namespace folioport::mediacontrols {

class TDorvSelection3;

/// A curve over a selection: MinY is at the bottom, MaxY at the top. Points of the screen count from the corner of the
/// selection's visible part.
class TDorvEnvelope3 : public EnvelopeCurve {
public:
    /// The selection owns it.
    TDorvEnvelope3(TDorvTLEnvelopeType type, TDorvSelection3& selection);
    /// The selection has deleted it: it tells nothing more.
    void detach() { selection_ = nullptr; }

    // Values and pixels, exact. Everything is at the bottom of an empty range or area.
    double EnvelopeToPoint(double value) const;
    double PointToEnvelope(double y) const;
    double EnvelopeLenToPointLen(double length) const;
    double PointLenToEnvelopeLen(double pixels) const;
    /// The area of the values.
    QRect Rect() const;
    /// Its top and bottom above the bottom of the selection, in pixels or in percent of the height.
    void SetBounds(bool isInPixels, int top, int bottom);
    bool EnvelopeBorderInPixel() const { return isInPixels_; }
    void SetEnvelopeBorderInPixel(bool isInPixels) { SetBounds(isInPixels, top_, bottom_); }
    int TopEnvelopeBorder() const { return top_; }
    void SetTopEnvelopeBorder(int top) { SetBounds(isInPixels_, top, bottom_); }
    int BottomEnvelopeBorder() const { return bottom_; }
    void SetBottomEnvelopeBorder(int bottom) { SetBounds(isInPixels_, top_, bottom); }

    bool Visible() const { return isVisible_; }
    void SetVisible(bool isVisible);
    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool isEnabled);
    /// The points show too.
    bool Selected() const { return isSelected_; }
    void SetSelected(bool isSelected);
    int LineWidth() const { return lineWidth_; }
    void SetLineWidth(int width);
    int PointRadius() const { return pointRadius_; }
    void SetPointRadius(int radius);
    const QString& SkinName() const { return skinName_; }
    void SetSkinName(const QString& name);
    void Draw(QPainter& painter) const;

    // The mouse.
    enum Hit { onNothing = -1, onPoint = 2003, onLine = 2004 };
    Hit HitTest(const QPoint& point);
    /// The point that HitTest has found last, or that was added last.
    int hitPoint() const { return hitPoint_; }
    /// The second point of the segment at a pixel.
    int segmentAt(int x) const;
    /// Drags a point; end points keep their time. −1 when a point was dragged out of the area, which deletes it.
    int SetPointValueByCoordinate(int index, int x, int y);
    /// Answers the index, or −1.
    int InternalAddPointByCoordinate(int x, int y);
    /// The same, relative to the corner of Rect.
    int AddPointByCoordinate(int x, int y);
    /// Drags a segment up and down.
    void StartMoveLine(int x, int y);
    void MoveLine(int x, int y);
    /// The gesture has ended: reports the points that it has changed.
    void SendMouseEvent();

private:
    void curveChanged() override { redraw(); }
    void pointAdded(int index) override { tell(&TimelineEvents::OnAddEnvelopePoint, index); }
    void deletingPoint(int index) override { tell(&TimelineEvents::OnDeleteEnvelopePoint, index); }
    void pointChanged(int index) override { tell(&TimelineEvents::OnChangeEnvelopePoint, index); }
    void tell(TimelineEvents::EnvelopePointEvent TimelineEvents::*event, int index);
    void redraw();

    bool hitsPoint(int index, int y) const;

    TDorvSelection3* selection_;
    QString skinName_ = QStringLiteral("envelope");
    int top_ = 100, bottom_ = 0;
    int lineWidth_ = 2, pointRadius_ = 3;
    int hitPoint_ = -1;
    // What the mouse has changed, and the segment that it drags.
    int changed_[2] = {-1, -1};
    int segment_ = -1;
    double segmentY_[2] = {};
    int pressedY_ = 0;
    bool isInPixels_ = true;
    bool isVisible_ = true, isEnabled_ = true, isSelected_ = false;
};

}  // namespace folioport::mediacontrols
