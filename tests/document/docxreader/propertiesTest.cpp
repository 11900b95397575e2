#include "components/rtf/words/fields.h"
#include "document/model/text/plainText.h"
#include "tests/document/docxreader/ReaderTest.h"

namespace folioport::document {

namespace {

std::string style(const std::string& type, const std::string& id, const std::string& content) {
    return "<w:style w:type='" + type + "' w:styleId='" + id + "'>" + content + "</w:style>";
}
std::string level(const std::string& index, const std::string& text, const std::string& content = {}) {
    return "<w:lvl w:ilvl='" + index + "'><w:start w:val='1'/><w:lvlText w:val='" + text + "'/>" + content + "</w:lvl>";
}
std::string listText(const RtfParagraph& paragraph) { return plainText(paragraph.ListText); }

}  // namespace

TEST_F(ReaderTest, RunProperties) {
    add("word/theme/theme1.xml", "theme", "a:theme",
        "<a:themeElements><a:clrScheme><a:accent1><a:srgbClr val='4F81BD'/></a:accent1></a:clrScheme><a:fontScheme>"
        "<a:minorFont><a:latin typeface='Calibri'/></a:minorFont></a:fontScheme></a:themeElements>");
    add("word/styles.xml", "styles", "w:styles",
        style("character", "S",
              "<w:rPr><w:i/><w:u w:val='single'/><w:highlight w:val='red'/><w:vertAlign w:val='superscript'/>"
              "<w:position w:val='6'/></w:rPr>"));
    const std::string styled = "<w:rStyle w:val='S'/>";
    const std::pair<std::string, std::string> cases[] = {
        {"", "\\fs20"},
        {"<w:b/>", "\\b\\fs20"},
        {"<w:b w:val='0'/>", "\\b0\\fs20"},
        {"<w:b w:val='off'/>", "\\b0\\fs20"},
        {"<w:b w:val='on'/>", "\\b\\fs20"},
        {"<w:sz w:val='24'/><w:spacing w:val='-20'/><w:vanish/>", "\\expndtw-20\\fs24\\v"},
        {"<w:sz w:val='12pt'/>", "\\fs24"},
        {styled, "\\fs20\\i\\super\\highlight2\\ul\\up6"},
        {styled + "<w:position w:val='-6'/>", "\\dn6\\fs20\\i\\super\\highlight2\\ul"},
        {styled +
             "<w:vertAlign w:val='baseline'/><w:u w:val='none'/><w:highlight w:val='none'/><w:position w:val='0'/>",
         "\\fs20\\i\\highlight0\\ulnone\\up0"},
        {"<w:color w:val='auto'/>", "\\fs20\\cf0"},
        {"<w:color w:val='000000' w:themeColor='accent1'/>", "\\fs20\\cf1"},
        {"<w:color w:val='95B3D7' w:themeColor='accent1' w:themeTint='99'/>", "\\fs20\\cf3"},
        {"<w:rFonts w:cs='David'/>", "\\fs20"},
        {"<w:rFonts w:asciiTheme='minorHAnsi'/>", "\\f2\\fs20"},
    };
    for (const auto& [properties, expected] : cases) {
        read("<w:p><w:r><w:rPr>" + properties + "</w:rPr><w:t>x</w:t></w:r></w:p>");
        EXPECT_EQ(runWords(), expected) << properties;
    }
    read("<w:p><w:r><w:rPr><w:rFonts w:ascii='Wingdings'/></w:rPr></w:r></w:p>");
    EXPECT_EQ(document->Fonts.GetFontByName("Wingdings")->CharacterSet, 2);
}

TEST_F(ReaderTest, ScriptsHaveTheirOwnFormatting) {
    const std::string properties =
        "<w:rFonts w:ascii='Arial' w:eastAsia='SimSun' w:cs='David'/><w:b/><w:sz w:val='20'/><w:szCs w:val='30'/>";
    const auto pieces = [&](const std::string& more, const std::string& text) {
        read("<w:p><w:r><w:rPr>" + properties + more + "</w:rPr><w:t>" + text + "</w:t></w:r></w:p>");
        std::string result;
        for (const RtfChar* run : itemsOf<RtfChar>(paragraph())) {
            EXPECT_FALSE(run->Property->ComplexFont.has_value());
            const RtfCharProperty& property = *run->Property;
            result += run->Text + "[" + document->Fonts.GetFont(property.Font)->Name +
                      (property.Bold.isOn() ? " b" : "") + std::to_string(*property.FontSize) + "]";
        }
        return result;
    };
    EXPECT_EQ(pieces("", "one 世界 two שלום"), "one [Arial b20]世界 [SimSun b20]two [Arial b20]שלום[David b30]");
    EXPECT_EQ(pieces("<w:rtl/>", "a שלום"), "a שלום[David30]");
    EXPECT_EQ(pieces("", "“世”"), "“[Arial b20]世[SimSun b20]”[Arial b20]");
    EXPECT_EQ(pieces("<w:rFonts w:hint='eastAsia'/>", "a“世”…b’s"), "a[Arial b20]“世”…[SimSun b20]b’s[Arial b20]");
}

TEST_F(ReaderTest, ParagraphProperties) {
    add("word/styles.xml", "styles", "w:styles",
        style("paragraph", "S",
              "<w:pPr><w:tabs><w:tab w:val='left' w:pos='2000'/></w:tabs><w:spacing w:line='360'/></w:pPr>") +
            style("paragraph", "T", "<w:basedOn w:val='S'/><w:pPr><w:keepNext/></w:pPr>"));
    const std::string usual = "\\sa0\\sl240\\slmult1";
    const std::pair<std::string, std::string> cases[] = {
        {"", usual},
        {"<w:jc w:val='start'/>", "\\ql" + usual},
        {"<w:jc w:val='end'/>", "\\qr" + usual},
        {"<w:jc w:val='both'/>", "\\qj" + usual},
        {"<w:bidi/>", "\\qr" + usual + "\\rtlpar"},
        {"<w:bidi/><w:jc w:val='start'/><w:ind w:left='100' w:right='200'/>",
         "\\qr\\li200\\ri100" + usual + "\\rtlpar"},
        {"<w:bidi/><w:jc w:val='right'/>", "\\ql" + usual + "\\rtlpar"},
        {"<w:bidi/><w:jc w:val='both'/>", "\\qj" + usual + "\\rtlpar"},
        {"<w:ind w:left='720' w:hanging='360'/>", "\\fi-360\\li720" + usual},
        {"<w:ind w:hanging='360' w:firstLine='200'/>", "\\fi200" + usual},
        {"<w:pageBreakBefore w:val='0'/><w:keepNext w:val='0'/><w:wordWrap/>", usual},
        {"<w:spacing w:line='300' w:lineRule='exact'/>", "\\sa0\\sl-300\\slmult0"},
        {"<w:pStyle w:val='T'/><w:spacing w:after='100'/>", "\\keepn\\sa100\\sl360\\slmult1"},
    };
    for (const auto& [properties, expected] : cases) {
        read("<w:p><w:pPr>" + properties + "</w:pPr><w:r/></w:p>");
        EXPECT_EQ(paragraphWords(), expected) << properties;
    }

    read(
        "<w:p><w:pPr><w:pStyle w:val='T'/><w:tabs><w:tab w:val='clear' w:pos='2000'/><w:tab w:val='right' "
        "w:pos='9000'/>"
        "</w:tabs><w:shd w:val='pct25' w:fill='FFFF00'/><w:pBdr><w:between w:val='single' "
        "w:sz='4'/></w:pBdr></w:pPr></w:p>");
    const RtfParagraphProperty& property = *paragraph().Property;
    ASSERT_EQ(property.Tabs.size(), 2u);
    EXPECT_EQ(property.Tabs.begin()->Kind, RtfTab::Clear);
    EXPECT_EQ(property.Shading.Value, 2500);
    EXPECT_EQ(property.BorderBetween.Width, 10);
}

TEST_F(ReaderTest, DefaultsHoldForEveryParagraph) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:sz w:val='22'/></w:rPr></w:rPrDefault></w:docDefaults>" +
            style("paragraph", "Base", "<w:pPr><w:spacing w:after='200'/></w:pPr><w:rPr><w:i/></w:rPr>") +
            "<w:style w:type='paragraph' w:default='1' w:styleId='Normal'><w:basedOn w:val='Base'/></w:style>");
    read("<w:p><w:r><w:t>x</w:t></w:r></w:p>");
    EXPECT_EQ(paragraphWords(), "\\sa200\\sl240\\slmult1");
    EXPECT_EQ(runWords(), "\\fs22\\i");
}

