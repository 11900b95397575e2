#pragma once

#include <string>
#include <string_view>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// Spells an object as a file has it. Its strings are enciphered with `key`, unless that is empty.
void appendObject(std::string& output, const CPdfObject& object, std::string_view key);

}  // namespace folioport::pdfwriter
