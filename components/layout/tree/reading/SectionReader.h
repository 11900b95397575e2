#pragma once

#include "components/layout/tree/reading/TableWalk.h"
#include "components/layout/tree/reading/readStory.h"

namespace folioport::layout {

/// Makes a section of each page sequence, and an empty one when there is none. Each has at least one paragraph.
class SectionReader final : public DocumentSource {
public:
    /// Reads all that stands before the text of the first section.
    SectionReader(Document& document, XmlWalk text, std::function<void()> checkpoint,
                  std::function<double()> shareKnown);

    void readOn() override;
    double progress() const override { return shareKnown_() * text_.progress(); }

private:
    bool reachSequence();
    void addHead(pugi::xml_node part);
    pugi::xml_node named(pugi::xml_node reference) const;
    pugi::xml_node masterOf(pugi::xml_node sequence) const;

    void beginSection(pugi::xml_node sequence);
    void readStaticContent(pugi::xml_node node, const Format& format, pugi::xml_node master, Section& section);
    std::shared_ptr<const Blocks> storyOf(pugi::xml_node node, const Format& format);
    void beginTable();
    void addBlocks(Blocks blocks);
    void endSection();

    XmlWalk text_;
    std::function<void()> checkpoint_;
    std::function<double()> shareKnown_;
    int openElements_ = 1;  // the root, and wrappers round the sequence

    pugi::xml_document head_;  // the root without its sequences
    std::unordered_map<std::string_view, pugi::xml_node> masters_;
    std::optional<FoReading> reading_;
    std::unordered_map<std::string, std::shared_ptr<const Blocks>> stories_;  // by `x:story`

    // Of the section that is being read.
    Format format_;
    Format inFlow_;
    std::optional<StoryReader> flow_;
    std::optional<TableWalk> table_;  // that the text ends with
    std::optional<Block> last_;       // held back, since a paragraph that only carries a break may be dropped
};

}  // namespace folioport::layout
