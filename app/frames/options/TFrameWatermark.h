#pragma once

#include <string>

#include "interfaces/IKwRenderer.h"

namespace folioport::window {

/// A text over every page. No format offers it yet.
class TFrameWatermark {
public:
    std::string text, font = "Arial";
    double size = 48;  // in points
    std::int32_t color = 0x808080;
    int alpha = 64;  // to 255
    int style = 0;
    int align = 4;  // from top left to bottom right, row by row

    /// As IKwEffectPainter takes it.
    std::string GetWatermarkXml(double scale = 1) const;
    std::string GetWatermarkText(bool escape) const;
};

}  // namespace folioport::window
