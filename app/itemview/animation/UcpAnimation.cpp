/*
 * Keeps the play state and ticks of one animation and tells its manager about changes. The manager
 * is reached through the connector, and without one setState changes nothing, so connecting and
 * attaching must come before Play.
 */
#include "app/itemview/animation/UcpAnimation.h"

#include <bit>

#include "app/itemview/animation/UcpAnimationConnector.h"
#include "app/itemview/animation/UcpAnimationManager.h"

namespace folioport::itemview {

void UcpAnimation::Play() { setState(PlayState::Playing); }

void UcpAnimation::Stop() {
    if (Manager()) ticks_ = periods_ = 0;
    setState(PlayState::Stopped);
}

void UcpAnimation::Pause() { setState(PlayState::Paused); }

void UcpAnimation::Restart() {
    ticks_ = periods_ = 0;
    // If it plays already, setState returns early and just the counts have gone back to 0.
    Play();
}

float UcpAnimation::GetTime() const {
    return static_cast<float>(ticks_) * static_cast<float>(intervalMultiplier_ * UcpAnimationManager::period);
}

void UcpAnimation::SetIntervalMultiplier(int multiplier) {
    // A multiplier of 8 is taken; 0, −8 and 12 leave the former one in place.
    if (multiplier <= 0 || !std::has_single_bit(static_cast<unsigned>(multiplier))) return;
    intervalMultiplier_ = multiplier;
    if (Manager()) Manager()->AnimationMultiplierChanged(this);
}

void UcpAnimation::Connect(UcpAnimationConnector* connector) {
    if (connector == connector_) return;
    Disconnect();
    if (connector) connector->ConnectAnimation(this);
}

void UcpAnimation::Disconnect() {
    if (connector_) connector_->DisconnectAnimation(this);
}

UcpAnimationManager* UcpAnimation::Manager() const { return connector_ ? connector_->Manager() : nullptr; }

void UcpAnimation::DoAnimationTick() {
    ++ticks_;
    // The handler is copied because it may destroy this animation and `OnTick` with it. Nothing
    // here may touch a member after the call.
    if (auto handler = OnTick) handler(this);
}

void UcpAnimation::setState(PlayState state) {
    if (state == state_ || !Manager()) return;
    state_ = state;
    Manager()->AnimationStateChanged(this);
}

}  // namespace folioport::itemview
