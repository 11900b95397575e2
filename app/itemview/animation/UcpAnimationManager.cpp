/*
 * Counts timer periods for the playing animations and ticks each one when as many have passed as
 * its multiplier asks. The timer's handler passes the interval it has just waited to Advance,
 * which goes from one due tick to the next and then sets the wait until the nearest. Animations
 * report starts, stops and new multipliers from outside, and these may shorten a running wait. The
 * connector list is separate from playing_ and is emptied on destruction.
 */
#include "app/itemview/animation/UcpAnimationManager.h"

#include <QPointer>
#include <algorithm>
#include <limits>

#include "app/itemview/animation/UcpAnimation.h"
#include "app/itemview/animation/UcpAnimationConnector.h"

namespace folioport::itemview {

UcpAnimationManager::UcpAnimationManager(QObject* parent) : QObject(parent) {
    timer_.OnTimer = [this](UcpThreadTimer* timer) { Advance(timer->Interval()); };
}

UcpAnimationManager::~UcpAnimationManager() { DisconnectAll(); }

void UcpAnimationManager::Advance(int milliseconds) {
    const QPointer self(this);
    // Parts of a period are dropped: 35 ms count as 3 periods. With multipliers 2 and 3,
    // Advance(50) ticks the first after 2 periods, the second after 3 and the first again after 4;
    // the fifth period is only counted.
    for (int periods = milliseconds / period; periods > 0 && !playing_.empty();) {
        const int step = std::min(periods, periodsToNextTick());
        periods -= step;
        for (UcpAnimation* animation : playing_) animation->periods_ += step;
        // A tick may start, stop and destroy others, so each search begins anew.
        const auto isDue = [](UcpAnimation* animation) {
            return animation->periods_ >= animation->intervalMultiplier_;
        };
        for (auto due = playing_.begin(); (due = std::ranges::find_if(playing_, isDue)) != playing_.end();) {
            (*due)->periods_ = 0;
            (*due)->DoAnimationTick();
            if (!self) return;
        }
    }
    if (!playing_.empty()) timer_.SetInterval(periodsToNextTick() * period);
}

void UcpAnimationManager::AttachConnector(UcpAnimationConnector* connector) {
    if (!connector || std::ranges::find(connectors_, connector) != connectors_.end()) return;
    connectors_.push_back(connector);
    connector->AttachToManager(this);
}

void UcpAnimationManager::DetachConnector(UcpAnimationConnector* connector) {
    // Out of the list before the call, and no call for a connector that wasn't in it.
    if (std::erase(connectors_, connector)) connector->DetachManager();
}

void UcpAnimationManager::StopAll() {
    while (!playing_.empty()) playing_.back()->Stop();
}

void UcpAnimationManager::DisconnectAll() {
    while (!connectors_.empty()) DetachConnector(connectors_.back());
}

void UcpAnimationManager::AnimationStateChanged(UcpAnimation* animation) {
    // Taken out first, so that an animation that reports playing twice still stands in the list
    // once.
    std::erase(playing_, animation);
    if (animation->IsPlaying()) playing_.push_back(animation);
    shortenWait();
}

void UcpAnimationManager::AnimationMultiplierChanged(UcpAnimation* animation) {
    if (animation->IsPlaying()) shortenWait();
}

int UcpAnimationManager::periodsToNextTick() const {
    // The most periods whose milliseconds fit an int, for when nothing plays.
    int periods = std::numeric_limits<int>::max() / period;
    for (const UcpAnimation* animation : playing_)
        periods = std::min(periods, animation->intervalMultiplier_ - animation->periods_);
    // A multiplier lowered below the periods already counted gives 0 or less; the tick then comes
    // after one period.
    return std::max(periods, 1);
}

// A wait that has begun is never made longer: that would delay those that go on playing.
void UcpAnimationManager::shortenWait() {
    const int wait = periodsToNextTick() * period;
    if (!playing_.empty() && (!timer_.Enabled() || wait < timer_.Interval())) timer_.SetInterval(wait);
    timer_.SetEnabled(!playing_.empty());
}

}  // namespace folioport::itemview
