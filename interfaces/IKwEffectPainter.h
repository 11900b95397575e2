#pragma once

#include <string>

#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Draws watermarks (class CKwEffectPainter).
class IKwEffectPainter : public virtual IUnknown {
public:
    /// With its defaults: `<WaterMarks font="Arial" size="48" color="8421504" alpha="64" style="0" align="4">TEXT
    /// </WaterMarks>`. Colour and style are those of IKwRenderer. `align` 0 to 8 goes row by row from top left to
    /// bottom right, 10 mm from the edges. A text that is too wide is made smaller; an empty one draws nothing.
    virtual HRESULT SetWatermarks(const std::string& xml) = 0;
    /// Draws them over the page that has just been drawn on `target`.
    virtual HRESULT DrawWatermarks(IKwRenderer& target) = 0;
};

}  // namespace folioport
