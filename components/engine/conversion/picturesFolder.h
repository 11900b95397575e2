#pragma once

#include "components/engine/conversion/SourceDocument.h"

namespace folioport::engine {

/// Copies the pictures of a document into a folder, which is made when it is missing.
void makePicturesFolder(SourceDocument& source, const std::filesystem::path& folder);

}  // namespace folioport::engine
