#pragma once

#include "components/docxrenderer/page/ClipAreas.h"
#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Adds what shows of a picture; `place` leads from the unit square to the page. A strip that abuts the one drawn just
/// before it goes into that one's mark.
void addPictureMark(DrawnPage& page, const std::shared_ptr<const Picture>& picture, const graphics::Matrix& place,
                    std::uint8_t alpha, const ClipArea& clip, std::uint32_t order);

}  // namespace folioport::docxrenderer
