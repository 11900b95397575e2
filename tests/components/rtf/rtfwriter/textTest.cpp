#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/components/rtf/rtfwriter/ToRtfTest.h"

namespace folioport::rtf {

namespace {

std::size_t countOf(std::string_view text, std::string_view part) {
    std::size_t count = 0;
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string_view::npos; at += part.size()) ++count;
    return count;
}

}  // namespace

TEST_F(ToRtfTest, Text) {
    add("word/fontTable.xml", "fontTable", "w:fonts",
        "<w:font w:name='Latin'><w:charset w:val='00'/></w:font><w:font w:name='Cyrillic'><w:charset "
        "w:val='CC'/></w:font>"
        "<w:font w:name='Any'><w:charset w:val='01'/></w:font>");
    const auto run = [](const std::string& font, const std::string& text) {
        return "<w:p><w:r><w:rPr><w:rFonts w:ascii='" + font + "' w:hAnsi='" + font + "' w:eastAsia='" + font +
               "'/></w:rPr><w:t>" + text + "</w:t></w:r></w:p>";
    };
    const std::string text = "Привет, 世界 {x}\\y é";
    const std::string body = convert(run("Latin", text) + run("Cyrillic", text) + run("Any", text) +
                                     run("Latin", "&#x8000;&#x1F600;&#x9;a"));
    EXPECT_TRUE(contains(head(), "\\stshfdbch4\\deff4\n{\\fonttbl"));
    // Bytes only for letters that every program finds in the same place.
    EXPECT_TRUE(contains(body, "\\'7bx\\'7d\\'5cy \\'e9}"));
    EXPECT_TRUE(contains(body, "\\u1055\\'cf\\u1088\\'f0"));
    EXPECT_TRUE(contains(body, "\\u1055 *\\u1088 *"));
    EXPECT_TRUE(contains(body, "\\u-32768 *\\u-10179 *\\u-8704 *\\tab a}"));
    EXPECT_EQ(pandoc().substr(0, 3 * (text.size() + 2)), text + "\n\n" + text + "\n\n" + text + "\n\n");
    EXPECT_EQ(readBack(), text + "\n" + text + "\n" + text + "\n\u8000\U0001F600\ta");
}

TEST_F(ToRtfTest, StylesKeepTheirNames) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:style w:type='paragraph' w:styleId='h'><w:name w:val='heading 1'/><w:basedOn "
        "w:val='n'/><w:pPr><w:keepNext/>"
        "<w:outlineLvl w:val='0'/></w:pPr><w:rPr><w:b/><w:vertAlign w:val='superscript'/></w:rPr></w:style>"
        "<w:style w:type='paragraph' w:styleId='n' w:default='1'><w:name "
        "w:val='Normal'/><w:rPr><w:i/></w:rPr></w:style>"
        "<w:style w:type='paragraph' w:styleId='t'><w:name w:val='Plain'/><w:basedOn w:val='h'/><w:pPr>"
        "<w:outlineLvl w:val='9'/></w:pPr></w:style>"
        "<w:style w:type='character' w:styleId='c'><w:name w:val='Знак'/><w:rPr><w:b/></w:rPr></w:style>");
    const std::string body =
        convert(paragraph("a", "<w:pStyle w:val='h'/>") + paragraph("b") +
                "<w:p><w:pPr><w:pStyle w:val='h'/><w:keepNext w:val='0'/></w:pPr><w:r><w:rPr><w:rtl/>"
                "<w:vertAlign w:val='baseline'/></w:rPr><w:t>c</w:t></w:r></w:p>");
    for (
        const char* entry :
        {R"({\s1\aspalpha\aspnum\keepn\outlinelevel0\sa0\sl240\slmult1\rtlch\afs20\ab\ai\ltrch\b\fs20\i\super\sbasedon0 heading 1;})",
         R"({\s0\aspalpha\aspnum\sa0\sl240\slmult1\rtlch\afs20\ai\ltrch\fs20\i Normal;})",
         R"({\s3\aspalpha\aspnum\keepn\sa0\sl240\slmult1\outlinelevel9\)"})
        EXPECT_TRUE(contains(head(), entry)) << entry << '\n' << head();
    // Text from right to left has a bold and an italic of its own.
    for (const char* words : {R"(\pard\plain\s1\aspalpha\aspnum\keepn\outlinelevel0\)", R"(\b\fs20\i\super a})",
                              R"(\pard\plain\s0\)", R"(\keepn0{\rtlch\b0\fs20\i0\nosupersub c})"})
        EXPECT_TRUE(contains(body, words)) << words << '\n' << body;
    EXPECT_EQ(readBack(), "a\nb\nc");
    EXPECT_TRUE(contains(pandoc("markdown"), "\n*b*\n")) << pandoc("markdown");
}

