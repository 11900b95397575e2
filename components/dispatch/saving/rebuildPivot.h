#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "components/dispatch/Operation.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::dispatch {

/// Turns recorded pages back into a pivot folder, without watermarks. `mode` says how closely the text follows the
/// pages; -1 leaves it to the DOCX renderer. Throws Failure or Cancelled.
void rebuildPivot(IKwDocumentRenderer& pages, const std::vector<std::int32_t>& selection,
                  const std::filesystem::path& folder, std::int32_t mode, Operation& operation);

}  // namespace folioport::dispatch
