#pragma once

#include <optional>
#include <string>

#include "document/docxwriter/package/Part.h"
#include "document/docxwriter/properties/Children.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

// The content of w:rPr, w:pPr, w:trPr and w:tcPr, in the order of the schema; empty when nothing is set.
// With the formatting that is `inherited` from a style, they hold what differs from it.

std::string characterProperties(const RtfDocument& document, const RtfCharProperty& property,
                                const std::optional<RtfCharProperty>& inherited = {}, FitText fitText = {});
/// `bullet` is the number of a list that the paragraph carries itself.
std::string paragraphProperties(Package& package, const RtfParagraphProperty& property,
                                const std::optional<RtfParagraphProperty>& inherited = {}, Number bullet = {});
/// For w:tblPrEx: the borders of a row, when they aren't those of its table.
std::string rowExceptions(const RtfDocument& document, const RtfRowProperty& row, const RtfTableProperty& table);
std::string rowProperties(const RtfRowProperty& property);
std::string cellProperties(const RtfDocument& document, const RtfCellProperty& property);

/// The content of w:tblPr.
std::string tableProperties(const RtfDocument& document, const RtfTableProperty& property);
/// The whole w:sectPr. Headers and footers are written as parts of their own.
std::string sectionProperties(Package& package, const RtfSectionProperty& property);

/// A whole w:rPr in the open paragraph, or nothing. Runs and paragraph marks without a font have the document's own.
void appendRunProperties(Part& part, const Shared<RtfCharProperty>& property);

void setBorder(Children& children, std::string_view child, const RtfBorder& border, const RtfColorTable& colors);
void setShading(Children& children, const RtfShading& shading, const RtfColorTable& colors);
void setColor(Children& children, std::string_view child, std::string_view attribute, Number color,
              const RtfColorTable& colors);
void addTabs(Children& children, const RtfTabs& tabs);

}  // namespace folioport::document
