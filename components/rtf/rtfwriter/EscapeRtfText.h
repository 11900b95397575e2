#pragma once

#include <string>
#include <string_view>

#include "components/rtf/modelNames.h"
#include "document/model/RtfDocument.h"

namespace folioport::rtf {

/// Appends text so that it is nothing but text in RTF. Letters of the document's code page go out as bytes. All others
/// go out by their number, with the byte of the run's font, if it has one, for programs that know no numbers. Without
/// `property` the text is a name or the like, which has no font.
void EscapeRtfText(std::string& rtf, std::string_view text, const RtfDocument& document,
                   const RtfCharProperty* property = nullptr);

}  // namespace folioport::rtf
