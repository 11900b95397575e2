#pragma once

#include <QProxyStyle>

namespace folioport::controls {

/// Draws Qt's widgets flat. All colours come from their palette, which is that of a Skin: there Link is the accent
/// and LinkVisited text on it, Mid a border, Midlight what is under the pointer, PlaceholderText quiet text and
/// BrightText an error. A default button is filled with the accent.
class SkinStyle : public QProxyStyle {
public:
    SkinStyle();
    /// For a widget that is flat in any application.
    static SkinStyle* shared();

    QPalette standardPalette() const override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget) const override;
    void drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                     const QWidget* widget) const override;
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                            const QWidget* widget) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& size,
                           const QWidget* widget) const override;
    QRect subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const override;
    QIcon standardIcon(StandardPixmap icon, const QStyleOption* option, const QWidget* widget) const override;
    int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override;
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* returnData) const override;
};

}  // namespace folioport::controls
