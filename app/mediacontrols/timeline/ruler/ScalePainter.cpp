/*
 * Paints a ruler in layers, from the background up to the thumb. With a skin entry the pieces come
 * from the skin's rectangles, otherwise they are drawn plainly in palette and fixed colours.
 * Positions are turned into pixels by the ruler, and isInPart() leaves out narrow pieces outside
 * the region to repaint. The painter's font, pen and opacity carry over from step to step, so the
 * order in DrawControl() matters.
 */
#include "app/mediacontrols/timeline/ruler/ScalePainter.h"

#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/items/drawVerticalLine.h"
#include "app/mediacontrols/timeline/items/plainColors.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"
#include "app/util/drawing.h"
#include "app/util/times.h"

namespace folioport::mediacontrols {

namespace {

constexpr int plainThumb = 4;  // half its width

}  // namespace

// When the ruler has a skin entry, the skin must not be null: the skinned branches test entry_ and
// then dereference skin_ as well.
ScalePainter::ScalePainter(const TDorvScaleSlider3& ruler, controls::Skin* skin, QPainter& painter, const QRect& part)
    : ruler_(ruler), painter_(painter), part_(part), rect_(ruler.rect()), skin_(skin), entry_(ruler.skinEntry()) {}

// Areas come before the captions, so their tint doesn't cover the labels, and the thumb comes last
// to lie on top. A disabled ruler shows areas, markers and cursors at half opacity. Captions stay
// at full opacity, because they have a colour of their own for that state with a skin.
void ScalePainter::DrawControl() {
    DrawScale();
    drawGuides();
    painter_.setOpacity(ruler_.isEnabled() ? 1 : 0.5);
    drawAreas();
    drawCriticalPos();
    painter_.setOpacity(1);
    DrawCaptions();
    painter_.setOpacity(ruler_.isEnabled() ? 1 : 0.5);
    DrawMarker();
    ShowMoveCursor();
    drawThumb();
}

// Counts a piece that reaches in from outside. For a part from 100 to 200, a piece at 97 with half
// width 4 reaches 101 and is drawn, while one at 205 starts at 201 and is not.
bool ScalePainter::isInPart(int x, int halfWidth) const {
    return x + halfWidth >= part_.x() && x - halfWidth <= part_.x() + part_.width();
}

void ScalePainter::DrawScale() {
    if (entry_) {
        drawSkinPiece(painter_, *skin_, *entry_, rect_, entry_->SkinRect, entry_->ClRect);
        return;
    }
    painter_.fillRect(rect_, ruler_.palette().color(QPalette::Button));
    util::Draw3DFrame(painter_, ruler_.palette().color(QPalette::Dark), ruler_.Style() != sRect3D, 0, 0, rect_.width(),
                      rect_.height());
}

void ScalePainter::drawGuides() {
    const ParentQueries& parent = *ruler_.Parent;
    if (!parent.fullSelBound()) return;
    for (int index = 0; index < parent.areaMarkerCount(); ++index) {
        const int x = parent.areaMarkerPos(index);
        // A negative x stands for a guide that isn't shown at the moment.
        if (x >= 0 && isInPart(x, 1))
            drawVerticalLine(painter_, x, 0, rect_.height(), ruler_.CursorStyle(), parent.fullLineColor());
    }
}

// With a view from 0, small 100, critical 400 and big 500, yellow runs to 100, green from there to
// 400 and red on to 500. Without a critical position between 0 and big, green runs up to big. A
// small size of -1 means there is none, and green then starts at the left edge.
void ScalePainter::drawAreas() {
    const double small = ruler_.SmallAreaSize(), big = ruler_.BigAreaSize(), critical = ruler_.CriticalPos();
    auto pixel = [&](double position) { return ruler_.PosToPixel(position, true); };
    const bool hasCritical = critical > 0 && critical < big;
    if (small > ruler_.StartView())
        drawArea(0, pixel(small), entry_ ? entry_->SelectAreaRect : QRect(), entry_ ? entry_->ClSARect : QRect(),
                 plainYellow);
    // Both remaining areas end at big, so nothing of them is in view.
    if (big <= ruler_.StartView()) return;
    drawArea(small == -1 ? 0 : pixel(small), pixel(hasCritical ? critical : big),
             entry_ ? entry_->BigSelectAreaRect : QRect(), entry_ ? entry_->ClBSRect : QRect(), plainGreen);
    if (hasCritical && critical < ruler_.EndView())
        drawArea(pixel(critical), pixel(big), entry_ ? entry_->CriticalSelectAreaRect : QRect(),
                 entry_ ? entry_->ClCSRect : QRect(), plainRed);
}

void ScalePainter::drawArea(int begin, int end, const QRect& skinRect, const QRect& client, const QColor& color) {
    const int height = rect_.height();
    // Also drops a green area turned around by a critical position that lies before the small
    // size.
    if (begin >= end) return;
    if (entry_) {
        drawSkinPiece(painter_, *skin_, *entry_, {begin, 0, end - begin, height}, skinRect, client);
        return;
    }
    QColor tint = color;  // that labels can be read on, in light and dark
    tint.setAlphaF(0.35F);
    // Leaves the top and bottom rows to the frame.
    painter_.fillRect(begin, 1, end - begin, height - 2, tint);
}

void ScalePainter::drawCriticalPos() {
    // A negative position means there is none.
    if (ruler_.CriticalPos() < 0) return;
    const int x = ruler_.PosToPixel(ruler_.CriticalPos(), false);
    if (!isInPart(x, 2)) return;
    if (!entry_) {
        painter_.fillRect(x - 2, 0, 3, rect_.height(), plainRed);
        return;
    }
    const QRect& label = entry_->CriticalLabelRect;
    drawSkinPiece(painter_, *skin_, *entry_, {x - label.width() / 2, 0, label.width(), rect_.height()}, label,
                  {{0, 0}, label.size()});
}

// Ticks have an even distance in pixels, and a tick gets a label once there is room for it. The
// room is judged by the wider of the texts for 0 and for the end of the view, so labels keep their
// distance over the whole width.
void ScalePainter::DrawCaptions() {
    const bool isTime = ruler_.ScaleType() != 0;
    int decimals = 1;
    auto textAt = [&](double position) {
        const auto value = static_cast<std::int64_t>(position);
        return (isTime ? DorvUTILS::TimeToStr(value, decimals) : QString::number(value)) + ruler_.StringAddition();
    };
    const QFontMetrics metrics(ruler_.font());
    auto widest = [&] {
        return std::max(metrics.horizontalAdvance(textAt(0)), metrics.horizontalAdvance(textAt(ruler_.EndView())));
    };
    int textWidth = widest();
    // So far zoomed in, neighbours would read alike.
    for (double least = 100; decimals < 3 && ruler_.dPixelTodPos(2 * textWidth) < least; least /= 10) {
        ++decimals;
        textWidth = widest();
    }
    const int textHeight = metrics.height();
    int step = rect_.width() / 100;
    // Ticks closer than one position would repeat it. On a ruler 800 wide the step is 8 pixels; if
    // one position takes 20 pixels, 8 cover just 0.4 of it and the step becomes 20.
    if (ruler_.dPixelTodPos(step) < 1) step = ruler_.dPosTodPixel(1);
    // A step of 0, as on a very narrow ruler, would keep the loop below from ending.
    step = std::max(step, 1);

    const QPalette palette = ruler_.palette();
    const QColor tickColor = entry_ ? entry_->TickColor : palette.color(QPalette::Shadow);
    const QColor textColor = !entry_              ? palette.color(QPalette::WindowText)
                             : ruler_.isEnabled() ? entry_->TextColor
                                                  : entry_->DisabledTextColor;
    const bool isAtTop = ruler_.MainScaleTicks();
    const int textTop = isAtTop ? 6 : rect_.height() - 6 - textHeight;
    painter_.setFont(ruler_.font());
    painter_.setPen(textColor);
    int sinceLabel = 0;
    for (int x = 0; x <= rect_.width(); x += step, sinceLabel += step) {
        // With a step of 8 and texts 30 wide, 60 pixels are needed, so the labels stand at 64, 128
        // and so on. The left edge has none, as counting starts there.
        const bool hasLabel = sinceLabel >= 2 * textWidth;
        if (hasLabel) sinceLabel = 0;
        // Skipped after the label count has been updated, so a partial repaint puts labels at the
        // same places as a full one.
        if (!isInPart(x, textWidth)) continue;
        const int length = hasLabel ? 6 : 4;
        drawVerticalLine(painter_, x, isAtTop ? 1 : rect_.height() - length, isAtTop ? length : rect_.height() - 1, 0,
                         tickColor);
        // A label that would run over the right edge is left out, though its tick keeps the longer
        // form.
        if (hasLabel && x + textWidth / 2 < rect_.width())
            painter_.drawText(QRect(x - textWidth, textTop, 2 * textWidth, textHeight),
                              Qt::AlignHCenter | Qt::TextSingleLine, textAt(ruler_.PixelToPos(x, false)));
    }
}

// Markers that are hidden or outside the ruler are passed over. Being active takes precedence over
// being fixed in the choice of the skin's picture.
void ScalePainter::DrawMarker() {
    const TDorvMarkers3& markers = ruler_.Markers();
    for (int index = 0; index < markers.Count(); ++index) {
        const TDorvMarker3& marker = *markers.GetMarker(index);
        const int x = ruler_.PosToPixel(marker.Value(), false);
        if (!marker.Visible() || x < 0 || x > rect_.width()) continue;
        const bool isActive = index == markers.ActivedMarker();
        if (entry_) {
            drawCentred(x, entry_->YForMarker,
                        isActive       ? entry_->ActivedMarkerRect
                        : marker.Fixed ? entry_->FixedMarkerRect
                                       : entry_->MarkerRect);
            continue;
        }
        const QColor color = isActive ? plainRed : plainGreen;
        drawVerticalLine(painter_, x, 0, rect_.height(), ruler_.CursorStyle(), color);
        if (!marker.Caption().isEmpty()) {
            // Relies on the font that DrawCaptions() has set on the painter, so the captions must
            // be drawn earlier.
            const QFontMetrics metrics = painter_.fontMetrics();
            // The caption goes to the edge opposite the ticks, on a filled ground that keeps it
            // readable over what is already drawn.
            const QRect place(x + 7, ruler_.MainScaleTicks() ? rect_.height() - metrics.height() - 1 : 1,
                              metrics.horizontalAdvance(marker.Caption()), metrics.height());
            painter_.fillRect(place, ruler_.palette().color(QPalette::Button));
            painter_.setPen(color);
            painter_.drawText(place, Qt::AlignLeft | Qt::TextSingleLine, marker.Caption());
        }
        DrawTriangle(x, color);
    }
}

/// Points down from the top edge.
void ScalePainter::DrawTriangle(int x, const QColor& color) {
    painter_.setPen(Qt::NoPen);
    painter_.setBrush(color);
    // The upper corners are kept off the frame at both sides: at x 2 the left one lies at 1
    // instead of -2.
    painter_.drawPolygon(QPolygon({{std::max(x - 4, 1), 0}, {x, 4}, {std::min(x + 4, rect_.width() - 1), 0}}));
}

// Needs a skin entry. Both x and y mean the middle of the picture, which is drawn in its own size.
void ScalePainter::drawCentred(int x, int y, const QRect& skinRect) {
    if (isInPart(x, skinRect.width()))
        drawSkinPiece(painter_, *skin_, *entry_,
                      {QPoint(x - skinRect.width() / 2, y - skinRect.height() / 2), skinRect.size()}, skinRect,
                      {{0, 0}, skinRect.size()});
}

// Drawn before the thumb, which therefore covers it where the two meet.
void ScalePainter::ShowMoveCursor() {
    if (!ruler_.MoveCursorMode()) return;
    drawCursor(ruler_.PosToPixel(ruler_.MoveCursorPos(), false), entry_ ? entry_->MoveCursorRect : QRect(),
               entry_ ? entry_->SmallMoveCursorRect : QRect(), entry_ ? entry_->YForMoveCursor : 0, rect_.height() - 4);
}

void ScalePainter::drawThumb() {
    if (!ruler_.ShowThumb()) return;
    drawCursor(ruler_.PosToPixel(ruler_.SelectPos(), false), entry_ ? entry_->CursorRect : QRect(),
               entry_ ? entry_->SmallCursorRect : QRect(), entry_ ? entry_->YForSmallCursor : 0,
               rect_.height() - plainThumb);
}

// The thumb and the playback cursor have one shape.
void ScalePainter::drawCursor(int x, const QRect& skinRect, const QRect& smallSkinRect, int smallY, int point) {
    // A skin offers two forms: with ttTop a small picture centred at its own height, otherwise one
    // over the full height of the ruler. Without a skin a pointed plate is drawn whose tip lies at
    // point.
    if (!isInPart(x, 2 * plainThumb)) return;
    if (entry_ && ruler_.ThumbType() == ttTop) {
        drawCentred(x, smallY, smallSkinRect);
    } else if (entry_) {
        constexpr int headHeight = 12;
        // The client rectangle starts below the head of the picture, which keeps those top 12 rows
        // apart from the rest.
        drawSkinPiece(painter_, *skin_, *entry_, {x - skinRect.width() / 2, 0, skinRect.width(), rect_.height()},
                      skinRect, {0, headHeight, skinRect.width(), skinRect.height() - headHeight});
    } else {
        // The sides run straight down for two thirds of the way to the tip: on a ruler 30 high the
        // tip is at 26 and the shoulder at 17.
        const int shoulder = 2 * point / 3;
        painter_.setPen(ruler_.palette().color(QPalette::WindowText));
        painter_.setBrush(ruler_.palette().color(QPalette::Button));
        painter_.drawPolygon(QPolygon({{x - plainThumb, 2},
                                       {x - plainThumb, shoulder},
                                       {x, point},
                                       {x + plainThumb, shoulder},
                                       {x + plainThumb, 2}}));
    }
}

}  // namespace folioport::mediacontrols
