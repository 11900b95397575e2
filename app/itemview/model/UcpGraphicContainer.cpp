#include "app/itemview/model/UcpGraphicContainer.h"

#include <utility>

namespace folioport::itemview {

void RingLink::leave() {
    previous_->next_ = next_;
    next_->previous_ = previous_;
    previous_ = next_ = this;
}

void RingLink::joinBefore(RingLink& other) {
    leave();
    next_ = &other;
    previous_ = std::exchange(other.previous_, this);
    previous_->next_ = this;
}

void UcpGraphicContainer::SetGraphic(QImage graphic) {
    const auto self = weak_from_this().lock();  // the last owner may go meanwhile
    graphic_ = std::move(graphic);
    // Those still to be told wait in a ring of their own, where all who go meanwhile leave it.
    RingLink waiting;
    waiting.joinBefore(events_);
    events_.leave();
    while (!waiting.isAlone()) {
        auto& events = static_cast<UcpGraphicEvents&>(*waiting.next());
        subscribe(events);
        events.GraphicChange();
    }
}

}  // namespace folioport::itemview
