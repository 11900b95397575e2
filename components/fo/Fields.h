#pragma once

#include <optional>
#include <string>

#include "document/model/fields/FieldInstruction.h"

namespace folioport::fo {

/// For a field that the layout computes, the start tag of its element without the end; nothing for other fields.
std::optional<std::string> pageFieldTag(const document::FieldInstruction& field);

/// The attribute of an `fo:basic-link` that says where it leads; empty without a link.
std::string destinationOf(const document::HyperlinkInstruction* link);

}  // namespace folioport::fo
