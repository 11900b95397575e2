#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "app/mediacontrols/timeline/clips/envelope/TDorvPoint.h"

namespace folioport::mediacontrols {

enum TDorvTLEnvelopeType : std::uint8_t {
    etConstant,  // one value everywhere
    etRamp,      // a straight line; like a constant it has two points and takes no more
    etPolyline,
    etSmoothed,  // a polyline with round corners
};

/// Values over the time of a selection, which begins at 0. Beyond its ends a curve keeps their values; a ramp goes on.
class EnvelopeCurve {
public:
    TDorvTLEnvelopeType Type() const { return type_; }
    /// Constants and ramps keep the first and the last point.
    void SetType(TDorvTLEnvelopeType type);
    /// A constant or a ramp.
    bool isStraight() const { return type_ <= etRamp; }

    // The points, in the order of their times. An index that doesn't exist answers 0 or does nothing, and numbers that
    // aren't finite are refused.
    int GetCountNew() const { return static_cast<int>(points_.size()); }
    double GetValueX(int index) const { return GetValue(index).X; }
    double GetValueY(int index) const { return GetValue(index).Y; }
    TDorvPoint GetValue(int index) const;
    /// The point may get another index. It never gets the time of the point before it, but one unit more.
    void SetValueX(int index, double x) { SetValue(index, {x, GetValueY(index)}); }
    void SetValueY(int index, double y);
    void SetValue(int index, const TDorvPoint& point);
    /// Answers the index, or −1 when the curve takes no more.
    int AddPoint(double x, double y);
    void DeletePoint(int index);
    /// Leaves the first and the last point, in the middle of the range.
    void Clear();

    double MinY() const { return minY_; }
    void SetMinY(double value);
    double MaxY() const { return maxY_; }
    void SetMaxY(double value);

    double GetEnvelopeValue(double time) const;
    /// On the straight line through two points, also beyond them.
    double LineValueBetweenPoint(int first, int second, double time) const;
    /// The first point at or after a time; their count when there is none.
    int FindIndex(double time) const;
    /// What straight lines join to the curve: the points, or many samples of a smoothed curve. Those are kept from when
    /// they are first needed.
    std::span<const TDorvPoint> corners() const;
    void dropSamples() { samples_ = {}; }
    /// Between these two, each value is looked for from the place of the last one.
    void StartReadEnv();
    void EndReadEnv() { isReading_ = false; }

    /// The selection has a new length: one of its edges was trimmed.
    void follow(double length, bool isRightEdge);
    /// Between these two the edge can go to and fro: a point follows it on the old curve, and those beyond it stay
    /// until the end.
    void BeginExternChange(bool isRightEdge);
    void EndExternChange();

protected:
    EnvelopeCurve(TDorvTLEnvelopeType type, double length) : length_(length), type_(type) {}
    ~EnvelopeCurve() = default;

    virtual void curveChanged() = 0;
    // What events tell of. Their handlers may delete the curve.
    virtual void pointAdded(int index) = 0;
    virtual void deletingPoint(int index) = 0;
    virtual void pointChanged(int index) = 0;

    bool exists(int index) const { return index >= 0 && index < GetCountNew(); }
    /// The points that the selection has room for.
    std::span<const TDorvPoint> shownPoints() const;
    /// Answers the new index.
    int movePoint(int index, const TDorvPoint& point);

private:
    using Points = std::vector<TDorvPoint>;

    void trim(double length);
    void insert(int index, const TDorvPoint& point);
    void erase(int index);
    void changed();

    Points points_;
    mutable Points samples_;
    double length_;
    double minY_ = 0, maxY_ = 1;
    std::optional<TDorvPoint> deleted_;  // while it is told of
    TDorvPoint oldFirst_, oldLast_;      // of a straight curve that is trimmed
    int edge_ = -1;                      // the point that follows a trim
    mutable int lastCorner_ = 0;
    TDorvTLEnvelopeType type_;
    bool isRightEdge_ = false;
    bool isReading_ = false;
};

}  // namespace folioport::mediacontrols
