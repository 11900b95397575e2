#pragma once

#include <string>

#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Draws watermarks (class CKwEffectPainter).
class IKwEffectPainter : public virtual IUnknown {
public:
    /// A "WaterMarks" element.
    virtual HRESULT SetWatermarks(const std::string& xml) = 0;
    /// Draws them over the page that has just been drawn on `target`.
    virtual HRESULT DrawWatermarks(IKwRenderer& target) = 0;
};

}  // namespace folioport