TEST_F(ReaderTest, AKoreanDocumentWithoutItsUsualStyleGetsOne) {
    const auto withFont = [&](const std::string& name) {
        add("word/styles.xml", "styles", "w:styles",
            "<w:docDefaults><w:rPrDefault><w:rPr><w:rFonts w:eastAsia='" + name +
                "'/></w:rPr></w:rPrDefault></w:docDefaults>" + style("paragraph", "S", "<w:basedOn w:val='Normal'/>"));
        read("<w:p/><w:p><w:pPr><w:pStyle w:val='S'/></w:pPr></w:p>");
        std::string result;
        for (std::size_t i : {0, 1}) result += paragraph(i).Property->NoWordWrap.isOn() ? "breaks " : "keeps ";
        return result;
    };
    for (const char* name : {"Malgun Gothic", "바탕"}) EXPECT_EQ(withFont(name), "breaks keeps ") << name;
    EXPECT_EQ(withFont("SimSun"), "keeps keeps ");
}

TEST_F(ReaderTest, ListsAreCounted) {
    add("word/numbering.xml", "numbering", "w:numbering",
        // Levels out of order; one of them belongs to a style.
        "<w:abstractNum w:abstractNumId='5'>" +
            level("1", "%1.%2", "<w:pStyle w:val='H2'/><w:suff w:val='space'/><w:pPr><w:ind w:left='700'/></w:pPr>") +
            level("0", "%1.", "<w:numFmt w:val='upperRoman'/><w:pPr><w:ind w:left='300' w:hanging='200'/></w:pPr>") +
            "</w:abstractNum><w:abstractNum w:abstractNumId='6'><w:styleLink w:val='L'/>" + level("0", "%1)") +
            "</w:abstractNum><w:abstractNum w:abstractNumId='7'><w:numStyleLink w:val='L'/></w:abstractNum>"
            "<w:num w:numId='1'><w:abstractNumId w:val='5'/></w:num><w:num w:numId='2'><w:abstractNumId w:val='5'/>"
            "<w:lvlOverride w:ilvl='0'><w:startOverride w:val='9'/></w:lvlOverride>"
            "<w:lvlOverride w:ilvl='0'><w:startOverride w:val='5'/></w:lvlOverride></w:num>"
            "<w:num w:numId='3'><w:abstractNumId w:val='7'/></w:num><w:num w:numId='4'><w:abstractNumId w:val='6'/>"
            "</w:num>");
    add("word/styles.xml", "styles", "w:styles",
        style("paragraph", "H1", "<w:pPr><w:numPr><w:numId w:val='1'/></w:numPr></w:pPr>") +
            style("paragraph", "H2", "<w:pPr><w:numPr><w:numId w:val='1'/></w:numPr></w:pPr>") +
            style("paragraph", "Off", "<w:basedOn w:val='H1'/><w:pPr><w:numPr><w:numId w:val='0'/></w:numPr></w:pPr>") +
            style("paragraph", "H3", "<w:basedOn w:val='H1'/><w:pPr><w:numPr><w:ilvl w:val='1'/></w:numPr></w:pPr>"));
    const auto styled = [](const std::string& id, const std::string& more = {}) {
        return "<w:p><w:pPr><w:pStyle w:val='" + id + "'/>" + more + "</w:pPr></w:p>";
    };
    const auto numbered = [](const std::string& list) { return "<w:numPr><w:numId w:val='" + list + "'/></w:numPr>"; };
    read(styled("H1") + styled("H2") + styled("H2") + styled("H1") + styled("H2") + styled("H1", numbered("0")) +
         styled("", numbered("2")) + styled("", numbered("2")) + styled("", numbered("3")) +
         styled("", numbered("77")) + styled("H3") + styled("Off") + styled("", numbered("4")));
    std::string numbers;
    for (std::size_t i = 0; i < 11; ++i) numbers += listText(paragraph(i)) + "|";
    EXPECT_EQ(numbers, "I.\t|I.1 |I.2 |II.\t|II.1 ||IX.\t|X.\t|1)\t||X.1 |");
    EXPECT_EQ(listText(paragraph(12)), "2)\t");  // one list with that of number 3, which only links to its style
    EXPECT_EQ(paragraph(0).Property->LeftIndent, 300);
    EXPECT_EQ(paragraph(10).Property->LeftIndent, 700);
    for (const std::size_t unnumbered : {5, 11}) {
        EXPECT_EQ(paragraph(unnumbered).Property->FirstIndent, 0);
        EXPECT_EQ(paragraph(unnumbered).Property->LeftIndent, 0);
    }
    EXPECT_EQ(document->Lists.GetList(5)->Levels[0].LevelIndex, 0);
    EXPECT_EQ(document->ListOverrides.GetList(2)->Levels.size(), 1u);  // each paragraph looks through them
}