TEST_F(ToRtfTest, WordsOfRunsAndParagraphs) {
    const auto words = [&](const std::string& paragraphProperties, const std::string& runProperties,
                           const std::string& text = "a") {
        const std::string body = convert("<w:p><w:pPr>" + paragraphProperties + "</w:pPr><w:r><w:rPr>" + runProperties +
                                         "</w:rPr><w:t>" + text + "</w:t></w:r></w:p>");
        return body.substr(0, body.find(" a}"));
    };
    const std::pair<std::string, std::string> paragraphs[] = {
        {"<w:pageBreakBefore w:val='0'/><w:keepNext w:val='0'/><w:suppressAutoHyphens/>", "\\hyphpar0"},
        {"<w:pageBreakBefore/><w:keepNext/><w:jc w:val='center'/>", "\\keepn\\pagebb\\qc"},
        {"<w:ind w:left='720' w:hanging='360'/>", "\\fi-360\\li720"},
        {"<w:jc w:val='lowKashida'/>", "\\qj\\qk0"},
        {"<w:snapToGrid w:val='0'/>", "\\nosnaplinegrid"},
        {"<w:autoSpaceDE w:val='0'/><w:overflowPunct w:val='0'/>", "\\aspnum\\nooverflow"},
        {"<w:outlineLvl w:val='8'/>", "\\outlinelevel8"},
        {"<w:outlineLvl w:val='9'/>", ""},
        {"<w:framePr w:w='500' w:x='-20' w:y='30' w:hAnchor='page'/>", "\\absw500\\phpg\\posnegx-20\\posy30"},
        {"<w:tabs><w:tab w:val='bar' w:pos='720'/><w:tab w:val='right' w:leader='dot' w:pos='9000'/></w:tabs>",
         "\\tb720\\tldot\\tqr\\tx9000"},
        {"<w:pBdr><w:between w:val='single' w:sz='8' w:space='1'/></w:pBdr>", "\\brdrbtw\\brdrs\\brdrw20\\brsp20"},
    };
    const std::string usual[] = {"\\aspalpha\\aspnum", "\\sa0\\sl240\\slmult1"};
    for (const auto& [properties, expected] : paragraphs) {
        std::string result = words(properties, "");
        result.erase(result.find('{'));
        for (const std::string& some : usual)
            if (const std::size_t place = result.find(some); place != result.npos) result.erase(place, some.size());
        EXPECT_EQ(result, "\\pard\\plain" + expected) << properties;
    }
    const std::pair<std::string, std::string> runs[] = {
        {"<w:b/><w:i w:val='0'/>", "\\ltrch\\b\\fs20\\i0"},
        {"<w:rtl/><w:bCs/>", "\\rtlch\\b"},
        {"<w:spacing w:val='22'/>", "\\ltrch\\expnd4\\expndtw22"},
        {"<w:vanish/>", "\\v"},
        {"<w:u w:val='none'/>", "\\ulnone"},
        {"<w:shd w:val='pct25' w:color='auto' w:fill='FF0000'/>", "\\chshdng2500\\chcbpat1"},
        {"<w:bdr w:val='single' w:sz='4'/>", "\\chbrdr\\brdrs\\brdrw10"},
    };
    for (const auto& [properties, expected] : runs)
        EXPECT_TRUE(contains(words("", properties), expected)) << properties;
    // Hindi goes by what is said of the other direction.
    EXPECT_TRUE(contains(words("", "<w:b/>", "हिन्दी"), "{\\rtlch\\afs20\\ab\\ltrch\\b\\fs20 "));
    const std::string number = "</w:t></w:r><w:r><w:rPr><w:i/></w:rPr><w:t>7";
    for (const char* text : {"हिन्दी", "Latin"})
        EXPECT_EQ(contains(words("", "", text + number), "{\\rtlch\\afs20\\ai\\ltrch\\fs20\\i 7"), text[0] != 'L');
}

