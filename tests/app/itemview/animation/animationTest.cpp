/*
 * Tests animations that get their ticks from a shared manager, to which a connector links them.
 * The interval of an animation is its multiplier times 10 milliseconds, and the manager's timer
 * takes the shortest interval in play. The fixture's tests move time on with Advance, so their
 * results do not depend on the clock; the last test lets the real timer run in the event loop.
 */
#include <QCoreApplication>
#include <QElapsedTimer>
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/itemview/animation/UcpAnimation.h"
#include "app/itemview/animation/UcpAnimationConnector.h"
#include "app/itemview/animation/UcpAnimationManager.h"

namespace folioport::itemview {
namespace {

class Animations : public testing::Test {
protected:
    Animations() {
        connector.AttachToManager(&manager);
        add(slow, 8, 's');
        add(fast, 2, 'f');
    }
    void add(UcpAnimation& animation, int multiplier, char name) {
        animation.Connect(&connector);
        animation.SetIntervalMultiplier(multiplier);
        animation.OnTick = [this, name](UcpAnimation*) { ticks += name; };
    }
    /// The ticks of the next milliseconds.
    std::string after(int milliseconds) {
        ticks.clear();
        manager.Advance(milliseconds);
        return ticks;
    }

    // Members are destroyed from the last to the first, so the animations go before the connector,
    // and the connector before the manager.
    UcpAnimationManager manager;
    UcpAnimationConnector connector;
    UcpAnimation slow, fast;
    std::string ticks;
};

TEST_F(Animations, StartAndStopOfOneDelayNoOther) {
    slow.Play();
    EXPECT_EQ(manager.Timer().Interval(), 80);
    fast.Play();
    EXPECT_EQ(manager.Timer().Interval(), 20);
    // fast ticks at 20, 40 and 60. slow has then waited 60 of its 80 milliseconds and ticks after
    // the 20 that follow, undisturbed by the stop of fast.
    EXPECT_EQ(after(60), "fff");
    fast.Stop();
    EXPECT_EQ(after(20), "s");
    EXPECT_EQ(manager.Timer().Interval(), 80);
    EXPECT_EQ(after(70), "");
    fast.Play();
    // slow has waited 70 + 10 = 80 and ticks; fast, just started, has waited 10 of its 20.
    EXPECT_EQ(after(10), "s");
    EXPECT_EQ(after(10), "f");
    slow.Stop();
    fast.Stop();
    EXPECT_FALSE(manager.Timer().Enabled());
}

TEST_F(Animations, CountsTicksUntilItStops) {
    slow.Play();
    manager.Advance(7 * 80);
    EXPECT_EQ(slow.GetTime(), 560);
    slow.Pause();
    manager.Advance(200);
    EXPECT_EQ(slow.Ticks(), 7);
    slow.Play();
    manager.Advance(80);
    EXPECT_EQ(slow.Ticks(), 8);
    slow.Restart();
    EXPECT_EQ(slow.Ticks(), 0);
    EXPECT_TRUE(slow.IsPlaying());

    // 3, 0 and -4 are refused and leave the 8 in place. 16 is taken and gives 160 milliseconds, so
    // two ticks in 320.
    for (int multiplier : {3, 0, -4}) slow.SetIntervalMultiplier(multiplier);
    EXPECT_EQ(slow.IntervalMultiplier(), 8);
    slow.SetIntervalMultiplier(16);
    EXPECT_EQ(after(320), "ss");
}

TEST_F(Animations, PlaysOnlyWithAManager) {
    slow.Play();
    connector.DetachManager();
    EXPECT_FALSE(slow.IsPlaying());
    EXPECT_FALSE(manager.Timer().Enabled());
    slow.Play();
    EXPECT_FALSE(slow.IsPlaying());

    UcpAnimation outlives;
    {
        // This connector ends before the animation linked to it, which must then be stopped and
        // hold no pointer to it.
        UcpAnimationConnector other;
        other.AttachToManager(&manager);
        outlives.Connect(&other);
        outlives.Play();
        EXPECT_TRUE(outlives.IsPlaying());
    }
    EXPECT_FALSE(outlives.IsPlaying());
    EXPECT_EQ(outlives.Connector(), nullptr);
    EXPECT_FALSE(manager.Timer().Enabled());
}

TEST(AnimationManager, TicksByItselfAndMayEndInATick) {
    QElapsedTimer time;
    time.start();
    auto manager = std::make_unique<UcpAnimationManager>();
    UcpAnimationConnector connector;
    connector.AttachToManager(manager.get());
    auto first = std::make_unique<UcpAnimation>();
    UcpAnimation second;
    for (UcpAnimation* animation : {first.get(), &second}) {
        animation->Connect(&connector);
        animation->SetIntervalMultiplier(1);
        animation->Play();
    }
    int ticks = 0;
    second.OnTick = [&](UcpAnimation*) {
        // Both resets happen inside a tick: first leaves the manager while ticks are being given
        // out, and later the manager goes while its own call is still running. That also ends the
        // loop below.
        if (++ticks == 1) first.reset();
        if (ticks == 3) manager.reset();
    };
    while (manager && time.elapsed() < 10000) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    EXPECT_EQ(ticks, 3);
    // Three ticks of 10 milliseconds take about 30; 25 leaves room for a timer that is a little
    // early.
    EXPECT_GE(time.elapsed(), 25);
    EXPECT_FALSE(second.IsPlaying());
}

}  // namespace
}  // namespace folioport::itemview
