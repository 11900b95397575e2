#pragma once

#include <functional>

namespace folioport::itemview {

class UcpAnimationConnector;
class UcpAnimationManager;

/// One periodic activity. It plays only while its connector is attached to a manager.
class UcpAnimation {
public:
    enum class PlayState { Stopped, Playing, Paused };

    UcpAnimation() = default;
    ~UcpAnimation() { Disconnect(); }
    UcpAnimation(const UcpAnimation&) = delete;
    UcpAnimation& operator=(const UcpAnimation&) = delete;

    /// May destroy the animation, and its manager too.
    std::function<void(UcpAnimation* sender)> OnTick;

    void Play();
    /// Forgets the ticks.
    void Stop();
    /// Keeps the ticks.
    void Pause();
    /// Plays from tick 0, whether it played or not.
    void Restart();
    PlayState State() const { return state_; }
    bool IsPlaying() const { return state_ == PlayState::Playing; }

    int Ticks() const { return ticks_; }
    /// Ticks × interval, in milliseconds.
    float GetTime() const;
    int IntervalMultiplier() const { return intervalMultiplier_; }
    /// A tick comes every `multiplier` × 10 ms; only a power of two is taken.
    void SetIntervalMultiplier(int multiplier);

    void Connect(UcpAnimationConnector* connector);
    /// Stops first.
    void Disconnect();
    UcpAnimationConnector* Connector() const { return connector_; }
    UcpAnimationManager* Manager() const;

    void DoAnimationTick();

private:
    friend class UcpAnimationConnector;
    friend class UcpAnimationManager;

    void setState(PlayState state);

    int ticks_ = 0;
    int periods_ = 0;  // of 10 ms, since the last tick
    int intervalMultiplier_ = 8;
    PlayState state_ = PlayState::Stopped;
    UcpAnimationConnector* connector_ = nullptr;
};

}  // namespace folioport::itemview
