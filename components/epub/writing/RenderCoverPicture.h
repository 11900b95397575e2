#pragma once

#include <cstdint>
#include <optional>
#include <stop_token>
#include <string>

#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::epub {

struct Cover {
    std::string jpeg;
    std::int32_t shownWidth;  // on the title page, in pixels
    std::int32_t shownHeight;
};

/// The first page as a picture; nothing when there is none, or it can't be painted. Throws Cancelled.
std::optional<Cover> RenderCoverPicture(IKwDocumentRenderer& pages, const std::stop_token& stop);

}  // namespace folioport::epub
