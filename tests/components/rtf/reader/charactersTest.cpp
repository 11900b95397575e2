#include "tests/components/rtf/reader/ReaderTest.h"

namespace folioport::rtf {
namespace {

struct Case {
    std::string_view rtf;
    std::string_view text;
};

TEST_F(ReaderTest, decodesTextInTheCharacterSetOfItsFont) {
    for (const Case& one : {
             Case{R"(caf\'e9 \'93x\'94)", "café “x”"},
             Case{R"(\f1\'d3\'e2 \f0\'e9)", "Ув é"},
             Case{R"({\f2\'82\'a0}\'e9)", "あé"},
             Case{R"(\f2\'83A\'83\\x)", "アソx"},  // second bytes that are letters and backslashes
             Case{R"(\f2\'82\par x)", "\uFFFD|x"},
             Case{R"(\f1\plain\'e9)", "é"},  // \plain goes back to the default font
             Case{R"(\f77\'e9)", "é"},
             Case{R"(a\'09b\'0bc)", "a\tbc"},
             Case{"a\r\nb\tc\r\n\td", "ab\tc\td"},
             Case{R"(a\b  b\b0\'zz)", "a bzz"},
             Case{"a\\\nb\\\tc", "a|b\tc"},
             // A tab is text everywhere, also as a fallback, but no delimiter.
             Case{"{\\b a:}\tb\\b0\tc\\b \td", "a:\tb\tc\td"},
             Case{"\\u8804\t5\\u8804?\t5", "≤5≤\t5"},
         }) {
        read(one.rtf);
        EXPECT_EQ(text(), one.text) << one.rtf;
    }

    for (const Case& one : {
             Case{R"({\rtf1{\fonttbl{\f0\fcharset134 A;}}\f0\'c4\'e3\'ba\'c3})", "你好"},
             Case{R"({\rtf1{\fonttbl{\f0\fcharset129 A;}}\f0\'b0\'a1})", "가"},
             Case{R"({\rtf1\ansi\ansicpg65001 \'c3\'a9})", "é"},
             Case{R"({\rtf1{\fonttbl{\f0\fcharset128\cpg65001 X;}}\f0\'e4\'b8\'ad\'e5\'9c\'8b})", "中國"},
             Case{R"({\rtf1\mac \'8e})", "é"},
             Case{R"({\rtf1\pc \'82})", "é"},
             Case{R"({\rtf1{\fonttbl{\f0\fcharset2 Symbol;}}\f0\'b7})", "\uF0B7"},
             Case{R"({\rtf1\mac{\fonttbl{\f0\fcharset256 Times;}}\f0 caf\'8e})", "café"},
             Case{R"({\rtf1\ansicpg1251{\fonttbl{\f0\fcharset1\cpg1253 Greek;}}\f0\'e1})", "α"},
             Case{R"({\rtf1{\fonttbl\f0\fcharset0 A;\f1\fcharset204 B;}\f1\'d3})", "У"},
         }) {
        ASSERT_EQ(load(one.rtf), S_OK);
        EXPECT_EQ(text(), one.text) << one.rtf;
    }
}

TEST_F(ReaderTest, takesUnicodeAndLeavesOutItsFallback) {
    for (const Case& one : {
             Case{R"(\u8212-x)", "—x"},
             Case{R"(\uc0\u8212-x)", "—-x"},
             Case{R"(\f2\uc2\u12354\'82\'a0x)", "あx"},
             Case{R"({\u8212}abc)", "—abc"},
             Case{R"(\u8212\emdash x\u160\~y)", "—x\u00A0y"},
             Case{R"(\u8212\par x)", "—|x"},
             Case{R"(\u-10240?\u-8398?x)", "𐌲x"},
             Case{R"(\u-10240?x)", "\uFFFDx"},
             Case{R"(\u-4064 ?)", "\uF020"},
             Case{R"(\upr)", ""},
             Case{R"({\upr{??}{\*\ud{\u12354 ?}}}x)", "あx"},
         }) {
        read(one.rtf);
        EXPECT_EQ(text(), one.text) << one.rtf;
    }
}

TEST_F(ReaderTest, takesWordsThatStandForCharacters) {
    for (const Case& one : {
             Case{R"(op\-tional a\~b c\_d e\emspace f)", "op\u00ADtional a\u00A0b c\u2011d e\u2003f"},
             Case{R"(\f77\emdash\endash\bullet\lquote\rquote\ldblquote\rdblquote)", "—–•‘’“”"},
             Case{R"(a\tab-item\line b\lbr3\line c)", "a\t-item\nb\nc"},
             Case{R"(\chpgn-\sectnum)", "<PAGE>-<SECTION>"},
             Case{R"(\{\\\})", "{\\}"},
             Case{R"({\mvf moved }here {\mvt moved})", "here moved"},
             Case{R"(a\'0db\u10?c)", "a b c"},
             Case{R"({\deleted old\par}new {\xe entry}{\*\unknown gone}{\unknown kept})", "new kept"},
         }) {
        read(one.rtf);
        EXPECT_EQ(text(), one.text) << one.rtf;
    }
    read(R"(b\lbr3\line c)");
    EXPECT_NE(document().find(R"(<w:br w:type="textWrapping" w:clear="all"/>)"), std::string::npos);
    EXPECT_EQ(document().find("<w:br/>"), std::string::npos);
}

TEST_F(ReaderTest, formatsRunsAndParagraphs) {
    for (const Case& one : {
             Case{R"(\v secret)", "<w:vanish"},
             Case{R"(\cf2 x)", R"(<w:color w:val="0000ff"/>)"},
             Case{R"(\expnd4 x)", R"(<w:spacing w:val="20"/>)"},
             Case{R"({\field{\*\fldinst{\fs30 PAGE}}{\fldrslt}})", R"(<w:sz w:val="30"/>)"},
             Case{R"(\sub\super x)", R"(<w:vertAlign w:val="superscript"/>)"},
             Case{R"(\chbrdr\brdrs\brdrw10 x)", R"(<w:bdr w:val="single")"},
             Case{R"(\ltrch\fs20\rtlch\afs40 x)", R"(<w:szCs w:val="40"/>)"},
             Case{R"(\ltrch\afs20\rtlch\fs40 x)", R"(<w:szCs w:val="40"/>)"},
             Case{R"(\rtlch\fcs1\afs20{\ltrch\fcs0\afs24\rtlch\fcs1\fs40 x})", R"(<w:szCs w:val="40"/>)"},
             Case{R"(\rtlch\fcs1\ab\ltrch\fcs0\b{\rtlch\fcs0\ab\ltrch\fcs1\b0 x})", R"(<w:bCs w:val="false"/>)"},
             Case{R"(\rtlpar\qr\li0\ri720\lin720\rin0 x)", R"(<w:jc w:val="left"/>)"},
             Case{R"(\tqc\tldot\tx2000\tx3000 x)",
                  R"(<w:tab w:leader="dot" w:val="center" w:pos="2000"/><w:tab w:val="left" w:pos="3000"/>)"},
             Case{R"(\ls1\li700 x)", R"(<w:ind w:firstLine="0" w:left="700"/>)"},  // whatever the list says
             Case{R"(\brdrb\brdrdb\brdrw20 x)", R"(<w:pBdr><w:bottom w:val="double")"},
             Case{R"(\shading1000 x)", R"(w:val="pct10")"},
             Case{R"(\sl360\slmult1 x)", R"(w:line="360" w:lineRule="auto")"},
             Case{R"(\s7 a\par\pard\s7\contextualspace b\par\pard\s8 c)", R"(<w:pStyle w:val="Style 7"/>)"},
             Case{"x", R"(w:left="1800" w:right="1800" w:top="1440" w:bottom="1440")"},
             Case{R"(\trowd\trgaph0\cellx3000 x\cell\row)", R"(<w:gridCol w:w="3000"/>)"},
             Case{R"(\trowd\cellx3000 x\cell\row)", R"(<w:left w:w="0" w:type="dxa"/>)"},
             Case{R"(\trowd\trpaddr9\trgaph70\cellx3000 x\cell\row)",
                  R"(<w:left w:w="70" w:type="dxa"/><w:bottom w:w="0" w:type="dxa"/><w:right w:w="9" )"},
             Case{R"(\trowd\rtlrow\cellx3000 x\cell\row)", "<w:bidiVisual"},
             Case{R"(\trowd\clpadl10\clpadfl3\cellx3000 x\cell\row)", R"(<w:tcMar><w:top w:w="10" )"},
             Case{R"(\trowd\clpadt200\clpadft3\cellx3000 x\cell\row)", R"(<w:tcMar><w:left w:w="200" )"},
             Case{R"(\trowd\tscellpaddl200\tscellpaddfl3\cellx3000 x\cell\row)", R"(<w:tcMar><w:left w:w="200" )"},
             Case{R"({\shp{\*\shpinst{\sp{\sn fFitShapeToText}{\sv 1}}{\shptxt x}}})",
                  R"(<v:textbox style="mso-fit-shape-to-text:t">)"},
             Case{R"({\shp{\*\shpinst\shplid7{\sp{\sn hspNext}{\sv 8}}{\shptxt x}}})",
                  R"(<v:textbox style="mso-fit-shape-to-text:t">)"},
             Case{R"({\shp{\*\shpinst\shplid7{\sp{\sn hspNext}{\sv 7}}{\shptxt x}}})", "<v:textbox>"},
         }) {
        read(one.rtf);
        EXPECT_NE(document().find(one.text), std::string::npos) << one.rtf << "\n" << document();
    }
    read(R"(\uldb x\uldb0 y{\b\i z}\brdrt\brdrs\brdrunknown\brdrw999 )");
    EXPECT_EQ(document().find("999"), std::string::npos);  // after an unknown border, line words go nowhere
    const std::size_t plain = document().find(">y<");
    EXPECT_EQ(document().rfind("<w:u ", plain), document().find("<w:u "));
    EXPECT_LT(document().find("<w:u "), document().find(">x<"));
}

TEST_F(ReaderTest, tellsEqualWordsForOtherTabsAndBordersApart) {
    read(R"(\pard\tqc\tx2000 a\par\pard\tqr\tx2000 b\par\pard\brdrt\brdrs c\par\pard\brdrb\brdrs d)");
    for (std::string_view text : {R"(<w:tab w:val="center" w:pos="2000"/>)", R"(<w:tab w:val="right" w:pos="2000"/>)",
                                  R"(<w:pBdr><w:top w:val="single")", R"(<w:pBdr><w:bottom w:val="single")"})
        EXPECT_NE(document().find(text), std::string::npos) << text << "\n" << document();
}

TEST_F(ReaderTest, numbersColoursByTheirPlaceInTheTable) {
    ASSERT_EQ(load(R"({\rtf1{\colortbl;\red255\green0\blue0;;\red0\green0\blue255;}\cf3 x})"), S_OK);
    EXPECT_NE(document().find(R"(<w:color w:val="0000ff"/>)"), std::string::npos);
    ASSERT_EQ(load(R"({\rtf1{\colortbl\red1\green1\blue1;\red255\green0\blue300;}\cf1 x})"), S_OK);
    EXPECT_NE(document().find(R"(<w:color w:val="ff00ff"/>)"), std::string::npos);
}

TEST_F(ReaderTest, readsNamesInTheHead) {
    ASSERT_EQ(
        load(R"({\rtf1\ansi{\fonttbl{\f0\fcharset128 \'82\'a0;}{\f1{\*\panose 02020603}{\*\falt Times} A&B "C";}})"
             R"({\info{\title \'c4 &\~{\upr{?}{\*\ud{\u12354 ?}}}}{\author Ann}{\author Ann}{\nofpages7}})"
             R"(\f1 x})"),
        S_OK);
    EXPECT_NE(part("word/fontTable.xml").find("あ"), std::string::npos);
    EXPECT_NE(part("word/fontTable.xml").find(R"(w:name="A&amp;B &quot;C&quot;")"), std::string::npos);
    EXPECT_NE(part("docProps/core.xml").find("<dc:title>Ä &amp;\u00A0あ</dc:title><dc:creator>Ann</dc:creator>"),
              std::string::npos)
        << part("docProps/core.xml");
    EXPECT_NE(part("docProps/app.xml").find("<Pages>7</Pages>"), std::string::npos);

    // Word lists fonts once for each character set.
    ASSERT_EQ(load(R"({\rtf1{\fonttbl{\f1\fcharset238 Calibri CE;}{\f2\fcharset0 Own CE;}{\f3\fcharset204 Arial CYR;}})"
                   R"(\f1 a\f2 b})"),
              S_OK);
    for (std::string_view font :
         {R"(w:name="Calibri"><w:altName w:val="Calibri CE"/>)", R"(w:name="Own CE">)", R"(w:name="Arial">)"})
        EXPECT_NE(part("word/fontTable.xml").find(font), std::string::npos) << part("word/fontTable.xml");

    ASSERT_EQ(load("{\\rtf1{\\fonttbl{\\f1 " + std::string(1000, 'a') + ";}}\\f1 x}"), S_OK);
    EXPECT_NE(part("word/fontTable.xml").find('"' + std::string(255, 'a') + '"'), std::string::npos);
}

}  // namespace
}  // namespace folioport::rtf
