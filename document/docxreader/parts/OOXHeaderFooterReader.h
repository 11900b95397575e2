#pragma once

#include <memory>
#include <string_view>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/text/TextItemContainer.h"

namespace folioport::document {

/// Reads the header or footer that a relationship of the main part leads to. Sections share it; null for a part that
/// can't be read.
struct OOXHeaderFooterReader {
    static std::shared_ptr<const TextItemContainer> Parse(const OOXReaderParameter& parameter,
                                                          std::string_view relationshipId);
};

}  // namespace folioport::document
