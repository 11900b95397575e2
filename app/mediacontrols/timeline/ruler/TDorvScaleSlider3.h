#pragma once

#include <QImage>
#include <QTimer>
#include <QWidget>
#include <functional>

#include "app/controls/Skin.h"
#include "app/mediacontrols/timeline/items/ParentQueries.h"

namespace folioport::mediacontrols {

struct TDorvScaleSliderSkinData3;

enum TDorvBorderStyle { sRect3D, sFlatRect, sFlatRoundRect };
/// How high the thumb is.
enum TDorvMTThumbType { ttTop, ttCenter };
enum TriangleMode { pointsDown, pointsUp, pointsBoth };

/// A ruler over a range of positions, of which a part is in view. The mouse moves its thumb and its markers, and zooms.
/// Alone or above the lines of a timeline, whose horizontal layout follows its view.
class TDorvScaleSlider3 : public QWidget, public controls::SkinControl {
public:
    explicit TDorvScaleSlider3(QWidget* parent = nullptr);
    ~TDorvScaleSlider3() override;

    // The range and the view of it. The view is always ordered, inside the range, and at least one unit wide where the
    // range is. Setters ignore a change within one whole unit.
    double MinPos() const { return minPos_; }
    void SetMinPos(double position);
    double MaxPos() const { return maxPos_; }
    void SetMaxPos(double position);
    double StartView() const { return startView_; }
    void SetStartView(double position);
    double EndView() const { return endView_; }
    void SetEndView(double position);
    void SetViewRange(double start, double end);
    void Scrolling(double delta);
    /// 0: in, around the position; 1: out; 2: the whole range.
    void Zoomed(int kind);
    void ZoomIn() { Zoomed(0); }
    void ZoomOut() { Zoomed(1); }
    void ZoomFull() { Zoomed(2); }

    double SelectPos() const { return selectPos_; }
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

    // The playback cursor. While it is shown, the ruler takes no mouse input; it pages to keep the cursor in view.
    void BeginMoveCursor();
    void EndMoveCursor();
    void DrawMoveCursor(double position);
    double MoveCursorPos() const { return moveCursorPos_; }
    bool MoveCursorMode() const { return isPlaying_; }

    /// Meanwhile the ruler, and the lines under it, show their last picture.
    void BeginUpdate();
    void EndUpdate();

    TDorvMarkers3& Markers() { return markers_; }
    const TDorvMarkers3& Markers() const { return markers_; }

    bool ShowThumb() const { return showsThumb_; }
    void SetShowThumb(bool shows);
    /// Ticks hang from the top edge.
    bool MainScaleTicks() const { return hasTicksAtTop_; }
    void SetMainScaleTicks(bool atTop);
    bool ZoomByMouse = true;
    TDorvBorderStyle Style() const { return style_; }
    void SetStyle(TDorvBorderStyle style);
    TDorvMTThumbType ThumbType() const { return thumbType_; }
    void SetThumbType(TDorvMTThumbType type);
    /// The length of dashes; 0 for lines without gaps.
    int CursorStyle() const { return cursorStyle_; }
    void SetCursorStyle(int dash);
    /// 0: labels are numbers; else times.
    int ScaleType() const { return scaleType_; }
    void SetScaleType(int type);
    /// Follows each label.
    const QString& StringAddition() const { return stringAddition_; }
    void SetStringAddition(const QString& text);
    bool TabStop() const { return focusPolicy() != Qt::NoFocus; }
    void SetTabStop(bool takesFocus);

    /// The pixel of a position in the view, rounded once; Clip keeps it inside the ruler.
    int PosToPixel(double position, bool Clip) const;
    double PixelToPos(int x, bool Clip) const;
    int dPosTodPixel(double length) const;
    double dPixelTodPos(int width) const;
    double XToFrame(int x) const { return PixelToPos(x, false); }
    int FrameToX(double position) const { return PosToPixel(position, false); }
    int GetThumbWidth() const;
    int CalcMinHeight();

    enum Hit { hitNothing = 0, hitThumb = 1, hitMarker = 2, hitFixedMarker = 4 };
    /// `marker` gets the index of the marker there, or −1.
    Hit HitTest(int x, int y, int* marker = nullptr) const;

    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    // For the timeline that holds the ruler.
    /// Never null.
    ParentQueries* Parent = &ParentQueries::none();
    /// The first argument of all events but OnPosChanging; null for the ruler itself.
    QWidget* EventSender = nullptr;
    std::function<void(bool SpanChanged)> OnChangeArea;
    std::function<void(bool)> OnChangeFullLine;
    void MarkerChange();

    std::function<void(QWidget*Sender)> OnClick, OnDblClick;
    std::function<void(QWidget*Sender, Qt::MouseButton, Qt::KeyboardModifiers, int X, int Y)> OnMouseDown, OnMouseUp;
    std::function<void(QWidget* Sender, Qt::KeyboardModifiers, int X, int Y)> OnMouseMove;
    std::function<void(QWidget*Sender)> OnEnter, OnExit;  // the focus
    std::function<void(QWidget*Sender)> OnMouseEnter, OnMouseLeave;
    std::function<void(QWidget* Sender, int Index, double& NewValue)> OnMarkerPosChanging;
    std::function<void(QWidget* Sender, int Index)> OnMarkerPosChange;
    std::function<void(QWidget* Sender)> OnViewRangeChange;
    std::function<void(QWidget* Sender, double& NewPos, bool& Accept)> OnPosChanging;
    std::function<void(QWidget* Sender)> OnPosChange;

    QSize sizeHint() const override { return {400, 24}; }

private:
    double minPos_ = 0, maxPos_ = 9000;
    double startView_ = 0, endView_ = 9000;
    double selectPos_ = 0, moveCursorPos_ = -1;
    double minCursorPos_ = -1, maxCursorPos_ = -1, criticalPos_ = -1;
    double smallAreaSize_ = 0, bigAreaSize_ = 0;
    bool isPlaying_ = false;
    bool showsThumb_ = true, hasTicksAtTop_ = true;
    TDorvBorderStyle style_ = sRect3D;
    TDorvMTThumbType thumbType_ = ttCenter;
    int cursorStyle_ = 1, scaleType_ = 1;
    QString stringAddition_;
    TDorvMarkers3 markers_;
};

}  // namespace folioport::mediacontrols
