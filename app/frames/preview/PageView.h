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
    /// The picture has the right size, so it isn't only a stand-in.
    bool isSharp() const { return picture_.size() == pictureSize(size_); }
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
    /// The user wants to go so many pages on, perhaps more than there are, and to see this end of the page.
    std::function<void(int step, Edge edge)> OnTurn;

protected:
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
    void drawPage(QPainter& painter, const QRect& page, qreal ratio);
    void scrollOrTurn(int distance);

    QSizeF size_;  // of the page, in millimetres; empty without one
    QString reason_;
    QImage picture_, shadow_;
    int zoom_;
    QSize laidOutPixels_;
    qreal ratio_ = 0;   // of the last paint
    QPoint wheelRest_;  // not yet a whole notch
    QPoint dragPoint_;
    bool showsFocus_ = false;
};

}  // namespace folioport::window
