#include "document/docxreader/text/FieldMarks.h"

#include <algorithm>
#include <utility>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/elements.h"

namespace folioport::document {
namespace {

// Adds the marks below an element in their order. A link stands before those inside it, an empty node behind them.
void addMarks(std::vector<pugi::xml_node>& marks, pugi::xml_node parent, int depth = 0) {
    if (depth > OOXReaderParameter::deepestNesting) return;
    for (const pugi::xml_node child : contentOf(parent)) {
        switch (xmlName(child)) {
            case "w:r"_xml:
                for (const pugi::xml_node part : contentOf(child))
                    if (xmlName(part) == "w:fldChar"_xml) marks.push_back(part);
                break;
            case "w:hyperlink"_xml:
            case "w:fldSimple"_xml:
                marks.push_back(child);
                addMarks(marks, child, depth + 1);
                marks.emplace_back();
                break;
            default: break;
        }
    }
}

std::vector<pugi::xml_node> marksOf(pugi::xml_node paragraph) {
    std::vector<pugi::xml_node> marks;
    addMarks(marks, paragraph);
    return marks;
}

}  // namespace

void FieldMarks::look(pugi::xml_node paragraph, std::uint32_t number) {
    std::vector<std::size_t> outer = {0};
    Place place{number, 0};
    for (const pugi::xml_node mark : marksOf(paragraph)) {
        if (!mark) {
            lose(outer.back());
            outer.pop_back();
        } else if (xmlName(mark) == "w:fldChar"_xml) {
            readMark(valueOf(mark, "w:fldCharType"), place, outer.back());
        } else {
            outer.push_back(fields_.size());
        }
        ++place.mark;
    }
    if (paragraph.child("w:pPr").child("w:sectPr")) lose(0);
}

void FieldMarks::readMark(std::string_view type, Place place, std::size_t outer) {
    const bool isInField = fields_.size() > outer;
    if (type == "begin") {
        fields_.push_back({place, {}});
    } else if (isInField && type == "end") {
        fields_.pop_back();
    } else if (isInField && type == "separate" && !fields_.back().separator) {
        fields_.back().separator = place;
    } else {
        lost_.push_back(place);
    }
}

void FieldMarks::lose(std::size_t outer) {
    for (; fields_.size() > outer; fields_.pop_back()) {
        lost_.push_back(fields_.back().begin);
        if (fields_.back().separator) lost_.push_back(*fields_.back().separator);
    }
}

void FieldMarks::finish() {
    lose(0);
    std::ranges::sort(lost_);
}

void FieldMarks::enter(pugi::xml_node block) {
    paired_.clear();
    entered_ = xmlName(block) == "w:p"_xml ? block : pugi::xml_node();
    if (entered_) ++paragraph_;
}

bool FieldMarks::isPaired(pugi::xml_node mark) {
    if (const pugi::xml_node story = std::exchange(story_, {})) {
        std::uint32_t number = 0;
        for (const pugi::xml_node block : contentOf(story))
            if (xmlName(block) == "w:p"_xml) look(block, ++number);
        finish();
    }
    if (const pugi::xml_node block = std::exchange(entered_, {})) {
        Place place{paragraph_, 0};
        for (const pugi::xml_node known : marksOf(block)) {
            if (known && !std::ranges::binary_search(lost_, place)) paired_.insert(known.internal_object());
            ++place.mark;
        }
    }
    return paired_.contains(mark.internal_object());
}

}  // namespace folioport::document
