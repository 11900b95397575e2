#include "components/fb2/Document.h"

#include <algorithm>
#include <utility>

#include "platform/text/utf8.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fb2 {

namespace {

constexpr int textWidth = 9355;  // in twentieths of a point, between the template's margins

constexpr std::string_view pageBreak = "<w:pageBreakBefore/>";

constexpr std::string_view contentsBegin =
    R"(<w:sdt><w:sdtPr><w:id w:val="15801580"/><w:docPartObj><w:docPartGallery w:val="Table of Contents"/>)"
    R"(<w:docPartUnique/></w:docPartObj></w:sdtPr><w:sdtContent>)"
    R"(<w:p><w:pPr><w:pStyle w:val="TOCHeading"/>)";

constexpr std::string_view rightToLeftParagraph = "<w:bidi/>";

constexpr std::string_view contentsHeading =
    R"(</w:pPr><w:r><w:t xml:space="preserve">Contents</w:t></w:r></w:p>)"
    R"(<w:p><w:r><w:fldChar w:fldCharType="begin"/></w:r>)"
    R"(<w:r><w:instrText xml:space="preserve"> TOC \o "1-3" \h \z \u </w:instrText></w:r>)"
    R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r></w:p>)";

constexpr std::string_view contentsEnd =
    R"(<w:p><w:r><w:fldChar w:fldCharType="end"/></w:r></w:p></w:sdtContent></w:sdt>)";

constexpr std::string_view noSpaceAfter = R"(<w:spacing w:after="0"/>)";

template <class... Pieces>
void append(std::string& xml, const Pieces&... pieces) {
    ((xml += pieces), ...);
}

void writeFormat(std::string& xml, const RunFormat& format, bool isLink, bool isRightToLeft) {
    using Style = RunFormat::Style;
    const Style style = isLink ? Style::none : format.outermost;
    const std::size_t begin = xml.size();
    if (isLink) xml += R"(<w:rStyle w:val="Hyperlink"/>)";
    if (style == Style::strong) xml += R"(<w:rStyle w:val="StrongStyle"/>)";
    if (style == Style::emphasis) xml += R"(<w:rStyle w:val="EmphasisStyle"/>)";
    if (format.isStrong && style != Style::strong) xml += "<w:b/><w:bCs/>";
    if (format.isEmphasis && style != Style::emphasis) xml += "<w:i/><w:iCs/>";
    if (format.isStruck) xml += "<w:strike/>";
    if (format.position == RunFormat::Position::subscript) xml += R"(<w:vertAlign w:val="subscript"/>)";
    if (format.position == RunFormat::Position::superscript) xml += R"(<w:vertAlign w:val="superscript"/>)";
    if (isRightToLeft) xml += "<w:rtl/>";
    if (xml.size() == begin) return;
    xml.insert(begin, "<w:rPr>");
    xml += "</w:rPr>";
}

/// As a character, a word processor would always show the soft hyphen.
void writeText(std::string& xml, std::string_view text) {
    constexpr std::string_view softHyphen = "\u00AD";
    xml += R"(<w:t xml:space="preserve">)";
    for (std::size_t at; (at = text.find(softHyphen)) != std::string_view::npos;
         text.remove_prefix(at + softHyphen.size())) {
        appendXml(xml, text.substr(0, at));
        xml += R"(</w:t><w:softHyphen/><w:t xml:space="preserve">)";
    }
    appendXml(xml, text);
    xml += "</w:t>";
}

}  // namespace

std::string_view styleFor(std::string_view context) {
    constexpr std::pair<std::string_view, std::string_view> styles[] = {
        {"title", "Heading1"},         {"subtitle", "Heading2"},
        {"epigraph", "EpigraphStyle"}, {"annotation", "AnnotationStyle"},
        {"v", "PoemLineStyle"},
    };
    const auto* const style = std::ranges::find(styles, context, &std::pair<std::string_view, std::string_view>::first);
    return style == std::end(styles) ? "ParagraphStyle" : style->second;
}

