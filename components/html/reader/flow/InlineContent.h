#pragma once

#include <string_view>
#include <vector>

#include "components/html/reader/flow/Links.h"
#include "components/html/reader/formats/Formats.h"

namespace folioport::html {

/// Collects the items of one paragraph after another, with white space as a browser shows it.
class InlineContent {
public:
    InlineContent(Formats& formats, Links& links) : formats_(formats), links_(links) {}

    void addText(std::string_view text, const ComputedStyle& style, const Link& link);
    /// Gaps that are together as wide as a blank part the next word from the last one, which touches it in the source.
    /// `margin` says how many points of the gap lie outside of all boxes: that also parts what may belong together in
    /// code, as "4.8" and "(213)". `around` is the style of both's parent.
    void addGap(double blanks, double margin, const ComputedStyle& around) {
        gap_ = {gap_.blanks + blanks, gap_.margin + margin, &around, gap_.hasEdge};
    }
    /// The edge of a box parts words too, but no number, as "12:" and "30".
    void addEdge(const ComputedStyle& around) { gap_ = {gap_.blanks, gap_.margin, &around, true}; }
    void addLineBreak(const ComputedStyle& style, const Link& link);
    /// A picture or an equation.
    void addObject(document::ParagraphItem object, const Link& link);
    /// What comes between has directions of its own. Where that changes what is seen, the paragraph gets Unicode's
    /// characters for it.
    void beginEmbedding(const ComputedStyle& style, const Link& link);
    void endEmbedding(const ComputedStyle& style, const Link& link);

    bool empty() const { return pieces_.empty(); }
    /// Whether a paragraph of such a block is from right to left.
    bool isRightToLeft(const ComputedStyle& block) const;
    /// The items, with the bookmarks that are still waiting. A line break at their end begins no further line.
    std::vector<document::ParagraphItem> take(bool isRightToLeft);

private:
    struct Piece {
        document::ParagraphItem item;
        Link link;
        const ComputedStyle* style = nullptr;  // of a text
        bool isControl = false;
    };
    struct Control {
        std::size_t place;  // among the pieces
        Piece piece;
    };

    /// `blank` is one that may collapse, `label` ends as "Phone:", and `number` may go on, as "12:".
    enum class End { lineStart, blank, content, word, label, number };
    struct Gap {
        double blanks = 0;
        double margin = 0;
        const ComputedStyle* around = nullptr;
        bool hasEdge = false;
    };

    void addLine(std::string_view text, const ComputedStyle& style, const Link& link);
    bool isParted(const Gap& gap, std::string_view text, const ComputedStyle& style) const;
    void collapseInto(std::string& collapsed, std::string_view text) const;
    static End endOf(std::string_view text, bool touchesWord);
    void addRun(std::string_view text, const ComputedStyle& style, const Link& link);
    void addControl(std::string_view character, const ComputedStyle& style, const Link& link);
    void add(document::ParagraphItem item, const Link& link, const ComputedStyle* style = nullptr);
    void addBookmarks(const Link& link);
    void endLine();
    bool hasRightToLeftText() const;
    std::vector<Piece> takeWithControls();
    void splitByDirection(bool isRightToLeft);

    Formats& formats_;
    Links& links_;
    std::vector<Piece> pieces_;
    std::vector<Control> controls_;
    End end_ = End::lineStart;
    Gap gap_;
    std::string collapsed_;
};

}  // namespace folioport::html
