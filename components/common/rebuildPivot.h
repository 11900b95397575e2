#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <stop_token>
#include <vector>

#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::common {

/// Turns the selected pages, which are ascending, back into a pivot folder. `mode` says how closely the text follows
/// the pages; -1 leaves it to the DOCX renderer. `report` hears the share of all pages that is behind, and may throw to
/// end the work; `stop` ends it within a page. Throws Failure or Cancelled.
void rebuildPivot(IKwDocumentRenderer& pages, std::vector<std::int32_t> selection, const std::filesystem::path& folder,
                  std::int32_t mode, const std::function<void(std::int32_t)>& report, std::stop_token stop = {});

}  // namespace folioport::common
