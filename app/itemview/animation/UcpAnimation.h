#pragma once

#include <functional>

namespace folioport::itemview {

class IAnimationReceiver;
class UcpAnimationConnector;
class UcpAnimationManager;

/// One periodic activity. It plays only while its connector is attached to a manager. A tick may destroy it.
class UcpAnimation {
public:
    enum class PlayState { Stopped, Playing, Paused };

    explicit UcpAnimation(IAnimationReceiver* receiver = nullptr) : receiver_(receiver) {}
    virtual ~UcpAnimation();
    UcpAnimation(const UcpAnimation&) = delete;
    UcpAnimation& operator=(const UcpAnimation&) = delete;

    std::function<void(UcpAnimation* sender)> OnTick;

    virtual void Play();
    /// Forgets the ticks.
    virtual void Stop();
    /// Keeps the ticks.
    virtual void Pause();
    /// Plays from tick 0, with a whole interval before the next one.
    void Restart();
    PlayState State() const { return state_; }
    bool IsPlaying() const { return state_ == PlayState::Playing; }

    int Ticks() const { return ticks_; }
    /// Ticks × interval, in milliseconds.
    float GetTime() const;
    int IntervalMultiplier() const { return intervalMultiplier_; }
    /// A tick comes every `multiplier` × 10 ms; only a power of two is taken.
    void SetIntervalMultiplier(int multiplier);

    virtual void Connect(UcpAnimationConnector* connector);
    virtual void Disconnect();
    UcpAnimationConnector* Connector() const { return connector_; }
    UcpAnimationManager* Manager() const;

    void DoAnimationTick();

protected:
    virtual void AnimationTick();

private:
    friend class UcpAnimationConnector;
    friend class UcpAnimationManager;

    void setState(PlayState state);
    int periodsToNextTick() const;

    int ticks_ = 0;
    int periods_ = 0;  // of 10 ms, since the last tick
    int intervalMultiplier_ = 8;
    PlayState state_ = PlayState::Stopped;
    UcpAnimationConnector* connector_ = nullptr;
    IAnimationReceiver* receiver_;
};

}  // namespace folioport::itemview
