#pragma once

namespace folioport::controls {

class Skin;

/// A control that draws itself from a skin. It subscribes to the skin that it has.
class SkinControl {
public:
    /// None when the skin's life ends.
    virtual void SetSkinData(Skin* skin) = 0;
    /// The skin has other colours: what was taken from it is taken again.
    virtual void ChangeSkinData() = 0;

protected:
    ~SkinControl() = default;
};

}  // namespace folioport::controls