void Document::AddParagraph(const Paragraph& paragraph, std::string_view context) {
    const Directions directions = Directions::ofLine(paragraph.text(), isRightToLeft_);
    beginParagraph(styleFor(context), directions.isRightToLeft() ? rightToLeftParagraph : "");
    if (paragraph.hasText() && (context == "title" || context == "subtitle")) {
        const int number = bookmarkNumber_++;
        const std::string bookmark = "heading" + std::to_string(number);
        writeBookmark(bookmark, number);
        addEntry(paragraph, directions, context == "title" ? "TOC1" : "TOC2", bookmark);
    }
    writeRuns(body_, paragraph, directions, false);
    endParagraph();
}

void Document::addPicture(const Picture& picture) {
    beginParagraph({}, R"(<w:jc w:val="center"/>)");
    body_ += "<w:r>";
    writeDrawing(body_, picture);
    body_ += "</w:r>";
    endParagraph();
}

void Document::AddEmptyLine() {
    beginParagraph({}, noSpaceAfter);
    endParagraph();
}

void Document::AddContentsMarker() {
    if (!contentsPlace_) contentsPlace_ = body_.size();
}

bool Document::addTarget(std::string_view id) {
    if (id.empty() || !bookmarks_.mark(id)) return false;
    targets_.push_back(id);
    return true;
}

void Document::beginParagraph(std::string_view style, std::string_view properties) {
    body_ += "<w:p><w:pPr>";
    if (!style.empty()) append(body_, R"(<w:pStyle w:val=")", style, R"("/>)");
    if (contentsPlace_ && !breakPlace_) breakPlace_ = body_.size();
    append(body_, properties, "</w:pPr>");
}

void Document::endParagraph() {
    for (const std::string_view id : targets_) writeBookmark(bookmarks_.nameOf(id), bookmarkNumber_++);
    targets_.clear();
    body_ += "</w:p>";
}

void Document::writeBookmark(std::string_view name, int number) {
    const std::string id = std::to_string(number);
    append(body_, R"(<w:bookmarkStart w:id=")", id, R"(" w:name=")");
    appendXml(body_, name);
    append(body_, R"("/><w:bookmarkEnd w:id=")", id, R"("/>)");
}

void Document::addEntry(const Paragraph& heading, const Directions& directions, std::string_view style,
                        const std::string& bookmark) {
    append(entries_, R"(<w:p><w:pPr><w:pStyle w:val=")", style,
           R"("/><w:tabs><w:tab w:val="right" w:leader="dot" w:pos="9345"/></w:tabs>)",
           directions.isRightToLeft() ? rightToLeftParagraph : "", R"(</w:pPr><w:hyperlink w:anchor=")", bookmark,
           R"(">)");
    writeRuns(entries_, heading, directions, true);
    append(entries_, R"(<w:r><w:tab/></w:r><w:r><w:fldChar w:fldCharType="begin"/></w:r>)",
           R"(<w:r><w:instrText xml:space="preserve"> PAGEREF )", bookmark, R"( \h </w:instrText></w:r>)",
           R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r><w:r><w:fldChar w:fldCharType="end"/></w:r>)",
           "</w:hyperlink></w:p>");
}

/// An entry of the table of contents is a link itself and has no pictures.
void Document::writeRuns(std::string& xml, const Paragraph& paragraph, const Directions& directions, bool isEntry) {
    pugi::xml_attribute openLink;
    for (const Paragraph::Run& run : paragraph.runs()) {
        const std::string_view text = run.picture ? std::string_view() : paragraph.textOf(run);
        if (run.picture ? isEntry : text.empty()) continue;

        const pugi::xml_attribute link = isEntry ? pugi::xml_attribute() : run.format.link;
        if (link != openLink) {
            if (openLink) xml += "</w:hyperlink>";
            if (link) writeLinkBegin(xml, trim(link.value()));
            openLink = link;
        }
        if (run.picture) {
            xml += "<w:r>";
            writeDrawing(xml, *run.picture);
            xml += "</w:r>";
        }
        directions.split(text, run.begin, [&](std::string_view part, bool isRightToLeft) {
            xml += "<w:r>";
            writeFormat(xml, run.format, !link.empty(), isRightToLeft);
            writeText(xml, part);
            xml += "</w:r>";
        });
    }
    if (openLink) xml += "</w:hyperlink>";
}

