#include "components/layout/flow/layOutFloat.h"

#include "components/layout/flow/FloatContents.h"

namespace folioport::layout {

Box layOutFloat(const Float& source, const AnchorPlace& anchor, const Space& space, const Exclusions& others,
                const LayoutContext& context) {
    const FloatContent& content = context.floats.of(source, space, context);
    Rect rect = placeFloat(source, content.width, content.height, anchor, space, others);
    if (source.horizontal.alignment == Position::Alignment::offset && !others.find(source)) rect.x += content.shift;
    return {rect, FloatBox{&source, content.boxes}};
}

}  // namespace folioport::layout
