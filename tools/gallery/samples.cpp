/*
 * Draws pages and photos and makes up file details from nothing but a number. Each function seeds
 * its own Dice with the number, so one sample never depends on which others were made before.
 * Every roll moves the dice on, so adding, removing or reordering rolls changes all that is drawn
 * after them.
 */
#include "tools/gallery/samples.h"

#include <QPainter>
#include <QPainterPath>
#include <cstdint>

namespace folioport::tools {
namespace {

// The image has size times ratio pixels, rounded, while painting goes on in units of the wanted
// size. At a ratio of 1.5, 14 by 19 becomes 21 by 29 pixels, which is 19.33 units high; callers
// therefore ask the image for its size again. Filling is needed because a new QImage holds
// undefined pixels.
QImage emptyPicture(QSize size, qreal ratio) {
    QImage image((QSizeF(size) * ratio).toSize(), QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(ratio);
    image.fill(Qt::white);
    return image;
}

/// Numbers that are the same on every machine.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : state_(seed) {}
    // Reaches 0 but stays below 1, as the largest roll is one less than the divisor.
    double roll() { return roll(1 << 20) / double(1 << 20); }  // from 0 to 1
    // Gives a number from 0 to count - 1; count must be above 0, or the remainder is undefined.
    // The mixing is that of SplitMix64, in which unsigned overflow is wanted and well defined.
    int roll(int count) {
        std::uint64_t mixed = state_ += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        return static_cast<int>((mixed ^ mixed >> 31) % static_cast<unsigned>(count));
    }

private:
    std::uint64_t state_;
};

// The hills go from the farthest to the nearest. The colours carry no alpha, which QColor ignores
// when it is made from a QRgb.
struct Scenery {
    QRgb skyAbove, skyBelow, sun, hills[3];
};
// The number of rows goes into the roll that picks one, so a new row also changes the photos of
// existing numbers.
constexpr Scenery sceneries[] = {
    {0x7FB2DE, 0xE3F0F7, 0xFFF6D8, {0x9DB8A0, 0x6E9479, 0x43684F}},  // noon
    {0xF2B48A, 0xFBE6C8, 0xFFF8E6, {0xB98C8C, 0x84606F, 0x523C52}},  // dusk
    {0x9CC5CF, 0xF4EAD7, 0xFFFDF4, {0xA7B7B4, 0x77908F, 0x4B6468}},  // mist
    {0x36486B, 0x8C9CC0, 0xF4F1E0, {0x5E6E93, 0x414F73, 0x283350}},  // night
    {0xE9C46A, 0xFAEDCB, 0xFFFFFF, {0xC9A066, 0x9C7443, 0x6B4D2E}},  // sand
    {0xB6D3B9, 0xF0F5E3, 0xFFFBE0, {0x8FB58A, 0x5D9069, 0x386650}},  // spring
};

}  // namespace

QImage samplePage(int number, QSize wanted, qreal ratio) {
    QImage image = emptyPicture(wanted, ratio);
    const QSizeF size = image.deviceIndependentSize();  // whole pixels
    QPainter painter(&image);
    Dice dice(7919ULL * number);
    // All measures follow from the size, so a thumbnail and a large page have the same layout. A
    // page of 132 by 187 gets a margin of about 16 and lines of about 4.5.
    const double margin = size.width() * 0.12, width = size.width() - 2 * margin, line = size.height() / 42.0;
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    double y = margin;
    // Draws at the current y, which it takes by reference; moving y on is left to the caller.
    auto bar = [&](double x, double share, double height, const QColor& color) {
        painter.setBrush(color);
        painter.drawRoundedRect(QRectF(margin + x * width, y, share * width, height), height / 3, height / 3);
    };
    if (number % 4 == 0) {
        bar(0, 0.35 + 0.4 * dice.roll(), line * 1.6, QColor(0x2B3A55));
        y += line * 3.2;
    }
    // Pages 1, 4, 7 and so on get a photo before one of the rows 4 to 17. The others get -1, which
    // no row equals.
    const int pictureLine = number % 3 == 1 ? 4 + dice.roll(14) : -1;
    for (int row = 0; y < size.height() - margin; ++row) {
        if (row == pictureLine) {
            painter.drawImage(QRectF(margin, y, width, width * 0.5), samplePhoto(number, QSize(160, 80), ratio));
            y += width * 0.5 + line;
        }
        // About one row in six ends a paragraph: it is shorter and has a wider gap below.
        const bool isLast = dice.roll(6) == 0;
        bar(0, isLast ? 0.3 + 0.5 * dice.roll() : 1, line * 0.5, QColor(0xB4BAC4));
        y += isLast ? line * 2 : line * 1.15;
    }
    painter.setRenderHint(QPainter::Antialiasing, false);
    painter.setBrush(Qt::NoBrush);
    // The frame is one real pixel wide at any ratio. The rectangle is smaller by that pixel, or
    // its right and bottom sides would fall outside the image.
    painter.setPen(QPen(QColor(0xC9CDD4), 1 / ratio));
    painter.drawRect(QRectF(0, 0, size.width() - 1 / ratio, size.height() - 1 / ratio));
    return image;
}

QImage samplePhoto(int number, QSize wanted, qreal ratio) {
    QImage image = emptyPicture(wanted, ratio);
    const QSizeF size = image.deviceIndependentSize();
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    Dice dice(104729ULL * number);
    const double width = size.width(), height = size.height();
    const Scenery& scenery = sceneries[dice.roll(std::size(sceneries))];
    QLinearGradient sky(0, 0, 0, height);
    sky.setColorAt(0, scenery.skyAbove);
    sky.setColorAt(1, scenery.skyBelow);
    painter.fillRect(QRectF(0, 0, width, height), sky);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(scenery.sun));
    // A radius from 0.12 to 0.2 of the height.
    const double sun = height * (0.12 + 0.08 * dice.roll());
    painter.drawEllipse(QPointF(width * (0.2 + 0.6 * dice.roll()), height * (0.22 + 0.15 * dice.roll())), sun, sun);
    for (int hill = 0; hill < 3; ++hill) {
        // The hills start at 0.5, 0.67 and 0.84 of the height, and each is painted over the one
        // behind it. In a photo 80 high that is about 40, 54 and 67.
        const double base = height * (0.5 + 0.17 * hill), swing = height * 0.16;
        QPainterPath path(QPointF(0, height));
        path.lineTo(0, base + swing * (dice.roll() - 0.5));
        path.cubicTo(width * 0.3, base - swing * dice.roll(), width * 0.6, base + swing * dice.roll(), width,
                     base + swing * (dice.roll() - 0.5));
        path.lineTo(width, height);
        painter.setBrush(QColor(scenery.hills[hill]));
        painter.drawPath(path);
    }
    return image;
}

