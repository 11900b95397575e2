#pragma once

#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "document/docxwriter/OOXWriter.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::document {

/// Writes small documents. At the end of each test the package checker must find no fault in them.
class WriterTest : public testing::Test {
protected:
    void TearDown() override;

    /// Begins a new package for `document`.
    OOXWriter& start();
    void finish();

    /// The body of a package with one section that holds these blocks: its XML up to the w:sectPr.
    template <class... Blocks>
    std::string body(Blocks... blocks) {
        start();
        (writer_->item(std::move(blocks)), ...);
        writer_->endSection({});
        finish();
        const std::string text = part("word/document.xml");
        const std::size_t begin = text.find("<w:body>") + 8;
        return text.substr(begin, text.rfind("<w:sectPr>") - begin);
    }

    /// A part of the last package, without xml:space attributes and its declarations.
    std::string part(const std::string& name) const;
    std::string file(const std::string& name) const;
    bool hasPart(const std::string& name) const { return exists(pivot_ / name); }
    /// A temporary file, as readers hand them over.
    DataFile data(std::string_view bytes);
    const std::filesystem::path& pivot() const { return pivot_; }

    RtfDocument document;

private:
    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    std::filesystem::path pivot_;
    std::unique_ptr<OOXWriter> writer_;
    std::string packages_;
    int count_ = 0;
};

RtfChar run(std::string text, const RtfCharProperty& property = {});
inline void add(RtfParagraph& paragraph, const char* text) { paragraph.Items.emplace_back(run(text)); }
inline void add(RtfParagraph& paragraph, std::string text) { paragraph.Items.emplace_back(run(std::move(text))); }
void add(RtfParagraph& paragraph, auto item) { paragraph.Items.emplace_back(std::move(item)); }
/// A paragraph of these items; a text is a run.
template <class... Items>
RtfParagraph paragraph(Items... items) {
    RtfParagraph result;
    (add(result, std::move(items)), ...);
    return result;
}
template <class... Blocks>
TextItemContainer story(Blocks... blocks) {
    TextItemContainer result;
    (result.emplace_back(std::move(blocks)), ...);
    return result;
}
std::unique_ptr<RtfField> field(std::string instruction, TextItemContainer result);
/// A row of cells with one paragraph each.
RtfTableRow row(std::initializer_list<const char*> texts);

}  // namespace folioport::document
