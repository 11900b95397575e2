#pragma once

#include <gtest/gtest.h>

#include "components/html/COfficeHtmlFile.h"
#include "document/docxreader/OOXReader.h"
#include "document/model/text/plainText.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Ref.h"
#include "platform/text/base64.h"

namespace folioport::html {

using namespace document;

/// Loads pages and books, and reads the pivot folder back.
class HtmlReaderTest : public testing::Test, private ItemReceiver {
protected:
    /// Two pixels by one.
    inline static const std::string gif = decodeBase64("R0lGODlhAgABAIAAAP8AAAAAACwAAAAAAgABAAACAgQKADs=");

    std::filesystem::path addFile(const std::string& name, std::string_view bytes) {
        const std::filesystem::path file = source() / name;
        create_directories(file.parent_path());
        writeFile(file, bytes);
        return file;
    }
    /// Answers the text, with a line for each paragraph.
    std::string load(std::string_view page, const std::string& name = "page.html") {
        EXPECT_EQ(component->LoadFromFile(addFile(name, page), newPivot(), ""), S_OK) << component->LastError();
        return readPivot();
    }
    std::string readPivot() {
        body.clear();
        papers.clear();
        sectionEnds.clear();
        model = std::make_unique<RtfDocument>();
        OOXReader(pivot(), *model).Parse(*this);
        return plainText(body);
    }

    const RtfParagraph& paragraph(std::size_t index) const { return std::get<RtfParagraph>(body.at(index)); }
    const RtfParagraphProperty& format(std::size_t index) const { return *paragraph(index).Property; }
    const RtfCharProperty& run(std::size_t index, std::size_t item = 0) const {
        return *std::get<RtfChar>(paragraph(index).Items.at(item)).Property;
    }
    const RtfTable& table(std::size_t index) const { return std::get<RtfTable>(body.at(index)); }
    std::string color(Number reference) const {
        const RtfColor* found = model->Colors.GetColor(reference);
        return found ? hex(*found) : "none";
    }
    /// Bookmarks as "[NAME]", links as "{TEXT>TARGET}", pictures as "<ALT WIDTHxHEIGHT>" in pixels.
    static std::string marked(const std::vector<ParagraphItem>& items) {
        std::string text;
        for (const ParagraphItem& item : items) {
            if (const auto* run = std::get_if<RtfChar>(&item)) text += run->Text;
            if (const auto* start = std::get_if<RtfBookmarkStart>(&item)) text += '[' + start->Name + ']';
            if (const auto* link = std::get_if<std::unique_ptr<RtfField>>(&item)) {
                text += '{' + marked(std::get<RtfParagraph>((*link)->Result.at(0)).Items) + '>' +
                        plainText((*link)->Instruction).substr(sizeof "HYPERLINK") + '}';
            }
            if (const auto* shape = std::get_if<std::unique_ptr<RtfShape>>(&item)) {
                const RtfShape& picture = **shape;
                text += '<' + picture.AlternativeText + ' ' +
                        std::to_string((*picture.Right - *picture.Left) / twipsPerPixel) + 'x' +
                        std::to_string((*picture.Bottom - *picture.Top) / twipsPerPixel) + '>';
            }
        }
        return text;
    }
    std::string marked(std::size_t index) const { return marked(paragraph(index).Items); }

    std::filesystem::path source() const { return folder_.path() / "source"; }
    std::filesystem::path pivot() const { return folder_.path() / "pivot"; }
    std::filesystem::path newPivot() const {
        remove_all(pivot());
        create_directory(pivot());
        return pivot();
    }

    Ref<COfficeHtmlFile> component{new COfficeHtmlFile};
    std::unique_ptr<RtfDocument> model;
    TextItemContainer body;
    std::vector<std::string> papers;       // of the sections, as "WIDTHxHEIGHT LEFT" in millimetres
    std::vector<std::size_t> sectionEnds;  // places in `body`

private:
    void item(TextItem item) override { body.push_back(std::move(item)); }
    void endSection(RtfSectionProperty section) override {
        const auto millimetres = [](const Number& twips) { return std::to_string(std::lround(*twips * 25.4 / 1440)); };
        papers.push_back(millimetres(section.PageWidth) + 'x' + millimetres(section.PageHeight) + ' ' +
                         millimetres(section.MarginLeft));
        sectionEnds.push_back(body.size());
    }

    TemporaryFolder folder_{std::filesystem::path()};
};

}  // namespace folioport::html
