/*
 * Builds the document's sections from its page sequences. For each sequence the reader finds the
 * page master by name, takes the page's geometry from it, then reads the static contents as
 * headers, footers and note separators, and the flow as the blocks. One reader serves all
 * sequences, so that they share the index of masters and the stories already read. The paragraphs
 * that only carry a break are dropped last, since that depends on how the next section starts.
 */
#include "components/layout/tree/reading/readSections.h"

#include "components/layout/tree/reading/readStory.h"
#include "components/layout/tree/reading/readStyles.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {
namespace {

constexpr std::int32_t mostPageColumns = 45, largestPageNumber = 1'000'000;

void readPageColumns(pugi::xml_node body, Section& section) {
    section.columnCount = integerOf(valueOf(body, "column-count"), 1, mostPageColumns).value_or(1);
    section.columnSpace = lengthOf(body, "column-gap", points(12));
    section.lineBetweenColumns = isTrue(body, "x:column-rule");
    std::string_view list = valueOf(body, "x:columns");
    // Each call takes one word off the list, and the braces keep the calls in order. A column is
    // two words, and a missing or negative length becomes 0.
    const auto length = [&] { return std::max<Length>(lengthOf(takeWord(list)).value_or(0), 0); };
    while (!list.empty() && section.columns.size() < mostPageColumns) section.columns.push_back({length(), length()});
    // The list wins over `column-count`: three pairs make three columns, whatever the attribute
    // says.
    if (!section.columns.empty()) section.columnCount = static_cast<std::int32_t>(section.columns.size());
}

// The last two flags come from `pages`: "first" clears the second of them and "other" clears the
// first. Without the attribute both are set.
Section::PageBorders readPageBorders(pugi::xml_node node) {
    return {bordersOf(node), isTrue(node, "from-page-edge"), isTrue(node, "behind-text"),
            valueOf(node, "pages") != "other", valueOf(node, "pages") != "first"};
}

Section::LineNumbers readLineNumbers(pugi::xml_node node) {
    Section::LineNumbers numbers;
    numbers.step = integerOf(valueOf(node, "step"), 1, largestPageNumber).value_or(1);
    numbers.first = integerOf(valueOf(node, "first"), 0, largestPageNumber).value_or(1);
    numbers.distance = lengthOf(node, "distance", numbers.distance);
    numbers.restart = choiceOf(valueOf(node, "restart"), {"never", "section", "page"}, numbers.restart);
    return numbers;
}

void readMaster(pugi::xml_node master, Section& section) {
    const pugi::xml_node body = childOf(master, "region-body");
    // The margins of the page and of its body add up: 36 pt and 36 pt put the text 72 pt from the
    // edge, while the header's distance is the page's 36 pt alone.
    const Sides<Length> outer = sidesOf(master, "margin"), inner = sidesOf(body, "margin");
    section.pageWidth = lengthOf(master, "page-width");
    section.pageHeight = lengthOf(master, "page-height");
    section.margins = {outer.top + inner.top, outer.right + inner.right, outer.bottom + inner.bottom,
                       outer.left + inner.left};
    section.headerDistance = outer.top;
    section.footerDistance = outer.bottom;
    section.gutter = lengthOf(master, "x:gutter");
    section.gutterAtRight = isTrue(master, "x:gutter-at-right");
    section.rightToLeft = isRightToLeft(master);
    section.gridPitch = std::max<Length>(lengthOf(master, "x:grid-pitch"), 0);
    section.alignment = verticalAlignmentOf(body);
    readPageColumns(body, section);
    if (const pugi::xml_node borders = childOf(master, "page-borders")) section.borders = readPageBorders(borders);
    if (const pugi::xml_node numbers = childOf(master, "line-numbers")) section.lineNumbers = readLineNumbers(numbers);
}

void readSequence(pugi::xml_node sequence, Section& section) {
    section.start = choiceOf<Section::Start>(valueOf(sequence, "x:start"),
                                             {"page", "continuous", "column", "even-page", "odd-page"});
    section.titlePage = isTrue(sequence, "x:title-page");
    section.footnotesBeneathText = isTrue(sequence, "x:notes-beneath-text");
    section.firstPageNumber = integerOf(valueOf(sequence, "initial-page-number"), 0, largestPageNumber);
    // `x:number-format` goes before `format`, which counts only when the first gives no number.
    section.pageNumberFormat =
        integerOf(valueOf(sequence, "x:number-format"), 0, UINT8_MAX)
            .value_or(choiceOf<std::int32_t>(valueOf(sequence, "format"), {"1", "I", "i", "A", "a"}));
}

// Reads one sequence at a time and keeps what sequences have in common. The keys of both maps are
// views, so the text behind them must outlive the reader.
class SectionReader {
public:
    SectionReader(FoReading& reading, pugi::xml_node masters) : reading_(reading) {
        // Of masters with the same name the first one stays, as try_emplace doesn't replace an
        // entry.
        for (const pugi::xml_node master : masters.children())
            masters_.try_emplace(valueOf(master, "master-name"), master);
    }

    Section read(pugi::xml_node sequence);

private:
    pugi::xml_node named(pugi::xml_node reference) const;
    pugi::xml_node masterOf(pugi::xml_node sequence) const;
    void readStaticContent(pugi::xml_node node, const Format& format, pugi::xml_node master, Section& section);
    std::shared_ptr<const Blocks> storyOf(pugi::xml_node node, const Format& format);

