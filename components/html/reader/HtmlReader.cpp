#include "components/html/reader/HtmlReader.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "components/common/singleSpaced.h"
#include "components/html/reader/PageWalker.h"
#include "components/html/reader/content/noScript.h"
#include "components/html/reader/formats/fitListings.h"
#include "components/html/reader/formats/paperOf.h"
#include "interfaces/ProgressListener.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

using namespace document;

namespace {

Extent textAreaOf(const RtfSectionProperty& section) {
    return {1.0 * (*section.PageWidth - *section.MarginLeft - *section.MarginRight),
            1.0 * (*section.PageHeight - *section.MarginTop - *section.MarginBottom)};
}

auto extentsOf(const RtfSectionProperty& paper) {
    return std::tuple(paper.PageWidth, paper.PageHeight, paper.MarginLeft, paper.MarginRight, paper.MarginTop,
                      paper.MarginBottom);
}

void fillIfEmpty(std::string& detail, std::string_view text) {
    if (detail.empty()) detail = common::singleSpaced(text);
}

}  // namespace

HtmlReader::HtmlReader(const std::filesystem::path& pivotFolder, const std::function<void()>& checkpoint,
                       bool isPaperTurned)
    : reading_(document_, pivotFolder),
      writer_(document_, pivotFolder, checkpoint),
      sections_(writer_, [this](bool isTurned) { return paperOf(*page_, isPaperTurned_ || isTurned); }),
      body_(reading_.formats, reading_.links, {.style = &reading_.cascade.initialStyle()},
            [this](TextItem item) { addItem(std::move(item)); }),
      isPaperTurned_(isPaperTurned),
      page_(&reading_.cascade.initialStyle()) {
    reading_.checkpoint = checkpoint;
    fitBodyTo(paperOf(*page_, isPaperTurned_));
    constexpr int currentRules = 15;  // by which the edge of a table, and not its text, stands at its indent
    document_.Property.CompatibilityMode = currentRules;
    document_.Property.HtmlAutoSpacing = 1;
}

void HtmlReader::addPage(const PageTree& page, const std::string& name, const Resources& files,
                         const ReadingProgress& progress) {
    const PageResources resources(page.root(), name, files);
    reading_.resources = &resources;
    reading_.textLength = reading_.wideTablesLength = 0;
    reading_.countElement = [&, count = std::size_t(0)]() mutable {
        constexpr std::size_t elementsPerReport = 512;
        if (++count % elementsPerReport != 0) return;
        // A block that becomes a table of one cell has counted twice.
        progress(std::min(count, page.elementCount()) * (wholeProgress - 1) / page.elementCount());
    };
    reading_.cascade.beginPage(page, name, resources);
    if (!reading_.links.isBook()) {
        reading_.usePaper = [this](const std::string& pageName) { usePaper(pageName); };
        reading_.turnPaperForTable = [this] { turnPaperForTable(); };
        usePaper({});
    }
    reading_.addedTexts.beginPage();
    reading_.knownStyles = {};
    constexpr std::int64_t looksPerElement = 100;  // usual pages need less than ten
    reading_.looks.allow(looksPerElement * page.elementCount());
    reading_.styles.defineUsual();
    if (!reading_.links.isBook()) {
        readInformation(page.root());
        reading_.mainText = MainText(page.root().child("body"));
        readPageColor(page.root());
        fitListings(page.root(), reading_);
    }

    body_.breakPage();
    reading_.links.beginPage(resources, page.root());
    const auto walk = [&] { PageWalker(reading_, body_, {}).addNode(page.root(), reading_.cascade.initialStyle()); };
    reading_.showsNoScript = isMostlyInNoScript(page.root().child("body"));
    reading_.showsWhatIsOutOfSight = false;
    const std::size_t itemsBefore = body_.itemCount();
    walk();
    if (body_.itemCount() == itemsBefore && !body_.hasFloats() && body_.content().empty()) {
        reading_.showsNoScript = true;
        // Books have titles that are drawn, in a way that we can't read, with their words beside them for the blind.
        reading_.showsWhatIsOutOfSight = reading_.links.isBook();
        walk();
    }
    body_.placeBookmarks();
}

void HtmlReader::beginBook(const BookDetails& details, const std::vector<std::string>& itemNames) {
    document_.Information.Title = details.title;
    document_.Information.Author = details.author;
    document_.Information.Language = details.language;
    reading_.links.setItems(itemNames);
}

void HtmlReader::addPicture(const std::string& name, const Resources& files, std::string_view alternativeText) {
    const PageResources resources({}, name, files);
    reading_.links.beginPage(resources, {});
    const PictureFile* file = reading_.pictures.named(name, files);
    if (!file) return addNotice(alternativeText);
    body_.breakPage();
    PageWalker(reading_, body_, {}).addPicture(*file, file->size, {});
    body_.endParagraph();
}

