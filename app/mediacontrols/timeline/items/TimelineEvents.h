#pragma once

#include <QKeyEvent>
#include <QPainter>
#include <QPoint>
#include <QRect>
#include <QWidget>
#include <functional>

namespace folioport::mediacontrols {

class TDorvBaseLine3;
class TDorvDrawItem3;
class TDorvEnvelope3;
class TDorvLine3;
class TDorvLineGroup3;
class TDorvSelection3;

/// What happens to a selection while it is changed.
enum TDorvTLSelChanging {
    selBegin,    // a change begins
    selStart,    // the start has moved; also the whole selection
    selEnd,      // only the end has moved
    selFadeIn,   // the fade-in has changed
    selFadeOut,  // the fade-out has changed
    selFinish,   // the change ends
    selNone,     // no change is pending
};

/// What the pointer is over, and could be grabbed there.
enum TDorvTLTryChangeCursor {
    tccHeadWidth,
    tccLineHeight,
    tccGroupHeight,
    tccSelectionStart,
    tccSelectionEnd,
    tccFadeIn,
    tccFadeOut,
    tccEnvelopeLine,
    tccEnvelopePoint,
    tccSelection,
};

enum class DragState { enter, leave, move };

/// The events of a timeline. They are stored here only; items reach them through the parameter block. Sender is the
/// timeline, or the container that has none.
struct TimelineEvents {
    template <class... Arguments>
    using Event = std::function<void(QWidget* Sender, Arguments...)>;

    using EnvelopePointEvent =
        Event<TDorvLine3* /*Line*/, TDorvSelection3* /*Selection*/, TDorvEnvelope3* /*Envelope*/, int /*PointIndex*/>;
    EnvelopePointEvent OnAddEnvelopePoint, OnDeleteEnvelopePoint, OnChangeEnvelopePoint;

    Event<TDorvTLSelChanging, TDorvLine3*, TDorvSelection3*, double /*SPos*/, double /*EPos*/, double /*FIN*/,
          double /*FOUT*/>
        OnSelectionChange;
    /// May change the four times.
    Event<TDorvTLSelChanging, TDorvLine3*, TDorvSelection3*, double&, double&, double&, double&> OnSelectionChanging;

    Event<TDorvLine3*, TDorvSelection3*, bool& /*Accept*/> OnStartSelDrag;
    Event<TDorvSelection3*, TDorvLine3* /*NewLine*/, double& /*startpos*/, double& /*endpos*/, bool& /*Accept*/>
        OnMoveSelDrag;
    Event<TDorvLine3*, TDorvSelection3*, TDorvLine3* /*OldLine*/> OnEndSelDrag;

    Event<TDorvLine3*, bool& /*Accept*/> OnStartLineDrag;
    Event<TDorvLine3*, TDorvLineGroup3*, int /*NewIndex*/, int /*IndexInGroup*/, int /*GlobalIndex*/, bool& /*Accept*/>
        OnMoveLineDrag;
    Event<TDorvLine3*, TDorvLineGroup3* /*OldGroup*/, int /*OldIndexInGroup*/> OnEndLineDrag;

    Event<TDorvLineGroup3*, bool& /*Accept*/> OnStartGroupDrag;
    Event<TDorvLineGroup3*, int /*NewIndex*/, int /*NewGlobalIndex*/, bool& /*Accept*/> OnMoveGroupDrag;
    Event<TDorvLineGroup3*, int /*OldIndex*/, int /*OldGlobalIndex*/> OnEndGroupDrag;

    Event<TDorvBaseLine3*, int& /*height*/> OnLineResizing;
    Event<TDorvBaseLine3*, int /*height*/> OnLineResize;
    Event<TDorvLineGroup3*, bool /*Expand*/, bool& /*Accept*/> OnGroupExpanding;
    Event<TDorvLineGroup3*, bool /*Expand*/> OnGroupExpand;

    /// Material from outside; Source is null when it comes from another program.
    Event<QObject* /*Source*/, int /*X*/, int /*Y*/> OnDragDrop, OnEndDrag;
    Event<QObject* /*Source*/, int /*X*/, int /*Y*/, DragState, bool& /*Accept*/> OnDragOver;

    Event<Qt::MouseButton, Qt::KeyboardModifiers, int /*X*/, int /*Y*/, TDorvDrawItem3*> OnMouseDown, OnMouseUp;
    Event<Qt::KeyboardModifiers, int /*X*/, int /*Y*/, TDorvDrawItem3*> OnMouseMove;
    Event<TDorvDrawItem3*, int /*Param*/> OnDblClick;
    Event<TDorvDrawItem3*> OnSelectItem;

    /// Accept false: the item isn't drawn but for what the handler draws. The painter's origin is the item's corner.
    Event<TDorvDrawItem3*, QPainter&, const QRect&, bool& /*Accept*/> OnBeginDraw;
    Event<TDorvDrawItem3*, QPainter&, const QRect&> OnEndDraw;
    Event<QPainter&, const QRect&, bool& /*DefaultDraw*/> OnDropRectDraw, OnDragRectDraw;

    /// TLSender is the item, or the envelope, under the pointer.
    Event<void* /*TLSender*/, TDorvTLTryChangeCursor, bool& /*Accept*/> OnTryChangeCursor;
    Event<QPoint& /*MousePos*/> OnContextPopup;
    /// A handler that accepts the event consumes the key.
    Event<QKeyEvent*> OnKeyDown, OnKeyPress, OnKeyUp, OnWMChar;
};

}  // namespace folioport::mediacontrols