TEST_F(ToRtfTest, Sections) {
    add("word/header1.xml", "header", "w:hdr", paragraph("top"));
    const std::string body = convert(
        paragraph(
            "one",
            "<w:sectPr><w:headerReference w:type='default' r:id='rId1'/><w:pgSz w:w='11906' w:h='16838'/></w:sectPr>") +
        paragraph("two") + "<w:sdt><w:sdtContent>" +
        paragraph("three", "<w:sectPr><w:pgSz w:w='16838' w:h='11906' w:orient='landscape'/></w:sectPr>") +
        "</w:sdtContent></w:sdt>" + paragraph("four") +
        "<w:sectPr><w:pgSz w:w='11906' w:h='16838'/><w:titlePg w:val='0'/><w:pgNumType w:fmt='lowerRoman' w:start='1'/>"
        "<w:cols w:num='2' w:equalWidth='0'><w:col w:w='4000' w:space='720'/><w:col w:w='4500'/></w:cols></w:sectPr>");
    EXPECT_TRUE(contains(head(), "\\paperw11906\\paperh16838"));
    EXPECT_FALSE(contains(head(), "landscape"));
    EXPECT_EQ(countOf(file(), "{\\headerr"), 1u);  // the other sections go on with it
    EXPECT_EQ(countOf(body, "\\sect\n"), 2u);
    EXPECT_EQ(countOf(body, "\\par\n"), 1u);
    EXPECT_EQ(countOf(body, "\\lndscpsxn"), 1u);
    EXPECT_FALSE(contains(body, "\\titlepg"));
    EXPECT_TRUE(contains(body, "\\colno1\\colsr720\\colw4000\\colno2\\colw4500"));
    EXPECT_TRUE(contains(body, "\\pgnstarts1\\pgnrestart\\pgnlcrm"));
    EXPECT_EQ(readBack(), "one\ntwo\nthree\nfour");
}

TEST_F(ToRtfTest, SectionsWithoutParagraphs) {
    const std::string section = "<w:p><w:pPr><w:sectPr/></w:pPr></w:p>";
    const std::string table = "<w:tbl><w:tr><w:tc>" + paragraph("a") + "</w:tc></w:tr></w:tbl>";
    EXPECT_EQ(countOf(convert(section + table + section + "<w:sectPr/>"), "\\sect\n"), 2u);
    EXPECT_TRUE(convert("<w:sectPr/>").ends_with("\\par"));  // a page for headers and footers
    // A letter behind a frame keeps that on its page.
    const std::string frame = paragraph("a", "<w:framePr w:x='9' w:hAnchor='page'/>");
    EXPECT_TRUE(contains(convert(frame + section + "<w:sectPr/>"), "{ }\\sect\n"));
    EXPECT_FALSE(contains(convert(paragraph("a") + section + "<w:sectPr/>"), "{ }"));
}

