#pragma once

#include <QImage>
#include <QPointer>
#include <QTimer>
#include <QWidget>
#include <algorithm>
#include <functional>

#include "app/controls/Skin.h"
#include "app/mediacontrols/timeline/items/ParentQueries.h"
#include "app/mediacontrols/timeline/ruler/ScaleView.h"

namespace folioport::mediacontrols {

struct TDorvScaleSliderSkinData3;

enum TDorvBorderStyle { sRect3D, sFlatRect, sFlatRoundRect };
/// How high the thumb is.
enum TDorvMTThumbType { ttTop, ttCenter };

/// A ruler over a range of positions, of which a part is in view. The mouse moves its thumb and its markers, and zooms.
/// Alone or above the lines of a timeline, whose horizontal layout follows its view.
class TDorvScaleSlider3 : public QWidget, public controls::SkinControl {
public:
    explicit TDorvScaleSlider3(QWidget* parent = nullptr);

    // The range, and the part of it in view: always ordered, inside the range, and at least one unit wide where the
    // range is. Setters ignore a change within one whole unit, and what is no number.
    double MinPos() const { return view_.min(); }
    void SetMinPos(double position);
    double MaxPos() const { return view_.max(); }
    void SetMaxPos(double position);
    double StartView() const { return view_.start(); }
    void SetStartView(double position);
    double EndView() const { return view_.end(); }
    void SetEndView(double position);
    void SetViewRange(double start, double end);
    void Scrolling(double delta);
    /// 0: in, around the position; 1: out; 2: the whole range.
    void Zoomed(int kind);
    void ZoomIn() { Zoomed(0); }
    void ZoomOut() { Zoomed(1); }
    void ZoomFull() { Zoomed(2); }

    double SelectPos() const { return selectPos_; }
    /// Refuses what lies outside the range.
    void SetSelectPos(double position);
    /// Limits of the position; negative for none, like the critical position.
    double MinCursorPos() const { return minCursorPos_; }
    void SetMinCursorPos(double position);
    double MaxCursorPos() const { return maxCursorPos_; }
    void SetMaxCursorPos(double position);
    double CriticalPos() const { return criticalPos_; }
    void SetCriticalPos(double position);
    /// Where the capacity areas end.
    double SmallAreaSize() const { return smallAreaSize_; }
    void SetSmallAreaSize(double position);
    double BigAreaSize() const { return bigAreaSize_; }
    void SetBigAreaSize(double position);

    /// Shows the playback cursor; the mouse then drags nothing.
    void BeginMoveCursor();
    void EndMoveCursor();
    /// The view pages forward to keep the cursor in sight.
    void DrawMoveCursor(double position);
    double MoveCursorPos() const { return moveCursorPos_; }
    bool MoveCursorMode() const { return isPlaying_; }

    /// Meanwhile the ruler, and the lines under it, show their last picture.
    void BeginUpdate();
    void EndUpdate();

    TDorvMarkers3& Markers() { return markers_; }
    const TDorvMarkers3& Markers() const { return markers_; }

    bool ShowThumb() const { return showsThumb_; }
    void SetShowThumb(bool shows) { set(showsThumb_, shows); }
    /// Ticks hang from the top edge.
    bool MainScaleTicks() const { return hasTicksAtTop_; }
    void SetMainScaleTicks(bool atTop) { set(hasTicksAtTop_, atTop); }
    bool ZoomByMouse = true;
    TDorvBorderStyle Style() const { return style_; }
    void SetStyle(TDorvBorderStyle style);
    TDorvMTThumbType ThumbType() const { return thumbType_; }
    void SetThumbType(TDorvMTThumbType type) { set(thumbType_, type); }
    /// The length of dashes; 0 for lines without gaps.
    int CursorStyle() const { return cursorStyle_; }
    void SetCursorStyle(int dash);
    /// 0: labels are numbers; else times.
    int ScaleType() const { return scaleType_; }
    void SetScaleType(int type) { set(scaleType_, std::max(type, 0)); }
    /// Follows each label.
    const QString& StringAddition() const { return stringAddition_; }
    void SetStringAddition(const QString& text) { set(stringAddition_, text); }
    bool TabStop() const { return focusPolicy() != Qt::NoFocus; }
    void SetTabStop(bool takesFocus) { setFocusPolicy(takesFocus ? Qt::StrongFocus : Qt::NoFocus); }

    /// The pixel of a position, rounded once; Clip keeps it inside the ruler, or the position inside the range.
    int PosToPixel(double position, bool Clip) const;
    double PixelToPos(int x, bool Clip) const;
    int dPosTodPixel(double length) const { return view_.toWidth(length, width()); }
    double dPixelTodPos(int pixels) const { return view_.toLength(pixels, width()); }
    double XToFrame(int x) const { return PixelToPos(x, false); }
    int FrameToX(double position) const { return PosToPixel(position, false); }
    int GetThumbWidth() const;
    int CalcMinHeight();

