#include "app/itemview/model/UcpGraphicContainer.h"

namespace folioport::itemview {

void UcpGraphicContainer::SetGraphic(QImage graphic) {
    graphic_ = std::move(graphic);
    events_.notify([](UcpGraphicEvents& events) { events.GraphicChange(); });
}

}  // namespace folioport::itemview