SampleFile sampleFile(int number) {
    static constexpr const char* subjects[] = {"Annual report",
                                               "Invoice",
                                               "Letter to the tenants",
                                               "Meeting notes",
                                               "Manual",
                                               "Travel plan",
                                               "Budget & forecast",
                                               "Garden",
                                               "Thesis, third draft with comments",
                                               "Recipe",
                                               "Concert programme",
                                               "Contract"};
    static constexpr struct {
        const char *suffix, *kind;
    } kinds[] = {{"pdf", "PDF document"}, {"docx", "Word document"}, {"rtf", "Rich text"},  {"epub", "E-book"},
                 {"html", "Web page"},    {"txt", "Plain text"},     {"png", "PNG picture"}};
    Dice dice(31ULL * number + 5);
    // Suffix and kind come from one row, so they always agree.
    const auto& kind = kinds[dice.roll(std::size(kinds))];
    const QString subject = subjects[dice.roll(std::size(subjects))];
    // The subject is put in first, so it must hold no place marks of its own, or the next values
    // would land there. The braces fix the order of the rolls: first the size, from 4 to 9,003,
    // then the day, from 0 to 899.
    return {QStringLiteral("%1 %2.%3").arg(subject).arg(number + 1).arg(kind.suffix), kind.kind, 4 + dice.roll(9000),
            dice.roll(900)};
}

}  // namespace folioport::tools
