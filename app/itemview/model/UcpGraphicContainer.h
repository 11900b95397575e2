#pragma once

#include <QImage>

#include "platform/object/Listeners.h"

namespace folioport::itemview {

/// Whoever shows a picture that may be exchanged.
class UcpGraphicEvents {
public:
    virtual void GraphicChange() = 0;

protected:
    ~UcpGraphicEvents() = default;
};

/// A picture that several items and buttons show. Its owners share it with a `std::shared_ptr`.
class UcpGraphicContainer {
public:
    explicit UcpGraphicContainer(QImage graphic = {}) : graphic_(std::move(graphic)) {}

    const QImage& GetGraphic() const { return graphic_; }
    /// Tells all who have subscribed.
    void SetGraphic(QImage graphic);

    [[nodiscard]] Subscription subscribe(UcpGraphicEvents& events) { return events_.add(events); }

private:
    QImage graphic_;
    Listeners<UcpGraphicEvents> events_;
};

using UcpBitmapContainer = UcpGraphicContainer;
using UcpPngContainer = UcpGraphicContainer;
using UcpGdiplusGraphicContainer = UcpGraphicContainer;

}  // namespace folioport::itemview
