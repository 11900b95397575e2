#pragma once

#include "interfaces/IKwEffectPainter.h"

namespace folioport {

/// Draws the text of the "WaterMarks" element in square brackets.
class CKwEffectPainter : public IKwEffectPainter {
public:
    HRESULT SetWatermarks(const std::string& xml) override;
    HRESULT DrawWatermarks(IKwRenderer& target) override;

private:
    std::string text_;
};

}  // namespace folioport
