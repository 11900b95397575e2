#pragma once

#include <string>

#include "components/html/writer/Writing.h"
#include "components/html/writer/text/TabStops.h"
#include "document/model/seen/SeenStory.h"

namespace folioport::html::writer {

/// Writes the content of one paragraph. From the outside inwards, text stands in the elements of its place at the end
/// of the line, its direction, its link and its look; neighbours share them.
class LineWriter {
public:
    LineWriter(Writing& writing, std::string& markup, const BlockTag& tag, Ink ink);

    /// The number of a list item, and what follows it.
    void writeLabel(const document::SeenParagraph& paragraph);
    /// A page break gives nothing; it is a matter of the blocks.
    void write(const document::SeenPiece& piece);
    void finish();

    const TabStops& tabs() const { return tabs_; }
    bool hasFloatingEnd() const { return hasFloatingEnd_; }

private:
    void write(std::string_view text, const document::SeenPiece& piece);
    void write(const document::SeenText& text, const document::SeenPiece& piece);
    void write(document::SeenBreak kind, const document::SeenPiece& piece);
    void write(const document::SeenBookmark& bookmark, const document::SeenPiece& piece);
    void write(const document::SeenPicture& picture, const document::SeenPiece& piece);
    void write(const document::SeenNoteMark& mark, const document::SeenPiece& piece);

    bool isUnderlined(const document::SeenPiece& piece) const;
    void writeLeader(std::string_view leader, const document::SeenPiece& piece);
    void beginText(const document::SeenPiece& piece);
    void leaveText();
    void beginEnd(std::string_view leader);
    void finishEnd();
    void setTurned(bool isTurned);
    void setLink(const document::HyperlinkInstruction* link);
    void setLook(const document::Shared<document::RtfCharProperty>& property);
    void setTags(const RunTags* tags);
    void beginLink(std::string_view startTag);

    Writing& writing_;
    std::string& markup_;
    const TextLook& block_;
    Ink ink_;
    bool isRightToLeft_;
    TabStops tabs_;
    std::int64_t firstIndent_;

    bool isFirstLine_ = true;
    std::size_t lineStart_, endStart_ = 0;  // in the markup
    bool isInEnd_ = false;
    std::string_view leader_;  // before that end
    bool hasFloatingEnd_ = false;
    bool isTurned_ = false;
    const document::HyperlinkInstruction* link_ = nullptr;
    bool isLinkOpen_ = false;
    const RunTags* tags_ = nullptr;
    bool isLineEmpty_ = true;
};

}  // namespace folioport::html::writer
