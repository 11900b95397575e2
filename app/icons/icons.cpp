/*
 * Makes the program's icons from embedded SVG drawings or from painter paths. The functions at the
 * end wrap a new engine in a QIcon, which owns it from then on. When Qt wants a picture, Engine
 * looks in QPixmapCache and on a miss has the subclass draw on a transparent pixmap. A subclass
 * supplies its name, its drawing and, if it is tinted, a colour.
 */
#include "app/icons/icons.h"

#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPainterPath>
#include <QPixmapCache>
#include <QSvgRenderer>
#include <algorithm>

#include "embedded/drawings.h"

namespace folioport::icons {
namespace {

// Gives an empty array for a name that isn't embedded. The bytes are copied, so a caller may
// change them, as LineEngine does.
QByteArray drawing(const QString& name) {
    const auto file = std::ranges::find(drawingsFiles, name.toStdString() + ".svg", &EmbeddedFile::path);
    if (file == std::end(drawingsFiles)) return {};
    return {file->content.data(), static_cast<qsizetype>(file->content.size())};
}

/// Draws an icon in the size in which it is shown, and keeps the picture.
class Engine : public QIconEngine {
public:
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
        return scaledPixmap(size, mode, state, 1);
    }

    // `size` is in device pixels.
    QPixmap scaledPixmap(const QSize& size, QIcon::Mode mode, QIcon::State, qreal scale) override {
        // A painter can't work on an empty pixmap, so a null one is returned before any drawing.
        if (size.isEmpty()) return {};
        const QColor tint = color(mode);
        const QString key = QString("folioport %1 %2 %3 %4").arg(name()).arg(tint.rgba()).arg(size.width()).arg(scale);
        QPixmap picture;
        if (QPixmapCache::find(key, &picture)) return picture;
        picture = QPixmap(size);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        if (mode == QIcon::Disabled && !tint.isValid()) painter.setOpacity(0.45);
        // The icon gets the largest square that fits, in the middle: in 40 × 24 pixels the side is
        // 24, the left edge (40 − 24) / 2 = 8 and the top 0.
        const int side = std::min(size.width(), size.height());
        draw(painter, QRectF((size.width() - side) / 2, (size.height() - side) / 2, side, side), tint);
        painter.end();
        // Set only after the drawing. With the ratio in place earlier the painter would scale its
        // coordinates, and `draw` counts in device pixels.
        picture.setDevicePixelRatio(scale);
        QPixmapCache::insert(key, picture);
        return picture;
    }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override {
        // The pixmap is made in device pixels and shown in a logical rectangle: 16 × 16 at a ratio
        // of 1.5 gives a pixmap of 24 × 24, which isn't stretched on the screen.
        const qreal scale = painter->device()->devicePixelRatioF();
        painter->drawPixmap(rect, scaledPixmap(rect.size() * scale, mode, state, scale));
    }

protected:
    virtual QString name() const = 0;
    /// Invalid for an icon that has colours of its own.
    virtual QColor color(QIcon::Mode) const { return {}; }
    virtual void draw(QPainter& painter, const QRectF& rect, const QColor& tint) const = 0;
};

class LineEngine : public Engine {
public:
    LineEngine(const QString& name, QPalette::ColorRole role) : name_(name), role_(role) {}
    QIconEngine* clone() const override { return new LineEngine(*this); }

private:
    QString name() const override { return name_; }
    // The palette is read at each call and the tint is part of the cache key, so another palette
    // colour leads to a new picture.
    QColor color(QIcon::Mode mode) const override {
        return QGuiApplication::palette().color(mode == QIcon::Disabled ? QPalette::Disabled : QPalette::Normal, role_);
    }
    void draw(QPainter& painter, const QRectF& rect, const QColor& tint) const override {
        // The colour goes into the SVG text as #rrggbb, without its alpha. Parts of a drawing that
        // don't use currentColor keep their own colour.
        QSvgRenderer(drawing(name_).replace("currentColor", tint.name().toLatin1())).render(&painter, rect);
    }

