/*
 * Keeps the list of animations in step with the pointer each has to its connector, and ties them
 * to one manager. Animations are stopped before either link is cut, because Stop needs the manager
 * to take effect.
 */
#include "app/itemview/animation/UcpAnimationConnector.h"

#include <utility>

#include "app/itemview/animation/UcpAnimation.h"
#include "app/itemview/animation/UcpAnimationManager.h"

namespace folioport::itemview {

UcpAnimationConnector::~UcpAnimationConnector() {
    DisconnectAllAnimations();
    DetachManager();
}

void UcpAnimationConnector::AttachToManager(UcpAnimationManager* manager) {
    if (manager == manager_) return;
    DetachManager();
    manager_ = manager;
    if (manager) manager->AttachConnector(this);
}

void UcpAnimationConnector::DetachManager() {
    if (!manager_) return;
    for (UcpAnimation* animation : animations_) animation->Stop();
    // The pointer is cleared before the call, so Manager() is already null while the manager
    // detaches this connector.
    std::exchange(manager_, nullptr)->DetachConnector(this);
}

void UcpAnimationConnector::ConnectAnimation(UcpAnimation* animation) {
    // An animation that has a connector is refused, not moved; UcpAnimation::Connect disconnects
    // it first.
    if (!animation || animation->connector_) return;
    animations_.push_back(animation);
    animation->connector_ = this;
}

void UcpAnimationConnector::DisconnectAnimation(UcpAnimation* animation) {
    if (!animation || animation->connector_ != this) return;
    animation->Stop();
    std::erase(animations_, animation);
    animation->connector_ = nullptr;
}

void UcpAnimationConnector::DisconnectAllAnimations() {
    while (!animations_.empty()) DisconnectAnimation(animations_.back());
}

}  // namespace folioport::itemview
