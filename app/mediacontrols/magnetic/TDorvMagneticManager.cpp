/*
 * Keeps the magnetic windows of a group of windows together: corrects their rectangles against
 * screens and each other, remembers which ones are stuck, and carries the stuck ones along with a
 * leader. A window first asks PositionChanging or SizeChanging for its rectangle, then calls Move
 * with the result, and at last ExitSizeMove, which renews its pairs. While moving_ is set, a group
 * is under way, and calls that come from the moves of its members are turned away.
 */
#include "app/mediacontrols/magnetic/TDorvMagneticManager.h"

#include <QGuiApplication>
#include <QPointer>
#include <QScreen>
#include <algorithm>
#include <array>
#include <initializer_list>
#include <utility>

#include "app/mediacontrols/magnetic/Magnetic.h"
#include "app/mediacontrols/magnetic/TDorvMagnetic.h"

namespace folioport::mediacontrols {
namespace {

std::vector<QRect> workAreas() {
    std::vector<QRect> areas;
    for (const QScreen* screen : QGuiApplication::screens()) areas.push_back(screen->availableGeometry());
    return areas;
}

}  // namespace

void TDorvMagneticManager::SetMagneticWindows(bool snaps) {
    // Goes on only when snapping is switched from off to on; the pairs may be out of date by then.
    if (std::exchange(snapsToWindows_, snaps) || !snaps) return;
    for (TDorvMagnetic* magnetic : magnetics_) ExitSizeMove(magnetic);
}

void TDorvMagneticManager::AddMagnetic(TDorvMagnetic* magnetic) {
    if (magnetic) magnetics_.push_back(magnetic);
}

void TDorvMagneticManager::RemoveMagnetic(TDorvMagnetic* magnetic) {
    // The list and the pairs hold plain pointers, so a window that goes must be taken out of both.
    std::erase(magnetics_, magnetic);
    unstick(magnetic);
}

void TDorvMagneticManager::unstick(TDorvMagnetic* magnetic) {
    std::erase_if(stuckPairs_, [&](const auto& pair) { return pair.first == magnetic || pair.second == magnetic; });
}

bool TDorvMagneticManager::PositionChanging(TDorvMagnetic* magnetic, QRect& rect) {
    if (!magnetic || !magnetic->Enabled() || moving_) return false;
    const Group group = groupOf(*magnetic);
    // The group contains the leader itself, so fewer than two means that nothing hangs on it.
    if (group.size() < 2) {
        const bool onScreen = StickToScreenSide(*magnetic, rect);
        // The call stands before onScreen so that a snap to the screen doesn't skip the other
        // windows.
        return (snapsToWindows_ && StickPositionToOtherWindows(*magnetic, rect)) || onScreen;
    }
    bool snaps = false;
    if (snapsToScreen_)
        for (TDorvMagnetic* child : group) snaps |= DoChildStickScreen(*child, *magnetic, rect);
    return snaps;
}

bool TDorvMagneticManager::SizeChanging(TDorvMagnetic* magnetic, QRect& rect) {
    if (!magnetic || !magnetic->Enabled()) return false;
    const bool onScreen = StickToScreenSide(*magnetic, rect);
    return (snapsToWindows_ && StickSizeToOtherWindows(*magnetic, rect)) || onScreen;
}

bool TDorvMagneticManager::StickToScreenSide(TDorvMagnetic& magnetic, QRect& rect) const {
    return snapsToScreen_ && Magnetic::ScreenMagnetic(workAreas(), magnetic.rect_, size_, rect);
}

bool TDorvMagneticManager::DoChildStickScreen(TDorvMagnetic& child, TDorvMagnetic& leader, QRect& rect) const {
    if (child.rect_.isNull()) return false;
    // Where the child would be after the leader's move. If the leader goes from 300 to 205, a
    // child at 100 comes to 5 and snaps to 0; the same 5 is then taken off the leader, which ends
    // at 200.
    const QRect wanted = child.rect_.translated(rect.topLeft() - leader.rect_.topLeft());
    QRect snapped = wanted;
    if (!Magnetic::ScreenMagnetic(workAreas(), child.rect_, size_, snapped)) return false;
    rect.translate(snapped.topLeft() - wanted.topLeft());
    return true;
}

bool TDorvMagneticManager::StickPositionToOtherWindows(TDorvMagnetic& magnetic, QRect& rect) const {
    // Indexed by the side, so the entry for msNone stays null. Of several windows near the same
    // side the last one counts.
    std::array<QRect, 5> snapped;  // null where no window is near that side
    for (const TDorvMagnetic* other : others(magnetic)) {
        QRect place = rect;
        const auto side = Magnetic::PositionChanging(other->window_->frameGeometry(), magnetic.rect_, size_, place);
        if (side != msNone) snapped[side] = place;
    }
    const auto first = [&](std::initializer_list<TDorvMagneticSide> sides) {
        for (const TDorvMagneticSide side : sides)
            if (!snapped[side].isNull()) return snapped[side];
        return rect;
    };
    // Left and right snaps decide x, top and bottom ones decide y, so a window can fit into the
    // corner between two others. If there is only one snap, its aligned place serves for both.
    const QRect across = first({msLeft, msRight, msTop, msBottom}), upright = first({msTop, msBottom, msLeft, msRight});
    rect.moveTo(across.x(), upright.y());
    return std::ranges::any_of(snapped, [](const QRect& place) { return !place.isNull(); });
}

bool TDorvMagneticManager::StickSizeToOtherWindows(TDorvMagnetic& magnetic, QRect& rect) const {
    bool snaps = false;
    // The rectangle goes from one neighbour to the next with its changes, so several edges can
    // snap in turn.
    for (const TDorvMagnetic* other : others(magnetic))
        snaps |= Magnetic::SizeChanging(other->window_->frameGeometry(), magnetic.rect_, size_, rect) != msNone;
    return snaps;
}

std::vector<TDorvMagnetic*> TDorvMagneticManager::others(const TDorvMagnetic& magnetic) const {
    std::vector<TDorvMagnetic*> others;
    for (TDorvMagnetic* other : magnetics_)
        if (other != &magnetic && other->Enabled() && other->isShown()) others.push_back(other);
    return others;
}

void TDorvMagneticManager::ExitSizeMove(TDorvMagnetic* magnetic) {
    if (!magnetic || moving_) return;
    // Old pairs go first, so a window that is disabled or no longer free stays unstuck.
    unstick(magnetic);
    if (!magnetic->Enabled() || !magnetic->isFree()) return;
    const QRect rect = magnetic->window_->frameGeometry();
    for (TDorvMagnetic* other : others(*magnetic)) {
        QRect place = rect;
        // Stuck means that snapping would change nothing: the window is already flush, and its
        // near edges are aligned.
        if (Magnetic::PositionChanging(other->window_->frameGeometry(), rect, size_, place) != msNone && place == rect)
            stuckPairs_.emplace(magnetic, other);
    }
}

void TDorvMagneticManager::Stick(TDorvMagnetic* magnetic, Group& group) const {
    // The failed insert ends the recursion when pairs form a ring. Pairs work both ways, so A with
    // B and B with C bring all three together.
    if (!magnetic || !magnetic->Enabled() || !group.insert(magnetic).second) return;
    for (const auto& [one, other] : stuckPairs_) {
        if (one == magnetic) Stick(other, group);
        if (other == magnetic) Stick(one, group);
    }
}

TDorvMagneticManager::Group TDorvMagneticManager::groupOf(TDorvMagnetic& leader) const {
    Group group;
    if (snapsToWindows_ && leader.FollowMe()) Stick(&leader, group);
    return group;
}

void TDorvMagneticManager::Move(TDorvMagnetic* magnetic, const QRect& rect, bool rests) {
    // A change of size carries nobody. A window that hasn't rested yet has a null rect_, whose
    // size differs too.
    if (!magnetic || moving_ || magnetic->rect_.size() != rect.size()) return;
    // Measured from the last rest, not the last event, so errors don't add up: with the leader
    // from 300 to 340 and then 360, a member from 100 goes to 140 and then 160.
    const QPoint way = rect.topLeft() - magnetic->rect_.topLeft();
    std::vector<QPointer<TDorvMagnetic>> group;  // who hears of a move may delete others
    for (TDorvMagnetic* member : groupOf(*magnetic))
        if (member != magnetic && !member->rect_.isNull()) group.emplace_back(member);
    const QPointer<TDorvMagneticManager> self = this;
    moving_ = magnetic;
    for (const auto& member : group) {
        if (!member || !member->window_) continue;
        const QRect place = member->rect_.translated(way);
        // Only the final move sets the members' resting places; until then they are the base for
        // the next step.
        if (rests) member->rect_ = place;
        if (member->window_->frameGeometry() != place) member->carry(place);
    }
    // The manager may have been deleted during the loop, which uses only local copies for that
    // reason.
    if (self) moving_ = nullptr;
}

}  // namespace folioport::mediacontrols
