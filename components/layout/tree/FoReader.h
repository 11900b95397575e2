#pragma once

#include <string>

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// Throws Failure (errorFileFormat) for a text that is no XML or has no `fo:root`. docs/layout.md tells the vocabulary.
std::unique_ptr<const Document> readFo(std::string xml);

}  // namespace folioport::layout
