#include "app/controls/SkinStyle.h"

#include <QApplication>
#include <QPainter>
#include <QPainterPath>
#include <QPointer>
#include <QStyleOptionSlider>

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"

namespace folioport::controls {

namespace {

void drawArrow(QPainter& painter, const QRectF& rect, Qt::ArrowType direction, const QColor& color) {
    static const QPolygonF up({{-3, 1.5}, {0, -1.5}, {3, 1.5}});
    painter.save();
    painter.translate(rect.center());
    painter.rotate(direction == Qt::UpArrow      ? 0
                   : direction == Qt::RightArrow ? 90
                   : direction == Qt::DownArrow  ? 180
                                                 : 270);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(color, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(up);
    painter.restore();
}

void drawScrollBar(const QStyleOptionSlider& option, QPainter& painter, const QStyle& style, const QWidget* widget) {
    const QPalette& palette = option.palette;
    const bool isEnabled = option.state & QStyle::State_Enabled;
    const bool isUpright = option.orientation == Qt::Vertical;
    painter.fillRect(option.rect, palette.base());

    auto part = [&](QStyle::SubControl control) {
        return style.subControlRect(QStyle::CC_ScrollBar, &option, control, widget);
    };
    auto color = [&](QStyle::SubControl control) {
        bool isHot =
            option.activeSubControls & control && option.state & (QStyle::State_MouseOver | QStyle::State_Sunken);
        return isHot && isEnabled ? palette.color(QPalette::Text) : palette.color(QPalette::PlaceholderText);
    };
    auto arrow = [&](QStyle::SubControl control, Qt::ArrowType upright, Qt::ArrowType flat) {
        if (!(option.subControls & control)) return;
        drawArrow(painter, part(control), isUpright ? upright : flat,
                  isEnabled ? color(control) : palette.color(QPalette::Mid));
    };
    arrow(QStyle::SC_ScrollBarSubLine, Qt::UpArrow, Qt::LeftArrow);
    arrow(QStyle::SC_ScrollBarAddLine, Qt::DownArrow, Qt::RightArrow);

    if (!isEnabled || option.minimum == option.maximum || !(option.subControls & QStyle::SC_ScrollBarSlider)) return;
    QRectF slider = part(QStyle::SC_ScrollBarSlider);
    slider.adjust(isUpright ? 3 : 0, isUpright ? 0 : 3, isUpright ? -3 : 0, isUpright ? 0 : -3);
    QColor face = color(QStyle::SC_ScrollBarSlider);
    face.setAlphaF(face.alphaF() * 0.5F);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(face);
    painter.drawRoundedRect(slider, 3, 3);
    painter.restore();
}

}  // namespace

SkinStyle::SkinStyle() : QProxyStyle("fusion") {}

SkinStyle* SkinStyle::shared() {
    static QPointer<SkinStyle> style;
    if (!style) {
        style = new SkinStyle;
        style->setParent(qApp);
    }
    return style;
}

QPalette SkinStyle::standardPalette() const {
    static const QPalette palette = Skin().palette();
    return palette;
}

void SkinStyle::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                              const QWidget* widget) const {
    if (element != PE_PanelTipLabel) return QProxyStyle::drawPrimitive(element, option, painter, widget);
    painter->fillRect(option->rect, option->palette.mid());
    DevicePixels device(*painter);
    int line = device.map(1.0);
    painter->fillRect(device.map(option->rect).adjusted(line, line, -line, -line), option->palette.toolTipBase());
}

void SkinStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                                   const QWidget* widget) const {
    if (auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option); slider && control == CC_ScrollBar)
        drawScrollBar(*slider, *painter, *this, widget);
    else
        QProxyStyle::drawComplexControl(control, option, painter, widget);
}

int SkinStyle::pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const {
    switch (metric) {
        case PM_ScrollBarExtent: return 12;
        case PM_ScrollBarSliderMin: return 24;
        case PM_ToolTipLabelFrameWidth: return 6;
        default: return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int SkinStyle::styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                         QStyleHintReturn* returnData) const {
    switch (hint) {
        case SH_ScrollBar_Transient: return 0;
        case SH_ToolTipLabel_Opacity: return 255;
        default: return QProxyStyle::styleHint(hint, option, widget, returnData);
    }
}

}  // namespace folioport::controls
