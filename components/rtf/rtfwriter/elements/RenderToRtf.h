#pragma once

#include "components/rtf/modelNames.h"
#include "components/rtf/rtfwriter/RtfOutput.h"
#include "document/model/RtfDocument.h"

namespace folioport::rtf {

// Each element writes itself at the end of the output.

/// A story of its own: a note, a header, the text of a shape. Its last paragraph has no mark.
void RenderToRtf(RtfOutput& output, const TextItemContainer& story);
/// Blocks of any place, divided by `\par`. True when the last is a paragraph, whose mark is still to come.
bool renderBlocks(RtfOutput& output, const TextItemContainer& blocks);
/// Without the mark that ends it, since a paragraph before `\sect` or `\cell` has no other.
void RenderToRtf(RtfOutput& output, const RtfParagraph& paragraph);
/// A table without cells writes nothing.
void RenderToRtf(RtfOutput& output, const RtfTable& table);

void RenderToRtf(RtfOutput& output, const std::vector<ParagraphItem>& items);
void RenderToRtf(RtfOutput& output, const RtfChar& run);
void RenderToRtf(RtfOutput& output, const RtfCharSpecial& special);
void RenderToRtf(RtfOutput& output, const RtfBookmarkStart& bookmark);
void RenderToRtf(RtfOutput& output, const RtfBookmarkEnd& bookmark);
void RenderToRtf(RtfOutput& output, const RtfField& field);
void RenderToRtf(RtfOutput& output, const OOXFieldBegin& mark);
void RenderToRtf(RtfOutput& output, const OOXFieldInsertText& instruction);
void RenderToRtf(RtfOutput& output, const OOXFieldSeparate& mark);
void RenderToRtf(RtfOutput& output, const OOXFieldEnd& mark);
void RenderToRtf(RtfOutput& output, const RtfFootnote& note);
void RenderToRtf(RtfOutput& output, const RtfMath& equation);
void RenderToRtf(RtfOutput& output, const RtfOle& object);
/// A shape whose picture can't be shown writes nothing, unless it has text.
void RenderToRtf(RtfOutput& output, const RtfShape& shape);
void RenderToRtf(RtfOutput& output, const RtfShapeGroup& group);

/// A picture as it stands in the line, in its frame, with its copy for programs that know only metafiles.
void RenderToRtf(RtfOutput& output, const RtfPicture& picture, const RtfShape& frame);
/// One group with the data of a picture; false, and nothing written, when there is none. A crop can also be a property
/// of the shape that holds the picture.
enum class Crop { Written, LeftToShape };
bool appendPicture(RtfOutput& output, const RtfPicture& picture, Crop crop, const RtfShape* frame = nullptr);
bool appendMetafile(RtfOutput& output, const RtfPicture& picture);
/// What a picture in the line itself says of its frame: how it is turned, and its alternative text.
void appendFrameProperties(RtfOutput& output, const RtfShape& frame);

/// All formatting of the paragraph that is open, from `\pard` on.
void appendParagraphProperties(RtfOutput& output, const RtfParagraph& paragraph);

}  // namespace folioport::rtf