TEST_F(ReaderTest, OnlyEnglishTextHasNumbersInWords) {
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='1'>" + level("0", "%1:", "<w:numFmt w:val='ordinalText'/>") +
            level("1", "%2", "<w:numFmt w:val='ordinal'/>") +
            "</w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='1'/></w:num>");
    add("word/styles.xml", "styles", "w:styles",
        style("paragraph", "German", "<w:rPr><w:lang w:val='de-DE' w:eastAsia='en-US'/></w:rPr>"));
    const auto item = [](const std::string& style, const char* index, const std::string& mark = {}) {
        return "<w:p><w:pPr><w:pStyle w:val='" + style + "'/><w:numPr><w:ilvl w:val='" + index +
               "'/><w:numId w:val='1'/></w:numPr><w:rPr>" + mark + "</w:rPr></w:pPr></w:p>";
    };
    read(item("", "0") + item("", "1") + item("German", "0") + item("German", "1") +
         item("German", "0", "<w:lang w:val='en-GB'/>") + item("German", "0", "<w:lang w:eastAsia='en-US'/>"));
    std::string numbers;
    for (std::size_t i = 0; i < 6; ++i) numbers += listText(paragraph(i));
    EXPECT_EQ(numbers, "First:\t1st\t2:\t1\tThird:\t4:\t");
}

