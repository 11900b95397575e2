/*
 * Checks what the reader does with the package as a whole: which parts it needs, which may be
 * damaged, how it reports progress, and where it stops at limits of size or depth. Most tests read
 * through the fixture and look at the text. Those about failures run the reader directly on a
 * folder, with a receiver that drops everything, so that only the exception counts.
 */
#include <algorithm>

#include "platform/object/Failure.h"
#include "tests/document/docxreader/ReaderTest.h"

namespace folioport::document {

namespace {

struct Nobody final : ItemReceiver {
    void item(TextItem) override {}
    void endSection(RtfSectionProperty) override {}
};

// The quotes are part of the value, so it can stand directly behind "xmlns:w=".
const std::string wordNamespace = "'http://schemas.openxmlformats.org/wordprocessingml/2006/main'";

}  // namespace

TEST_F(ReaderTest, ElementsAreKnownByTheirNamespace) {
    // The prefix is not the usual "w", but it is bound to the same namespace, and that decides.
    readMain("<ns0:document xmlns:ns0=" + wordNamespace +
             "><ns0:body><ns0:p><ns0:r><ns0:t>Hello</ns0:t></ns0:r></ns0:p></ns0:body></ns0:document>");
    EXPECT_EQ(text(), "Hello");
}

TEST_F(ReaderTest, AMainPartIsNeeded) {
    // Gives the failure's code and whether its text names the main part; S_OK and false mean that
    // nothing was thrown.
    const auto codeOf = [&](const std::filesystem::path& folder) {
        RtfDocument target;
        Nobody nobody;
        try {
            OOXReader(folder, target).Parse(nobody);
        } catch (const Failure& failure) {
            return std::pair(failure.code(), failure.text().find("document.xml") != std::string::npos);
        }
        return std::pair(S_OK, false);
    };
    EXPECT_EQ(codeOf(pivot() / "missing").first, errorFileAccess);
    // The folder exists but holds only the package relationships, so this is a matter of format
    // and no longer of file access.
    EXPECT_EQ(codeOf(pivot()).first, errorFileFormat);
    // First the XML ends too early, then it is well formed but has no body. Both must be refused
    // with the name of the part.
    addFile("word/document.xml", "<w:document xmlns:w=" + wordNamespace + "><w:body><w:p>");
    EXPECT_EQ(codeOf(pivot()), std::pair(errorFileFormat, true));
    addFile("word/document.xml", "<w:document xmlns:w=" + wordNamespace + "/>");
    EXPECT_EQ(codeOf(pivot()), std::pair(errorFileFormat, true));
}

TEST_F(ReaderTest, OtherPartsMayBeDamaged) {
    // None of these parts is well-formed XML, and the header's id leads nowhere. The text has to
    // arrive regardless, with a null header.
    for (const char* type : {"settings", "fontTable", "theme", "numbering", "styles", "footnotes", "endnotes"}) {
        addFile(std::string("word/") + type + ".xml", "<w:broken");
        relate(type, std::string(type) + ".xml");
    }
    read("<w:p><w:r><w:t>Text</w:t></w:r></w:p><w:sectPr><w:headerReference w:type='default' r:id='none'/></w:sectPr>");
    EXPECT_EQ(text(), "Text");
    EXPECT_EQ(sections[0].property.DefaultHeader, nullptr);
}

TEST_F(ReaderTest, ProgressRisesAndMayStopTheWork) {
    const std::string paragraph = "<w:p><w:r><w:t>x</w:t></w:r></w:p>";
    const std::string xml = "<w:document xmlns:w=" + wordNamespace + "><w:body>" + paragraph + "<w:sdt><w:sdtContent>" +
                            paragraph + paragraph + "</w:sdtContent></w:sdt>" + paragraph +
                            "<w:sectPr/></w:body></w:document>";
    std::vector<std::int32_t> values;
    readMain(xml, [&](std::int32_t value) { values.push_back(value); });
    // The body has four paragraphs, two of them inside of w:sdt. Reports may repeat a value but
    // never fall, and the last one is the full 1'000'000.
    EXPECT_EQ(values.size(), 5u);
    EXPECT_GT(values.front(), 0);
    EXPECT_TRUE(std::ranges::is_sorted(values));
    EXPECT_EQ(values.back(), 1'000'000);

    int calls = 0;
    EXPECT_THROW(readMain(xml,
                          [&](std::int32_t) {
                              // An exception of the callback has to pass through the reader
                              // unchanged and end the work at once: a third call would show that
                              // it went on.
                              if (++calls == 2) throw Cancelled();
                          }),
                 Cancelled);
    EXPECT_EQ(calls, 2);

    std::string tables;
    for (int i = 0; i < 100; ++i) tables += "<w:tbl><w:tr><w:tc/></w:tr></w:tbl>";
    values.clear();
    // All hundred tables stand in a single cell, so the body has just one block. Progress must
    // also move within it, or a long table would seem to hang.
    readMain("<w:document xmlns:w=" + wordNamespace + "><w:body><w:tbl><w:tr><w:tc>" + tables +
                 "</w:tc></w:tr></w:tbl></w:body></w:document>",
             [&](std::int32_t value) { values.push_back(value); });
    EXPECT_GT(values.size(), 5u);
}

TEST_F(ReaderTest, AReceiverMayRefuseLongTexts) {
    // The text needs three paragraphs, though only two are written as w:p, as well as two cells
    // and two signs, the tab and the break. The first case allows exactly that and passes; each
    // other case has one too few of one kind and must name it.
    finishPackage("<w:p><w:r><w:tab/><w:br/></w:r></w:p><w:tbl><w:tr><w:tc><w:p/></w:tc><w:tc/></w:tr></w:tbl>");
    const struct {
        std::int64_t paragraphs, cells, signs;
        std::string reason;
    } cases[] = {{3, 2, 2, ""},
                 {2, 2, 2, "the text has too many paragraphs"},
                 {3, 1, 2, "the text has too many cells"},
                 {3, 2, 1, "the text has too many tabs or breaks"}};
    for (const auto& [paragraphs, cells, signs, reason] : cases) {
        RtfDocument target;
        Nobody nobody;
        std::string found;
        try {
            OOXReader(pivot(), target, {}, {.paragraphsLeft = paragraphs, .cellsLeft = cells, .signsLeft = signs})
                .Parse(nobody);
        } catch (const Failure& failure) {
            found = failure.text();
        }
        EXPECT_EQ(found, reason);
    }
}

TEST_F(ReaderTest, DepthIsBoundedForWhatNeedsIt) {
    const auto nested = [](int depth, const std::string& begin, const std::string& inner, const std::string& end) {
        std::string xml;
        for (int i = 0; i < depth; ++i) xml += begin;
        xml += inner;
        for (int i = 0; i < depth; ++i) xml += end;
        return xml;
    };
    const std::string word = "<w:p><w:r><w:t>deep</w:t></w:r></w:p>";
    const auto isFound = [&] { return text().find("deep") != std::string::npos; };

    // Containers of this kind may be 5,000 deep and tables 200 deep without any loss.
    read(nested(5000, "<w:sdt><w:sdtContent>", word, "</w:sdtContent></w:sdt>"));
    EXPECT_TRUE(isFound());
    read(nested(200, "<w:tbl><w:tr><w:tc>", word, "</w:tc></w:tr></w:tbl>"));
    EXPECT_TRUE(isFound());
    // Deeper ones keep their bare text.
    const std::string behind = "<w:p><w:r><w:t>behind</w:t></w:r></w:p>";
    for (const auto& [begin, end] : std::vector<std::pair<std::string, std::string>>{
             {"<w:tbl><w:tr><w:tc>", "</w:tc></w:tr></w:tbl>"},
             {"<w:p><w:r><w:pict><v:shape><v:textbox><w:txbxContent>",
              "</w:txbxContent></v:textbox></v:shape></w:pict></w:r></w:p>"}}) {
        // At this depth the structure is given up, but reading must neither fail nor lose its
        // place: the paragraph behind has to come out at the end.
        read(nested(5000, begin, word, end) + behind);
        EXPECT_EQ(isFound(), begin.starts_with("<w:tbl>"));  // text() looks into no box
        EXPECT_TRUE(text().ends_with("behind"));
    }
    // Groups, links and formulas have no text to look for here. What counts is that such nesting
    // ends normally and the reader goes on behind it.
    read("<w:p><w:r><w:pict>" + nested(5000, "<v:group>", "<v:rect/>", "</v:group>") + "</w:pict></w:r>" +
         nested(5000, "<w:hyperlink w:anchor='x'>", "", "</w:hyperlink>") + "<m:oMath>" +
         nested(5000, "<m:sSup><m:e>", "", "</m:e></m:sSup>") + "</m:oMath></w:p>" + behind);
    EXPECT_TRUE(text().ends_with("behind"));
}

TEST_F(ReaderTest, DocumentProperties) {
    // Takes the place of the relationships made by the constructor, so the main part must be named
    // again. The types start with "x/" and are still recognised, which shows that their ending
    // decides.
    addFile("_rels/.rels",
            "<Relationships><Relationship Id='a' Type='x/officeDocument' Target='word/document.xml'/>"
            "<Relationship Id='b' Type='x/extended-properties' Target='docProps/app.xml'/>"
            "<Relationship Id='c' Type='x/metadata/core-properties' Target='docProps/core.xml'/></Relationships>");
    addFile("docProps/app.xml", "<Properties><Pages>3</Pages><AppVersion>14.0000</AppVersion></Properties>");
    addFile("docProps/core.xml",
            "<cp:coreProperties xmlns:cp='http://schemas.openxmlformats.org/package/2006/metadata/core-properties' "
            "xmlns:dc='http://purl.org/dc/elements/1.1/'><dc:title>T</dc:title><dc:creator>A</dc:creator>"
            "<cp:keywords>K</cp:keywords><dc:language>fr</dc:language></cp:coreProperties>");
    // A second language, the default of the styles. The one in the core properties has to win over
    // it, hence "fr" below.
    add("word/styles.xml", "styles", "w:styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:lang w:val='en-US'/></w:rPr></w:rPrDefault></w:docDefaults>");
    read("<w:p/>");
    const RtfInformation& information = document->Information;
    EXPECT_EQ(information.Pages, 3);
    // The version is kept as a whole number: "14.0000" becomes 14.
    EXPECT_EQ(information.Version, 14);
    EXPECT_EQ(information.Title + information.Author + information.Keywords, "TAK");
    EXPECT_EQ(information.Language, "fr");
}

}  // namespace folioport::document
