#pragma once

#include <optional>
#include <vector>

#include "document/model/seen/StoryWalk.h"

namespace folioport::document {

/// Is told what is seen of a document, in the order of these methods. What it gets lives as long as the call.
class SeenVisitor {
public:
    /// The document's tables and information are complete by now.
    virtual void begin(const RtfSectionProperty& /*firstSection*/) {}
    /// That of the first section, unless it holds nothing but a page number.
    virtual void header(const SeenStory& story) = 0;
    /// Each block of the body. A long table comes in parts, as the reader gives them.
    virtual void block(const SeenBlock& block) = 0;
    /// Between blocks, where a later section begins on a new page.
    virtual void newPage() {}
    /// Each note. It begins with a paragraph that begins with its mark.
    virtual void note(int number, const SeenStory& story) = 0;
    /// As the header.
    virtual void footer(const SeenStory& story) = 0;

protected:
    ~SeenVisitor() = default;
};

/// The one walk over what is seen, for formats without pages:
///
///     SeenWalk walk(document, visitor);
///     OOXReader(pivotFolder, document).Parse(walk);
///     walk.finish();
///
/// Of the body it keeps only the items that have notes.
class SeenWalk : public ItemReceiver {
public:
    SeenWalk(const RtfDocument& document, SeenVisitor& visitor) : visitor_(visitor), context_(document) {}

    void beginSection(const RtfSectionProperty& section) override;
    void item(TextItem item) override;
    void endSection(RtfSectionProperty) override {}
    /// Gives the notes and the footer.
    void finish();

private:
    SeenVisitor& visitor_;
    SeenContext context_;
    StoryWalk body_{context_};
    std::optional<RtfSectionProperty> firstSection_;
    std::vector<TextItem> kept_;
};

}  // namespace folioport::document
