#include "components/pdfreader/annotations/links/PdfOutline.h"

#include <unordered_set>

#include "components/pdfreader/objects/textString.h"

namespace folioport::pdfreader {

namespace {

class OutlineReader {
public:
    explicit OutlineReader(const PdfObject& root) : visited_{root.identity()} {}

    /// The chain from the parent's "First" to its "Last".
    std::vector<PdfOutlineItem> readSiblings(const PdfObject& parent, int depth) {
        std::vector<PdfOutlineItem> items;
        if (depth == maximumDepth) return items;
        const PdfObject* previous = &parent;
        for (std::string_view key = "First"; previous->dictGetRaw(key).isRef() && textSize_ < mostText; key = "Next") {
            const PdfObject& item = previous->dictGet(key);
            if (!item.isDict() || !visited_.insert(item.identity()).second) break;
            items.push_back(readItem(item, depth));
            if (item.identity() == parent.dictGet("Last").identity()) break;
            previous = &item;
        }
        return items;
    }

private:
    static constexpr int maximumDepth = 500;
    static constexpr std::size_t mostText = 64 << 20;

    PdfOutlineItem readItem(const PdfObject& dictionary, int depth) {
        PdfOutlineItem item{decodeTextString(dictionary.dictGet("Title").asString()), LinkAction::fromOwner(dictionary),
                            dictionary.dictGet("Count").asInt() > 0};
        textSize_ += item.title.size() + (item.action ? item.action->textSize() : 0);
        item.children = readSiblings(dictionary, depth + 1);
        return item;
    }

    std::unordered_set<const void*> visited_;
    std::size_t textSize_ = 0;
};

}  // namespace

PdfOutline::PdfOutline(const PdfObject& outlines) : items_(OutlineReader(outlines).readSiblings(outlines, 0)) {}

}  // namespace folioport::pdfreader