TEST_F(ToRtfTest, Fields) {
    const auto mark = [](const char* type) {
        return "<w:r><w:rPr><w:b/></w:rPr><w:fldChar w:fldCharType='" + std::string(type) + "'/></w:r>";
    };
    const auto code = [](const std::string& text) {
        return "<w:r><w:instrText xml:space='preserve'>" + text + "</w:instrText></w:r>";
    };
    const std::string text = "<w:r><w:t>text</w:t></w:r>";

    // The code looks like the field's beginning, and the formatting of the paragraph in which the field ends comes back
    // behind it.
    std::string body = convert("<w:p>" + mark("begin") + code("TOC ") + code("\\o") + mark("separate") + text +
                               "</w:p><w:p><w:pPr><w:jc w:val='center'/></w:pPr>" + text + mark("end") + "</w:p>");
    EXPECT_TRUE(contains(body, "{\\field{\\*\\fldinst{\\ltrch\\b\\fs20 TOC \\\\o}}{\\fldrslt{"));
    EXPECT_TRUE(contains(body, "}}\\pard\\plain\\aspalpha\\aspnum\\qc"));

    body = convert("<w:p>" + mark("begin") + code("PAGE") + mark("end") + "</w:p>");
    EXPECT_TRUE(contains(body, "{\\*\\fldinst{\\ltrch\\b\\fs20 PAGE}}{\\fldrslt}}"));
    body = convert(
        "<w:p><w:fldSimple w:instr='DATE'><w:r><w:rPr><w:i/></w:rPr><w:t>1 May</w:t></w:r></w:fldSimple></w:p>");
    EXPECT_TRUE(contains(body, "{\\*\\fldinst{\\ltrch\\fs20\\i DATE}}{\\fldrslt{\\ltrch\\fs20\\i 1 May}}")) << body;

    // A form field has its bookmark in the code.
    body = convert("<w:p>" + mark("begin") + "<w:bookmarkStart w:id='1' w:name='a'/>" + code("FORMTEXT") +
                   mark("separate") + text + mark("end") + "<w:bookmarkEnd w:id='1'/></w:p>");
    EXPECT_TRUE(contains(body, "{\\*\\fldinst{\\ltrch\\b\\fs20 FORMTEXT}}{\\fldrslt{\\*\\bkmkstart a}{"));

    const std::string link = relate("hyperlink", "http://a.org/", true);
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='1'><w:lvl w:ilvl='0'><w:numFmt w:val='bullet'/><w:lvlText w:val='•'/></w:lvl>"
        "</w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='1'/></w:num>");
    body = convert("<w:p><w:pPr><w:numPr><w:numId w:val='1'/></w:numPr></w:pPr><w:hyperlink r:id='" + link + "'>" +
                   text + "</w:hyperlink></w:p><w:p><w:hyperlink w:anchor='a}b\\c'>" + text +
                   "</w:hyperlink></w:p><w:p>" + mark("begin") + code("HYPERLINK \"x\" \\o \"}{\\object\"") +
                   mark("separate") + text + mark("end") + "<w:r><w:t>tail</w:t></w:r></w:p>");
    EXPECT_EQ(countOf(body, "\\listtext"), 1u);
    EXPECT_TRUE(contains(body, "{\\field{\\*\\fldinst{HYPERLINK \"http://a.org/\"}}{\\fldrslt{"));
    EXPECT_EQ(pandoc("markdown"), "-   [text](http://a.org/)\n\n[text](#a)\n\n[text](x)tail\n");
}

TEST_F(ToRtfTest, NotesAndBookmarks) {
    add("word/footnotes.xml", "footnotes", "w:footnotes",
        "<w:footnote w:type='separator' w:id='-1'><w:p><w:r><w:separator/></w:r></w:p></w:footnote>"
        "<w:footnote w:id='1'><w:p><w:r><w:footnoteRef/><w:t>first</w:t></w:r></w:p>" +
            paragraph("second") + "</w:footnote>");
    const std::string body = convert(
        "<w:p><w:bookmarkStart w:id='1' w:name='mark'/><w:r><w:t>a</w:t><w:footnoteReference w:id='1'/></w:r>"
        "<w:bookmarkEnd w:id='1'/></w:p>");
    EXPECT_TRUE(contains(head(), "\\ftnbj\\aftnnrlc\\aenddoc"));
    EXPECT_TRUE(contains(head(), "{\\*\\ftnsep\\pard\\plain"));
    EXPECT_TRUE(contains(body, "{\\*\\bkmkstart mark}{"));
    EXPECT_EQ(countOf(body, "\\chftn"), 2u);
    EXPECT_EQ(pandoc("markdown"), "[a]{#mark}[^1]\n\n[^1]: first\n\n    second\n");

    // A mark of its own stands before the note, in place of the number.
    EXPECT_TRUE(
        contains(convert("<w:p><w:r><w:footnoteReference w:customMarkFollows='1' w:id='1'/><w:t>a</w:t></w:r></w:p>"),
                 " a}{\\ltrch\\fs20\\super\\u8205{\\footnote"));
    ASSERT_EQ(component().LoadFromFile(target(), folder(), ""), S_OK);
    const std::string back = readFile(folder() / "word/document.xml");
    EXPECT_TRUE(contains(back, "w:customMarkFollows")) << back;
    EXPECT_TRUE(contains(back, ">a</w:t>")) << back;
}