void Document::writeLinkBegin(std::string& xml, std::string_view address) {
    if (address.starts_with('#')) {
        xml += R"(<w:hyperlink w:anchor=")";
        appendXml(xml, bookmarks_.nameOf(trim(address.substr(1))));
    } else {
        append(xml, R"(<w:hyperlink r:id=")", relationships_.AddHyperlinkRelationship(address));
    }
    xml += R"(" w:history="1">)";
}

void Document::writeDrawing(std::string& xml, const Picture& picture) {
    const std::string extent =
        R"( cx=")" + std::to_string(picture.width) + R"(" cy=")" + std::to_string(picture.height) + R"("/>)";
    append(xml, R"(<w:drawing><wp:inline distT="0" distB="0" distL="0" distR="0"><wp:extent)", extent,
           R"(<wp:docPr id=")", std::to_string(++drawingNumber_), R"(" name=""/>)",
           R"(<wp:cNvGraphicFramePr><a:graphicFrameLocks noChangeAspect="1"/></wp:cNvGraphicFramePr><a:graphic>)",
           R"(<a:graphicData uri="http://schemas.openxmlformats.org/drawingml/2006/picture"><pic:pic>)",
           R"(<pic:nvPicPr><pic:cNvPr id="0" name=""/><pic:cNvPicPr/></pic:nvPicPr>)",
           R"(<pic:blipFill><a:blip r:embed=")", picture.relationship,
           R"("/><a:stretch><a:fillRect/></a:stretch></pic:blipFill>)",
           R"(<pic:spPr bwMode="auto"><a:xfrm><a:off x="0" y="0"/><a:ext)", extent,
           R"(</a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></pic:spPr>)",
           "</pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing>");
}

void Document::beginTable(int columns) {
    // Word processors join tables that touch.
    if (body_.ends_with("</w:tbl>")) AddEmptyLine();
    append(body_, R"(<w:tbl><w:tblPr><w:tblStyle w:val="TableGrid"/>)", isRightToLeft_ ? "<w:bidiVisual/>" : "",
           R"(<w:tblW w:w="0" w:type="auto"/><w:tblLook w:val="04A0"/></w:tblPr><w:tblGrid>)");
    for (int column = 0; column < columns; ++column) {
        const int width = textWidth * (column + 1) / columns - textWidth * column / columns;
        append(body_, R"(<w:gridCol w:w=")", std::to_string(width), R"("/>)");
    }
    body_ += "</w:tblGrid>";
}

void Document::endTable() { body_ += "</w:tbl>"; }

void Document::beginRow() { body_ += "<w:tr>"; }

void Document::endRow() { body_ += "</w:tr>"; }

void Document::beginCell(int columns, Merge merge) {
    body_ += R"(<w:tc><w:tcPr><w:tcW w:w="0" w:type="auto"/>)";
    if (columns > 1) append(body_, R"(<w:gridSpan w:val=")", std::to_string(columns), R"("/>)");
    if (merge == Merge::begins) body_ += R"(<w:vMerge w:val="restart"/>)";
    if (merge == Merge::continues) body_ += "<w:vMerge/>";
    body_ += "</w:tcPr>";
    // Nobody sees this paragraph, so links don't lead here.
    if (merge == Merge::continues) {
        beginParagraph({}, noSpaceAfter);
        body_ += "</w:p>";
    }
}

void Document::endCell() {
    if (!body_.ends_with("</w:p>")) AddEmptyLine();
    body_ += "</w:tc>";
}

void Document::write(BufferedFileWriter& part) const {
    const std::string_view body = body_;
    const std::size_t contentsPlace = contentsPlace_.value_or(body.size());
    const std::size_t breakPlace = breakPlace_.value_or(body.size());
    const bool hasTitlePage = contentsPlace > 0;
    const bool hasContents = contentsPlace_ && !entries_.empty();

    part.Write(body.substr(0, contentsPlace));
    if (hasContents) {
        part.Write(contentsBegin);
        if (hasTitlePage) part.Write(pageBreak);
        if (isRightToLeft_) part.Write(rightToLeftParagraph);
        for (const std::string_view piece : {contentsHeading, std::string_view(entries_), contentsEnd})
            part.Write(piece);
    }
    part.Write(body.substr(contentsPlace, breakPlace - contentsPlace));
    if (breakPlace_ && (hasTitlePage || hasContents)) part.Write(pageBreak);
    part.Write(body.substr(breakPlace));
}

}  // namespace folioport::fb2
