#include "document/docxreader/text/Bookmarks.h"

#include "document/model/RtfDocument.h"

namespace folioport::document {

std::optional<ParagraphItem> Bookmarks::read(pugi::xml_node node) {
    const Number id = measure(valueOf(node, "w:id"));
    if (!id.has_value()) return std::nullopt;
    std::vector<std::string>& names = open_[*id];
    if (xmlName(node) == "w:bookmarkStart"_xml) {
        names.emplace_back(valueOf(node, "w:name"));
        return RtfBookmarkStart{names.back(), measure(valueOf(node, "w:colFirst")),
                                measure(valueOf(node, "w:colLast"))};
    }
    if (names.empty()) return std::nullopt;
    RtfBookmarkEnd end{std::move(names.back())};
    names.pop_back();
    return end;
}

void Bookmarks::wait(pugi::xml_node node) {
    if (auto item = read(node)) waiting_.push_back(std::move(*item));
}

void Bookmarks::takeWaiting(RtfParagraph& paragraph) {
    for (ParagraphItem& item : waiting_) paragraph.AddItem(std::move(item));
    waiting_.clear();
}

}  // namespace folioport::document
