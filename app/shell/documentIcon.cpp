/*
 * Draws a document's format icon with a state mark in its upper right corner. documentIcon() picks
 * the mark once through markOf() and hands it to an icon engine, so a later change of the document
 * needs a new icon. The drawing itself is done at each paint, in fractions of a 24-unit grid and
 * with the palette of that moment.
 */
#include "app/shell/documentIcon.h"

#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <optional>

#include "app/conversion/formats.h"
#include "app/icons/icons.h"

namespace folioport::window {

namespace {

struct Mark {
    const char* drawing = nullptr;  // none for the disc of a document in work
    QPalette::ColorRole color = QPalette::Link;
    double progress = 0;  // to 1
};

// The first match wins, so a document that was converted but is dsOutdated gets the exclamation
// mark, not the check. An empty result means no mark, while Mark{} is a disc without progress.
std::optional<Mark> markOf(const TDocumentInfo& document, OfficeFileType target) {
    if (document.has(dsError | dsOutdated) || document.lastRun == TDocumentInfo::notConverted)
        return Mark{"exclamation", QPalette::BrightText};
    if (document.lastRun == TDocumentInfo::converted) return Mark{"check"};
    if (document.has(dsPreparing | dsConverting)) return Mark{.progress = document.progress / 1'000'000.0};
    if (document.has(dsQueued)) return Mark{};
    if (target != fileType::unknown && !acceptsSource(target, document.sourceFormat))
        return Mark{"minus", QPalette::PlaceholderText};
    return {};
}

class DocumentIconEngine : public QIconEngine {
public:
    DocumentIconEngine(OfficeFileType format, std::optional<Mark> mark) : format_(format), mark_(mark) {}
    QIconEngine* clone() const override { return new DocumentIconEngine(*this); }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
        QPixmap picture(size);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        paint(&painter, picture.rect(), mode, state);
        return picture;
    }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode, QIcon::State) override {
        // At 48 pixels the format icon gets 40, set at the left and bottom, which leaves 8 free
        // above and to the right.
        const int side = qRound(rect.width() * 20 / 24.0);
        icons::format(format_).paint(painter, rect.x(), rect.y() + rect.height() - side, side, side);
        if (!mark_) return;
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        drawMark(*painter, rect, rect.width() / 24.0);
        painter->restore();
    }

private:
    void drawMark(QPainter& painter, const QRect& icon, qreal unit) const {
        const QPalette palette = QGuiApplication::palette();
        const QColor color = palette.color(mark_->color);
        const auto disc = [&](qreal margin) {
            return QRectF(icon.x() + 12.75 * unit, icon.y() + 0.5 * unit, 10.5 * unit, 10.5 * unit)
                .adjusted(margin * unit, margin * unit, -margin * unit, -margin * unit);
        };
        painter.setPen(Qt::NoPen);
        painter.setBrush(palette.base());
        // One unit wider all round than the mark, in the base colour, so that the mark stands
        // apart from the icon beneath.
        painter.drawEllipse(disc(-1));
        painter.setBrush(color);
        if (mark_->drawing) {
            painter.drawEllipse(disc(0));
            return icons::line(mark_->drawing, QPalette::Base).paint(&painter, disc(0).toRect());
        }
        // Angles count in sixteenths of a degree, counterclockwise from three o'clock. The pie
        // starts at twelve and the minus turns it clockwise: a progress of 0.25 spans -1440, a
        // quarter turn.
        painter.drawPie(disc(2), 90 * 16, qRound(-360 * 16 * mark_->progress));
        painter.setPen(QPen(color, 1.25 * unit));
        painter.setBrush(Qt::NoBrush);
        painter.drawEllipse(disc(0.6));
    }

    OfficeFileType format_;
    std::optional<Mark> mark_;
};

}  // namespace

QIcon documentIcon(const TDocumentInfo& document, OfficeFileType target) {
    return QIcon(new DocumentIconEngine(document.sourceFormat, markOf(document, target)));
}

}  // namespace folioport::window
