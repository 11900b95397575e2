#pragma once

#include <QObject>
#include <QRect>
#include <set>
#include <utility>
#include <vector>

namespace folioport::mediacontrols {

class TDorvMagnetic;

/// Knows the magnetic windows that belong together, and which of them are stuck to each other.
class TDorvMagneticManager : public QObject {
public:
    explicit TDorvMagneticManager(QObject* parent = nullptr) : QObject(parent) {}

    /// Coordinates snap when they differ by less.
    int MagneticSize() const { return size_; }
    void SetMagneticSize(int size) { size_ = size; }
    /// Windows snap to the edges of the work areas.
    bool MagneticScreenSide() const { return snapsToScreen_; }
    void SetMagneticScreenSide(bool snaps) { snapsToScreen_ = snaps; }
    /// Windows snap to each other, and leaders take others along.
    bool MagneticWindows() const { return snapsToWindows_; }
    void SetMagneticWindows(bool snaps);

    void AddMagnetic(TDorvMagnetic* magnetic);
    void RemoveMagnetic(TDorvMagnetic* magnetic);

    // What the windows tell. `rect` is where the user has put the window, and is changed to where it snaps.
    bool PositionChanging(TDorvMagnetic* magnetic, QRect& rect);
    bool SizeChanging(TDorvMagnetic* magnetic, QRect& rect);
    /// A window is at `rect` now. Those that are stuck to a leader go along.
    void Move(TDorvMagnetic* magnetic, const QRect& rect, bool rests = false);
    /// The window rests: finds out anew what it is stuck to.
    void ExitSizeMove(TDorvMagnetic* magnetic);

    using Group = std::set<TDorvMagnetic*>;
    /// Adds the window and all that are stuck to it, also through others.
    void Stick(TDorvMagnetic* magnetic, Group& group) const;

private:
    /// All but this one to which windows snap now.
    std::vector<TDorvMagnetic*> others(const TDorvMagnetic& magnetic) const;
    /// The window and those that it takes along; empty when it leads none.
    Group groupOf(TDorvMagnetic& leader) const;
    void unstick(TDorvMagnetic* magnetic);
    bool StickToScreenSide(TDorvMagnetic& magnetic, QRect& rect) const;
    bool StickPositionToOtherWindows(TDorvMagnetic& magnetic, QRect& rect) const;
    bool StickSizeToOtherWindows(TDorvMagnetic& magnetic, QRect& rect) const;
    bool DoChildStickScreen(TDorvMagnetic& child, TDorvMagnetic& leader, QRect& rect) const;

    int size_ = 15;
    bool snapsToScreen_ = true, snapsToWindows_ = true;
    std::vector<TDorvMagnetic*> magnetics_;
    std::set<std::pair<TDorvMagnetic*, TDorvMagnetic*>> stuckPairs_;
    TDorvMagnetic* moving_ = nullptr;  // the leader whose group is being moved
};

}  // namespace folioport::mediacontrols
