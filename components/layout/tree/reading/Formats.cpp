#include "components/layout/tree/reading/Formats.h"

#include "components/layout/tree/reading/readStyles.h"
#include "components/layout/tree/reading/values.h"

namespace folioport::layout {
namespace {

/// Whether the attribute tells which element this is, and nothing of its look.
bool isIndividual(std::string_view attribute) {
    return attribute == "id" || attribute == "ref-id" || attribute == "x:stored" || attribute == "x:list" ||
           attribute == "width" || attribute.ends_with("-destination");
}

}  // namespace

Formats::Formats(Document& document, pugi::xml_node declarations)
    : families_(document, declarations),
      textStyles_(document.textStyles),
      paragraphStyles_(document.paragraphStyles),
      cellStyles_(document.cellStyles),
      tableBorders_(document.tableBorders) {}

template <class Value, class Read>
Value Formats::remembered(ByAttributes<Value>& known, pugi::xml_node node, const Format& around, Read read) {
    const void* const inherited[] = {around.text, around.paragraph};
    key_.assign(reinterpret_cast<const char*>(inherited), sizeof inherited).push_back(around.collapsesBlanks);
    key_ += node.name();
    for (const pugi::xml_attribute attribute : node.attributes()) {
        const std::string_view name = attribute.name();
        if (!isIndividual(name)) (((key_ += '\0') += name) += '=') += attribute.value();
    }
    const auto [entry, isNew] = known.try_emplace(key_);
    if (isNew) entry->second = read();
    return entry->second;
}

Format Formats::initial() {
    return {one(TextStyle{.family = families_.family("Times New Roman"), .size = points(12)}), one(ParagraphStyle())};
}

Format Formats::of(pugi::xml_node node, const Format& around) {
    if (!node.first_attribute() && elementOf(node) != "block"_element) return around;
    return remembered(formats_, node, around, [&] {
        const TextStyle* text = one(readTextStyle(node, *around.text, families_));
        const std::string_view collapse = valueOf(node, "white-space-collapse");
        return Format{text, one(readParagraphStyle(node, *around.paragraph, text->size)),
                      collapse.empty() ? around.collapsesBlanks : collapse == "true"};
    });
}

const CellStyle* Formats::ofCell(pugi::xml_node node) {
    return remembered(cells_, node, {}, [&] {
        const CellStyle style = readCellStyle(node);
        return cellStyles_.one(style, {style.margins.left, style.margins.top, style.shading.value_or(-1)});
    });
}

const TableBorders* Formats::bordersOf(pugi::xml_node tableOrRow) {
    return remembered(tables_, tableOrRow, {}, [&] {
        const TableBorders borders = readTableBorders(tableOrRow);
        return tableBorders_.one(borders, {borders.outer.top.width, borders.outer.top.color});
    });
}

const TextStyle* Formats::one(const TextStyle& style) {
    return textStyles_.one(style, {reinterpret_cast<std::intptr_t>(style.family), style.size, style.color.value_or(-1),
                                   style.spacing, style.scaling, style.shading.value_or(-1)});
}

const ParagraphStyle* Formats::one(const ParagraphStyle& style) {
    return paragraphStyles_.one(
        style, {style.name, style.startIndent, style.endIndent, style.firstIndent, style.spaceBefore, style.spaceAfter,
                style.lineHeight, style.tabs.empty() ? 0 : style.tabs.front().position});
}

}  // namespace folioport::layout
