#pragma once

#include <vector>

#include "graphics/fonts/shapeText.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::tools {

inline constexpr const char* englishText = "/usr/share/common-licenses/GPL-3";  // every Debian has it

/// English text in justified lines, 3,000 letters a page. It is shaped once, and comes again after its end.
class EnglishPages {
public:
    EnglishPages();

    HRESULT draw(std::int32_t page, IKwRenderer& renderer) const;

private:
    std::vector<std::vector<graphics::ShapedRun>> pages_;
};

}  // namespace folioport::tools
