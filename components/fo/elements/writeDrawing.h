#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// Each writes into a block: an `x:drawing` or an `fo:external-graphic`, in an `x:float` unless it stands in the line.
void writeDrawing(Writing& writing, const document::RtfShape& shape);
void writeDrawing(Writing& writing, const document::RtfShapeGroup& group);
void writeDrawing(Writing& writing, const document::RtfOle& object);

/// A picture as the label of a list item whose paragraph has this mark.
void writeBullet(Writing& writing, const document::RtfShape& picture, const CharFormat& mark);

}  // namespace folioport::fo
