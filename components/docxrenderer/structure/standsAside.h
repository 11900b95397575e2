#pragma once

#include <span>

#include "components/docxrenderer/structure/Row.h"

namespace folioport::docxrenderer {

/// Whether the short lines between two places are a text of their own beside another, as those of a sidebar are, and
/// not the labels of its paragraphs.
bool standsAside(std::span<const Row> rows, Extent aside, Extent text);

/// Whether a paragraph of several long lines lies on that side of the rows.
bool holdsProse(std::span<const Row> rows, Extent side);

}  // namespace folioport::docxrenderer
