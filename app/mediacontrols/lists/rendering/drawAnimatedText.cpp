/*
 * Draws a text whose look and place come from the attributes of an XML step. Sizes and distances
 * are shares of the picture, so one step suits pictures of different sizes. The letters become a
 * single path, centred in its rectangle; shadow, edge and face are painted from it onto a
 * transparent layer, which is then laid on the picture with the opacity of the fades. Missing
 * attributes fall back to defaults instead of failing.
 */
#include "app/mediacontrols/lists/rendering/drawAnimatedText.h"

#include <QFont>
#include <QPainter>
#include <QPainterPath>
#include <algorithm>
#include <string>

#include "interfaces/IKwRenderer.h"
#include "platform/text/numbers.h"

namespace folioport::mediacontrols {

// pugixml gives an empty text for a missing attribute, and even for a missing node, so neither
// needs a check here.
double numberOf(pugi::xml_node node, const char* name, double otherwise) {
    return parseNumber<double>(node.attribute(name).value()).value_or(otherwise);
}

namespace {

/// The attributes of a text, on a picture of one height.
class TextAttributes {
public:
    TextAttributes(pugi::xml_node step, int height) : step_(step), height_(height) {}

    QString text(const char* name) const { return QString::fromUtf8(step_.attribute(name).value()); }
    bool flag(const char* name) const { return numberOf(step_, name) != 0; }
    double share(const char* name, double otherwise = 0) const { return numberOf(step_, name, otherwise); }
    /// In pixels. What leaves the picture anyway may as well be nearer.
    double distance(const char* name) const { return std::clamp(share(name), -2.0, 2.0) * height_; }
    /// 0x00BBGGRR and 0 to 255.
    QColor color(const char* name, const char* alphaName) const {
        // Clamped before the cast, since a double out of range can't be converted. 16744448 is
        // 0xFF8000: red 0, green 128, blue 255.
        const auto color = static_cast<std::uint32_t>(std::clamp(share(name), 0.0, double(0xFFFFFF)));
        return QColor(color & 0xFF, color >> 8 & 0xFF, color >> 16, alpha(alphaName));
    }
    int alpha(const char* name) const { return static_cast<int>(std::clamp(share(name, 255), 0.0, 255.0)); }

    QFont font() const {
        QFont font(text("font-name"));
        // On a height of 200 a share of 0.35 gives 70 pixels. Qt takes only sizes above 0, hence
        // at least 1, also without the attribute.
        font.setPixelSize(std::max(1, qRound(distance("font-size"))));
        font.setBold(flag("font-bold"));
        font.setItalic(flag("font-italic"));
        font.setUnderline(flag("font-underline"));
        font.setStrikeOut(flag("font-strikeout"));
        return font;
    }

private:
    pugi::xml_node step_;
    int height_;
};

QPainterPath lettersOf(const TextAttributes& attributes, QSize size) {
    QPainterPath path;
    path.setFillRule(Qt::WindingFill);  // letters may overlap, and their underline
    path.addText(0, 0, attributes.font(), attributes.text("text"));
    // Without the attributes the rectangle is the whole picture. With a rect-left of 0.5 on a
    // width of 400, the middle is at 400 * 1.5 / 2 = 300.
    const QPointF middle(size.width() * (attributes.share("rect-left") + attributes.share("rect-right", 1)) / 2,
                         size.height() * (attributes.share("rect-top") + attributes.share("rect-bottom", 1)) / 2);
    return path.translated(middle - path.boundingRect().center());
}

QImage emptyLayer(QSize size) {
    QImage layer(size, QImage::Format_ARGB32_Premultiplied);
    layer.fill(Qt::transparent);
    return layer;
}

/// Letters with an edge around them, which may be as wide as nothing.
void drawLetters(QPainter& painter, const QPainterPath& letters, const QColor& edge, double edgeWidth,
                 const QBrush& face) {
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // Half of a pen's width lies inside the outline, where the face is painted over it, so twice
    // the width leaves edgeWidth outside.
    if (edgeWidth > 0)
        painter.strokePath(letters, QPen(edge, 2 * edgeWidth, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(letters, face);
}

QBrush faceOf(const TextAttributes& attributes, const QPainterPath& letters, QSize size, TextureFile& texture) {
    const QColor color = attributes.color("brush-color1", "brush-alpha1");
    if (attributes.share("brush-type") != double{IKwRenderer::textureBrush}) return color;
    QImage picture = texture.read(attributes.text("brush-texturepath").toStdString(), size);
    if (picture.isNull()) return color;
    if (const int alpha = attributes.alpha("brush-texturealpha"); alpha < 255) {
        // Painting detaches this copy from the one that TextureFile keeps. DestinationIn
        // multiplies its opacity by alpha / 255: 51 leaves a fifth.
        QPainter painter(&picture);
        painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
        painter.fillRect(picture.rect(), QColor(0, 0, 0, alpha));
    }
    // The whole picture lies on the text.
    const QRectF place = letters.boundingRect();
    QBrush brush(picture);
    // Points are scaled first, then moved: a picture 400 wide on letters 200 wide shrinks by 0.5
    // and starts at their left edge.
    brush.setTransform(QTransform::fromTranslate(place.x(), place.y())
                           .scale(place.width() / picture.width(), place.height() / picture.height()));
    return brush;
}

}  // namespace

void drawAnimatedText(QImage& picture, pugi::xml_node step, const Presence& presence, TextureFile& texture) {
    const TextAttributes attributes(step, picture.height());
    // Effect 0 has no way: the text is there.
    const double opacity = std::min(attributes.share("animation-fadein") == 0 ? 1 : presence.coming,
                                    attributes.share("animation-fadeout") == 0 ? 1 : presence.going);
    const QPainterPath letters = lettersOf(attributes, picture.size());
    // Without letters, as from an empty text, there would be no rectangle for faceOf to fit a
    // texture to.
    if (opacity <= 0 || letters.isEmpty()) return;
    const double edge = attributes.flag("edge-visible") ? attributes.distance("edge-dist") : 0;

    // Layers, so that nothing shines through what lies above it.
    QImage layer = emptyLayer(picture.size());
    QPainter onLayer(&layer);
    if (attributes.flag("shadow-visible")) {
        QColor color = attributes.color("shadow-color", "shadow-alpha");
        const double alpha = color.alphaF();
        // Drawn opaque and blended in once, so that edge and face don't add up where they overlap.
        color.setAlpha(255);
        QImage shadow = emptyLayer(picture.size());
        QPainter onShadow(&shadow);
        onShadow.translate(attributes.distance("shadow-distancex"), attributes.distance("shadow-distancey"));
        drawLetters(onShadow, letters, color, edge, color);
        onShadow.end();
        onLayer.setOpacity(alpha);
        onLayer.drawImage(0, 0, shadow);
        onLayer.setOpacity(1);
    }
    drawLetters(onLayer, letters, attributes.color("edge-color", "edge-alpha"), edge,
                faceOf(attributes, letters, picture.size(), texture));
    // Painting has to end before the layer serves as a source.
    onLayer.end();

    QPainter painter(&picture);
    painter.setOpacity(opacity);
    painter.drawImage(0, 0, layer);
}

}  // namespace folioport::mediacontrols
