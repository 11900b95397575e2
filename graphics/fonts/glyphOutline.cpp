#include "graphics/fonts/glyphOutline.h"

#include "graphics/fonts/faces/Face.h"

namespace folioport::graphics {

Path glyphOutline(const std::shared_ptr<const FontFile>& font, std::uint32_t id) {
    return font ? Face::of(*font).outline(id).value_or(Path()) : Path();
}

double glyphAdvance(const std::shared_ptr<const FontFile>& font, std::uint32_t id) {
    if (!font) return 0;
    const Face& face = Face::of(*font);
    return face.advance(id) / face.unitsPerEm();
}

}  // namespace folioport::graphics
