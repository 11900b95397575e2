/*
 * Builds small word processing packages as loose files in a folder and runs OOXReader over them,
 * so a test has to write just the XML it is about. addFile, relate and add prepare parts and
 * relationships; read or readMain then writes the main part with the relationships gathered so far
 * and fills document and sections. The accessors look into these results, so they are of use only
 * after a read.
 */
#include "tests/components/rtf/docxreader/ReaderTest.h"

#include "components/rtf/model/text/plainText.h"
#include "components/rtf/words/fields.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport {

namespace {

const std::string office = "http://schemas.openxmlformats.org/officeDocument/2006/";
const std::string namespaces =
    " xmlns:w='http://schemas.openxmlformats.org/wordprocessingml/2006/main'"
    " xmlns:r='http://schemas.openxmlformats.org/officeDocument/2006/relationships'"
    " xmlns:m='http://schemas.openxmlformats.org/officeDocument/2006/math'"
    " xmlns:a='http://schemas.openxmlformats.org/drawingml/2006/main'"
    " xmlns:pic='http://schemas.openxmlformats.org/drawingml/2006/picture'"
    " xmlns:wp='http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing'"
    " xmlns:wps='http://schemas.microsoft.com/office/word/2010/wordprocessingShape'"
    " xmlns:wpg='http://schemas.microsoft.com/office/word/2010/wordprocessingGroup'"
    " xmlns:mc='http://schemas.openxmlformats.org/markup-compatibility/2006'"
    " xmlns:v='urn:schemas-microsoft-com:vml' xmlns:o='urn:schemas-microsoft-com:office:office'"
    " xmlns:w10='urn:schemas-microsoft-com:office:word'";

}  // namespace

ReaderTest::ReaderTest() {
    addFile("_rels/.rels", "<Relationships><Relationship Id='rId1' Type='" + office +
                               "officeDocument' Target='word/document.xml'/></Relationships>");
}

// The folders are made first, since writing a file doesn't create them. The name must not start
// with a slash, because joining an absolute path would drop the pivot folder.
void ReaderTest::addFile(const std::string& name, std::string_view bytes) {
    std::filesystem::create_directories((pivot() / name).parent_path());
    writeFile(pivot() / name, bytes);
}

// The entry is only collected here and written by readMain, so this has to be called before
// reading. The body refers to the target by the returned id. The target goes in as it is and must
// already be escaped for XML.
std::string ReaderTest::relate(const std::string& type, const std::string& target, bool isExternal) {
    const std::string id = "rId" + std::to_string(++relationshipCount_);
    relationships_ += "<Relationship Id='" + id + "' Type='" + office + "relationships/" + type + "' Target='" +
                      target + (isExternal ? "' TargetMode='External'/>" : "'/>");
    return id;
}

// The root also makes the closing tag, so it must be a bare name without attributes. The slash
// before the target makes it count from the package root and not from the folder of the main part.
void ReaderTest::add(const std::string& name, const std::string& type, const std::string& root,
                     const std::string& content) {
    addFile(name, "<" + root + namespaces + ">" + content + "</" + root + ">");
    relate(type, "/" + name);
}

void ReaderTest::read(const std::string& body) {
    readMain("<w:document" + namespaces + "><w:body>" + body + "</w:body></w:document>");
}

// Each call starts with a new document and no sections, but relationships from earlier calls are
// kept.
void ReaderTest::readMain(const std::string& xml, const std::function<void(std::int32_t)>& progress) {
    struct Receiver final : ItemReceiver {
        explicit Receiver(std::vector<Section>& target) : sections(target) {}
        void item(TextItem item) override { open.push_back(std::move(item)); }
        void endSection(RtfSectionProperty property) override {
            // Items wait in open until their section ends, because its properties come with the
            // end. A container that was moved from has unspecified content, so it is cleared
            // before the next section.
            sections.push_back({std::move(open), std::move(property)});
            open.clear();
        }
        std::vector<Section>& sections;
        TextItemContainer open;
    };
    addFile("word/document.xml", xml);
    addFile("word/_rels/document.xml.rels", "<Relationships>" + relationships_ + "</Relationships>");
    document = std::make_unique<RtfDocument>();
    sections.clear();
    Receiver receiver(sections);
    OOXReader(pivot(), *document, progress).Parse(receiver);
    // Items left over here would belong to no section, so the reader has to end the last section
    // too.
    EXPECT_TRUE(receiver.open.empty());
}

std::string ReaderTest::text() const {
    std::string text;
    // The line break goes in only once there is text, so empty sections at the start leave no
    // blank lines.
    for (const Section& section : sections) text += (text.empty() ? "" : "\n") + plainText(section.items);
    return text;
}

// The index runs through the sections as if they were one list: with sections of 2 and 3 items,
// index 3 is the second item of the second section.
const TextItem& ReaderTest::item(std::size_t index) const {
    for (const Section& section : sections) {
        if (index < section.items.size()) return section.items[index];
        index -= section.items.size();
    }
    throw std::out_of_range("no such item");
}
// std::get throws if the item is of another kind, so a wrong expectation fails the test.
const RtfParagraph& ReaderTest::paragraph(std::size_t index) const { return std::get<RtfParagraph>(item(index)); }
const RtfTable& ReaderTest::table(std::size_t index) const { return std::get<RtfTable>(item(index)); }

// Looks at the first run of the paragraph, and at throws if there is none.
std::string ReaderTest::runWords() const {
    std::string words;
    appendWords(words, *itemsOf<RtfChar>(paragraph()).at(0)->Property);
    return words;
}

std::string ReaderTest::paragraphWords() const {
    std::string words;
    appendWords(words, *paragraph().Property);
    return words;
}

}  // namespace folioport
