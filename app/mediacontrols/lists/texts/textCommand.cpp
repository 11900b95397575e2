/*
 * Builds the XML command that draws an animated text on a picture. Where the scale differs from 1,
 * the drawing step stands between two resizes, one to the scaled size and one back. Brush, shadow
 * and edge go straight from the field tables into prefixed attributes, while font and animation
 * are written one by one, since their attributes differ from those of the preset files.
 */
#include "app/mediacontrols/lists/texts/textCommand.h"

#include <algorithm>
#include <cmath>
#include <type_traits>

#include "app/mediacontrols/lists/texts/textFields.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::mediacontrols {
namespace {

// Six decimals and no exponent: 0.02 becomes 0.020000, and 0.00001 becomes 0.000010 rather than
// 1e-05.
void writeFixed(XmlStringWriter& xml, std::string_view name, double value) {
    xml.writeAttribute(name, QString::number(value, 'f', 6).toStdString());
}

// Joins prefix and table name, so "edge-" and "dist" give edge-dist. A name changed in a table
// changes the command as well as the preset files.
template <class Part, class Fields>
void writeWithPrefix(XmlStringWriter& xml, const std::string& prefix, const Part& part, const Fields& fields) {
    forEachField(part, fields, [&]<class Field>(const char* name, const Field& field) {
        if constexpr (std::is_same_v<Field, QString>)
            xml.writeAttribute(prefix + name, field.toStdString());
        else if constexpr (std::is_floating_point_v<Field>)
            writeFixed(xml, prefix + name, field);
        else
            xml.writeAttribute(prefix + name, int{field});
    });
}

void writeResize(XmlStringWriter& xml, QSizeF size, int type) {
    xml.writeNodeBegin("ImageTransform-TransformResize", true);
    xml.writeAttribute("width", QString::number(size.width(), 'g', 15).toStdString());
    xml.writeAttribute("height", QString::number(size.height(), 'g', 15).toStdString());
    xml.writeAttribute("type", type);
    xml.writeNodeEnd("ImageTransform-TransformResize", true);
}

/// The whole hundredths of a share.
int percent(double share) { return static_cast<int>(std::clamp(share * 100 + 1e-9, -1e6, 1e6)); }

void writeTimeline(XmlStringWriter& xml, const Text::Animation& animation) {
    xml.writeNodeBegin("timeline", true);
    xml.writeAttribute("type", 1);
    xml.writeAttribute("begin", 0);
    xml.writeAttribute("end", 100);
    xml.writeAttribute("fadein", percent(animation.fadeIn));
    // fadeOut is where the fading begins, but what is written is the share left after it. For 0.8
    // the difference times 100 is a hair below 20; the tiny addition in percent keeps the cast
    // from cutting it to 19.
    xml.writeAttribute("fadeout", percent(1 - animation.fadeOut));
    xml.writeAttribute("completeness", "1.0");
    xml.writeNodeEnd("timeline", true);
}

}  // namespace

std::string textCommand(const Text::Settings& settings, const QString& text, double textSize, QSize picture,
                        double scale) {
    constexpr const char* step = "ImagePaint-DrawAnimatedText";
    // A scale within a thousandth of 1 counts as 1, which spares both resizes.
    const bool isScaled = std::abs(scale - 1) > 0.001;
    XmlStringWriter xml;
    xml.writeNodeBegin("transforms");
    // A picture of 1920x1080 with scale 0.5 is drawn on at 960x540.
    if (isScaled) writeResize(xml, QSizeF(picture) * scale, 1);

    xml.writeNodeBegin(step, true);
    xml.writeAttribute("metric", 3);
    for (const char* side : {"rect-left", "rect-top"}) xml.writeAttribute(side, "0.01");
    for (const char* side : {"rect-right", "rect-bottom"}) xml.writeAttribute(side, "0.99");
    xml.writeAttribute("animation-fadein", settings.animation.startId);
    xml.writeAttribute("animation-state", 3);
    xml.writeAttribute("animation-fadeout", settings.animation.endId);
    xml.writeAttribute("text", text.toStdString());
    xml.writeAttribute("font-name", settings.font.name.toStdString());
    // The size comes from the caller; settings.font.size isn't read here.
    writeFixed(xml, "font-size", textSize);
    xml.writeAttribute("font-bold", int{settings.font.isBold});
    xml.writeAttribute("font-italic", int{settings.font.isItalic});
    xml.writeAttribute("font-underline", int{settings.font.isUnderlined});
    xml.writeAttribute("font-strikeout", int{settings.font.isStruckOut});
    xml.writeAttribute("font-stringalignmentvertical", 1);
    xml.writeAttribute("font-stringalignmenthorizontal", 1);
    writeWithPrefix(xml, "brush-", settings.brush, brushFields);
    writeWithPrefix(xml, "shadow-", settings.shadow, shadowFields);
    writeWithPrefix(xml, "edge-", settings.edge, edgeFields);
    // Leaves the step open, so that the timeline becomes its child.
    xml.writeNodeEnd(step, true, false);
    writeTimeline(xml, settings.animation);
    xml.writeNodeEnd(step);

    // Takes the given size itself instead of dividing by the scale, so rounding can't change the
    // picture's size.
    if (isScaled) writeResize(xml, picture, 257);
    xml.writeNodeEnd("transforms");
    return xml.takeXmlString();
}

}  // namespace folioport::mediacontrols
