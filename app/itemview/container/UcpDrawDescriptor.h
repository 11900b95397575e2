#pragma once

#include <QPainter>
#include <QRect>
#include <vector>

namespace folioport::itemview {

class UcpInvalidateInfo;

/// What every draw call gets: a painter, the rectangle to draw in, and what is being repainted.
///
/// All rectangles are in logical pixels of the container, whose top left corner is (0, 0); the painter is scaled for
/// the ratio of its target. Who changes the rectangle, clip, font or anything else of the painter pushes the state
/// before and pops it after. Pen and brush may have any value at the start of a draw call.
class UcpDrawDescriptor {
public:
    UcpDrawDescriptor(QPainter& painter, const QRect& rect, const UcpInvalidateInfo* invalidateInfo = nullptr)
        : painter_(painter), rect_(rect), invalidateInfo_(invalidateInfo) {}
    /// The same target, with a rectangle and states of its own.
    UcpDrawDescriptor(const UcpDrawDescriptor& other)
        : UcpDrawDescriptor(other.painter_, other.rect_, other.invalidateInfo_) {}
    UcpDrawDescriptor& operator=(const UcpDrawDescriptor&) = delete;
    ~UcpDrawDescriptor();

    QPainter& painter() const { return painter_; }
    /// May be overwritten.
    QRect& GetDrawRect() { return rect_; }
    const QRect& GetDrawRect() const { return rect_; }

    /// Whether only a part is repainted; `invalidateInfo` then tells which.
    bool GetPartialRepaint() const { return invalidateInfo_; }
    const UcpInvalidateInfo* invalidateInfo() const { return invalidateInfo_; }

    void PushState();
    /// Nothing when no state was pushed.
    void PopState();

private:
    QPainter& painter_;
    QRect rect_;
    const UcpInvalidateInfo* invalidateInfo_;
    std::vector<QRect> states_;
};

}  // namespace folioport::itemview