    FoReading& reading_;
    std::unordered_map<std::string_view, pugi::xml_node> masters_;
    std::unordered_map<std::string_view, std::shared_ptr<const Blocks>> stories_;  // by `x:story`
};

Section SectionReader::read(pugi::xml_node sequence) {
    Section section;
    const pugi::xml_node master = masterOf(sequence);
    readMaster(master, section);
    readSequence(sequence, section);
    // The sequence inherits from the root, and its static contents and its flow inherit from the
    // sequence.
    const Format format = reading_.formats.of(sequence, reading_.rootFormat);
    for (const pugi::xml_node child : sequence.children())
        if (elementOf(child) == "static-content"_element)
            readStaticContent(child, reading_.formats.of(child, format), master, section);

    const pugi::xml_node flow = childOf(sequence, "flow");
    section.blocks = readStory(reading_, flow, reading_.formats.of(flow, format));
    // A flow that is missing, gives nothing or ends with a float gets an empty paragraph at its
    // end, in the format of the sequence.
    if (section.blocks.empty() || std::holds_alternative<std::shared_ptr<const Float>>(section.blocks.back()))
        section.blocks.emplace_back(Paragraph{.style = format.paragraph, .mark = format.text});
    return section;
}

// Gives a null node for a name that no master has.
pugi::xml_node SectionReader::named(pugi::xml_node reference) const {
    const auto found = masters_.find(valueOf(reference, "master-reference"));
    return found == masters_.end() ? pugi::xml_node() : found->second;
}

// Of a sequence of masters the last one holds for all pages: it is the one without conditions.
pugi::xml_node SectionReader::masterOf(pugi::xml_node sequence) const {
    const pugi::xml_node given = named(sequence);
    if (elementOf(given) != "page-sequence-master"_element) return given;
    pugi::xml_node last;
    int depth = 0;
    // The walk goes through all levels below the sequence of masters, so a reference inside a
    // group of alternatives counts too. With references to A, B and C, in this order, C is taken.
    for (pugi::xml_node node = given; node; node = nextNode(node, given, depth))
        if (node.attribute("master-reference")) last = node;
    return named(last);
}

void SectionReader::readStaticContent(pugi::xml_node node, const Format& format, pugi::xml_node master,
                                      Section& section) {
    // A master may rename its regions, so the name to look for comes from it, or else is the usual
    // one.
    const auto regionName = [&](const char* region, const char* usual) {
        return childOf(master, region).attribute("region-name").as_string(usual);
    };
    const std::pair<std::string_view, std::shared_ptr<const Blocks>*> places[] = {
        {regionName("region-before", "xsl-region-before"), &section.headers.other},
        {regionName("region-after", "xsl-region-after"), &section.footers.other},
        {"first-header", &section.headers.first},
        {"first-footer", &section.footers.first},
        {"even-header", &section.headers.even},
        {"even-footer", &section.footers.even}};
    const std::string_view name = valueOf(node, "flow-name");
    for (const auto& [region, story] : places)
        if (region == name && !*story) *story = storyOf(node, format);
    // The separators belong to the whole document, so one in a later sequence replaces that of an
    // earlier one.
    if (name == "xsl-footnote-separator") reading_.document.footnoteSeparator = readStory(reading_, node, format);
    if (name == "continuation-separator") reading_.document.continuationSeparator = readStory(reading_, node, format);
}

// Static contents with the same `x:story` share one set of blocks, which is read from the first of
// them in that one's format. Without a number nothing is shared and each is read anew.
std::shared_ptr<const Blocks> SectionReader::storyOf(pugi::xml_node node, const Format& format) {
    const std::string_view number = valueOf(node, "x:story");
    std::shared_ptr<const Blocks>& story = stories_[number];
    if (!story || number.empty()) story = std::make_shared<const Blocks>(readStory(reading_, node, format));
    return story;
}

/// An empty paragraph that only carries the break to a continuous section has no height.
void dropCarrierOfBreak(Blocks& blocks) {
    // The block before must be a paragraph too. So a section keeps its only paragraph, and also
    // one that follows a table or a float.
    if (blocks.size() < 2 || !std::holds_alternative<Paragraph>(blocks[blocks.size() - 2])) return;
    const auto* last = std::get_if<Paragraph>(&blocks.back());
    if (last && last->inlines.empty()) blocks.pop_back();
}

}  // namespace

void readSections(FoReading& reading, pugi::xml_node root) {
    SectionReader reader(reading, childOf(root, "layout-master-set"));
    std::vector<Section>& sections = reading.document.sections;
    // A lambda can't name itself, so it gets itself as an argument. Wrappers may lie within
    // wrappers, and the sections come in the order of the document.
    const auto readAll = [&](const auto& again, pugi::xml_node parent) -> void {
        for (const pugi::xml_node child : parent.children()) {
            if (elementOf(child) == "page-sequence"_element) sections.push_back(reader.read(child));
            if (elementOf(child) == "page-sequence-wrapper"_element) again(again, child);
        }
    };
    readAll(readAll, root);
    // A null sequence goes through the same steps and ends as a section with one empty paragraph.
    if (sections.empty()) sections.push_back(reader.read({}));
    // The first section has none before it that could carry its break.
    for (std::size_t i = 1; i < sections.size(); ++i)
        if (sections[i].start == Section::Start::continuous) dropCarrierOfBreak(sections[i - 1].blocks);
}

}  // namespace folioport::layout
