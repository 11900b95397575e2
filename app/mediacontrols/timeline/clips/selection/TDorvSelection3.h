#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/mediacontrols/timeline/clips/envelope/TDorvEnvelope3.h"
#include "app/mediacontrols/timeline/clips/selection/SelectionGesture.h"
#include "app/mediacontrols/timeline/items/TDorvDrawItem3.h"

namespace folioport::mediacontrols {

class SelectionLine;
class TDorvLine3;

/// A clip on a line: a range of time with fades and envelopes. Its times are the truth: rectangles come from them, the
/// view and the line whenever they are asked for. Points and rectangles are those of the track area.
class TDorvSelection3 : public TDorvDrawItem3 {
public:
    TDorvSelection3();
    ~TDorvSelection3() override;

    /// Null while it is on none.
    TDorvLine3* Line() const;

    // Times. Equal ones change nothing, and neither do those that aren't finite. The range stays as long as its fades.
    double StartPos() const { return start_; }
    double EndPos() const { return end_; }
    double length() const { return end_ - start_; }
    /// Trims the left edge: the envelopes keep their values where they are. With `isForced` an equal start is a change
    /// too, which EndExternChange reports.
    void SetStartPos(double start, bool isForced = false);
    /// Trims the right edge.
    void SetEndPos(double end, bool isForced = false);
    /// With a new start only, a trim of the left edge. Otherwise a move, and a trim of the right edge where the length
    /// changes.
    void SetPos(double start, double end);
    /// Keeps the length.
    void Move(double start) { SetPos(start, start + length()); }

    double FadeIn() const { return fadeIn_; }
    double FadeOut() const { return fadeOut_; }
    /// Ignored when the fades would be longer than the selection.
    void SetFadeIn(double duration);
    void SetFadeOut(double duration);
    /// For a handle that is dragged to that distance from its edge. It stops at the other fade.
    void SetFadeInFromScr(int pixels);
    void SetFadeOutFromScr(int pixels);
    /// Fades are shown and can be grabbed.
    bool FadeEnabled() const { return hasFades_; }
    void SetFadeEnabled(bool isEnabled);

    /// While the selection is moved or trimmed; a negative one never snaps to other selections.
    int MoveSnapClass = 0;
    /// Which moving classes snap to this selection: 0 for all.
    int AcceptSnapClass = 0;

    // A trim that the line drives goes through any number of SetStartPos or SetEndPos between these two. Only at the
    // end do the envelopes forget what lies beyond the edge, and OnSelectionChange comes.
    void BeginExternChange(bool isRightEdge);
    void EndExternChange();

    // Envelopes, drawn and hit in their order.
    /// It is active then. Null for a value that isn't finite.
    TDorvEnvelope3* AddEnvelope(TDorvTLEnvelopeType type, double startValue, double endValue);
    int GetEnvelopeCount() const { return static_cast<int>(envelopes_.size()); }
    /// Null for an index that doesn't exist.
    TDorvEnvelope3* GetEnvelope(int index) const;
    void DeleteEnvelope(int index);
    void ClearEnvelope();
    /// The one that the mouse edits; −1 and null for none.
    int ActiveEnvelopeIndex() const { return activeEnvelope_; }
    TDorvEnvelope3* ActiveEnvelope() const { return GetEnvelope(activeEnvelope_); }
    void SetActiveEnvelopeIndex(int index);
    /// The envelope at a point that counts from the corner of DrawRect. `first` and `second` are its point there, or
    /// the ends of its segment, or −1.
    TDorvEnvelope3* GetEnvelopeByCoordinate(int x, int y, int& first, int& second);

    // For the envelopes. Pixels count from the corner of ViewRect.
    EnvelopeScale envelopeScale() const;
    QRect envelopeRect(const TDorvEnvelope3& envelope) const;
    /// The whole selection, also what isn't in view.
    QRect wholeRect() const { return DrawRect().translated(-ViewRect().topLeft()); }

    QRect DrawRect() const override;
    /// The part of DrawRect that the view has room for.
    QRect ViewRect() const override;
    /// Edges that differ from those of DrawRect get the times of their pixels.
    void SetDrawRect(const QRect& rect) override;
    QRect GetItemRect() const override;
    bool IsVisible() const override;

    void SetSelected(bool isSelected) override;
    void SetEnabled(bool isEnabled) override;

    using Hit = SelectionGesture::Hit;
    /// The values of MouseState.
    using State = SelectionGesture::State;
    int HitTest(const QPoint& point, TDorvDrawItem3* item = nullptr) override;
    /// Answers the state. It is above 0 when the selection has the gesture.
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) override;
    /// Reports what the gesture has changed, and changes nothing more: it ends gestures whose release never comes too.
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    bool DblClick(const QPoint& point) override;

    /// Draws into the picture of the line, as opaque as the painter says.
    void Draw(QPainter& painter) override;
    void dropPicture() override;

protected:
    QRect GetRectForPaint() const override;
    void DrawItem(QPainter& painter, const QRect& rect) override;
    void DrawInternalArea(QPainter& painter, const QRect& rect) override;
    void DrawAfterEvent(QPainter& painter) override;

private:
    friend class SelectionGesture;

    struct Times {
        double start, end, fadeIn, fadeOut;
    };
    /// All that the picture depends on but for what calls RedrawMe.
    struct Look {
        QRect whole;
        int fadeIn = 0, fadeOut = 0;
        double pixelsPerUnit = 0;
        QFont font;

        bool isLike(const Look& other) const;
    };

    SelectionLine* line() const;
    const ParentQueries& parent() const;

    Times times() const { return {start_, end_, fadeIn_, fadeOut_}; }
    /// Sets what OnSelectionChanging makes of the wanted times.
    void negotiate(TDorvTLSelChanging kind, const Times& wanted);
    void announce(TDorvTLSelChanging kind) { negotiate(kind, times()); }
    /// Raises OnSelectionChange when a change is pending.
    void report();
    void setRange(double start, double end);
    void dragFade(TDorvTLSelChanging kind, int pixels, double old, double longest, double Times::*fade);
    void forEachEnvelope(const std::function<void(TDorvEnvelope3&)>& work);

    int fadeWidth(double duration) const { return parent().lenToPixels(duration); }
    int trackWidth() const;
    QColor fadeColor() const;
    void drawBar(QPainter& painter);

    double start_ = 0, end_ = 0, fadeIn_ = 0, fadeOut_ = 0;
    std::vector<std::unique_ptr<TDorvEnvelope3>> envelopes_;
    SelectionGesture gesture_{*this};
    Look look_;
    int activeEnvelope_ = -1;
    TDorvTLSelChanging change_ = selNone;
    bool hasFades_ = true;
    bool isNegotiating_ = false;
};

}  // namespace folioport::mediacontrols