TEST_F(ToRtfTest, Lists) {
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='1'><w:multiLevelType w:val='multilevel'/><w:tmpl w:val='FFFFFF01'/>"
        "<w:lvl w:ilvl='1'><w:start w:val='3'/><w:numFmt w:val='lowerLetter'/><w:lvlText w:val='%1.%2)'/></w:lvl>"
        "<w:lvl w:ilvl='0'><w:start w:val='1'/><w:numFmt w:val='decimal'/><w:lvlText w:val='%1.'/></w:lvl>"
        "</w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='1'/></w:num>"
        "<w:num w:numId='2'><w:abstractNumId w:val='1'/><w:lvlOverride w:ilvl='0'><w:startOverride w:val='7'/>"
        "</w:lvlOverride></w:num>");
    const auto item = [](int list, int level) {
        return paragraph("text", "<w:numPr><w:ilvl w:val='" + std::to_string(level) + "'/><w:numId w:val='" +
                                     std::to_string(list) + "'/></w:numPr>");
    };
    const std::string body = convert(item(1, 0) + item(1, 1) + item(2, 0));
    EXPECT_EQ(countOf(head(), "{\\listlevel"), 9u);
    EXPECT_TRUE(contains(head(), "\\listtemplateid-255"));
    EXPECT_TRUE(contains(head(), "{\\leveltext\\'04\\'00.\\'01);}{\\levelnumbers\\'01\\'03;}"));
    EXPECT_TRUE(contains(head(), "\\listoverridecount9{\\lfolevel\\listoverridestartat\\levelstartat7}{\\lfolevel}"));
    EXPECT_TRUE(contains(body, " 1.}"));
    EXPECT_TRUE(contains(body, " 1.c)}"));
    EXPECT_TRUE(contains(body, " 7.}"));
}

TEST_F(ToRtfTest, ATableKeepsItsPlaceUnderOlderAndNewerRules) {
    const std::string table =
        "<w:tbl><w:tblPr><w:tblInd w:w='500' w:type='dxa'/></w:tblPr><w:tr><w:tc/></w:tr></w:tbl>";
    const std::string older = convert(table);
    EXPECT_TRUE(contains(older, "\\trleft392"));
    EXPECT_TRUE(contains(older, "\\tblind500"));

    add("word/settings.xml", "settings", "w:settings",
        "<w:compat><w:compatSetting w:name='compatibilityMode' w:val='15'/></w:compat>");
    const std::string newer = convert(table);
    EXPECT_TRUE(contains(newer, "\\trleft500"));
    EXPECT_TRUE(contains(newer, "\\tblind608"));
}

TEST_F(ToRtfTest, Tables) {
    const std::string cell = "<w:tc>" + paragraph("a") + "</w:tc>";
    const std::string inner = "<w:tbl><w:tr>" + cell + "</w:tr></w:tbl>";
    const std::string body = convert(
        "<w:tbl><w:tblGrid><w:gridCol w:w='2000'/><w:gridCol w:w='3000'/></w:tblGrid><w:tr><w:trPr><w:tblHeader "
        "w:val='0'/></w:trPr><w:tc>" +
        inner + "</w:tc><w:tc/></w:tr><w:tr>" + cell + cell + "</w:tr></w:tbl>" + paragraph("end"));
    EXPECT_FALSE(contains(body, "\\trhdr"));
    EXPECT_EQ(countOf(body, "\\row"), 2u);
    EXPECT_EQ(countOf(body, "\\cell\n") + countOf(body, "\\cell\\"), 4u);
    EXPECT_EQ(countOf(body, "\\nestcell"), 1u);
    EXPECT_TRUE(contains(body, "\\itap2"));
    EXPECT_EQ(readBack(), "a\n\t\na\ta\nend");

    EXPECT_TRUE(contains(convert("<w:tbl><w:tr><w:tc><w:tcPr><w:tcMar><w:top w:w='10' w:type='dxa'/><w:left w:w='200' "
                                 "w:type='dxa'/></w:tcMar></w:tcPr></w:tc></w:tr></w:tbl>"),
                         "\\clpadft3\\clpadt200\\clpadfl3\\clpadl10"));

    const std::string rows =
        convert("<w:tbl><w:tblPr><w:bidiVisual/></w:tblPr><w:tr>" + cell +
                "</w:tr><w:tr><w:tblPrEx><w:tblBorders><w:left w:val='double'/></w:tblBorders></w:tblPrEx>" + cell +
                "</w:tr></w:tbl>");
    EXPECT_EQ(countOf(rows, "\\trowd\\rtlrow"), 2u);
    EXPECT_EQ(countOf(rows, "\\clbrdrl\\brdrdb"), 1u);

    constexpr int rowCount = 5000;
    std::string many;
    for (int i = 0; i < rowCount; ++i) many += "<w:tr>" + cell + "</w:tr>";
    const std::string table = convert("<w:tbl><w:tblGrid><w:gridCol w:w='900'/></w:tblGrid>" + many + "</w:tbl>");
    EXPECT_EQ(countOf(table, "\\row\n\\trowd"), rowCount - 1u) << "nothing stands between the rows";
}

