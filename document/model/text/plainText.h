#pragma once

#include <string>

#include "document/model/text/RtfField.h"

namespace folioport::document {

/// The characters of a story or of paragraph items, without formatting: fields give their results, specials their
/// nearest character, equations one line. Paragraphs are divided by a line feed.
std::string plainText(const TextItemContainer& story);
std::string plainText(const std::vector<ParagraphItem>& items);

/// Whether there is anything to see: text that is more than nothing, a picture, an object, a table.
bool hasContent(const TextItemContainer& story);

}  // namespace folioport::document
