/*
 * Makes and reads back the packages of the writer tests. Each start creates a new numbered folder
 * with its own writer, and part and file read from the latest one. Only finish adds the folder to
 * the list that TearDown passes to a Python script in a single call, so a package that is started
 * but not finished goes unchecked.
 */
#include "tests/document/docxwriter/WriterTest.h"

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/outputOf.h"

namespace folioport::document {

void WriterTest::TearDown() {
    if (packages_.empty()) return;
    EXPECT_EQ(outputOf("python3 '" SOURCE_DIRECTORY "/tests/package.py'" + packages_), "");
}

OOXWriter& WriterTest::start() {
    pivot_ = folder_.path() / ("pivot" + std::to_string(++count_));
    std::filesystem::create_directory(pivot_);
    writer_ = std::make_unique<OOXWriter>(document, pivot_);
    return *writer_;
}

void WriterTest::finish() {
    writer_->finish();
    packages_ += " '" + pivot_.string() + "'";
}

std::string WriterTest::file(const std::string& name) const { return readFile(pivot_ / name); }

std::string WriterTest::part(const std::string& name) const {
    std::string text = file(name);
    for (std::string_view noise : {" xml:space=\"preserve\"", " xmlns:"}) {
        // A declaration is erased up to its second quote, so the prefix and address go with it. A
        // default xmlns= has no colon and stays.
        for (std::size_t at; (at = text.find(noise)) != std::string::npos;)
            text.erase(at, noise.ends_with(':') ? text.find('"', text.find('"', at) + 1) + 1 - at : noise.size());
    }
    // Cuts the first line off; without a line break npos + 1 is 0 and everything stays.
    return text.substr(text.find('\n') + 1);
}

DataFile WriterTest::data(std::string_view bytes) {
    const std::filesystem::path path = folder_.path() / ("data" + std::to_string(++count_));
    writeFile(path, bytes);
    return DataFile(path, true);
}

RtfChar run(std::string text, const RtfCharProperty& property) { return {std::move(text), property}; }

std::unique_ptr<RtfField> field(std::string instruction, TextItemContainer result) {
    auto field = std::make_unique<RtfField>();
    field->Instruction.emplace_back(paragraph(std::move(instruction)));
    field->Result = std::move(result);
    return field;
}

RtfTableRow row(std::initializer_list<const char*> texts) {
    RtfTableRow row;
    for (const char* text : texts) row.Cells.emplace_back().Items.emplace_back(paragraph(text));
    return row;
}

}  // namespace folioport::document
