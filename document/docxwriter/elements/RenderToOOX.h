#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "document/docxwriter/package/Part.h"
#include "document/model/RtfDocument.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {

// Each element writes itself at the end of a part: blocks where a story is open, all others where a paragraph is open.

/// A whole story. It ends with a paragraph, as cells, notes and text boxes must.
void RenderToOOX(Part& part, const TextItemContainer& story);
/// `section` is the w:sectPr of a section that ends with this paragraph.
void RenderToOOX(Part& part, const RtfParagraph& paragraph, std::string_view section = {});
/// All of it but the end tag.
void openParagraph(Part& part, const RtfParagraph& paragraph, std::string_view section = {});
/// A table without cells writes nothing. After each row `takeRow` may take away what the part holds.
void RenderToOOX(Part& part, const RtfTable& table, const std::function<void()>& takeRow = {});

void RenderToOOX(Part& part, const std::vector<ParagraphItem>& items);
void RenderToOOX(Part& part, const RtfChar& run);
void RenderToOOX(Part& part, const RtfCharSpecial& special);
void RenderToOOX(Part& part, const RtfBookmarkStart& bookmark);
void RenderToOOX(Part& part, const RtfBookmarkEnd& bookmark);
void RenderToOOX(Part& part, const RtfField& field);
void RenderToOOX(Part& part, const OOXFieldBegin& mark);
void RenderToOOX(Part& part, const OOXFieldInsertText& instruction);
void RenderToOOX(Part& part, const OOXFieldSeparate& mark);
void RenderToOOX(Part& part, const OOXFieldEnd& mark);
void RenderToOOX(Part& part, const RtfFootnote& note);
void RenderToOOX(Part& part, const RtfMath& equation);
void RenderToOOX(Part& part, const RtfOle& object);

/// Where the markup of a shape stands. In a paragraph it brings its own run and w:pict, in a w:numPicBullet its w:pict.
enum class ShapePlace { Paragraph, Bullet, Group, Object };
/// Gives the number in the shape's id. A shape whose picture can't be shown writes nothing, unless it has text.
std::optional<int> RenderToOOX(Part& part, const RtfShape& shape, ShapePlace place = ShapePlace::Paragraph);
void RenderToOOX(Part& part, const RtfShapeGroup& group, ShapePlace place = ShapePlace::Paragraph);
/// The o:OLEObject beside the shape that shows an object, with the object's file.
void appendObjectData(Part& part, const RtfOle& object, int shapeId);
/// Puts a picture into the package and gives the id of its relationship; empty for a picture that can't be shown.
std::string RenderToOOX(Part& part, const RtfPicture& picture);

/// The parts of a paragraph that a field needs when it ends one and begins another.
void appendParagraphProperties(Part& part, const RtfParagraph& paragraph, std::string_view section = {});
/// The number of the paragraph as text, where no list makes it.
void appendListText(Part& part, const RtfParagraph& paragraph);

}  // namespace folioport::document
