#include "tests/components/rtf/reader/ReaderTest.h"

namespace folioport::rtf {
namespace {

struct StructureCase {
    std::string_view rtf;
    std::string_view text;
};

class StructureTest : public ReaderTest {
protected:
    void check(std::initializer_list<StructureCase> cases) {
        for (const StructureCase& one : cases) {
            read(one.rtf);
            EXPECT_EQ(text(), one.text) << one.rtf;
        }
    }

    std::size_t countOf(std::string_view wanted) const {
        std::size_t count = 0;
        const std::string xml = document();
        for (std::size_t at = xml.find(wanted); at != std::string::npos; at = xml.find(wanted, at + 1)) ++count;
        return count;
    }
};

TEST_F(StructureTest, assemblesTables) {
    check({
        {R"(\trowd\cellx1000\cellx2000\intbl A\cell B\cell\row\pard C\par)", "[A|B]|C"},
        {R"(\trowd\cellx1000\cellx2000\intbl A\cell B\cell\row)", "[A|B]"},
        {R"(\trowd\cellx1000\cellx2000\intbl A\cell B)", "[A|B]"},
        {R"(A\cell B\cell\row C\cell\row\pard D)", "[A|B/C]|D"},  // without \intbl
        {R"(\intbl no table\par\pard x)", "no table|x"},
        // Only what can be seen makes a cell.
        {R"(\trowd\cellx900\intbl A\cell  {\*\bkmkend m}\row{\*\bkmkstart n} )", "[A]"},
        {R"(\trowd\cellx900\intbl A\cell B\row)", "[A|B]"},
        // A page break doesn't stand in a cell or a frame.
        {R"(A\par\page\trowd\cellx900\intbl B\cell\row\pard\page\phpg\posx9 C\par)", "A|\n|[B]|\n|C"},
        {R"(A\par\pard\page\abslock1 B\par)", "A|\nB"},  // a lock makes no frame
        {R"(\trowd\cellx1000\intbl A\par B\cell\row)", "[A;B]"},
        // A nested table comes before the paragraph that ends its cell.
        {R"(\trowd\cellx9000\intbl A\par\itap2 B\nestcell{\*\nesttableprops\trowd\cellx800\nestrow}{\nonesttables\par})"
         R"(\pard\intbl C\cell\row\pard D)",
         "[A;[B];C]|D"},
        // What stands for an object belongs to the cell, also when that has just begun.
        {R"(\trowd\cellx900\intbl a{\object{\result b\par\pard\intbl\itap2 c\nestcell{\*\nesttableprops\nestrow}\pard\intbl d}}e)"
         R"(\cell\row)",
         "[ab;[c];de]"},
        // Three tables that the body ends at once.
        {R"(\trowd\cellx900\intbl 1\par\itap2 2\par\itap3 3\nestcell\nestrow\pard x)", "[1;[2;[3];];]|x"},
    });
}

TEST_F(StructureTest, makesAGridOfTheCellDefinitions) {
    read(R"(\trowd\trleft0\cellx2000\cellx4000\cellx6000\intbl A\cell B\cell C\cell\row)"
         R"(\trowd\trleft0\cellx2000\clcbpat2\clbrdrt\brdrs\brdrw10\cellx6000\intbl D\cell E\cell\row)");
    EXPECT_NE(document().find(R"(<w:gridCol w:w="2000"/><w:gridCol w:w="2000"/><w:gridCol w:w="2000"/></w:tblGrid>)"),
              std::string::npos);
    EXPECT_EQ(countOf(R"(<w:gridSpan w:val="2"/>)"), 1);
    EXPECT_EQ(countOf(R"(w:fill="0000ff")"), 1);
    EXPECT_EQ(countOf(R"(<w:tcBorders><w:top w:val="single")"), 1);

    EXPECT_EQ(countOf("<w:tblPrEx>"), 0);

    // Each row has its own margins and borders.
    read(R"(\trowd\trgaph70\trbrdrl\brdrdb\cellx2000 A\cell\row\trowd\cellx2000 B\cell\row)");
    EXPECT_EQ(countOf("<w:tblPrEx>"), 1);
    EXPECT_EQ(countOf(R"(<w:left w:w="70" )"), 1);
    EXPECT_EQ(countOf(R"(<w:left w:val="double")"), 1);

    // The indent is that of the text.
    read(R"(\trowd\trgaph70\trleft30\cellx2000 A\cell\row)");
    EXPECT_EQ(countOf(R"(<w:tblInd w:w="100")"), 1);

    // The second row begins under the second column.
    read(R"(\trowd\trleft0\cellx2000\cellx4000\intbl A\cell B\cell\row\trowd\trleft2000\cellx4000 C\cell\row)");
    EXPECT_NE(document().find(R"(<w:tblInd w:w="0" w:type="dxa"/>)"), std::string::npos) << document();
    EXPECT_EQ(countOf(R"(<w:gridBefore w:val="1"/>)"), 1);
    EXPECT_EQ(countOf("<w:gridCol "), 2);
}

TEST_F(StructureTest, readsFields) {
    check({
        {R"({\field{\*\fldinst HYPERLINK \\l "m1"}{\fldrslt go}})", "{go}"},
        {R"(x{\field{\*\fldinst PAGE}{\fldrslt 1}Z}y)", "x<PAGE>Zy"},
        {R"({\field{\*\fldinst SYMBOL 183 \\f "Wing Dings" \\s 10}{\fldrslt }})", "\uF0B7"},
        {R"({\field{\*\fldinst SYMBOL 0x263A \\u \\f "A"}})", "☺"},
        {R"({\field{\fldrslt only}})", "only"},
        {R"({\field{\*\fldinst FORMCHECKBOX {\*\formfield{\fftype1\ffres25\ffdefres1{\*\ffname a}}}}{\fldrslt}})", "☒"},
        {R"({\field{\*\fldinst FORMCHECKBOX {\*\formfield{\fftype1\ffres0\ffdefres1}}}{\fldrslt}})", "☐"},
        {R"({\field{\*\fldinst FORMDROPDOWN {\*\formfield{\fftype2\ffres1{\*\ffl one}{\*\ffl two}}}}{\fldrslt }})",
         "two"},
        {R"({\field{\*\fldinst FORMDROPDOWN {\*\formfield{\fftype2\ffres9{\*\ffl one}}}}{\fldrslt }}x)",
         "<FORMDROPDOWN>x"},
    });
    // In a table of contents the style of links doesn't show, but what else is said.
    read(
        R"({\stylesheet{\s1\ul Title;}{\*\cs15 \additive \ul\cf2 \sbasedon10 Hyperlink;}})"
        R"({\field{\*\fldinst{ TOC \\h}}{\fldrslt{\field{\*\fldinst PAGE}{\fldrslt{\cs15\ul\cf2 A}}}{\cs15\ul\cf1 B}{\ul C}}})"
        R"({\cs15\ul\cf2 D})");
    EXPECT_EQ(countOf("<w:u "), 2) << document();
    EXPECT_EQ(countOf(R"(<w:color w:val="ff0000"/>)"), 1) << document();
    EXPECT_EQ(countOf(R"(<w:color w:val="0000ff"/>)"), 1) << document();
    read(R"(x{\field{\*\fldinst TOC}{\fldrslt A\par B\par}}y)");
    EXPECT_EQ(countOf("<w:p>"), 3) << document();
    read(
        R"({\field\fldlock{\*\fldinst DATE}{\fldrslt 1 May}}{\field\fldlock{\*\fldinst X}{\fldrslt a\par b}}{\field{\*\fldinst X}})");
    EXPECT_EQ(countOf(R"(w:fldLock="true")"), 2) << document();
    // Text in a cell that says so makes no table inside the field.
    read(R"(\trowd\cellx1000\intbl a{\field{\*\fldinst X}{\fldrslt b\par\pard\intbl c}}d\cell\row)");
    EXPECT_EQ(countOf("<w:tbl>"), 1) << document();
}

TEST_F(StructureTest, readsNotesAndBookmarks) {
    read(R"(\trowd\cellx9000\intbl A{\super\chftn{\footnote\chftn\~first\par second}}B{\footnote\ftnalt end}\cell\row)"
         R"(\pard{\*\bkmkstart m1}x{\*\bkmkend m1})");
    EXPECT_EQ(text(), "[A*B*]|x");
    EXPECT_NE(text("word/footnotes.xml").find("\u00A0first|second"), std::string::npos) << text("word/footnotes.xml");
    EXPECT_NE(part("word/footnotes.xml").find("<w:footnoteRef/>"), std::string::npos);
    EXPECT_NE(text("word/endnotes.xml").find("end"), std::string::npos);
    EXPECT_NE(document().find(R"(w:name="m1")"), std::string::npos);

    read(R"(a{\super 1{\footnote{\super 1} b}}{\b *{\footnote *}}c\super\chftn{\footnote d})");
    EXPECT_EQ(text(), "a*1**c*");  // the 1 and the asterisk behind it are marks of the notes' own
    EXPECT_EQ(countOf("w:customMarkFollows"), 2);

    read(R"(a{\super\chftn}{\footnote b})");
    EXPECT_EQ(countOf("superscript"), 1);  // the number looks as it does in the text

    // Word processors know no notes in text boxes and no bookmarks without a name.
    read(R"({\*\bkmkstart }{\shp{\*\shpinst{\shptxt a{\footnote b}}}}c{\*\bkmkend })");
    EXPECT_EQ(text(), "(a b)c");
    EXPECT_EQ(countOf("<w:bookmark"), 0);
}

TEST_F(StructureTest, endsSections) {
    read(R"(A\par\sect\sect B)");
    EXPECT_EQ(text(), "A|||B");
    EXPECT_EQ(countOf("<w:sectPr>"), 3);

    read(R"(\trowd\cellx900\intbl A\cell\row\sect\sectd\lndscpsxn\pgwsxn15840\pghsxn12240\cols2\colno1\colw4000)"
         R"(\pgbrdrt\brdrs\brdrw10\pard B\cols2000000000\colno0\colw7)");
    EXPECT_EQ(text(), "[A]||B");
    EXPECT_NE(document().find(R"(w:orient="landscape")"), std::string::npos);
    EXPECT_NE(document().find("<w:pgBorders"), std::string::npos);
    EXPECT_NE(document().find(R"(w:num="45")"), std::string::npos);
}

TEST_F(StructureTest, endsSectionsInsideFields) {
    const std::string index =
        R"(x{\field{\*\fldinst INDEX}{\fldrslt {y\sect }\sectd\cols2 A\par{\b B}\par{\sect }C}}D\sectd\par)";
    read(R"({\header H}\lndscpsxn )" + index);
    EXPECT_EQ(text(), "xy|A|B||CD");
    EXPECT_EQ(countOf("<w:sectPr>"), 3);
    EXPECT_EQ(countOf(R"(w:num="2")"), 1);
    EXPECT_LT(document().find("headerReference"), document().find(R"(w:num="2")"));
    read(R"({\field{\*\fldinst INDEX}{\fldrslt a)" + index + " b}}c");
    EXPECT_EQ(text(), "axy|A|B||CD|bc");
    // No section ends in a cell.
    read(R"(\trowd\cellx900\intbl )" + index + R"(\cell\row)");
    EXPECT_EQ(countOf("<w:sectPr>"), 1);
}

TEST_F(StructureTest, keepsHeadersWhenAFieldResetsTheSection) {
    read(R"(\facingp{\header \chpgn}{\footer F}\sectd x{\field{\*\fldinst PAGE}{\fldrslt 1}}\sectd y)");
    EXPECT_EQ(countOf("<w:headerReference"), 2);  // also on even pages
    EXPECT_EQ(countOf("<w:footerReference"), 2);
    EXPECT_EQ(text("word/header1.xml"), "<PAGE>");
}

TEST_F(StructureTest, readsLists) {
    constexpr std::string_view lists =
        R"({\*\listtable{\list{\listlevel\levelnfc4{\leveltext\'02\'00;;}{\levelnumbers\'01;}\f1\b\li360}{\listlevel})"
        R"({\listname x;}\listid5}}{\*\listoverridetable{\listoverride\listid5{\lfolevel}{\lfolevel\listoverridestartat)"
        R"(\levelstartat5}\ls1}})";
    read(std::string(lists) + R"({\listtext\tab a;}\ls1 A\par\pard{\listtext 4.\tab}\ls9 B)");
    EXPECT_EQ(text(), "A|4.\tB");  // a list that doesn't exist shows its number as text
    EXPECT_EQ(countOf("<w:numPr>"), 1);
    const std::string numbering = part("word/numbering.xml");
    EXPECT_NE(numbering.find(R"(<w:lvlText w:val="%1;"/>)"), std::string::npos) << numbering;
    EXPECT_NE(numbering.find(R"(<w:numFmt w:val="lowerLetter"/>)"), std::string::npos);
    EXPECT_NE(numbering.find(R"(<w:lvlOverride w:ilvl="1"><w:startOverride w:val="5"/>)"), std::string::npos);
    EXPECT_EQ(numbering.find("<w:sz "), std::string::npos);  // a level says only what it says itself

    // Old-style numbers are text, old-style bullets a list.
    read(
        R"({\pntext 1.\tab}{\*\pn\pnlvlbody\pndec{\pntxta .}}A\par\pard{\pntext\'b7\tab}{\*\pn\pnlvlblt{\pntxtb\'b7}}B)");
    EXPECT_EQ(text(), "1.\tA|B");
    EXPECT_EQ(countOf("<w:numPr>"), 1);
}

}  // namespace
TEST_F(ReaderTest, WhatDecidesTheLayout) {
    read(
        R"(\deflangfe1041\noultrlspc{\*\background{\shp{\*\shpinst{\sp{\sn fillColor}{\sv 255}}}}}\sectd\sectlinegrid360\sectspecifyl)"
        R"(\pard\widctlpar\aspalpha\noline\cufi-200\culi100\absh-400\nowrap\tlth\tx900 a{\ptabldot\pindtabqr}b\par)");
    for (const char* xml :
         {R"(<w:background w:color="ff0000"/><w:body>)", R"(<w:docGrid w:linePitch="360" w:type="lines"/>)",
          "<w:widowControl", R"(<w:autoSpaceDE w:val="true"/><w:autoSpaceDN w:val="false"/>)", "<w:suppressLineNumbers",
          R"(w:leftChars="100" w:hangingChars="200")", R"(w:wrap="notBeside")", R"(w:leader="heavy")",
          R"(<w:ptab w:relativeTo="indent" w:alignment="right" w:leader="dot"/>)"})
        EXPECT_NE(document().find(xml), std::string::npos) << xml << '\n' << document();
    for (const char* xml : {R"(<w:widowControl w:val="false"/>)", R"(<w:lang w:eastAsia="ja-JP"/>)"})
        EXPECT_NE(part("word/styles.xml").find(xml), std::string::npos) << xml;
    EXPECT_EQ(part("word/settings.xml").find("ulTrailSpace"), std::string::npos);
    read(R"(\widowctrl a\par)");
    EXPECT_NE(part("word/settings.xml").find("ulTrailSpace"), std::string::npos);
    EXPECT_EQ(part("word/styles.xml").find("widowControl"), std::string::npos);
}

}  // namespace folioport::rtf
