#include "components/fo/elements/drawing.h"

namespace folioport::fo {

// PROVISIONAL: only the room of pictures in the line.
void writeDrawing(Writing& writing, const document::RtfShape& shape) {
    if (shape.HorizontalRelation != document::RtfShape::CharacterOrLine) return;
    writing.tag("x:drawing")
        .twips("width", shape.Right.value_or(0) - shape.Left.value_or(0))
        .twips("height", shape.Bottom.value_or(0) - shape.Top.value_or(0))
        .endElement();
}

void writeDrawing(Writing& writing, const document::RtfShapeGroup& group) {
    writeDrawing(writing, static_cast<const document::RtfShape&>(group));
}

void writeDrawing(Writing& writing, const document::RtfOle& object) {
    if (object.Result) writeDrawing(writing, *object.Result);
}

void writeBullet(Writing& writing, const document::RtfShape& picture, const CharFormat&) {
    writeDrawing(writing, picture);
}

}  // namespace folioport::fo