    QString name_;
    QPalette::ColorRole role_;
};

class DrawingEngine : public Engine {
public:
    explicit DrawingEngine(const QString& name) : name_(name) {}
    QIconEngine* clone() const override { return new DrawingEngine(*this); }

private:
    QString name() const override { return name_; }
    void draw(QPainter& painter, const QRectF& rect, const QColor&) const override {
        QSvgRenderer(drawing(name_)).render(&painter, rect);
    }

    QString name_;
};

// The numbers are 0xRRGGBB, which QColor takes as opaque. Types without a case get one colour if
// they are presentations and another if not.
QColor bandColor(OfficeFileType type) {
    switch (type) {
        case fileType::pdf: return 0xC4372D;
        case fileType::docx:
        case fileType::doc: return 0x2B5FB8;
        case fileType::rtf:
        case fileType::odt: return 0x2A7F9E;
        case fileType::html:
        case fileType::mht: return 0xC05A17;
        case fileType::txt: return 0x5F6B7A;
        default: return fileType::isPresentation(type) ? 0xB7472A : 0x7A4FB0;
    }
}

class FormatEngine : public Engine {
public:
    explicit FormatEngine(OfficeFileType type) : type_(type) {}
    QIconEngine* clone() const override { return new FormatEngine(*this); }

private:
    QString name() const override { return QString::number(type_); }

    void draw(QPainter& painter, const QRectF& rect, const QColor&) const override {
        painter.translate(rect.topLeft());
        // From here on the icon is 24 units wide and high, whatever its size: in a square of 48
        // pixels the scale is 2, and a pen of width 1 draws 2 pixels.
        painter.scale(rect.width() / 24, rect.height() / 24);
        QPainterPath sheet;
        // The outline leaves out the top right corner, from (14.5, 1.5) to (20, 7); the polyline
        // below draws the fold there.
        sheet.moveTo(4, 1.5);
        sheet.lineTo(14.5, 1.5);
        sheet.lineTo(20, 7);
        sheet.lineTo(20, 22.5);
        sheet.lineTo(4, 22.5);
        sheet.closeSubpath();
        painter.setPen(QPen(QColor(0x9AA3B0), 1, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.setBrush(Qt::white);
        painter.drawPath(sheet);
        painter.drawPolyline(QPolygonF({{14.5, 1.5}, {14.5, 7}, {20, 7}}));

        // Reaches from 0.5 to 23.5 across, so it sticks out 3.5 units on both sides of the sheet,
        // which goes from 4 to 20.
        const QRectF band(0.5, 10, 23, 9);
        painter.setPen(Qt::NoPen);
        painter.setBrush(bandColor(type_));
        painter.drawRoundedRect(band, 1.5, 1.5);

        const auto letters = QString::fromLatin1(fileType::nameOf(type_).data(), fileType::nameOf(type_).size());
        QPainterPath text;
        QFont font = QGuiApplication::font();
        font.setBold(true);
        // The letters become a path that is scaled to fit below, so this size doesn't decide how
        // large they appear.
        font.setPixelSize(32);
        text.addText(0, 0, font, letters);
        const QRectF box = text.boundingRect();
        // The smaller factor keeps the proportions within 20 × 5.6 units: a box of 64 × 24 gives
        // min(0.3125, 0.233), so the height decides and the text is about 14.9 wide.
        const qreal scale = std::min(20 / box.width(), 5.6 / box.height());
        // The last transformation applies to the path first: its centre moves to the origin, it is
        // scaled there, then it moves to the middle of the band.
        painter.translate(band.center());
        painter.scale(scale, scale);
        painter.translate(-box.center());
        painter.setBrush(Qt::white);
        painter.drawPath(text);
    }

    OfficeFileType type_;
};

}  // namespace

QIcon line(const QString& name, QPalette::ColorRole color) { return QIcon(new LineEngine(name, color)); }
QIcon format(OfficeFileType type) { return QIcon(new FormatEngine(type)); }
QIcon program() { return QIcon(new DrawingEngine("folioport")); }

}  // namespace folioport::icons
