#pragma once

#include <string>
#include <string_view>

#include "components/rtf/modelNames.h"
#include "components/rtf/rtfwriter/RtfOutput.h"
#include "document/model/RtfDocument.h"

namespace folioport::rtf {

/// The words of a record. A blank or another word must follow.
std::string characterWords(const RtfCharProperty& property);
std::string paragraphWords(const RtfParagraphProperty& property);
/// The same with the words that switch off what the record lacks and would inherit from a style.
std::string characterWords(const RtfCharProperty& property, const RtfCharProperty& inherited);
std::string paragraphWords(const RtfParagraphProperty& property, const RtfParagraphProperty& inherited);
std::string rowWords(const RtfRowProperty& property);    // behind `\trowd`, without the cells
std::string cellWords(const RtfCellProperty& property);  // with `\cellx`

/// The words of a run with this text, or of a paragraph's mark, in the open paragraph.
void appendCharacterWords(RtfOutput& output, const Shared<RtfCharProperty>& property, std::string_view text = {});

/// What begins a section, from `\sectd` on, with its headers and footers. Those of the section before go on where there
/// are no others. The first section has none before; its page setup is that of the document and stands before `\sectd`.
void RenderToRtf(RtfOutput& output, const RtfSectionProperty& section, const RtfSectionProperty* before);

/// Nothing for a border that isn't set.
void appendBorder(std::string& rtf, std::string_view word, const RtfBorder& border);

}  // namespace folioport::rtf
