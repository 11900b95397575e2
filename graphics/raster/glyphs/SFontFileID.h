#pragma once

namespace folioport::graphics {

/// What a device finds its font files again by.
class SFontFileID {
public:
    virtual ~SFontFileID() = default;
    virtual bool isSame(const SFontFileID& other) const = 0;
};

/// A font by the reference of its object, or a standard font by its row and the generation -1.
class SImageOutFontFileID : public SFontFileID {
public:
    SImageOutFontFileID(int refNum, int refGen) : refNum_(refNum), refGen_(refGen) {}

    bool isSame(const SFontFileID& other) const override {
        const auto* id = dynamic_cast<const SImageOutFontFileID*>(&other);
        return id && id->refNum_ == refNum_ && id->refGen_ == refGen_;
    }

    int substIndex = -1;  // the row of the font that stands in for it

private:
    int refNum_;
    int refGen_;
};

}  // namespace folioport::graphics
