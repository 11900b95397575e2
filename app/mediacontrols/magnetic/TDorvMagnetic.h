#pragma once

#include <QElapsedTimer>
#include <QPointer>
#include <QRect>
#include <QTimer>
#include <QWidget>

#include "app/mediacontrols/magnetic/TDorvMagneticManager.h"

namespace folioport::mediacontrols {

/// Makes the window that owns it magnetic. The desktop tells of a move only afterwards, so the window snaps when it has
/// rested for a moment. On desktops without positions of windows (Wayland) it does nothing.
class TDorvMagnetic : public QObject {
public:
    /// Without a top-level widget it is never magnetic.
    explicit TDorvMagnetic(QObject* owner);
    ~TDorvMagnetic() override;

    TDorvMagneticManager* MagneticManager() const { return manager_; }
    void SetMagneticManager(TDorvMagneticManager* manager);
    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool isEnabled);
    /// Moving this window takes along those that are stuck to it.
    bool FollowMe() const { return leads_; }
    void SetFollowMe(bool leads) { leads_ = leads; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    friend class TDorvMagneticManager;

    bool isShown() const;  // and not minimized
    bool isFree() const;   // and not maximized: place and size are the user's
    void moved();
    void rested();
    void snap(const QRect& wanted);
    void carry(const QRect& rect);
    void place(const QRect& rect);
    bool allowsSize(QSize size) const;

    QPointer<QWidget> window_;
    QPointer<TDorvMagneticManager> manager_;
    bool isEnabled_ = true, leads_ = false;
    QTimer rest_;
    QRect rect_;              // with its frame, where it rested last; null until it has rested once
    bool isCarried_ = false;  // by its leader, until that rests
    QRect refused_;           // from where it was moved last
    QElapsedTimer sincePlaced_;
};

}  // namespace folioport::mediacontrols
