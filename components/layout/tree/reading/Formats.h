#pragma once

#include <string>

#include "components/layout/tree/reading/FontFamilies.h"
#include "components/layout/tree/reading/StylePool.h"

namespace folioport::layout {

/// What holds inside an element, and what its children inherit.
struct Format {
    const TextStyle* text = nullptr;
    const ParagraphStyle* paragraph = nullptr;
    bool collapsesBlanks = true;
};

/// The styles of elements. Attributes that came before are not read again.
class Formats {
public:
    Formats(Document& document, pugi::xml_node declarations);

    /// What holds outside of all elements.
    Format initial();
    Format of(pugi::xml_node node, const Format& around);
    const CellStyle* ofCell(pugi::xml_node node);
    const TableBorders* bordersOf(pugi::xml_node tableOrRow);

    /// The document's one object of this style.
    const TextStyle* one(const TextStyle& style);
    const ParagraphStyle* one(const ParagraphStyle& style);

private:
    template <class Value>
    using ByAttributes = std::unordered_map<std::string, Value>;

    template <class Value, class Read>
    Value remembered(ByAttributes<Value>& known, pugi::xml_node node, const Format& around, Read read);

    FontFamilies families_;
    StylePool<TextStyle> textStyles_;
    StylePool<ParagraphStyle> paragraphStyles_;
    StylePool<CellStyle> cellStyles_;
    StylePool<TableBorders> tableBorders_;
    ByAttributes<Format> formats_;
    ByAttributes<const CellStyle*> cells_;
    ByAttributes<const TableBorders*> tables_;
    std::string key_;
};

}  // namespace folioport::layout
