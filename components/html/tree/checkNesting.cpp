#include "components/html/tree/checkNesting.h"

#include <unordered_map>
#include <vector>

#include "components/html/tree/Tags.h"
#include "components/html/tree/names.h"
#include "platform/object/Failure.h"

namespace folioport::html {

namespace {

constexpr int deepestNesting = 10'000;
/// Between two elements that need an end tag stand at most a group of rows, a row, a cell and a paragraph.
constexpr std::size_t mostOpenElements = 5 * deepestNesting;
constexpr std::size_t mostAttributes = 10'000;

/// Elements that end each other have one name here.
std::string kindOf(const std::string& name) {
    if (name == "th") return "td";
    if (headingLevelOf(name) > 0) return "h1";
    if (name == "dt") return "dd";
    return name == "thead" || name == "tfoot" ? "tbody" : name;
}

bool needsNoEndTag(std::string_view kind) {
    return isOneOf(kind, {"p", "li", "dd", "td", "tr", "tbody", "colgroup", "option"});
}

/// Such elements don't nest, and their end tags leave open what is inside.
bool standsAside(std::string_view name) { return isOneOf(name, {"html", "head", "body", "form"}); }

/// How hard an element is to end: the tag of another ends it only when that ranks at least as high.
int rankOf(std::string_view kind) {
    if (isOneOf(kind, {"table", "template"})) return 4;
    if (isOneOf(kind, {"td", "tr", "tbody", "caption", "object", "marquee", "applet", "select"})) return 3;
    if (isOneOf(kind,
                {"div",   "ul",     "ol",      "dl",      "blockquote", "center",  "section",  "pre",     "article",
                 "aside", "nav",    "main",    "header",  "footer",     "figure",  "fieldset", "menu",    "dir",
                 "h1",    "hgroup", "details", "summary", "figcaption", "listing", "button",   "noscript"}))
        return 2;
    return isOneOf(kind, {"p", "li", "dd"}) ? 1 : 0;
}

/// The elements that a parser would have open.
class OpenElements {
public:
    void open(const std::string& kind) {
        const bool counts = !needsNoEndTag(kind);
        if ((!counts || kind == "a") && !isShielded(kind)) close(kind);
        const int rank = rankOf(kind);
        std::vector<std::size_t>& sameKind = placesByKind_[kind];
        sameKind.push_back(elements_.size());
        placesByRank_[rank].push_back(elements_.size());
        elements_.push_back({&sameKind, rank, depth() + counts});
        if (depth() > deepestNesting || elements_.size() > mostOpenElements)
            throw Failure(errorFileFormat, "elements nested more than " + std::to_string(deepestNesting) + " deep");
    }

    void close(const std::string& kind) {
        const auto sameKind = placesByKind_.find(kind);
        if (sameKind == placesByKind_.end() || sameKind->second.empty()) return;
        const std::size_t place = sameKind->second.back();
        for (int rank = elements_[place].rank + 1; rank < rankCount; ++rank) {
            if (!placesByRank_[rank].empty() && placesByRank_[rank].back() > place) return;
        }
        for (; elements_.size() > place; elements_.pop_back()) {
            elements_.back().sameKind->pop_back();
            placesByRank_[elements_.back().rank].pop_back();
        }
    }

private:
    static constexpr int rankCount = 5;
    struct Element {
        std::vector<std::size_t>* sameKind;
        int rank;
        int depth;
    };

    /// A list's item and a definition each keep the other from being ended by the next of its kind.
    bool isShielded(const std::string& kind) {
        if (kind != "li" && kind != "dd") return false;
        const std::vector<std::size_t>& own = placesByKind_[kind];
        const std::vector<std::size_t>& other = placesByKind_[kind == "li" ? "dd" : "li"];
        return !own.empty() && !other.empty() && other.back() > own.back();
    }

    int depth() const { return elements_.empty() ? 0 : elements_.back().depth; }

    std::vector<Element> elements_;
    std::unordered_map<std::string, std::vector<std::size_t>> placesByKind_;
    std::vector<std::size_t> placesByRank_[rankCount];
};

}  // namespace

void checkNesting(std::string_view text) {
    OpenElements elements;
    std::size_t mergedAttributes = 0;  // all "html" and "body" tags give theirs to the first
    for (Tags tags(text); const std::optional<Tag> tag = tags.next();) {
        const bool isMerged = tag->name == "html" || tag->name == "body";
        if ((isMerged ? mergedAttributes += tag->attributeCount : tag->attributeCount) > mostAttributes)
            throw Failure(errorFileFormat,
                          "an element has more than " + std::to_string(mostAttributes) + " attributes");
        if (standsAside(tag->name)) continue;
        if (tag->isEnd) {
            elements.close(kindOf(tag->name));
        } else if (!isVoidElement(tag->name)) {
            elements.open(kindOf(tag->name));
        }
    }
}

}  // namespace folioport::html
