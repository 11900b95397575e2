/*
 * Runs the reader over the package of the fixture and keeps what it delivers, section by section,
 * for the tests to look at. Both ways of reading finish the package first and then share one
 * routine, which replaces the results of the previous read. The accessors count items through all
 * sections and return references into them, so nothing obtained from them may be used after the
 * next read.
 */
#include "tests/document/docxreader/ReaderTest.h"

#include "components/rtf/words/fields.h"
#include "document/model/text/plainText.h"

namespace folioport::document {

void ReaderTest::read(const std::string& body) {
    finishPackage(body);
    readPackage({});
}

void ReaderTest::readMain(const std::string& xml, const std::function<void(std::int32_t)>& progress) {
    finishPackageWith(xml);
    readPackage(progress);
}

void ReaderTest::readPackage(const std::function<void(std::int32_t)>& progress) {
    struct Receiver final : ItemReceiver {
        explicit Receiver(std::vector<Section>& target) : sections(target) {}
        // Items arrive before the section they belong to is known, so they wait here until its end
        // is reported.
        void item(TextItem item) override { open.push_back(std::move(item)); }
        void endSection(RtfSectionProperty property) override {
            sections.push_back({std::move(open), std::move(property)});
            // A container that was moved from has no specified content; clearing it gives the next
            // section a certain start.
            open.clear();
        }
        std::vector<Section>& sections;
        TextItemContainer open;
    };
    document = std::make_unique<RtfDocument>();
    sections.clear();
    Receiver receiver(sections);
    OOXReader(pivot(), *document, progress).Parse(receiver);
    // Items left here would belong to no section and be missing from the results, so the reader
    // has to end the last section too.
    EXPECT_TRUE(receiver.open.empty());
}

std::string ReaderTest::text() const {
    std::string text;
    // The line feed depends on the text so far and not on the section's place: an empty first
    // section adds none.
    for (const Section& section : sections) text += (text.empty() ? "" : "\n") + plainText(section.items);
    return text;
}

const TextItem& ReaderTest::item(std::size_t index) const {
    for (const Section& section : sections) {
        if (index < section.items.size()) return section.items[index];
        // With sections of two and three items, index 3 becomes 1 in the second section.
        index -= section.items.size();
    }
    throw std::out_of_range("no such item");
}
const RtfParagraph& ReaderTest::paragraph(std::size_t index) const { return std::get<RtfParagraph>(item(index)); }
const RtfTable& ReaderTest::table(std::size_t index) const { return std::get<RtfTable>(item(index)); }

std::string ReaderTest::runWords() const {
    std::string words;
    // Throws if the first paragraph has no run, which fails the test rather than reading past the
    // end.
    rtf::appendWords(words, *itemsOf<RtfChar>(paragraph()).at(0)->Property);
    return words;
}

std::string ReaderTest::paragraphWords() const {
    std::string words;
    rtf::appendWords(words, *paragraph().Property);
    return words;
}

}  // namespace folioport::document
