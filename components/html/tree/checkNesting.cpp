#include "components/html/tree/checkNesting.h"

#include <map>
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
std::string_view kindOf(std::string_view name) {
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

/// Elements that end each other, and where they are open.
struct Kind {
    explicit Kind(std::string_view name)
        : nests(!standsAside(name) && !isVoidElement(name)),
          needsEndTag(!needsNoEndTag(name)),
          endsItself(!needsEndTag || name == "a"),
          rank(rankOf(name)) {}

    bool isShielded() const {
        return shield && !places.empty() && !shield->places.empty() && shield->places.back() > places.back();
    }

    bool nests, needsEndTag, endsItself;
    int rank;
    const Kind* shield = nullptr;
    std::vector<std::size_t> places;
};

/// The elements that a parser would have open.
class OpenElements {
public:
    OpenElements() {
        // A list's item and a definition each keep the other from being ended by the next of its kind.
        Kind &item = kindOfTag("li"), &definition = kindOfTag("dd");
        item.shield = &definition;
        definition.shield = &item;
    }

    void open(const std::string& name) {
        Kind& kind = kindOfTag(name);
        if (!kind.nests) return;
        if (kind.endsItself && !kind.isShielded()) close(kind);
        kind.places.push_back(elements_.size());
        placesByRank_[kind.rank].push_back(elements_.size());
        elements_.push_back({&kind, depth() + kind.needsEndTag});
        if (depth() > deepestNesting || elements_.size() > mostOpenElements)
            throw Failure(errorFileFormat, "elements nested more than " + std::to_string(deepestNesting) + " deep");
    }

    void close(const std::string& name) { close(kindOfTag(name)); }

private:
    static constexpr int rankCount = 5;
    struct Element {
        Kind* kind;
        int depth;
    };

    Kind& kindOfTag(const std::string& name) {
        Kind*& known = kindsByTag_[name];
        if (!known) known = &kinds_.try_emplace(std::string(kindOf(name)), kindOf(name)).first->second;
        return *known;
    }

    void close(const Kind& kind) {
        if (kind.places.empty()) return;
        const std::size_t place = kind.places.back();
        for (int rank = kind.rank + 1; rank < rankCount; ++rank) {
            if (!placesByRank_[rank].empty() && placesByRank_[rank].back() > place) return;
        }
        for (; elements_.size() > place; elements_.pop_back()) {
            elements_.back().kind->places.pop_back();
            placesByRank_[elements_.back().kind->rank].pop_back();
        }
    }

    int depth() const { return elements_.empty() ? 0 : elements_.back().depth; }

    std::vector<Element> elements_;
    std::map<std::string, Kind, std::less<>> kinds_;
    std::unordered_map<std::string, Kind*> kindsByTag_;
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
        if (tag->isEnd) {
            elements.close(tag->name);
        } else {
            elements.open(tag->name);
        }
    }
}

}  // namespace folioport::html