TEST_F(ReaderTest, LevelsBeginAgain) {
    const auto levels = [](const std::string& third) {
        return level("0", "%1") + level("1", "%1.%2") + "<w:lvl w:ilvl='2'>" + third +
               "<w:lvlText w:val='%1.%2.%3'/></w:lvl>";
    };
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='1'>" + levels("") + "</w:abstractNum><w:abstractNum w:abstractNumId='2'>" +
            levels("<w:lvlRestart w:val='1'/>") + "</w:abstractNum><w:abstractNum w:abstractNumId='3'>" +
            levels("<w:lvlRestart w:val='0'/>") +
            "</w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='1'/></w:num><w:num w:numId='2'>"
            "<w:abstractNumId w:val='2'/></w:num><w:num w:numId='3'><w:abstractNumId w:val='3'/></w:num>");
    const std::pair<std::string, std::string> cases[] = {
        {"1", "1.1.0 1.2 1.2.0 2 2.1.0 "}, {"2", "1.1.0 1.2 1.2.1 2 2.1.0 "}, {"3", "1.1.0 1.2 1.2.1 2 2.1.2 "}};
    for (const auto& [list, expected] : cases) {
        std::string body;
        for (const char* index : {"2", "1", "2", "0", "2"})
            body += std::string("<w:p><w:pPr><w:numPr><w:ilvl w:val='") + index + "'/><w:numId w:val='" + list +
                    "'/></w:numPr></w:pPr></w:p>";
        read(body);
        std::string numbers;
        for (std::size_t i = 0; i < 5; ++i) {
            const std::string number = listText(paragraph(i));
            numbers += number.substr(0, number.find('\t')) + " ";
        }
        EXPECT_EQ(numbers, expected);
    }
    EXPECT_EQ(document->Lists.GetList(3)->Levels[2].NoRestart, 1);
}

TEST_F(ReaderTest, SectionsHaveTheirText) {
    add("word/header1.xml", "header", "w:hdr", "<w:p><w:r><w:t>top</w:t></w:r></w:p>");
    const std::string header = "<w:headerReference w:type='default' r:id='rId1'/>";
    const auto end = [](const std::string& section) {
        return "<w:p><w:pPr><w:sectPr>" + section + "</w:sectPr></w:pPr><w:r><w:t>end</w:t></w:r></w:p>";
    };
    read("<w:p/>" + end(header) + "<w:sdt><w:sdtContent>" +
         end("<w:pgSz w:w='16838' w:h='11906' w:orient='landscape'/><w:pgNumType w:start='1' w:fmt='lowerRoman'/>") +
         "</w:sdtContent></w:sdt><w:p/><w:sectPr>" + header +
         "<w:cols w:num='2' w:sep='1'><w:col w:w='4000' w:space='300'/><w:col w:w='4500'/></w:cols>"
         "<w:titlePg w:val='0'/><w:textDirection w:val='btLr'/><w:footnotePr><w:numFmt "
         "w:val='lowerRoman'/></w:footnotePr>"
         "</w:sectPr>");
    ASSERT_EQ(sections.size(), 3u);
    EXPECT_EQ(plainText(sections[0].items) + plainText(sections[1].items) + plainText(sections[2].items), "\nendend");
    EXPECT_FALSE(sections[0].property.Landscape.isOn());
    EXPECT_TRUE(sections[1].property.Landscape.isOn());
    EXPECT_TRUE(sections[1].property.PageNumberRestart.isOn());
    EXPECT_EQ(sections[1].property.PageNumberFormat, Number(NumberFormat::LowerRoman));
    const RtfSectionProperty& last = sections[2].property;
    EXPECT_EQ(last.Columns, (std::vector<RtfSectionProperty::Column>{{300, 4000}, {{}, 4500}}));
    EXPECT_TRUE(last.LineBetweenColumns.isOn());
    EXPECT_FALSE(last.TitlePage.isOn());
    EXPECT_EQ(last.TextFlow, 2);
    EXPECT_EQ(last.FootnoteFormat, Number(NumberFormat::LowerRoman));
    // One story, also for the section that doesn't name it.
    EXPECT_EQ(plainText(*last.DefaultHeader), "top");
    EXPECT_EQ(sections[0].property.DefaultHeader, last.DefaultHeader);
    EXPECT_EQ(sections[1].property.DefaultHeader, last.DefaultHeader);
}