TEST_F(ToRtfTest, IndentsOfRightToLeftParagraphsAreNamedByTheirDirectionToo) {
    EXPECT_TRUE(contains(convert("<w:p><w:pPr><w:bidi/><w:ind w:left='720'/></w:pPr></w:p>"), "\\lin720\\ri720\\rin0"));
}

TEST_F(ToRtfTest, Equations) {
    const std::string body = convert(
        "<w:p><m:oMath><m:d><m:dPr><m:begChr "
        "m:val='['/></m:dPr><m:e><m:rad><m:radPr><m:degHide/></m:radPr><m:deg/><m:e>"
        "<m:r><m:t>x</m:t></m:r></m:e></m:rad></m:e></m:d></m:oMath></w:p>");
    EXPECT_TRUE(
        contains(body, "{\\mmath{\\moMath{\\md{\\*\\mdPr{\\mbegChr [}}{\\me{\\mrad{\\*\\mradPr{\\mdegHide on}}"));
    EXPECT_EQ(pandoc(), "x\n");
}

TEST_F(ToRtfTest, LongTextGoesThroughAFile) {
    std::string body;
    for (int i = 0; i < 100'000; ++i) body += paragraph("All work and no play makes Jack a dull boy. All work.");
    const std::string rtf = convert(body);
    EXPECT_EQ(countOf(rtf, "All work."), 100'000u);
}

class Listener : public ProgressListener {
public:
    void OnProgressEx(std::int32_t, std::int32_t progress, std::int16_t& cancel) override {
        if (first < 0) first = progress;
        cancel = progress >= stopAt;
    }

    std::int32_t stopAt = 2'000'000;
    std::int32_t first = -1;
};

TEST_F(ToRtfTest, FailuresKeepTheOlderTarget) {
    std::string body;
    for (int i = 0; i < 200; ++i) body += paragraph("text");
    writeFile(target(), "older");
    EXPECT_EQ(component().SaveToFile(target(), pivot() / "missing", ""), errorFileAccess);
    EXPECT_EQ(component().SaveToFile("/dev/full", pivot(), ""), errorFileAccess);
    EXPECT_EQ(save(), errorFileFormat);
    finishPackage(body + "<w:p>");
    EXPECT_EQ(save(), errorFileFormat);
    EXPECT_TRUE(contains(component().LastError(), "word/document.xml"));

    finishPackage(body);
    Listener listener;
    listener.stopAt = 500'000;
    const Subscription subscription = component().Subscribe(listener);
    EXPECT_EQ(save(), E_ABORT);
    EXPECT_EQ(file(), "older");

    listener = Listener();
    EXPECT_EQ(save(), S_OK);
    EXPECT_LE(listener.first, 100'000);
    EXPECT_TRUE(file().starts_with("{\\rtf1\\uc1\\ansi"));
}

TEST_F(ToRtfTest, WhatDecidesTheLayout) {
    finishPackageWith(
        "<w:document><w:background w:color='FF0000'/><w:body>" +
        paragraph("a",
                  "<w:widowControl w:val='0'/><w:suppressLineNumbers/><w:ind w:firstLineChars='200'/><w:framePr "
                  "w:h='400' w:hRule='exact' w:wrap='none'/>") +
        "<w:sectPr><w:docGrid w:type='linesAndChars' w:linePitch='312'/></w:sectPr></w:body></w:document>");
    ASSERT_EQ(save(), S_OK);
    for (const char* words :
         {R"(\spltpgpar0)", R"(\noultrlspc\widowctrl)", R"({\sn fillColor}{\sv 255})",
          R"(\sectlinegrid312\sectspecifycl)", R"(\nowidctlpar\noline\cufi200)", R"(\absh-400\overlay)"})
        EXPECT_TRUE(contains(file(), words)) << words << '\n' << file();
    EXPECT_EQ(readBack(), "a");
}

}  // namespace folioport::rtf
