#pragma once

#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "components/common/Bookmarks.h"
#include "components/docxrenderer/structure/Joints.h"
#include "components/docxrenderer/structure/PageStructure.h"
#include "components/docxrenderer/writing/BodyText.h"
#include "components/docxrenderer/writing/Lists.h"

namespace folioport::docxrenderer {

/// What a paragraph stands in.
struct Setting {
    Extent area;             // indents and tab stops count from its sides
    bool isAside = false;    // in a table or a frame, where there are no headings
    bool isOnWhite = false;  // whatever lay under it is left out
    bool isShaded = false;
    bool isPlain = false;  // neither a heading nor indented
    int scaling = 100;     // percent
};

/// Makes the model's paragraphs of those of the pages: runs, links, bookmarks, lists, headings, alignment, the indent
/// at their start and tab stops.
class TextWriter {
public:
    TextWriter(document::RtfDocument& document, const Joints& joints)
        : document_(document), joints_(joints), body_(document), lists_(document) {}

    /// It must live until the next page.
    void beginPage(const DrawnPage& page);
    /// It becomes a bookmark in the next paragraph.
    void addAnchor(const Anchor& anchor);

    document::RtfParagraph paragraphOf(const Paragraph& paragraph, const Setting& setting);
    void markFigure(document::RtfParagraph& paragraph) { body_.markFigure(paragraph); }
    /// Adds the bookmarks that still wait for a paragraph.
    void addBookmarks(document::RtfParagraph& paragraph);

    document::Number colorOf(graphics::Rgba color);

private:
    using Format = document::Shared<document::RtfCharProperty>;

    const Format& formatOf(const RunFormat& run, const Line& line, const Setting& setting);
    document::RtfCharProperty makeFormat(const RunFormat& run, double size, const Setting& setting);
    document::RtfParagraphProperty propertyOf(const Paragraph& paragraph, const Setting& setting);
    void addText(document::RtfParagraph& target, const Paragraph& paragraph, const Setting& setting);
    std::unique_ptr<document::RtfField> linkTo(std::string_view target);

    document::RtfDocument& document_;
    const Joints& joints_;
    BodyText body_;
    Lists lists_;
    common::Bookmarks bookmarks_;
    std::vector<std::string> waitingBookmarks_;

    const DrawnPage* page_ = nullptr;
    std::map<std::tuple<RunFormat, double, int, bool, bool>, Format> formats_;  // of this page
};

/// The model names the sides of the page.
inline document::Number& startIndentOf(document::RtfParagraphProperty& property) {
    return property.RightToLeft.isOn() ? property.RightIndent : property.LeftIndent;
}
inline document::Number& endIndentOf(document::RtfParagraphProperty& property) {
    return property.RightToLeft.isOn() ? property.LeftIndent : property.RightIndent;
}

/// Ends the text so far as the joint says.
void addJoint(document::RtfParagraph& paragraph, Joint joint);

}  // namespace folioport::docxrenderer
