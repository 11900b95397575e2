#pragma once

#include <string>
#include <string_view>

namespace folioport::document {

/// What a field without a result shows because its instruction says it: the text of a button (MACROBUTTON, GOTOBUTTON),
/// or an equation (EQ) as it is typed in one line. Empty for all other fields.
std::string textInInstruction(std::string_view instruction);

}  // namespace folioport::document
