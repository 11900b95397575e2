#pragma once

#include <functional>

#include "components/layout/tree/Document.h"
#include "platform/xml/XmlWindow.h"

namespace folioport::layout {

/// Reads what stands before the text of the first section; the layout reads on. Both throw Failure (errorFileFormat)
/// for a text that is no XML or has no `fo:root`. docs/layout.md tells the vocabulary. `checkpoint` is called for every
/// block, and may throw to end the reading. `shareKnown` tells how much of the whole `xml` has come to know.
std::unique_ptr<Document> readFo(
    XmlWindow xml, std::function<void()> checkpoint = [] {}, std::function<double()> shareKnown = [] { return 1; });

}  // namespace folioport::layout
