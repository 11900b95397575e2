#pragma once

#include <vector>

namespace folioport::itemview {

class UcpAnimation;
class UcpAnimationManager;

/// The animations of one owner, which are attached to a manager together. It owns neither.
class UcpAnimationConnector {
public:
    UcpAnimationConnector() = default;
    ~UcpAnimationConnector();
    UcpAnimationConnector(const UcpAnimationConnector&) = delete;
    UcpAnimationConnector& operator=(const UcpAnimationConnector&) = delete;

    void AttachToManager(UcpAnimationManager* manager);
    /// Stops the animations.
    void DetachManager();
    UcpAnimationManager* Manager() const { return manager_; }

    void ConnectAnimation(UcpAnimation* animation);
    void DisconnectAnimation(UcpAnimation* animation);
    void DisconnectAllAnimations();
    const std::vector<UcpAnimation*>& Animations() const { return animations_; }

private:
    std::vector<UcpAnimation*> animations_;
    UcpAnimationManager* manager_ = nullptr;
};

}  // namespace folioport::itemview
