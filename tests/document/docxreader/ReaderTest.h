#pragma once

#include <functional>
#include <string>
#include <vector>

#include "document/docxreader/OOXReader.h"
#include "tests/document/DocxPackageTest.h"

namespace folioport::document {

class ReaderTest : public DocxPackageTest {
protected:
    struct Section {
        TextItemContainer items;
        RtfSectionProperty property;
    };

    /// Reads a package with this body. What an earlier call read is gone.
    void read(const std::string& body);
    /// The same with the main part as it stands.
    void readMain(const std::string& xml, const std::function<void(std::int32_t)>& progress = {});

    /// The text of all items, paragraphs divided by a line feed.
    std::string text() const;
    const RtfParagraph& paragraph(std::size_t index = 0) const;
    const RtfTable& table(std::size_t index = 0) const;
    /// The RTF words of the first run of the first paragraph, and of that paragraph.
    std::string runWords() const;
    std::string paragraphWords() const;

    std::unique_ptr<RtfDocument> document;
    std::vector<Section> sections;

private:
    void readPackage(const std::function<void(std::int32_t)>& progress);
    const TextItem& item(std::size_t index) const;
};

/// The items of a kind in a paragraph.
template <class Item>
std::vector<const Item*> itemsOf(const RtfParagraph& paragraph) {
    std::vector<const Item*> items;
    for (const ParagraphItem& item : paragraph.Items) {
        if (const auto* found = std::get_if<Item>(&item)) items.push_back(found);
    }
    return items;
}

}  // namespace folioport::document
