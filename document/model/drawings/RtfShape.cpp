#include "document/model/drawings/RtfShape.h"

#include "document/model/RtfDocument.h"

namespace folioport::document {

std::int64_t RtfShape::getShapeType() const {
    if (ShapeType.value_or(0) != 0) return *ShapeType;
    if (!Text.empty()) return TextBox;
    return Picture ? PictureFrame : Rectangle;
}

void RtfShape::ExchangeRotatedRect(std::int64_t degrees, Number& left, Number& top, Number& right, Number& bottom) {
    const std::int64_t quarter = ((degrees - 45) % 360 + 360) % 360 / 90;
    if (quarter % 2 != 0) return;
    const std::int64_t centreX = (*left + *right) / 2;
    const std::int64_t centreY = (*top + *bottom) / 2;
    const std::int64_t halfWidth = (*right - *left) / 2;
    const std::int64_t halfHeight = (*bottom - *top) / 2;
    left = centreX - halfHeight;
    right = centreX + halfHeight;
    top = centreY - halfWidth;
    bottom = centreY + halfWidth;
}

}  // namespace folioport::document