TEST_F(ReaderTest, SectionProperties) {
    const std::pair<std::string, std::string> cases[] = {
        {"<w:bidi/><w:paperSrc w:first='7' w:other='8'/><w:rtlGutter/>", "\\rtlsect\\binfsxn7\\binsxn8\\rtlgutter"},
        {"<w:type w:val='oddPage'/>", "\\sbkodd"},
        {"<w:footnotePr><w:pos w:val='beneathText'/><w:numStart w:val='3'/><w:numRestart w:val='eachPage'/>"
         "</w:footnotePr>",
         "\\sftntj\\sftnstart3\\sftnrstpg"},
        {"<w:endnotePr><w:numStart w:val='3'/><w:numRestart w:val='eachSect'/></w:endnotePr>",
         "\\saftnstart3\\saftnrestart"},
        {"<w:lnNumType w:countBy='2' w:distance='3' w:start='4' w:restart='newPage'/>",
         "\\linemod2\\linex3\\linestarts4\\lineppage"},
        {"<w:pgMar w:left='1' w:right='2' w:top='3' w:bottom='4' w:gutter='5'/>",
         "\\marglsxn1\\margrsxn2\\margtsxn3\\margbsxn4\\guttersxn5"},
        {"<w:vAlign w:val='both'/><w:textDirection w:val='TBRL'/>", "\\vertalj\\stextflow1"},
        {"<w:pgBorders w:display='firstPage' w:zOrder='back' w:offsetFrom='page'/>", "\\pgbrdropt41"},
    };
    for (const auto& [properties, expected] : cases) {
        read("<w:p/><w:sectPr>" + properties + "</w:sectPr>");
        std::string words;
        rtf::appendWords(words, sections.at(0).property);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, expected, words);
    }
    read("<w:p/><w:sectPr><w:pgBorders><w:top w:val='single' w:sz='4'/></w:pgBorders></w:sectPr>");
    EXPECT_EQ(sections.at(0).property.BorderTop.Width, 10);
}

TEST_F(ReaderTest, Settings) {
    add("word/settings.xml", "settings", "w:settings",
        "<w:defaultTabStop w:val='700'/><w:doNotHyphenateCaps/><w:evenAndOddHeaders w:val='off'/><w:mirrorMargins/>"
        "<w:footnotePr><w:pos w:val='beneathText'/></w:footnotePr><m:mathPr><m:defJc m:val='left'/></m:mathPr>");
    add("word/fontTable.xml", "fontTable", "w:fonts",
        "<w:font w:name=''/><w:font w:name='A'><w:charset w:val='CC'/><w:family w:val='swiss'/></w:font>");
    read("<w:p/>");
    const RtfDocumentProperty& property = document->Property;
    EXPECT_EQ(property.DefaultTab, 700);
    EXPECT_EQ(property.HyphenateCaps, 0);
    EXPECT_EQ(property.FacingPages, 0);
    EXPECT_EQ(property.MirrorMargins, 1);
    EXPECT_EQ(property.FootnotePosition, RtfDocumentProperty::BeneathText);
    EXPECT_EQ(document->MathProperty.DefaultJustification, RtfMathSpecProp::Left);
    const RtfFont* font = document->Fonts.GetFontByName("A");
    ASSERT_NE(font, nullptr);
    EXPECT_EQ(font->FontNumber, 1);
    EXPECT_EQ(font->CharacterSet, 204);
    EXPECT_EQ(font->Family, RtfFont::Swiss);
}

}  // namespace folioport::document