void HtmlReader::addNotice(std::string_view text) {
    body_.breakPage();
    body_.content().addText(text, reading_.cascade.initialStyle(), nullptr);
    body_.endParagraph();
}

void HtmlReader::finish() {
    body_.finish();
    sections_.end();
    writer_.finish();
}

void HtmlReader::usePaper(const std::string& pageName) {
    const ComputedStyle& page = reading_.cascade.styleOfPaper(pageName);
    const RtfSectionProperty paper = paperOf(page, isPaperTurned_);
    reading_.mayTurnPaper = page.paperSize.width == 0 && !paper.Landscape.isOn();
    if (!body_.empty() && extentsOf(paper) != extentsOf(paperOf(*page_, isPaperTurned_))) {
        body_.finish();
        sections_.end();
    }
    page_ = &page;
    fitBodyTo(paper);
}

void HtmlReader::turnPaperForTable() {
    isNextItemTooWide_ = true;
    reading_.mayTurnPaper = false;
    fitBodyTo(paperOf(*page_, true));
}

void HtmlReader::fitBodyTo(const RtfSectionProperty& paper) {
    constexpr std::int64_t widestOverhang = 600;  // twips; less than the narrower margin
    reading_.textArea = textAreaOf(paper);
    const auto width = static_cast<int>(reading_.textArea.width);
    reading_.styles.setTextWidth(width);
    body_.setArea(width, std::min({widestOverhang, *paper.MarginLeft * 2 / 3, *paper.MarginRight * 2 / 3}));
}

void HtmlReader::addItem(TextItem item) {
    const auto* table = std::get_if<RtfTable>(&item);
    const bool goesOn = table && table->GoesOn;
    const bool isTooWide = isNextItemTooWide_;
    if (isTooWide && !goesOn) {
        isNextItemTooWide_ = false;
        reading_.mayTurnPaper = true;
        fitBodyTo(paperOf(*page_, isPaperTurned_));
    }
    sections_.add(std::move(item), isTooWide);
}

void HtmlReader::readInformation(pugi::xml_node root) {
    RtfInformation& information = document_.Information;
    // Word processors say it at the body.
    for (const pugi::xml_node element : {root, root.child("body")})
        fillIfEmpty(information.Language, element.attribute("lang").value());
    // What stands before the head makes a parser put all of that into the body.
    for (const pugi::xml_node part : {root.child("head"), root.child("body")}) {
        fillIfEmpty(information.Title, textOf(part.child("title")));
        for (const pugi::xml_node meta : part.children("meta")) {
            if (equalIgnoringCase(meta.attribute("name").value(), "author"))
                fillIfEmpty(information.Author, meta.attribute("content").value());
        }
    }
}

/// The background of the body, else that of the root, fills the whole window of a browser. Many pages show their text
/// on sheets in it, and paper is only what is behind the text. On a white page, though, a short note stays a box.
void HtmlReader::readPageColor(pugi::xml_node root) {
    const pugi::xml_node body = root.child("body");
    const std::optional<Color> ofWindow = colorBehind(body ? body : root);
    const std::optional<Color> color = reading_.mainText.samples().empty() ? ofWindow : colorBehindText();
    if (!color || color == body_.box().ground) return;
    if (!ofWindow && !reading_.mainText.fillsPage()) {
        reading_.mainText = {};
        return;
    }
    const RtfColor parts(*color);
    document_.Property.PageColor = parts.Red | parts.Green << 8 | parts.Blue << 16;
    document_.Property.ShowBackground = 1;
    body_.setGround(*color);
}

/// That of most texts.
std::optional<Color> HtmlReader::colorBehindText() {
    std::map<std::optional<Color>, int> counts;
    for (const pugi::xml_node text : reading_.mainText.samples()) ++counts[colorBehind(text.parent())];
    return std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; })->first;
}

/// That of the nearest plain block that has one.
std::optional<Color> HtmlReader::colorBehind(pugi::xml_node element) {
    std::vector<pugi::xml_node> around;  // from the inside
    for (; element.type() == pugi::node_element; element = element.parent()) around.push_back(element);
    std::optional<Color> color;
    const ComputedStyle* style = &reading_.cascade.initialStyle();
    for (const pugi::xml_node outer : std::views::reverse(around)) {
        style = &reading_.styleOf(outer, *style);
        if (style->backgroundColor && isPlainBlock(outer)) color = style->backgroundColor;
    }
    return color;
}

}  // namespace folioport::html
