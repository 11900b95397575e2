#include "components/layout/tree/reading/SectionReader.h"

#include "components/layout/tree/reading/readStyles.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {
namespace {

constexpr std::int32_t mostPageColumns = 45, largestPageNumber = 1'000'000;

void readPageColumns(pugi::xml_node body, Section& section) {
    section.columnCount = integerOf(valueOf(body, "column-count"), 1, mostPageColumns).value_or(1);
    section.columnSpace = lengthOf(body, "column-gap", points(12));
    section.lineBetweenColumns = isTrue(body, "x:column-rule");
    std::string_view list = valueOf(body, "x:columns");
    const auto length = [&] { return std::max<Length>(lengthOf(takeWord(list)).value_or(0), 0); };
    while (!list.empty() && section.columns.size() < mostPageColumns) section.columns.push_back({length(), length()});
    if (!section.columns.empty()) section.columnCount = static_cast<std::int32_t>(section.columns.size());
}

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
    section.pageNumberFormat =
        integerOf(valueOf(sequence, "x:number-format"), 0, UINT8_MAX)
            .value_or(choiceOf<std::int32_t>(valueOf(sequence, "format"), {"1", "I", "i", "A", "a"}));
}

bool isFoRoot(pugi::xml_node root) {
    const std::string_view name = root.name();
    if (name == "fo:root") return true;
    const std::size_t colon = name.find(':');
    const std::string declaration = colon == name.npos ? "xmlns" : "xmlns:" + std::string(name.substr(0, colon));
    return localName(name) == "root" && valueOf(root, declaration.c_str()) == "http://www.w3.org/1999/XSL/Format";
}

Settings readSettings(pugi::xml_node node) {
    Settings settings;
    settings.mode = integerOf(valueOf(node, "mode"), 0, 99).value_or(settings.mode);
    if (const Length tab = lengthOf(node, "default-tab"); tab > 0) settings.defaultTab = tab;
    settings.addSpacesBetweenParagraphs = isTrue(node, "add-spaces");
    settings.markAfterPageBreak = isTrue(node, "mark-after-page-break");
    settings.underlinesTrailingBlanks = isTrue(node, "trailing-underline");
    settings.evenAndOddHeaders = isTrue(node, "even-and-odd-headers");
    settings.mirrorMargins = isTrue(node, "mirror-margins");
    settings.gutterAtTop = isTrue(node, "gutter-at-top");
    settings.signsHang = isTrue(node, "hanging-signs");
    settings.ideographs = graphics::ideographsOfLanguage(valueOf(node, "language")).value_or(settings.ideographs);
    settings.pageColor = colorOf(valueOf(node, "page-color"));
    return settings;
}

bool isFloat(const Block& block) { return std::holds_alternative<std::shared_ptr<const Float>>(block); }

/// An empty paragraph that only carries the break to a continuous section has no height.
bool onlyCarriesBreak(const Block& last, const SectionText& before) {
    const auto* paragraph = std::get_if<Paragraph>(&last);
    return paragraph && isEmpty(*paragraph) && before.size() > 0 &&
           std::holds_alternative<Paragraph>(before[before.size() - 1]);
}

}  // namespace

SectionReader::SectionReader(Document& document, XmlWalk text, std::function<void()> checkpoint,
                             std::function<double()> shareKnown)
    : text_(std::move(text)), checkpoint_(std::move(checkpoint)), shareKnown_(std::move(shareKnown)) {
    text_.next();
    const pugi::xml_node root = head_.append_copy(text_.tag());
    if (!isFoRoot(root)) throw Failure(errorFileFormat, "the text to lay out is no XSL-FO");
    text_.open();
    const bool hasSections = reachSequence();
    document.settings = readSettings(childOf(childOf(root, "declarations"), "settings"));
    reading_.emplace(document, root, checkpoint_);
    document.plainStyle = reading_->rootFormat.text;
    beginSection(hasSections ? text_.tag() : pugi::xml_node());
}

/// Goes on to the next section. False at the end.
bool SectionReader::reachSequence() {
    while (openElements_ > 0) {
        if (!text_.next()) {
            --openElements_;
            continue;
        }
        switch (textHash(localName(text_.name()))) {
            case "page-sequence"_element: return true;
            case "page-sequence-wrapper"_element: text_.open(), ++openElements_; break;
            case "declarations"_element:
            case "layout-master-set"_element: addHead(text_.take()); break;
            default: break;
        }
    }
    return false;
}

