#pragma once

#include <QAbstractScrollArea>
#include <QImage>
#include <functional>

namespace folioport::window {

/// One page, white on a quiet ground: scrolled by wheel, keys and dragging, in any size. It draws no page itself, but
/// shows the picture that it's given, stretched until there is one of the right size.
class PageView : public QAbstractScrollArea {
public:
    enum class Edge { top, bottom };

    explicit PageView(QWidget* parent = nullptr);

    /// Shows a page without a picture, or one whose `reason` says why it can't have one. The size is in millimetres.
    void SetPage(const QSizeF& size, const QString& reason = {});
    void SetPicture(const QImage& picture);
    void ClearPage();
    bool hasPage() const { return !size_.isEmpty(); }

    /// A percentage, tagDcmPreview::fitPage or fitWidth. The point under `anchor` (in the viewport) stays there.
    int zoom() const { return zoom_; }
    void SetZoom(int zoom, QPoint anchor);
    void SetZoom(int zoom) { SetZoom(zoom, viewport()->rect().center()); }
    /// To the next of the fixed steps.
    void zoomStep(bool in, QPoint anchor);
    void zoomStep(bool in) { zoomStep(in, viewport()->rect().center()); }
    /// The present size, in percent.
    int percentage() const;

    void scrollTo(Edge edge);
    QPoint place() const;
    void SetPlace(QPoint place);

    /// In what size a page of these millimetres is to be drawn, in device pixels.
    QSize pictureSize(const QSizeF& size) const;

    /// `pictureSize` has changed.
    std::function<void()> OnResize;
    std::function<void()> OnZoomChange;
    /// The user scrolls past an end of the page, or asks for the first (−2) or last page (2).
    std::function<void(int step)> OnTurn;

protected:
    bool viewportEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void changeEvent(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    QSizeF fullSize(const QSizeF& millimetres) const;
    double scaleFor(const QSizeF& millimetres) const;
    QSize pagePixels(const QSizeF& millimetres) const;
    QPointF pageStart() const;
    void layOut();
    void scrollOrTurn(int distance);
    void updateCursor();

    QSizeF size_;  // of the page, in millimetres; empty without one
    QString reason_;
    QImage picture_;
    int zoom_;
    qreal ratio_ = 0;
    QPoint wheelRest_;  // not yet a whole notch
    QPoint dragPoint_;
    bool isDragging_ = false;
    bool showsFocus_ = false;
};

}  // namespace folioport::window
