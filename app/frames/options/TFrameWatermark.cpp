/*
 * Writes the settings and the text of a watermark as one XML element.
 */
#include "app/frames/options/TFrameWatermark.h"

#include <QString>

#include "platform/xml/XmlStringWriter.h"

namespace folioport::window {

std::string TFrameWatermark::GetWatermarkXml(double scale) const {
    std::string xml = "<WaterMarks";
    appendAttribute(xml, "font", font);
    // QString::number writes a decimal point in any locale: 48 at scale 1.5 gives 72, at 0.3 it
    // gives 14.4.
    appendAttribute(xml, "size", QString::number(size * scale).toStdString());
    appendAttribute(xml, "color", color);
    appendAttribute(xml, "alpha", alpha);
    appendAttribute(xml, "style", style);
    appendAttribute(xml, "align", align);
    return xml + ">" + GetWatermarkText(true) + "</WaterMarks>";
}

std::string TFrameWatermark::GetWatermarkText(bool escape) const { return escape ? EscapeXml(text) : text; }

}  // namespace folioport::window
