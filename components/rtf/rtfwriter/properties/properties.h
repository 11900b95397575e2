#pragma once

#include <string>
#include <string_view>

#include "components/rtf/model/RtfDocument.h"
#include "components/rtf/rtfwriter/RtfOutput.h"

namespace folioport {

// The words of a record. A blank or another word must follow.
std::string characterWords(const RtfCharProperty& property);
std::string paragraphWords(const RtfParagraphProperty& property);
std::string rowWords(const RtfRowProperty& property);    // behind `\trowd`, without the cells
std::string cellWords(const RtfCellProperty& property);  // with `\cellx`

// What begins a section, from `\sectd` on, with its headers and footers. The page setup of the first section is that of
// the document and stands before it.
void RenderToRtf(RtfOutput& output, const RtfSectionProperty& section, bool isFirst);

// Nothing for a border that isn't set.
void appendBorder(std::string& rtf, std::string_view word, const RtfBorder& border);

}  // namespace folioport
