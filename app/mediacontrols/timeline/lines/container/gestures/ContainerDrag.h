#pragma once

#include <QPainter>
#include <QPoint>

#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"
#include "app/mediacontrols/timeline/items/callHandler.h"

namespace folioport::mediacontrols {

class TDorvLineContainer3;

/// Something that is dragged over the lines of a container. Any of its events can end it; then it goes on with nothing.
class ContainerDrag {
public:
    explicit ContainerDrag(TDorvLineContainer3& container);
    virtual ~ContainerDrag() = default;

    /// Takes it at the pressed point. False when a handler refuses.
    virtual bool begin(const QPoint& point) = 0;
    virtual void moveTo(const QPoint& point) = 0;
    virtual void drop() = 0;
    /// In any case, after the drop or without one.
    virtual void end() { isOver_ = true; }
    /// The container is deleted.
    void abandon() { isOver_ = true; }
    virtual void draw(QPainter& painter) const = 0;

    /// Whether it can't go on without the item.
    virtual bool needs(const TDorvDrawItem3* item) const = 0;
    virtual void forget(const TDorvDrawItem3*) {}
    /// What is dragged, or its line.
    virtual const TDorvBaseLine3* source() const = 0;

protected:
    /// False when the drag is over.
    template <class... Arguments>
    bool raise(const TimelineEvents::Event<Arguments...>& event, std::type_identity_t<Arguments>... arguments) const {
        callHandler(event, param_.Sender, static_cast<Arguments>(arguments)...);
        return !isOver_;
    }
    bool isOver() const { return isOver_; }
    /// The position of the item under the pointer, or of the nearest in view; the end of the list below all.
    int targetAt(const QPoint& point) const;

    TDorvLineContainer3& container_;
    TDorvTimeLineParam3& param_;

private:
    bool isOver_ = false;
};

}  // namespace folioport::mediacontrols