    enum Hit { hitNothing = 0, hitThumb = 1, hitMarker = 2, hitFixedMarker = 4 };
    /// `marker` gets the index of the marker there, or −1.
    Hit HitTest(int x, int y, int* marker = nullptr) const;

    void SetSkinData(controls::Skin* skin) override;
    /// Null without a skin.
    const TDorvScaleSliderSkinData3* skinEntry() const;
    void ChangeSkinData() override { update(); }

    // For the timeline that holds the ruler.
    /// Never null.
    ParentQueries* Parent = &ParentQueries::none();
    /// The first argument of all events but OnPosChanging; null for the ruler itself.
    QPointer<QWidget> EventSender;
    /// The view has changed, and perhaps its span.
    std::function<void(bool SpanChanged)> OnChangeArea;
    /// What is drawn across the lines has changed.
    std::function<void(bool)> OnChangeFullLine;
    /// Gets the marker that has changed, or null for a change of the list.
    void ChangeMarkerEvent(TDorvMarker3* marker);
    /// For what markers don't tell of themselves.
    void MarkerChange() { ChangeMarkerEvent(nullptr); }

    std::function<void(QWidget*Sender)> OnClick, OnDblClick;
    std::function<void(QWidget*Sender, Qt::MouseButton, Qt::KeyboardModifiers, int X, int Y)> OnMouseDown, OnMouseUp;
    std::function<void(QWidget* Sender, Qt::KeyboardModifiers, int X, int Y)> OnMouseMove;
    std::function<void(QWidget*Sender)> OnEnter, OnExit;  // with the focus
    std::function<void(QWidget*Sender)> OnMouseEnter, OnMouseLeave;
    std::function<void(QWidget* Sender, int Index, double& NewValue)> OnMarkerPosChanging;
    std::function<void(QWidget* Sender, int Index)> OnMarkerPosChange;
    std::function<void(QWidget* Sender)> OnViewRangeChange;
    /// While the thumb is dragged.
    std::function<void(QWidget* Sender, double& NewPos, bool& Accept)> OnPosChanging;
    /// At the end of a gesture that has changed the position.
    std::function<void(QWidget* Sender)> OnPosChange;

    QSize sizeHint() const override { return {400, minHeight_}; }
    QSize minimumSizeHint() const override { return {0, minHeight_}; }

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void changeEvent(QEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    enum class Gesture { none, press, thumb, marker, fixedMarker, zoom, release };

    void set(auto& member, const auto& value) {
        if (member == value) return;
        member = value;
        update();
    }
    QWidget* sender() { return EventSender ? EventSender.data() : this; }
    void changeView(const std::function<void()>& change);
    void changeRange(double min, double max);
    void changeLimit(double& limit, double position, bool isBeyond);
    void updateCursor(double position);
    void showBorder();

    void press(QPoint point);
    void drag(QPoint point);
    void dragThumb(int x);
    void dragMarker(int x);
    void zoom(int x);
    void hover(QPoint point);
    void release(int x);
    void endGesture();
    bool canScroll(int direction) const;
    void scrollTowards(int direction);
    void scrollOn();

    ScaleView view_;
    double selectPos_ = 0, moveCursorPos_ = -1;
    double minCursorPos_ = -1, maxCursorPos_ = -1, criticalPos_ = -1;
    double smallAreaSize_ = 0, bigAreaSize_ = 0;
    TDorvMarkers3 markers_;

    bool showsThumb_ = true, hasTicksAtTop_ = true;
    TDorvBorderStyle style_ = sRect3D;
    TDorvMTThumbType thumbType_ = ttCenter;
    int cursorStyle_ = 1, scaleType_ = 1;
    QString stringAddition_;
    int minHeight_ = 24;

    controls::Skin* skin_ = nullptr;
    Subscription skinSubscription_;
    QImage picture_;  // what was painted last
    int updateCount_ = 0;
    bool isPlaying_ = false;

    Gesture gesture_ = Gesture::none;
    TDorvMarker3* grabbedMarker_ = nullptr;
    int grabOffset_ = 0;  // from the pixel of what is dragged to the pointer
    int pointerX_ = 0, pressX_ = 0, zoomX_ = 0;
    bool canZoom_ = false;
    bool hasMovedMarker_ = false, hasNewPosition_ = false;
    QTimer scrollTimer_;
    int scrollDirection_ = 0;
};

}  // namespace folioport::mediacontrols
