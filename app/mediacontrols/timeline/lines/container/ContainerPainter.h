#pragma once

#include <QImage>
#include <QPainter>

namespace folioport::mediacontrols {

class ContainerGesture;
class TDorvLine3;
class TDorvLineContainer3;
struct TDorvTimeLineParam3;

/// Keeps the picture of all lines in view, and draws over it what belongs to none of them: frames, guides, markers and
/// cursors. Painting changes nothing but that picture.
class ContainerPainter {
public:
    explicit ContainerPainter(TDorvLineContainer3& container);

    /// The items have other places.
    void invalidate() { isStale_ = true; }
    /// The next time the picture is brought up to date also during an update.
    void force() { isForced_ = true; }
    void paint(QPainter& painter);

    /// Where material from outside would land; null for nowhere.
    void setDropRect(TDorvLine3* line, double start, double end);
    TDorvLine3* dropLine() const { return dropLine_; }

private:
    void refresh(qreal ratio);
    void drawMarks(QPainter& painter);
    void drawLine(QPainter& painter, int x, const QColor& color) const;

    TDorvLineContainer3& container_;
    TDorvTimeLineParam3& param_;
    QImage picture_;
    bool isStale_ = true, isForced_ = false;
    TDorvLine3* dropLine_ = nullptr;
    double dropStart_ = 0, dropEnd_ = 0;
};

}  // namespace folioport::mediacontrols
