#pragma once

#include <memory>
#include <vector>

#include "document/model/fields/FieldWalk.h"
#include "document/model/seen/SeenStory.h"

namespace folioport::document {

/// What the walks over all stories of a document share.
struct SeenContext {
    explicit SeenContext(const RtfDocument& document) : document(document) {}

    const RtfDocument& document;
    std::vector<const RtfFootnote*> notes;  // in the order of their marks
    bool showsPageNumbers = true;
    bool showsLetterShapes = true;
};

/// Makes the blocks that are seen of one story, item by item.
class StoryWalk : private FieldVisitor {
public:
    explicit StoryWalk(SeenContext& context, const HyperlinkInstruction* outerLink = nullptr)
        : context_(context), outerLink_(outerLink) {}

    /// The blocks that the item completes. Those that it leaves open still point into it.
    SeenStory walk(const TextItem& item);
    SeenStory finish();
    bool hasOpenParagraph() const { return !open_.pieces.empty() || !boxes_.empty(); }

    static SeenStory whole(SeenContext& context, const TextItemContainer& story,
                           const HyperlinkInstruction* outerLink = nullptr);

private:
    void item(const ParagraphItem& item, const HyperlinkInstruction* link) override;
    bool showsStoredResult(const FieldInstruction& field, const HyperlinkInstruction* link,
                           const Shared<RtfCharProperty>& format) override;
    void endParagraph(const RtfParagraph& mark) override;
    void table(const RtfTable& table, const HyperlinkInstruction* link) override;

    void add(const TextItem& item);
    void addSeen(const RtfChar& run);
    void addSeen(const RtfCharSpecial& special);
    void addSeen(const RtfBookmarkStart& bookmark);
    void addSeen(const std::unique_ptr<RtfFootnote>& note);
    void addSeen(const std::unique_ptr<RtfShape>& shape);
    void addSeen(const std::unique_ptr<RtfShapeGroup>& group);
    void addSeen(const std::unique_ptr<RtfOle>& object);
    void addSeen(const std::unique_ptr<RtfMath>& math);
    void addShape(const RtfShape& shape, const ShapePlace& place);
    void addShape(const RtfShapeGroup& group, const ShapePlace& place);
    void addText(std::string text, Shared<RtfCharProperty> property, bool hasEndTab = false);
    void setLink(const HyperlinkInstruction* link);
    void closeParagraph();

    SeenContext& context_;
    const HyperlinkInstruction* outerLink_;
    FieldWalk fields_{*this};
    std::shared_ptr<const HyperlinkInstruction> link_;
    SeenParagraph open_;
    SeenStory boxes_;  // of the open paragraph
    SeenStory done_;
};

}  // namespace folioport::document
