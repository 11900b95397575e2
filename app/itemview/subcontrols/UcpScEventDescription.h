#pragma once

namespace folioport::itemview {

class UcpSubControl;

/// What a sub-control tells its owner.
class UcpScEventDescription {
public:
    explicit UcpScEventDescription(UcpSubControl* subControl) : SubControl(subControl) {}
    virtual ~UcpScEventDescription() = default;

    UcpSubControl* SubControl;
};

}  // namespace folioport::itemview
