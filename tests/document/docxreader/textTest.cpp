/*
 * Feeds small pieces of WordprocessingML to the reader and checks the document model that it
 * builds. A test passes the XML of a body to read and then looks at the result through text,
 * paragraph, table, sections or document. What lies outside the body, such as styles, footnotes
 * and link targets, has to be registered with add, addFile or relate before the read that uses it.
 * Tables of cases pair a fragment with its expected value, often in a short notation that a local
 * lambda makes from the model.
 */
#include "document/model/text/plainText.h"
#include "tests/document/docxreader/ReaderTest.h"

namespace folioport::document {

namespace {

// Takes raw XML, so a test can put marks, symbols or field characters in a run as easily as text.
// Nothing is escaped: the caller must pass well-formed content.
std::string run(const std::string& content) { return "<w:r>" + content + "</w:r>"; }
// Sets no xml:space attribute, so text built with it is subject to the trimming that VisibleText
// checks.
std::string words(const std::string& text) { return run("<w:t>" + text + "</w:t>"); }

}  // namespace

TEST_F(ReaderTest, VisibleText) {
    // Without xml:space a text loses the white space at its ends and an inner line break becomes a
    // space, but the double space after "End." stays, and so does a text that is a lone space.
    // Ruby follows its base in brackets although it comes first in the XML. Inserted and moved-in
    // text counts, deleted and moved-away text does not. The fallback wins over the choice unless
    // it shows nothing, as with the empty w:pict. For Wingdings the codes 4A and F04A both give
    // U+F04A, while 2022 in Arial stays as it is.
    const std::pair<std::string, std::string> cases[] = {
        {words("Hello") + words(" ") + words("world"), "Hello world"},
        {words("\n End.  Next\nline "), "End.  Next line"},
        {run("<w:t xml:space='preserve'> a </w:t>"), " a "},
        {run("<w:t>a</w:t><w:tab/><w:t>b</w:t><w:ptab/><w:cr/><w:t>c</w:t>"), "a\tb\t\nc"},
        {run("<w:ruby><w:rubyPr/><w:rt>" + words("とうきょう") + "</w:rt><w:rubyBase>" + words("東京") +
             "</w:rubyBase></w:ruby>"),
         "東京(とうきょう)"},
        {"<w:ins>" + words("new") + "</w:ins><w:del>" + words("old") + "</w:del><w:moveFrom>" + words("from") +
             "</w:moveFrom><w:moveTo>" + words("to") + "</w:moveTo>",
         "newto"},
        {"<w:smartTag><w:smartTagPr/><w:smartTag>" + words("a") +
             "</w:smartTag></w:smartTag><w:sdt><w:sdtPr/>"
             "<w:sdtContent><w:customXml><w:bdo>" +
             words("b") + "</w:bdo></w:customXml></w:sdtContent></w:sdt>" + words("c"),
         "abc"},
        {"<mc:AlternateContent><mc:Choice Requires='x'>" + words("choice") + "</mc:Choice><mc:Fallback>" +
             words("fallback") + "</mc:Fallback></mc:AlternateContent>",
         "fallback"},
        {"<mc:AlternateContent><mc:Choice Requires='x'>" + words("choice") +
             "</mc:Choice><mc:Fallback><w:r><w:pict/></w:r></mc:Fallback></mc:AlternateContent>",
         "choice"},
        {run("<w:sym w:font='Wingdings' w:char='F04A'/><w:sym w:font='Wingdings' w:char='4A'/>"
             "<w:sym w:font='Arial' w:char='2022'/>"),
         "\uF04A\uF04A\u2022"},
        {run("<w:sym w:font='Symbol' w:char='00DA'/>"), "\uF0DA"},
    };
    for (const auto& [content, expected] : cases) {
        // One paragraph holds the whole fragment, so a line break in the expected text can come
        // only from the content, here from w:cr.
        read("<w:p>" + content + "</w:p>");
        EXPECT_EQ(text(), expected) << content;
    }
    // A content control may also wrap whole paragraphs. They count as paragraphs of the body, and
    // text puts a line break between two of them.
    read("<w:sdt><w:sdtContent><w:p>" + words("a") + "</w:p></w:sdtContent></w:sdt><w:p>" + words("b") + "</w:p>");
    EXPECT_EQ(text(), "a\nb");
}

TEST_F(ReaderTest, DeletedMarksJoinParagraphs) {
    // The change sits in the run properties of the paragraph mark, so it concerns the mark and not
    // the content. The centring matters only for the check after the loop.
    const auto ended = [](const std::string& change, const std::string& content) {
        return "<w:p><w:pPr><w:jc w:val='center'/><w:rPr><" + change + "/></w:rPr></w:pPr>" + content + "</w:p>";
    };
    // Both the text and the mark are deleted, so nothing of this paragraph may remain, not even an
    // empty line.
    const std::string gone = ended("w:del", "<w:del>" + words("old") + "</w:del>");
    const std::string last = "<w:p>" + words("z") + "</w:p>";
    const std::string table = "<w:tbl><w:tr><w:tc>" + last + "</w:tc></w:tr></w:tbl>";
    // A paragraph whose mark is deleted or moved away runs on into the next one, also in a chain:
    // a, b and z become "abz". An inserted mark still ends its paragraph. Text can't run on into a
    // table, and at the end of the body there is nothing to run on into, so in both places it
    // keeps a paragraph of its own.
    const std::pair<std::string, std::string> cases[] = {
        {ended("w:ins", words("a")) + gone + last, "a\nz"},
        {gone + table, "z"},
        {ended("w:del", words("a")) + table, "a\nz"},
        {last + ended("w:del", words("a")), "z\na"},
        {ended("w:del", words("a")) + ended("w:moveFrom", words("b")) + last, "abz"},
    };
    for (const auto& [body, expected] : cases) {
        read(body);
        EXPECT_EQ(text(), expected) << body;
    }
    // Looks at the model of the last case, which therefore has to stay last: a and b come from
    // centred paragraphs, z from one without properties, and the joined paragraph follows z.
    EXPECT_FALSE(paragraph().Property->Alignment.has_value()) << "the mark that is left gives the formatting";
}

TEST_F(ReaderTest, EqualRunsJoin) {
    // The language, the rsid attribute and the content control around b make no difference to the
    // model, so the bold a and b become one item. The plain c is the second.
    read(
        "<w:p><w:r><w:rPr><w:b/><w:lang w:val='de'/></w:rPr><w:t>a</w:t></w:r><w:sdt><w:sdtContent><w:r w:rsidR='1'>"
        "<w:rPr><w:b/></w:rPr><w:t>b</w:t></w:r></w:sdtContent></w:sdt>" +
        words("c") + "</w:p>");
    EXPECT_EQ(itemsOf<RtfChar>(paragraph()).size(), 2u);
}

TEST_F(ReaderTest, SpecialCharacters) {
    const std::pair<std::string, RtfCharSpecial::KindCode> cases[] = {
        {"<w:br/>", RtfCharSpecial::LineBreak},
        {"<w:br w:type='page'/>", RtfCharSpecial::PageBreak},
        {"<w:br w:type='column'/>", RtfCharSpecial::ColumnBreak},
        {"<w:br w:type='textWrapping' w:clear='all'/>", RtfCharSpecial::LineBreak},
        {"<w:tab/>", RtfCharSpecial::Tab},
        {"<w:noBreakHyphen/>", RtfCharSpecial::FixedHyphen},
        {"<w:softHyphen/>", RtfCharSpecial::OptionalHyphen},
        {"<w:pgNum/>", RtfCharSpecial::PageNumber},
        {"<w:footnoteRef/>", RtfCharSpecial::FootnoteMark},
        {"<w:endnoteRef/>", RtfCharSpecial::EndnoteMark},
        {"<w:separator/>", RtfCharSpecial::NoteSeparator},
        {"<w:continuationSeparator/>", RtfCharSpecial::NoteContinuationSeparator},
    };
    for (const auto& [element, kind] : cases) {
        read("<w:p>" + run(element) + "</w:p>");
        const auto items = itemsOf<RtfCharSpecial>(paragraph());
        // Stops the test here if the count is wrong, because the next lines read the first item.
        ASSERT_EQ(items.size(), 1u) << element;
        EXPECT_EQ(items[0]->Kind, kind) << element;
        // Derives the expected value from the element's own text: the one case with "all" in it
        // must give 3, the others 0 or no value. A new case that contains these letters for
        // another reason would be expected to give 3 as well.
        EXPECT_EQ(items[0]->Clear.value_or(0), element.find("all") != std::string::npos ? 3 : 0);
    }
}

TEST_F(ReaderTest, LinksKeepTheirTextAndTheirTarget) {
    // The returned id goes into r:id. The space and the quote in the target must come out as %20
    // and %22, since a bare quote would end the argument in the field code.
    const std::string page = relate("hyperlink", "http://x/a b\"c", true);
    const std::string file = relate("hyperlink", "file:///C:\\docs\\a.doc", true);
    const auto link = [](const std::string& attributes) {
        return "<w:hyperlink " + attributes + ">" + words("text") + "</w:hyperlink>";
    };
    // A link becomes a HYPERLINK field, with the anchor behind \l. Backslashes are doubled inside
    // the quoted arguments, while a brace stays as it is. An id without a relationship gives no
    // field but keeps the text. The instruction of w:fldSimple is taken over unchanged, with its
    // single backslash.
    const std::pair<std::string, std::string> cases[] = {
        {link("r:id='" + page + "'"), R"(HYPERLINK "http://x/a%20b%22c")"},
        {link("r:id='" + page + "' w:anchor='top'"), R"(HYPERLINK "http://x/a%20b%22c" \l "top")"},
        {link("r:id='" + file + "'"), R"(HYPERLINK "file:///C:\\docs\\a.doc")"},
        {link("w:anchor='a}b\\c'"), R"(HYPERLINK \l "a}b\\c")"},
        {link("r:id='none'"), ""},
        {"<w:fldSimple w:instr='PAGE \\* roman'>" + words("text") + "</w:fldSimple>", R"(PAGE \* roman)"},
    };
    for (const auto& [content, code] : cases) {
        read("<w:p>" + content + "</w:p>");
        EXPECT_EQ(text(), "text") << content;
        const auto fields = itemsOf<std::unique_ptr<RtfField>>(paragraph());
        // No field at all counts as an empty code, which is what the link with the unknown id
        // expects.
        EXPECT_EQ(fields.empty() ? "" : plainText((*fields[0])->Instruction), code);
    }
}

TEST_F(ReaderTest, TheStyleOfLinksDoesNotShowInContents) {
    // The style id a3 says nothing about links; it is the name Hyperlink that ties the style to
    // them.
    add("word/styles.xml", "styles", "w:styles",
        "<w:style w:type='character' w:styleId='a3'><w:name w:val='Hyperlink'/><w:rPr><w:u w:val='single'/></w:rPr>"
        "</w:style>");
    const auto mark = [](const std::string& type) { return run("<w:fldChar w:fldCharType='" + type + "'/>"); };
    const std::string entry =
        "<w:hyperlink w:anchor='_Toc1'><w:r><w:rPr><w:rStyle w:val='a3'/><w:b/></w:rPr>"
        "<w:t>entry</w:t></w:r></w:hyperlink>";
    // Paragraph 1 lies inside the field. In paragraph 2 the end mark comes before the link, so
    // that link is already outside.
    for (const auto& [code, isUnderlined] : {std::pair{" TOC \\o ", false}, {" INDEX ", true}}) {
        read("<w:p>" + mark("begin") + run("<w:instrText>" + std::string(code) + "</w:instrText>") + mark("separate") +
             "</w:p><w:p>" + entry + "</w:p><w:p>" + mark("end") + entry + "</w:p>");
        for (const int index : {1, 2}) {
            const auto& link = *itemsOf<std::unique_ptr<RtfField>>(paragraph(index)).at(0);
            const auto& text = std::get<RtfChar>(std::get<RtfParagraph>(link->Result.front()).Items.front());
            // The underline comes from the style and must be missing in one place only: inside the
            // TOC field. In an INDEX, and behind the end of either field, it stays.
            EXPECT_EQ(text.Property->UnderlineKind.has_value(), isUnderlined || index == 2) << code;
            // Bold is set on the run itself, so it survives even where the style is ignored.
            EXPECT_TRUE(text.Property->Bold.isOn());
        }
    }
}

TEST_F(ReaderTest, FieldMarksArePairs) {
    const std::string begin = run("<w:fldChar w:fldCharType='begin'/>");
    const std::string code = run("<w:instrText>DATE</w:instrText>");
    const std::string separator = run("<w:fldChar w:fldCharType='separate'/>");
    const std::string end = run("<w:fldChar w:fldCharType='end'/>");
    const std::string next = "</w:p><w:p>";
    // Ends the section with the first paragraph, so that whatever follows next belongs to another
    // section.
    const std::string section = "<w:pPr><w:sectPr/></w:pPr>";
    // Closes the open paragraph and starts one in a table cell; cellEnd does the reverse. Used
    // together they keep the XML balanced inside the w:p that the loop puts around each case.
    const std::string cell = "</w:p><w:tbl><w:tr><w:tc><w:p>";
    const std::string cellEnd = "</w:p></w:tc></w:tr></w:tbl><w:p>";
    // A field survives only if its begin and end stand in the same container. An end inside a cell
    // does not close a field begun outside: it is dropped, and a later end after the table may
    // still close the field. When the two marks are parted by a section or a hyperlink, or one is
    // missing, the marks and the instruction go and the result text stays.
    const std::pair<std::string, std::string> cases[] = {
        {begin + code + code + separator + words("x") + end, "{DATEDATE|x}"},
        {begin + code + words("x") + next + words("y"), "xy"},                           // no end
        {end + words("x") + separator, "x"},                                             // strays
        {begin + separator + begin + code + end + words("x") + end, "{|{DATE}x}"},       // nested
        {begin + code + separator + words("x") + next + words("y") + end, "{DATE|xy}"},  // over two paragraphs
        {begin + code + separator + cell + words("x") + end + cellEnd + words("y") + end, "{DATE|xy}"},
        {begin + code + separator + words("x") + cell + end + cellEnd, "x"},
        {section + begin + code + separator + words("x") + next + words("y") + end, "xy"},
        {begin + code + separator + "<w:hyperlink w:anchor='a'>" + words("x") + end + "</w:hyperlink>" + words("y"),
         "xy"},
    };
    // Writes the marks as braces and a bar around instructions and text. It enters the first cell
    // of a table and the result of a finished field such as a link, but does not show that field's
    // instruction. It is a std::function because it calls itself.
    std::function<std::string(const TextItemContainer&)> show = [&](const TextItemContainer& story) {
        std::string result;
        for (const TextItem& block : story) {
            if (const auto* table = std::get_if<RtfTable>(&block)) {
                result += show(table->Rows[0].Cells[0].Items);
                continue;
            }
            for (const ParagraphItem& item : std::get<RtfParagraph>(block).Items) {
                if (std::holds_alternative<OOXFieldBegin>(item)) result += "{";
                if (std::holds_alternative<OOXFieldSeparate>(item)) result += "|";
                if (std::holds_alternative<OOXFieldEnd>(item)) result += "}";
                if (const auto* text = std::get_if<OOXFieldInsertText>(&item)) result += text->Instruction.Text;
                if (const auto* text = std::get_if<RtfChar>(&item)) result += text->Text;
                if (const auto* field = std::get_if<std::unique_ptr<RtfField>>(&item)) result += show((*field)->Result);
            }
        }
        return result;
    };
    for (const auto& [content, expected] : cases) {
        read("<w:p>" + content + "</w:p>");
        std::string shown;
        // One body can give several sections, so their texts are joined before the comparison.
        for (const Section& part : sections) shown += show(part.items);
        EXPECT_EQ(shown, expected) << content;
    }
}

TEST_F(ReaderTest, FormFieldsShowTheirValue) {
    const auto form = [](const std::string& data, const std::string& result) {
        return "<w:p>" + run("<w:fldChar w:fldCharType='begin'><w:ffData>" + data + "</w:ffData></w:fldChar>") +
               result + run("<w:fldChar w:fldCharType='end'/>") + "</w:p>";
    };
    // The result counts the entries from zero, so 1 selects "b".
    const std::string list =
        "<w:ddList><w:result w:val='1'/><w:listEntry w:val='a'/><w:listEntry w:val='b'/></w:ddList>";
    // A w:checked element overrides the default, so the second box is empty although its default
    // is 1. The last field has a result of its own, "own", which wins over the selected entry "b".
    read(form("<w:checkBox><w:default w:val='1'/></w:checkBox>", "") +
         form("<w:checkBox><w:default w:val='1'/><w:checked w:val='0'/></w:checkBox>", "") + form(list, "") +
         form(list, run("<w:fldChar w:fldCharType='separate'/>") + words("own")));
    EXPECT_EQ(text(), "☒\n☐\nb\nown");
    EXPECT_EQ(paragraph().Items.size(), 1u) << "without the marks of a field";
}

TEST_F(ReaderTest, Bookmarks) {
    const auto start = [](const std::string& id, const std::string& name) {
        return "<w:bookmarkStart w:id='" + id + "' w:name='" + name + "'/>";
    };
    const auto end = [](const std::string& id) { return "<w:bookmarkEnd w:id='" + id + "'/>"; };
    // An id returns, an end has no start, and marks stand between paragraphs, rows and cells.
    read("<w:p>" + start("1", "a") + end("1") + start("1", "b") + end("9") + "</w:p>" + end("1") + start("2", "c") +
         "<w:tbl>" + end("2") + "<w:tr>" + start("3", "d") + "<w:tc><w:p>" + start("4", "e") + "</w:p></w:tc></w:tr>" +
         end("4") + "<w:tr><w:tc><w:p/></w:tc></w:tr></w:tbl><w:p/>" + end("3"));
    // Notes a start as plus and an end as minus with the bookmark's name, in the order of the
    // items.
    const auto marks = [](const RtfParagraph& paragraph) {
        std::string result;
        for (const ParagraphItem& item : paragraph.Items) {
            if (const auto* mark = std::get_if<RtfBookmarkStart>(&item)) result += "+" + mark->Name;
            if (const auto* mark = std::get_if<RtfBookmarkEnd>(&item)) result += "-" + mark->Name;
        }
        return result;
    };
    // The end with id 9 was never started and vanishes. Id 1 is used again after its end, so its
    // second end must close b, not a.
    EXPECT_EQ(marks(paragraph(0)), "+a-a+b");
    // Marks outside a paragraph wait for the next one, even if it is in a cell: the end of b, all
    // of c and the start of d land here, before the paragraph's own e.
    EXPECT_EQ(marks(std::get<RtfParagraph>(table(1).Rows[0].Cells[0].Items[0])), "-b+c-c+d+e");
    EXPECT_EQ(marks(std::get<RtfParagraph>(table(1).Rows[1].Cells[0].Items[0])), "-e");
    // No paragraph follows the last end, so it goes to the one before it.
    EXPECT_EQ(marks(paragraph(2)), "-d");

    read("<w:p>" + start("1", "a") + "</w:p><w:tbl><w:tr><w:tc><w:p/></w:tc></w:tr></w:tbl>" + end("1"));
    // The fragment ends with a table, yet the model has a paragraph behind it to hold the mark.
    EXPECT_EQ(marks(paragraph(2)), "-a");
}

TEST_F(ReaderTest, Notes) {
    const auto note = [](const std::string& id, const std::string& type, const std::string& content) {
        return "<w:footnote w:id='" + id + "'" + (type.empty() ? "" : " w:type='" + type + "'") + "><w:p>" +
               words(content) + "</w:p></w:footnote>";
    };
    // Notes 2 and 7 are referred to from the same run, and 7 does not exist.
    const std::string references = "<w:p>" + words("a") + run("<w:footnoteReference w:id='1'/>") +
                                   run("<w:footnoteReference w:id='2'/><w:footnoteReference w:id='7'/>") + "</w:p>";
    const auto notes = [&] {
        std::string result;
        for (const auto* found : itemsOf<std::unique_ptr<RtfFootnote>>(paragraph()))
            result += plainText((*found)->Content) + ";";
        return result;
    };
    // With types given, neither the ids nor the order decide: the notice has id 3 and stands
    // before the ordinary notes.
    add("word/footnotes.xml", "footnotes", "w:footnotes",
        note("-1", "separator", "line") + note("0", "continuationSeparator", "long") +
            note("3", "continuationNotice", "notice") + note("1", "", "one") + note("2", "", "two"));
    read(references);
    EXPECT_EQ(notes(), "one;two;");
    EXPECT_EQ(plainText(document->FootnoteSeparator) + plainText(document->FootnoteContinuationSeparator) +
                  plainText(document->FootnoteContinuationNotice),
              "linelongnotice");

    // Without types the lowest ids are the separators, unless they show something. A note may not hold notes: this one
    // would never end.
    for (const std::string& shown : {words("\u2022"), run("<w:sym w:font='Arial' w:char='2022'/>")}) {
        // Takes the place of the earlier part. Note 0 holds just a separator, while note 1 shows a
        // bullet, once as text and once as a symbol, and so must remain an ordinary note. Note 2
        // refers to itself.
        addFile("word/footnotes.xml",
                "<w:footnotes xmlns:w='http://schemas.openxmlformats.org/wordprocessingml/2006/main'>"
                "<w:footnote w:id='0'><w:p><w:r><w:separator/></w:r></w:p></w:footnote><w:footnote w:id='1'><w:p>" +
                    shown + "</w:p></w:footnote><w:footnote w:id='2'><w:p>" + words("two") +
                    run("<w:footnoteReference w:id='2'/>") + "</w:p></w:footnote></w:footnotes>");
        read(references);
        EXPECT_EQ(notes(), "\u2022;two;") << shown;
    }
    // Three reads have passed by now, and the separator is still a single block: the reads do not
    // add up.
    EXPECT_EQ(document->FootnoteSeparator.size(), 1u);
}

TEST_F(ReaderTest, Equations) {
    read(
        "<w:p><m:oMathPara><m:oMathParaPr><m:jc m:val='left'/></m:oMathParaPr><m:oMath><m:rad><m:radPr>"
        "<m:degHide/></m:radPr><m:deg/><m:e><m:d><m:dPr><m:begChr m:val='['/></m:dPr><m:e><m:r><m:rPr><m:sty "
        "m:val='b'/>"
        "</m:rPr><w:rPr><w:b/></w:rPr><m:t>x</m:t></m:r></m:e></m:d></m:e></m:rad></m:oMath></m:oMathPara></w:p>");
    // Prints an element as its name, its value, its properties and then its children in brackets.
    // A bold text gets an exclamation mark, which shows that the w:rPr of a math run ends up on
    // the text itself.
    std::function<std::string(const RtfMath&)> show = [&](const RtfMath& math) {
        std::string result = math.Name;
        if (!math.Value.empty()) result += "=" + math.Value;
        if (math.Properties.Justification.has_value()) result += "/jc" + std::to_string(*math.Properties.Justification);
        if (math.Properties.Style.has_value()) result += "/sty" + std::to_string(*math.Properties.Style);
        result += "(";
        for (const MathItem& item : math.Elements) {
            if (const auto* text = std::get_if<RtfChar>(&item))
                result += text->Text + (text->Property->Bold.isOn() ? "!" : "");
            if (const auto* inner = std::get_if<std::unique_ptr<RtfMath>>(&item)) result += show(**inner);
        }
        return result + ")";
    };
    // A switch without a value, such as m:degHide, reads as "on". The justification "left" is
    // stored as 3 and the style "b" as 1, both as properties of the element that contains them
    // instead of as children.
    EXPECT_EQ(
        show(**itemsOf<std::unique_ptr<RtfMath>>(paragraph()).at(0)),
        "oMathPara(oMathParaPr/jc3()oMath(rad(radPr(degHide=on())deg()e(d(dPr(begChr=[())e(r(rPr/sty1()x!)))))))");
}

}  // namespace folioport::document
