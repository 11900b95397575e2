#pragma once

#include <QObject>
#include <vector>

#include "app/itemview/animation/UcpThreadTimer.h"

namespace folioport::itemview {

class UcpAnimation;
class UcpAnimationConnector;

/// Runs all playing animations on one timer, which stands still while none plays. Time is what the timer has counted,
/// not what a clock says. A tick may destroy the manager.
class UcpAnimationManager : public QObject {
public:
    /// All intervals are multiples of this, in milliseconds.
    static constexpr int period = 10;

    explicit UcpAnimationManager(QObject* parent = nullptr);
    ~UcpAnimationManager() override;

    UcpThreadTimer& Timer() { return timer_; }

    /// Runs the ticks of the next milliseconds at once, in their order. Tests call it in place of waiting.
    void Advance(int milliseconds);

    void AttachConnector(UcpAnimationConnector* connector);
    void DetachConnector(UcpAnimationConnector* connector);
    void StopAll();
    void DisconnectAll();

    void AnimationStateChanged(UcpAnimation* animation);
    void AnimationMultiplierChanged(UcpAnimation* animation);

private:
    int periodsToNextTick() const;
    void shortenWait();

    UcpThreadTimer timer_;
    std::vector<UcpAnimationConnector*> connectors_;
    std::vector<UcpAnimation*> playing_;
};

}  // namespace folioport::itemview
