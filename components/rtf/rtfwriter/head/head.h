#pragma once

#include "components/rtf/rtfwriter/RtfOutput.h"

namespace folioport::rtf {

/// Everything before the first section, from the start of the file on.
void WriteHead(RtfOutput& output);

/// The parts of the head. One without content writes nothing.
void RenderToRtf(RtfOutput& output, const RtfDocumentProperty& property);
void RenderToRtf(RtfOutput& output, const RtfFontTable& fonts);
void RenderToRtf(RtfOutput& output, const RtfColorTable& colors);
void RenderToRtf(RtfOutput& output, const RtfListTable& lists);
void RenderToRtf(RtfOutput& output, const RtfListOverrideTable& overrides);
void RenderToRtf(RtfOutput& output, const RtfInformation& information);
void RenderToRtf(RtfOutput& output, const RtfStyleTable& styles);

}  // namespace folioport::rtf
