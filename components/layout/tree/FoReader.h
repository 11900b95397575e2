#pragma once

#include <functional>
#include <string>

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// Throws Failure (errorFileFormat) for a text that is no XML or has no `fo:root`. docs/layout.md tells the vocabulary.
/// `checkpoint` is called for every block, and may throw to end the reading.
std::unique_ptr<const Document> readFo(
    std::string xml, const std::function<void()>& checkpoint = [] {});

}  // namespace folioport::layout
