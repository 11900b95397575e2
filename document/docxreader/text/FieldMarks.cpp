#include "document/docxreader/text/FieldMarks.h"

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/elements.h"

namespace folioport::document {

bool FieldMarks::isPaired(pugi::xml_node mark) {
    if (!isRead_) readBlocks();
    return paired_.contains(mark.internal_object());
}

void FieldMarks::readBlocks() {
    isRead_ = true;
    std::vector<Field> fields;
    for (const pugi::xml_node block : contentOf(story_)) {
        if (xmlName(block) != "w:p"_xml) continue;
        readRuns(block, fields, 0);
        if (block.child("w:pPr").child("w:sectPr")) fields.clear();
    }
}

void FieldMarks::readRuns(pugi::xml_node parent, std::vector<Field>& fields, int depth) {
    if (depth > OOXReaderParameter::deepestNesting) return;
    const std::size_t outer = depth == 0 ? 0 : fields.size();
    for (const pugi::xml_node child : contentOf(parent)) {
        switch (xmlName(child)) {
            case "w:r"_xml:
                for (const pugi::xml_node part : contentOf(child))
                    if (xmlName(part) == "w:fldChar"_xml) readMark(part, fields, outer);
                break;
            case "w:hyperlink"_xml:
            case "w:fldSimple"_xml: readRuns(child, fields, depth + 1); break;
            default: break;
        }
    }
    if (depth > 0) fields.resize(outer);
}

void FieldMarks::readMark(pugi::xml_node mark, std::vector<Field>& fields, std::size_t outer) {
    const std::string_view type = valueOf(mark, "w:fldCharType");
    if (type == "begin") {
        fields.push_back({mark, {}});
    } else if (fields.size() > outer && type == "separate") {
        if (!fields.back().separator) fields.back().separator = mark;
    } else if (fields.size() > outer && type == "end") {
        for (const pugi::xml_node paired : {fields.back().begin, fields.back().separator, mark})
            if (paired) paired_.insert(paired.internal_object());
        fields.pop_back();
    }
}

}  // namespace folioport::document
