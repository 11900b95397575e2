#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

#include "components/rtf/docxreader/OOXReader.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport {

/// Reads small packages, whose parts are written as text.
class ReaderTest : public testing::Test {
protected:
    struct Section {
        TextItemContainer items;
        RtfSectionProperty property;
    };

    ReaderTest();

    /// Adds a part to the package: "word/styles.xml" with the relationship type "styles". The text is what stands
    /// inside of the root element.
    void add(const std::string& name, const std::string& type, const std::string& root, const std::string& content);
    void addFile(const std::string& name, std::string_view bytes);
    /// Adds a relationship of the main part and returns its id.
    std::string relate(const std::string& type, const std::string& target, bool isExternal = false);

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

    const std::filesystem::path& pivot() const { return folder_.path(); }

    std::unique_ptr<RtfDocument> document;
    std::vector<Section> sections;

private:
    const TextItem& item(std::size_t index) const;

    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    std::string relationships_;
    int relationshipCount_ = 0;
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

}  // namespace folioport
