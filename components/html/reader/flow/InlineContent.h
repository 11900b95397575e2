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
    void addLineBreak(const ComputedStyle& style, const Link& link);
    void addPicture(std::unique_ptr<document::RtfShape> picture, const Link& link);

    bool empty() const { return pieces_.empty(); }
    /// The items, with the bookmarks that are still waiting. A line break at their end begins no further line.
    std::vector<document::ParagraphItem> take();

private:
    struct Piece {
        document::ParagraphItem item;
        Link link;
    };

    void addLine(std::string_view text, const ComputedStyle& style, const Link& link);
    void collapseInto(std::string& collapsed, std::string_view text) const;
    void addByDirection(std::string_view text, const Formats::Runs& runs, const Link& link);
    void addRun(std::string_view text, const document::Shared<document::RtfCharProperty>& format, const Link& link);
    void add(document::ParagraphItem item, const Link& link);
    void addBookmarks(const Link& link);
    void endLine();

    Formats& formats_;
    Links& links_;
    std::vector<Piece> pieces_;
    enum class End { lineStart, blank, content } end_ = End::lineStart;  // `blank` is one that may collapse
    std::string collapsed_;
};

}  // namespace folioport::html
