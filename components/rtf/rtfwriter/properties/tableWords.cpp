#include "components/rtf/rtfwriter/properties/positions.h"
#include "components/rtf/rtfwriter/properties/properties.h"

namespace folioport::rtf {
std::string rowWords(const RtfRowProperty& property) {
    std::string rtf;
    if (property.RightToLeft.isOn()) appendWord(rtf, "rtlrow");  // the word that most programs go by
    RtfRowProperty indented = property;
    if (!property.Cells.empty()) {  // the rows of styles have none
        indented.Indent = indentOf(property) - twips(property.WidthBefore, property.WidthBeforeUnit);
        indented.IndentUnit = TableUnit::Twips;
    }
    appendPlacedWords(rtf, indented);
    if (!property.AutoFit.has_value()) appendWord(rtf, "trautofit", 1);
    for (const auto& border : tableBorders) appendBorder(rtf, border.word, property.*border.member);
    appendWords<RtfShading>(rtf, property.Shading, rowShadingFields);
    return rtf;
}

std::string cellWords(const RtfCellProperty& property) {
    std::string rtf;
    appendWords(rtf, property);
    for (const auto& border : cellBorders) appendBorder(rtf, border.word, property.*border.member);
    appendWords<RtfShading>(rtf, property.Shading, cellShadingFields);
    if (property.Shading.BackColor.has_value()) appendWord(rtf, "clcbpatraw", *property.Shading.BackColor);
    appendWord(rtf, "cellx", property.RightEdge.value_or(0));
    return rtf;
}

}  // namespace folioport::rtf
