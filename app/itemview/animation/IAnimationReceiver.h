/*
 * Takes the ticks of animations; the protected destructor prevents deleting a receiver through
 * this interface.
 */
#pragma once

namespace folioport::itemview {

class UcpAnimation;

class IAnimationReceiver {
public:
    virtual void OnAnimationTick(UcpAnimation* animation) = 0;

protected:
    ~IAnimationReceiver() = default;
};

}  // namespace folioport::itemview
