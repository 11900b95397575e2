/*
 * Compares two ways of reading the same content: as the main text of a document and as its header.
 * The fuzzer hands over bytes based on a few seeds, and each input is written into both places of
 * one package. The two texts must be equal, or the input must be one that can't be loaded as XML
 * at all.
 */
#include "document/model/text/plainText.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"
#include "tests/document/docxreader/ReaderTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::document {

namespace {

// The seeds have fields that begin in one paragraph and end in another, nested containers, deleted
// text, alternatives and empty cells, where blocks and their surroundings depend on each other.
const std::vector<std::string> seeds = {
    "<w:p><w:r><w:t>a</w:t><w:fldChar w:fldCharType='begin'/><w:instrText>PAGE</w:instrText></w:r></w:p>"
    "<w:p><w:r><w:fldChar w:fldCharType='separate'/><w:t>b</w:t></w:r><w:hyperlink w:anchor='m'><w:r>"
    "<w:fldChar w:fldCharType='begin'/><w:t>c</w:t></w:r></w:hyperlink></w:p><w:tbl><w:tr><w:tc><w:p/></w:tc></w:tr>"
    "</w:tbl><w:p><w:r><w:fldChar w:fldCharType='end'/><w:t>d</w:t></w:r></w:p>",
    "<w:sdt><w:sdtPr/><w:sdtContent><w:p><w:r><w:t>a</w:t></w:r></w:p><w:ins><w:p/></w:ins></w:sdtContent><w:p/>"
    "</w:sdt><w:del><w:p><w:r><w:t>b</w:t></w:r></w:p></w:del><w:customXml><w:customXml/><w:p><w:r><w:t>c</w:t></w:r>"
    "</w:p></w:customXml><m:oMathPara><m:oMath><m:r><m:t>x</m:t></m:r></m:oMath></m:oMathPara>",
    "<w:bookmarkStart w:id='1' w:name='m'/><w:p><w:pPr><w:rPr><w:del/></w:rPr></w:pPr><w:r><w:t>a</w:t></w:r></w:p>"
    "<mc:AlternateContent><mc:Choice><w:p><w:r><w:t>b</w:t></w:r></w:p></mc:Choice><mc:Fallback><w:p><w:r><w:t>c</w:t>"
    "</w:r></w:p><w:p/></mc:Fallback></mc:AlternateContent><w:bookmarkEnd "
    "w:id='1'/><w:tbl><w:tr><w:tc/></w:tr></w:tbl>"};

}  // namespace

// The main text comes from its file block by block, that of a header from its whole tree.
TEST_F(ReaderTest, TheMainTextReadsAsAHeaderDoes) {
    const std::string header = "word/header.xml";
    // The header is related once, before the rounds; each round only rewrites the part, so the id
    // stays good and the relationships don't grow.
    const std::string section =
        "<w:sectPr><w:headerReference r:id='" + relate("header", "/" + header) + "'/></w:sectPr>";
    fuzz(seeds, 250, [&](std::string_view bytes) {
        const std::string content(bytes);
        addPart(header, "w:hdr", content);
        try {
            read(content + section);
        } catch (const Failure&) {
            // A refusal is right only if the XML itself is broken, which loading the header's tree
            // confirms.
            EXPECT_THROW(XmlDocument::load(pivot() / header), Failure);
            return;
        }
        const RtfSectionProperty& property = sections.back().property;
        ASSERT_TRUE(property.DefaultHeader);
        EXPECT_EQ(text(), plainText(*property.DefaultHeader));
    });
}

}  // namespace folioport::document
