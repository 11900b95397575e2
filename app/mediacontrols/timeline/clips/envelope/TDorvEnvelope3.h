#pragma once

#include <QPainter>
#include <QPoint>
#include <QRect>
#include <QString>
#include <vector>

#include "app/mediacontrols/timeline/clips/envelope/TDorvPoint.h"

namespace folioport::mediacontrols {

class TDorvSelection3;

enum TDorvTLEnvelopeType {
    etConstant,  // the first point's value everywhere
    etRamp,      // a straight line; like a constant it has two points and gets no more
    etPolyline,
    etSmoothed,  // a polyline with round corners
};

/// A curve of values over a selection. Times count from the start of the selection, values go from MinY at the bottom
/// to MaxY at the top; beyond its ends the curve keeps their values. Points of the screen count from the corner of the
/// selection's visible part.
class TDorvEnvelope3 {
public:
    /// The selection owns it.
    TDorvEnvelope3(TDorvTLEnvelopeType type, TDorvSelection3& selection);
    ~TDorvEnvelope3();
    TDorvEnvelope3(const TDorvEnvelope3&) = delete;
    TDorvEnvelope3& operator=(const TDorvEnvelope3&) = delete;

    // The points, in the order of their times. Events come only from the mouse, from trims, and before a point is
    // deleted.
    int GetCountNew() const { return static_cast<int>(points_.size()); }
    /// 0 for an index that doesn't exist.
    double GetValueX(int index) const;
    double GetValueY(int index) const;
    TDorvPoint GetValue(int index) const { return {GetValueX(index), GetValueY(index)}; }
    /// The point may get another index. A time that the point before it has becomes one unit more.
    void SetValueX(int index, double x);
    void SetValueY(int index, double y);
    void SetValue(int index, const TDorvPoint& point);
    /// Its index, or −1 when the envelope takes no more.
    int AddPoint(double x, double y);
    void DeletePoint(int index);
    /// Leaves the first and the last point, in the middle of the range.
    void Clear();

    TDorvTLEnvelopeType Type() const { return type_; }
    /// Constants and ramps keep the first and the last point.
    void SetType(TDorvTLEnvelopeType type);

    // Values.
    double GetEnvelopeValue(double time) const;
    /// For a time, or for a distance in pixels from the selection's start, which answers a pixel.
    double GetCurrentValue(double x, bool asValue) const;
    /// On the straight line through two points, also beyond them.
    double LineValueBetweenPoint(int first, int second, bool asValue, double x) const;
    /// The first point at or after a time, or a distance in pixels.
    int FindIndex(bool isTime, double x) const;
    /// Between these two, times that don't decrease are found fastest.
    void StartReadEnv();
    void EndReadEnv();

    // Values and pixels, exact.
    double EnvelopeToPoint(double value) const;
    double PointToEnvelope(double y) const;
    double EnvelopeLenToPointLen(double length) const;
    double PointLenToEnvelopeLen(double pixels) const;
    /// The area of the values.
    QRect Rect() const;

    // Trims of the selection. Until the end the points beyond the edge stay.
    void BeginExternChange(bool isRightEdge);
    void EndExternChange();

    // Look.
    double MinY() const { return minY_; }
    void SetMinY(double value);
    double MaxY() const { return maxY_; }
    void SetMaxY(double value);
    bool Visible() const { return isVisible_; }
    void SetVisible(bool isVisible);
    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool isEnabled);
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
    /// The point that HitTest has found last.
    int hitPoint() const { return hitPoint_; }
    /// Drags a point. −1 when that has removed it.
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
    friend class TDorvSelection3;

    /// Null when the selection has deleted it.
    TDorvSelection3* selection_;
    std::vector<TDorvPoint> points_;
    TDorvTLEnvelopeType type_;
    QString skinName_ = QStringLiteral("envelope");
    double minY_ = 0, maxY_ = 1;
    int lineWidth_ = 2, pointRadius_ = 3;
    int hitPoint_ = -1;
    bool isVisible_ = true, isEnabled_ = true, isSelected_ = false;
};

}  // namespace folioport::mediacontrols
