#pragma once

#include <QImage>
#include <memory>

namespace folioport::itemview {

/// A place in a ring of others, which it leaves at its end. One picture may have very many, so each costs no memory of
/// its own and no search.
class RingLink {
public:
    RingLink() = default;
    RingLink(const RingLink&) = delete;
    RingLink& operator=(const RingLink&) = delete;
    ~RingLink() { leave(); }

    RingLink* next() const { return next_; }
    bool isAlone() const { return next_ == this; }
    void leave();
    void joinBefore(RingLink& other);

private:
    RingLink* previous_ = this;
    RingLink* next_ = this;
};

/// Whoever shows a picture that may be exchanged.
class UcpGraphicEvents : public RingLink {
public:
    virtual void GraphicChange() = 0;

protected:
    ~UcpGraphicEvents() = default;
};

/// A picture that several items and buttons show. Its owners share it with a `std::shared_ptr`.
class UcpGraphicContainer : public std::enable_shared_from_this<UcpGraphicContainer> {
public:
    explicit UcpGraphicContainer(QImage graphic = {}) : graphic_(std::move(graphic)) {}

    const QImage& GetGraphic() const { return graphic_; }
    /// Tells all who have subscribed.
    void SetGraphic(QImage graphic);

    /// Until `events` ends, or subscribes to another picture.
    void subscribe(UcpGraphicEvents& events) { events.joinBefore(events_); }

private:
    QImage graphic_;
    RingLink events_;
};

using UcpBitmapContainer = UcpGraphicContainer;
using UcpPngContainer = UcpGraphicContainer;
using UcpGdiplusGraphicContainer = UcpGraphicContainer;

}  // namespace folioport::itemview