void SectionReader::addHead(pugi::xml_node part) {
    for (const pugi::xml_node child : head_.document_element().append_copy(part).children())
        masters_.try_emplace(valueOf(child, "master-name"), child);
}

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
    for (pugi::xml_node node = given; node; node = nextNode(node, given, depth))
        if (node.attribute("master-reference")) last = node;
    return named(last);
}

void SectionReader::readStaticContent(pugi::xml_node node, const Format& format, pugi::xml_node master,
                                      Section& section) {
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
    Document& document = reading_->document;  // its separators never change once something is set
    if (document.sections.size() > 1) return;
    if (name == "xsl-footnote-separator") document.footnoteSeparator = readStory(*reading_, node, format);
    if (name == "continuation-separator") document.continuationSeparator = readStory(*reading_, node, format);
    if (name == "continuation-notice") document.continuationNotice = readStory(*reading_, node, format);
}

std::shared_ptr<const Blocks> SectionReader::storyOf(pugi::xml_node node, const Format& format) {
    const std::string number(valueOf(node, "x:story"));
    std::shared_ptr<const Blocks>& story = stories_[number];
    if (!story || number.empty()) story = std::make_shared<const Blocks>(readStory(*reading_, node, format));
    return story;
}

void SectionReader::beginSection(pugi::xml_node sequence) {
    Section& section = reading_->document.sections.emplace_back();
    section.blocks.beginReading(*this);
    const pugi::xml_node master = masterOf(sequence);
    readMaster(master, section);
    readSequence(sequence, section);
    format_ = reading_->formats.of(sequence, reading_->rootFormat);
    flow_.reset();
    if (!sequence) return;
    for (text_.open(); !flow_ && text_.next();) {
        const TextHash element = textHash(localName(text_.name()));
        if (element == "flow"_element) {
            inFlow_ = reading_->formats.of(text_.tag(), format_);
            flow_.emplace(*reading_, inFlow_);
            text_.open();
        } else if (element == "static-content"_element) {
            const pugi::xml_node content = text_.take();
            readStaticContent(content, reading_->formats.of(content, format_), master, section);
        }
    }
}

void SectionReader::readOn() {
    if (table_) {
        table_->readOn();
        if (table_->isAtEnd()) table_.reset();
        return;
    }
    if (!flow_ || !text_.next()) return endSection();
    if (textHash(localName(text_.name())) == "table"_element) return beginTable();
    flow_->readChild(text_.take());
    addBlocks(flow_->takeBlocks());
}

/// The story sees the table's tag alone.
void SectionReader::beginTable() {
    flow_->readChild(text_.tag());
    addBlocks(flow_->takeBlocks());
    auto& table = std::get<Table>(reading_->document.sections.back().blocks.add(*std::exchange(last_, std::nullopt)));
    table_.emplace(*reading_, text_, reading_->formats.of(text_.tag(), inFlow_), table);
    if (table_->isAtEnd()) {
        table_.reset();
    } else {
        table.rest = this;
    }
}

void SectionReader::addBlocks(Blocks blocks) {
    SectionText& text = reading_->document.sections.back().blocks;
    for (Block& block : blocks)
        if (auto before = std::exchange(last_, std::move(block))) text.add(std::move(*before));
}

void SectionReader::endSection() {
    if (flow_) {
        addBlocks(flow_->finish());
        while (text_.next()) {  // what stands behind the flow
        }
    }
    Section& section = reading_->document.sections.back();
    std::optional<Block> last = std::exchange(last_, std::nullopt);
    if (last ? isFloat(*last) : section.blocks.size() == 0) {
        if (last) section.blocks.add(*std::move(last));
        last = Paragraph{.style = format_.paragraph, .mark = format_.text};
    }
    if (reachSequence()) beginSection(text_.tag());
    const Section& next = reading_->document.sections.back();
    if (last && &next != &section && next.start == Section::Start::continuous &&
        onlyCarriesBreak(*last, section.blocks)) {
        if (flow_) flow_->addAnchorsOf(std::get<Paragraph>(*last));
    } else if (last) {
        section.blocks.add(*std::move(last));
    }
    section.blocks.endReading();
}

}  // namespace folioport::layout
