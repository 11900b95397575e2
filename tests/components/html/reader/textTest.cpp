#include "tests/components/html/reader/HtmlReaderTest.h"

namespace folioport::html {
namespace {

TEST_F(HtmlReaderTest, ShowsTheTextThatABrowserShows) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"<div> a <div>\n b </div> c <br> </div><div></div><p><br></p>d", "a\nb\nc\n\nd"},
        {"<pre>\n a  b\tc\n</pre>", " a  b\tc"},
        {"<p>a<script>x</script><b hidden>x</b><i style='display:none'>x</i><made-up>b", "ab"},
        {"Name:<input value=Ann><input type=Hidden value=x><input type=password value=x><select><option>x<option "
         "selected> b\n"
         "c</select><textarea>d\n e</textarea><button>f</button>",
         "Name: Ann b c d\n e f"},
        {"<body style=visibility:hidden>a<ul style=visibility:hidden><li>x<li>y<b style=visibility:visible>b</b></ul>"
         "<table><td style=visibility:hidden>x<td>c</table>",
         "a\nb\n\tc\n"},
        {"<i style='clip:rect(1px,1px,1px,1px)'>x</i><i style='clip:rect(0 0 0 0)'>x</i><i style=clip-path:inset(50%)>x"
         "</i><i style='clip:rect(0,auto,9px,0)'>a</i><i style=clip-path:inset(5px)>b</i>",
         "ab"},
        {"<style>a{padding:0 4pt}</style><a>a</a><a>b</a>, <a>c</a>.<a style='font-size:40pt'>D</a>e <a>f</a> g",
         "a b, c.De f g"},
        {"<style>b{padding:3pt}</style><b>a</b><b>b</b>c <b>d</b>", "a bc d"},
        {"<style>b{padding:6pt}</style><b>2</b>:<b>1</b>", "2:1"},
        {"<style>b{padding:6pt}</style><b>a:</b>$1<b>b</b>-$2<b>c:</b>+49<b>d:</b>(0)<b>e</b>(f)<b>g</b>-3<b>h</b>+",
         "a: $1 b -$2 c: +49 d: (0) e(f) g-3 h+"},
        {"<style>i::after{content:':'}b{margin:9pt}</style><i>a</i><b>b</b><i></i><b>c</b>", "a: b:c"},
        {"<b style='margin:0 9pt'>a:</b>b<i style='display:inline-block;width:50%'>c</i>d<i style=width:50%>e</i>f"
         "<b style=float:right>g</b><p><b style='float:left;width:1em'>D</b>e<table style=display:inline-block><td>f"
         "<td>g",
         "a: bc def g\nDe\nf g"},
        {"<p dir=rtl>a<b style=margin-left:9pt>b</b>c<b style='float:right;width:5em'>d</b>e<b style=float:left>f</b>",
         "ab cd e f"},
        {"<style>b{margin-left:4px}</style>4.8<b>(213)</b> $39<b>-20%</b> by:<b>@c</b> d&nbsp;<b>ef</b> g "
         "<b>hi</b>, jk<b> lm</b> no<b>, p</b> ($<b>5</b>) q&nbsp;<b style=margin:9pt>rs</b>",
         "4.8 (213) $39 -20% by: @c d\u00A0ef g hi, jk lm no, p ($5) q\u00A0rs"},
        {"<b style=font-size:3em;margin-right:8px>O</b>nce 6.02<b style=margin-left:.25em>×</b>10 1<b style="
         "margin-left:.25em>234</b> lo<b style=margin-left:-4px>go</b> ab<b style=margin-left:1px>cd</b> 这是<b "
         "style=margin-left:4px>重要</b> "
         "<b style='margin:0 9px'>e</b>|<b style='margin:0 9px'>f",
         "Once 6.02×10 1234 logo abcd 这是重要 e | f"},
        {"a<img alt='b c'>d <img alt=''>e<img alt=''>f <img alt=T>he", "a b c d ef The"},
        {"<ul><li><input type=checkbox checked>a<li><input type=radio>b</ul><i class='x checkbox-on'></i>c"
         "<i role=checkbox aria-checked=false></i>d <input type=checkbox role=button><input type=checkbox "
         "style=opacity:0>e",
         "☒ a\n☐ b\n☒ c ☐ d e"},
        {"<noscript>x<style>p{display:none}</style></noscript><p>a<noscript>&lt;img></noscript><table><td>b"
         "<noscript>x</noscript></table>",
         "a\nb\n"},
        {"<noscript>a <b>b</b></noscript><div></div>", "a b"},
        {"<style>p,i{visibility:hidden} i{position:absolute}</style><noscript><style>p,i{visibility:visible} "
         "b{visibility:hidden}</style></noscript><p>a<b>b</b><i>x</i>",
         "ab"},
        {"<div>a<!--$?--><template id=B:1></template><p>x</p><!--/$--><p>d</div>e<div hidden id=S:1>b<template id=P:2>"
         "</template></div><div hidden id=S:2><p>c</div><div hidden id=S:3>x</div>",
         "ab\nc\nd\ne"},
        {"<div><!--$?--><template id=B:1></template>x<!--$-->x<!--/$-->x<!--/$-->a<template id=P:1></template>c</div>"
         "<div hidden id=S:1>b</div><div hidden id=S:2>d</div><div hidden id=S:1>x</div>"
         "<script>$RR(\"B:1\",\"S:2\",[])</script>",
         "dabc"},
        {"<table><tr><td>a</td></tr><template id=P:1></template><tr><td>c</table><table hidden><tbody id=S:1><tr><td>b"
         "</table>",
         "a\nb\nc\n"},
        {"<q>a <q>b</q></q> <ruby>c<rp>[</rp><rt>d</rt><rp>]</rp></ruby>", "“a ‘b’” c(d)"},
        {"<style>li:after{content:', '} li:last-child:after{content:''} a::before{content:'\\f015'}"
         "u:after{content:'x';opacity:0} h1:after{content:'.';display:block;height:0} "
         "em:before{content:'x';font-family:Icons} nav+h1{counter-reset:n 4}"
         "h2{counter-increment:n} h2:before{content:counter(n,upper-roman) ') ' attr(id)}</style><ul><li style="
         "display:inline>61<li style=display:inline>72</ul><nav></nav><h1>a</h1><h2 id=b>c</h2><h2>d</h2>"
         "<a>e</a><u>f</u><em>g",
         "61, 72\na\nV) bc\nVI) d\nefg"},
        {"<epub:switch><epub:case>FAIL</epub:case><epub:default>PASS</epub:default></epub:switch>", "PASS"},
    };
    for (const auto& [page, text] : cases) EXPECT_EQ(load(page), text) << page;
    const std::string article(1001, 'a');
    EXPECT_EQ(load("b<noscript>" + article + "</noscript>"), "b" + article);
    EXPECT_EQ(load(article + "<noscript>" + article + "<p>b</noscript>"), article);

    load("<p>a <b> b</b>  <i>c</i><p align=justify>d<br>e");
    ASSERT_EQ(body.size(), 2u);
    EXPECT_NE(format(1).Alignment, RtfParagraphProperty::Justified);
    EXPECT_EQ(marked(0), "a b c");
    EXPECT_EQ(std::get<RtfCharSpecial>(paragraph(1).Items.at(1)).Kind, RtfCharSpecial::LineBreak);
}

TEST_F(HtmlReaderTest, LeavesOutWhatPrintHidesButNoPartOfTheText) {
    const std::pair<const char*, const char*> cases[] = {
        {"<p>It was <b>his death</b> that counts.<p><b>His death</b> counts.<p>It was <b>his</b>, or <b>her death.</b>",
         "It was his death that counts.\nHis death counts.\nIt was his, or her death."},
        {"<p>For <b>a</b>, <b>b</b><p><b>#</b>see a<b>↗</b>, please", "For a, b\nsee a, please"},
        {"<figure><figcaption>a</figcaption></figure>", "a"},
        {"<figure>a</figure> <u>b</u>c<figure>d<video></video></figure>", "b\nc"},
        {"<h1>a <b>[edit]</b></h1><p>b.<b>[source?]</b> c. <b>Read more.</b><p><b>Listen</b> D <b>Share</b>",
         "a\nb. c.\nD"},
        {"<p>a | <b>Share</b> | b<p>c <b style=float:right>Share</b> d", "a | | b\nc d"},
    };
    const std::string sheet = "<style>u{display:none} @media print{b,figure{display:none} u{display:block}}</style>";
    for (const auto& [page, text] : cases) EXPECT_EQ(load(sheet + page), text) << page;
}

TEST_F(HtmlReaderTest, HidesOnlyTheTextThatABrowserHides) {
    const std::string sheet =
        "<style>.folded{max-height:0;overflow:hidden} .open .folded{max-height:90px} .far{position:absolute;"
        "left:-9999px} body{position:fixed;top:-2000px;height:0;overflow:hidden}</style><body>";
    for (const char* hidden : {
             "<video>x</video><audio>x</audio><canvas>x</canvas><dialog>x</dialog><div popover>x</div>",
             "<p class=folded>x",
             "<p style='height:1px;overflow-y:auto'>x",
             "<span style='position:absolute;width:1px;overflow:hidden'>x</span>",
             "<p class=far>x<b style=left:0>x</b>",
             "<p style='position:relative;top:-100em'>x",
             "<p style='position:fixed;right:-200px;width:200px'>x",
             "<p style='position:fixed;left:0;width:200px;transform:translateX(-100%)'>x",
             "<p style='position:fixed;bottom:0;transform:scale(1) translate3d(0,100%,0)'>x",
             "<p style='position:fixed;right:0;translate:100%'>x",
             "<a style=text-indent:-999px>x</a><p style='text-indent:100%'>x",
             "<p style=font-size:0>x<b style=font-size:2em>x</b>",
         })
        EXPECT_EQ(load(sheet + hidden), "") << hidden;
    for (const char* seen : {
             "<dialog open>x</dialog>",
             "<style>dialog{display:flex}</style><dialog>x</dialog>",
             "<div class=open><p class=folded>x</div>",
             "<p style=max-height:0>x",
             "<span class=folded>x</span>",
             "<p style='height:0;padding-bottom:56%;overflow:hidden'>x",
             "<p style='height:0;min-height:100%;overflow:hidden'>x",
             "<div style=display:flex><p style='flex:1;width:0;height:0;overflow:auto'>x</div>",
             "<div style='display:table-cell;height:1px;overflow:hidden'>x</div>",
             "<p class=far style=position:static>x",
             "<p class=far style=left:auto>x",
             "<p class=far style='left:-1440px;width:4320px'>x",
             "<p style='position:absolute;left:-200px;width:200px'>x",
             "<p style='position:fixed;right:0;transform:translateX(-100%)'>x",
             "<p style='position:fixed;left:50%;top:50%;transform:translate(-50%,-50%)'>x",
             "<p style='position:absolute;top:0;transform:translateY(-100%)'>x",
             "<p style=text-indent:-1em>x",
             "<p style=font-size:0><b style=font-size:10pt>x</b>",
         })
        EXPECT_EQ(load(sheet + seen), "x") << seen;
    EXPECT_EQ(load("<style>b{font-size:9pt}</style><p style=font-size:0><b>a</b> <b>b</b>"), "a b");
}

// The text is that of an equation in one line.
TEST_F(HtmlReaderTest, ReadsFormulasOnce) {
    const std::string power = "<msup><mi>x</mi><mn>2</mn></msup>";
    const std::string source = "<math><semantics>" + power + "<annotation>x^2</annotation></semantics></math>";
    const std::pair<std::string, const char*> cases[] = {
        {"<math><semantics><mrow><mfrac><mrow><mi>a</mi><mo>+</mo><mi>b</mi></mrow><mn>2</mn></mfrac><mo>=</mo>"
         "<msqrt>" +
             power + "</msqrt></mrow><annotation>x</annotation></semantics></math>",
         "(a+b)/2=√(x^2)"},
        // As scripts and encyclopedias leave them beside what they draw.
        {"a <b><i style=clip:rect(1px,1px,1px,1px)>" + source + "</i><i aria-hidden=true><u>x</u><u>2</u></i></b> b",
         "a x^2 b"},
        {"a <b><nobr aria-hidden=true><u>x</u><u>2</u></nobr><i>" + source + "</i></b> b", "a x^2 b"},
        {"a <b> <i style=display:none>" + source + "</i> <img src=no.svg alt='x^2'> </b> b", "a x^2 b"},
        {"<p><b><math><mi>x</mi></math></b> or <i aria-hidden=true>y</i>", "x or y"},
        {"<math><munderover><mo>∑</mo><mi>i</mi><mi>n</mi></munderover><mi>i</mi><mo>+</mo><mover><mi>y</mi><mo>^</mo>"
         "</mover><mo>+</mo><mi>sin</mi><mo>&#x2061;</mo><mi>x</mi><mo>+</mo><munder><mo>lim</mo><mi>k</mi></munder>"
         "<mi>k</mi></math>",
         "∑_i^n i+y\u0302+sin x+lim_k k"},
        {"<math><mrow><mo>(</mo><mtable><mtr><mtd><mi>a</mi></mtd><mtd><mi>b</mi></mtd></mtr><mtr><mtd><mi>c</mi></mtd>"
         "<mtd><mi>d</mi></mtd></mtr></mtable><mo>)</mo></mrow><mfenced open=[><mi>a</mi><mi>b</mi></mfenced></math>",
         "(a, b; c, d)[a,b)"},
        {"<math><mtable columnalign='right left'><mtr><mtd><mi>a</mi></mtd><mtd><mo>=</mo><mi>b</mi></mtd></mtr>"
         "<mtr><mtd><mi>c</mi></mtd><mtd><mo>=</mo><mi>d</mi></mtd></mtr></mtable></math>",
         "a=b; c=d"},
        {"<math><mn>2</mn><mo>&#x2061;</mo><mi>x</mi><mo>∫</mo><mo>&#x2061;</mo><mi>y</mi><mtext>if </mtext><mi>z</mi>"
         "</math>",
         "2x∫ yif z"},
        {"<math><mmultiscripts><mi>C</mi><mprescripts/><mn>6</mn><mn>14</mn></mmultiscripts></math>", "_6^14 C"},
        {"<math><mtable/><mfrac/><msup><mi>x</mi></msup><mmultiscripts/></math>", "x"},
    };
    for (const auto& [page, text] : cases) EXPECT_EQ(load(page), text) << page;

    load("<p>a<math display=block>" + power + "</math>b");
    ASSERT_EQ(body.size(), 3u);
    EXPECT_EQ(std::get<std::unique_ptr<RtfMath>>(paragraph(1).Items.at(0))->Name, "oMathPara");
}

TEST_F(HtmlReaderTest, FormatsRuns) {
    load("<p style='font-family:Bookerly,Georgia,serif'>a<p style='font-family:Bookerly'>b<tt>c");
    EXPECT_EQ(model->Fonts.GetFont(run(0).Font)->Name, "Bookerly");
    EXPECT_EQ(model->Fonts.GetFont(run(0).Font)->Family, RtfFont::Roman);
    EXPECT_EQ(model->Fonts.GetFont(run(1, 1).Font)->Family, RtfFont::Modern);

    load(
        "<style>p{color:red} .a{color:blue} p.a:hover, div>p{font-size:150%} @media print{p{color:green}}</style>"
        "<div><p class=a>a<mark><sup>b</sup></mark><code><u>c</u></code></div><p dir=rtl>שלום two words שלום");
    EXPECT_EQ(color(run(0).Color), "0000ff");
    EXPECT_EQ(run(0).FontSize, 36);
    EXPECT_TRUE(run(0, 1).Superscript.isOn());
    EXPECT_EQ(color(run(0, 1).Shading.BackColor), "ffff00");
    EXPECT_EQ(model->Fonts.GetFont(run(0, 2).Font)->Name, "Courier New");
    EXPECT_EQ(run(0, 2).UnderlineKind, RtfCharProperty::UnderlineSingle);
    EXPECT_TRUE(format(1).RightToLeft.isOn() && run(1).RightToLeft.isOn());
    EXPECT_EQ(std::get<RtfChar>(paragraph(1).Items.at(1)).Text, "two words");
    EXPECT_FALSE(run(1, 1).RightToLeft.isOn());
}

// A paragraph from right to left begins with "<", and its runs of that direction stand in square brackets.
TEST_F(HtmlReaderTest, RunsSayTheirDirections) {
    const std::pair<const char*, const char*> cases[] = {
        {"<p dir=rtl>א <b>Open Source</b> <i>Initiative</i>, ב", "<[א ]Open Source Initiative[, ב]"},
        {"<p>a <i>א, 3</i> b", "a [א, 3] b"},
        {"<p style='direction:rtl'>a!<br>b", "<a[!]\nb"},
        {"<p dir=auto>1 <i>א</i> b", "<[1 א ]b"},
        {"<p dir=auto>1 <i>b</i> א", "1 b [א]"},
        // Unicode's controls come where the order would be another one without them.
        {"<p style='unicode-bidi:plaintext'>1 א", "<[1 א]"},
        {"<p dir=rtl>א <span dir=ltr>b</span> ב <bdi>1</bdi>", "<[א ]b[ ב ]1"},
        {"<p dir=rtl>א <span dir=ltr>+1 (2)</span>, ב", "<[א \u2066]+1 (2)[\u2069, ב]"},
        {"<p>a <bdi>א</bdi>: 3", "a \u2067[א]\u2069: 3"},
        {"<p>a<span style='unicode-bidi:embed;direction:rtl'> b!</span>", "a\u2067[ ]b[!]\u2069"},
        {"<p><bdo dir=rtl>abc", "[\u202Eabc]\u202C"},
        {"<p>a <span dir=rtl> </span>", "a"},
    };
    for (const auto& [page, expected] : cases) {
        load(page);
        std::string text = format(0).RightToLeft.isOn() ? "<" : "";
        bool isRightToLeft = false;
        const auto turn = [&](bool turned) {
            if (std::exchange(isRightToLeft, turned) != turned) text += turned ? '[' : ']';
        };
        for (const ParagraphItem& item : paragraph(0).Items) {
            const auto* run = std::get_if<RtfChar>(&item);
            turn(run && run->Property->RightToLeft.isOn());
            text += run ? run->Text : "\n";
        }
        turn(false);
        EXPECT_EQ(text, expected) << page;
    }
}

TEST_F(HtmlReaderTest, NamesStylesAndTheDocument) {
    load(
        "<html lang=de-AT><title> A\n title </title><meta name=Author content=Me>"
        "<style>p.My_Note{font-style:italic} h2.Part{font-weight:normal} h3.heading_3{color:red}</style>"
        "<h2>a</h2><blockquote><p>b</blockquote><pre>c</pre><figcaption>d</figcaption>"
        "<p class=My_Note>e<h2 class=Part>f</h2><h3 class=heading_3>g</h3><p>h");
    EXPECT_EQ(model->Information.Title + '|' + model->Information.Author + '|' + model->Information.Language,
              "A title|Me|de-AT");
    std::string names;
    for (std::size_t index = 0; index < body.size(); ++index)
        names += model->Styles.GetStyle(format(index).Style.value_or(usualStyleNumber))->Name + '|';
    EXPECT_EQ(names, "heading 2|Quote|HTML Preformatted|caption|My Note|Part|heading 3|Normal|");
    EXPECT_EQ(model->Styles.GetStyle(format(5).Style)->BasedOn, format(0).Style);
    EXPECT_EQ(format(5).OutlineLevel, 1);
    EXPECT_FALSE(run(5).Bold.isOn());

    load("<body lang=ru>a");
    EXPECT_EQ(model->Information.Language, "ru");
}

TEST_F(HtmlReaderTest, HandsTheBoxOfABlockToItsParagraphs) {
    load(
        "<body style='margin:0 90pt;padding:0 5%'><p style='margin:0 0 10pt'>a<main style='margin:20pt 5pt 0 "
        "30pt;background:navy;border-top:1pt solid;"
        "border-bottom:1pt solid'><p style='margin:15pt 0 0 6pt'>b<p>c</main><hr><h1 "
        "style='page-break-before:always'>d");
    EXPECT_EQ(std::max(format(0).SpaceAfter, format(1).SpaceBefore), 400);
    EXPECT_EQ(format(1).LeftIndent, 720);
    EXPECT_EQ(format(2).RightIndent, 100);
    EXPECT_EQ(color(format(2).Shading.BackColor), "000080");
    EXPECT_TRUE(format(1).BorderTop.isSet() && !format(1).BorderBottom.isSet());
    EXPECT_TRUE(!format(2).BorderTop.isSet() && format(2).BorderBottom.isSet());
    EXPECT_TRUE(format(3).BorderBottom.isSet());
    EXPECT_TRUE(format(4).PageBreakBefore.isOn());
}

// The paper's colour, then the ground and the indent of each paragraph.
TEST_F(HtmlReaderTest, LeavesOutWhatAWindowHasRoundTheText) {
    const std::string text = "<p>Most of the text</div>";
    const std::pair<std::string, std::string> cases[] = {
        {"<body bgcolor=silver>a", "silver|none 0|"},
        {"<body bgcolor=silver>a<div style='background:white;padding:9pt;border:1pt solid'><pre></pre>" + text,
         "white|none 0|none 0|"},
        {"<body bgcolor=black>a<div style=background:white>" + text, "white|black 0|none 0|"},
        {"<body bgcolor=silver><div style=background:white>" + text + "<div style=background:white>" + text,
         "white|none 0|none 0|"},
        {"<div style=background:silver><p>" + std::string(3000, 'a') + "</div>", "silver|none 0|"},
        {"<div style='border:1pt solid'><p style='margin-left:9pt'>" + std::string(3000, 'a') + "</div>",
         "white|none 180|"},
        {"<div style='margin-left:200pt'>" + text + "<div style='margin-left:9pt'>a", "white|none 0|none 180|"},
        {"<p><a href=x>A menu that is longer than the text</a><div style='margin:0 9pt 0 33%'><div>" + text,
         "white|none 0|none 0|"},
    };
    const auto nameOf = [](const std::string& code) {
        return code == "000000" ? "black" : code == "c0c0c0" ? "silver" : code == "ffffff" ? "white" : code;
    };
    for (const auto& [page, expected] : cases) {
        load(page);
        std::string found = nameOf(hex(RtfColor::fromBlueGreenRed(model->Property.PageColor.value_or(0xFFFFFF)))) + '|';
        for (std::size_t index = 0; index < body.size(); ++index) {
            EXPECT_FALSE(format(index).BorderLeft.isSet());
            found += nameOf(color(format(index).Shading.BackColor)) + ' ' +
                     std::to_string(format(index).LeftIndent.value_or(0)) + '|';
        }
        EXPECT_EQ(found, expected) << page;
    }
}

TEST_F(HtmlReaderTest, KeepsAHeadingWithItsText) {
    load("<h1>a<h2>b</h2><h2>c</h2><h1>d</h1><p>e");
    std::string kept;
    for (std::size_t index = 0; index < body.size(); ++index) kept += format(index).KeepNext.isOn() ? '1' : '0';
    EXPECT_EQ(kept, "10010");
}

TEST_F(HtmlReaderTest, MovesABlockToTheEndOfItsLines) {
    load("<p style='width:200pt;margin-left:auto'>a<p style='width:200pt;margin:auto'>b");
    EXPECT_EQ(format(0).LeftIndent, 9355 - 4000);
    EXPECT_FALSE(format(1).LeftIndent.has_value());
}

TEST_F(HtmlReaderTest, GivesAllParagraphsOfAFrameTheSameLines) {
    load("<div style='background:navy;padding:5pt;border-left:1pt solid red'><p>a<p>b</div>");
    for (const std::size_t index : {0, 1}) {
        EXPECT_EQ(color(format(index).BorderLeft.Color), "ff0000");
        EXPECT_EQ(color(format(index).BorderBottom.Color), "000080");
        EXPECT_EQ(format(index).BorderTop.Space, 100);
    }
}

TEST_F(HtmlReaderTest, KeepsANoteInOneCellWhenItsIndentsDiffer) {
    const std::string note = "<div id=n style=background:navy><p>a<ul><li>b</ul>";
    load(note);
    const RtfTableCell& cell = table(0).Rows.at(0).Cells.at(0);
    EXPECT_EQ(color(cell.Property->Shading.BackColor), "000080");
    ASSERT_EQ(cell.Items.size(), 2);
    EXPECT_EQ(marked(std::get<RtfParagraph>(cell.Items[0]).Items), "[n]a");
    load(note + std::string(5000, 'x'));
    EXPECT_EQ(marked(1), "b");
    load("<p>x<div style='border:1pt solid'><div style='padding:5pt'>a</div>b</div>");
    EXPECT_EQ(plainText(table(1).Rows.at(0).Cells.at(0).Items), "a\nb");
}

TEST_F(HtmlReaderTest, KeepsABoxRoundPaddedBlocksInOneCell) {
    load("<div style='border:1pt solid'><h2 style=padding:9pt>a</h2><p>b</div>");
    const RtfTableCell& cell = table(0).Rows.at(0).Cells.at(0);
    ASSERT_EQ(cell.Items.size(), 2);
    EXPECT_FALSE(std::get<RtfParagraph>(cell.Items[0]).Property->KeepNext.isOn());
    load("<div style='border:1pt solid;display:table'><p><b style=display:table-cell>1</b> a</div>");
    EXPECT_LT(table(0).Grid.at(0), 1000);
    EXPECT_EQ(plainText(table(0).Rows.at(0).Cells.at(0).Items), "1 a");
}

TEST_F(HtmlReaderTest, CountsEachListAnew) {
    load(
        "<ol start=5><li><p>a<p>more<ul><li>b</ul><li>c</ol><ol type=i><li><ol><li>d</ol><li value=9>e</ol>"
        "<ol reversed><li>f<li>g</ol>");
    std::string items;
    for (std::size_t index = 0; index < body.size(); ++index)
        items += plainText(paragraph(index).ListText) + marked(index) + '|';
    EXPECT_EQ(items, "5.\ta|more|◦\tb|6.\tc|i.\t|1.\td|ix.\te|2.\tf|1.\tg|");
    EXPECT_EQ(format(1).LeftIndent, format(0).LeftIndent);
    EXPECT_EQ(format(2).ListLevel, 1);
}

TEST_F(HtmlReaderTest, TakesTheSignsOfListsFromSheets) {
    load(
        "<style>ul,ol{list-style:none;counter-reset:n} ul>li:before{content:'✓ ';color:green} ol>li:before"
        "{counter-increment:n;content:'(' counter(n,lower-latin) ')'} ol.all>li:before{content:counters(n,'.') ' '}"
        "</style><ul><li>a</ul><ol><li>b<ol><li>c</ol><li>d</ol><ol class=all><li>e<ol class=all><li>f</ol></ol>");
    std::string items;
    for (std::size_t index = 0; index < body.size(); ++index)
        items += plainText(paragraph(index).ListText) + marked(index) + '|';
    EXPECT_EQ(items, "✓\ta|(a)\tb|(a)\tc|(b)\td|1 e|1.1 f|");
}

TEST_F(HtmlReaderTest, CountsRightWhenListsGetTooManyForADefinitionEach) {
    constexpr std::size_t many = 2100;
    std::string page;
    for (std::size_t list = 0; list < many; ++list) page += "<ol><li></ol>";
    load(page + "<li type=1>a<ol><li value=7>b<li value=7>c<li>d</ol><ol><li>e</ol><li type=1>f");
    std::string items;
    for (std::size_t index = many; index < body.size(); ++index) items += plainText(paragraph(index).ListText);
    EXPECT_EQ(items, "1.\t7.\t7.\t8.\t1.\t2.\t");
    EXPECT_LT(model->Lists.size(), many);
}

TEST_F(HtmlReaderTest, MakesListingsSmallerThatAreALittleTooWide) {
    const std::string word(90, 'a'), endless(120, 'a');
    const std::pair<std::string, int> cases[] = {
        // with the size of the first listing in half-points
        {"<pre>a</pre>", 20},
        {"<pre>" + word + "</pre>", 17},
        {"<pre>a</pre><pre><code>" + word + "</code></pre><pre>" + endless + "</pre>", 17},
        {"<pre>a\tb" + std::string(72, 'a') + "</pre>", 19},
        {"<pre style=white-space:pre-wrap>" + word + "</pre>", 20},
        {"<pre hidden>" + word + "</pre><pre>a</pre>", 20},
        {"<ul><pre>" + word + "</pre></ul>", 16},
    };
    for (const auto& [page, size] : cases) {
        load(page);
        EXPECT_EQ(run(0).FontSize, size) << page;
    }
    load("<table><td><pre>1</pre><td><pre>" + word + "</pre></table>");
    const RtfTableCell& cell = table(0).Rows.at(0).Cells.at(1);
    EXPECT_EQ(std::get<RtfChar>(std::get<RtfParagraph>(cell.Items.at(0)).Items.at(0)).Property->FontSize, 16);
}

TEST_F(HtmlReaderTest, MakesLinesOrBlocksOfTheItemsOfFlexAndGrid) {
    EXPECT_EQ(load("<p style=display:flex><i>a<b>b</b></i><i>c</i><p style='display:flex;flex-flow:column'><i>d</i>"
                   "<i>e</i><p style=display:grid><i>f</i><i hidden>x</i>g"),
              "abc\nd\ne\nf\ng");
    load("<p style=font-size:0><b style=font-size:9pt>a</b> <b style=font-size:9pt>b</b>");
    EXPECT_GT(run(0, 1).FontSize, 2);
    EXPECT_EQ(load("<ul style='display:flex;gap:9pt;list-style:none'><li><a href=x>a</a><li><div>b</div></ul>"), "a b");
    EXPECT_EQ(load("<div style=display:flex><div>a</div><p>b</p><b style=width:9pt>c</b>d</div>"), "a b c d");
    EXPECT_EQ(
        load("<div style=display:flex><div>at:</div><div>12:</div><div>30</div><div style=width:3em>1.</div>2</div>"),
        "at: 12:30 1. 2");
    EXPECT_EQ(load("<div style=display:flex><b>a</b><div><p style='max-height:0;overflow:hidden'>x</div></div>"), "a");
}

TEST_F(HtmlReaderTest, MakesLinksAndBookmarks) {
    load(
        "<a name=top></a><p id='1 \"'><a href='http://a.example/?q=\"'>a<b>b</b></a> <a href=' java\nscript:x'>c</a>"
        "<p><a href='#1%20\"'>d</a><a href='page.html#top'>e</a></p><a id=end></a>");
    EXPECT_EQ(marked(0), "[top][target1]{ab>\"http://a.example/?q=%22\"} c");
    EXPECT_EQ(marked(1), "{d>\\l \"target1\"}{e>\\l \"top\"}[end]");
}

TEST_F(HtmlReaderTest, LeavesNoTextInTheColorOfItsGround) {
    load(
        "<style>b{color:#eee} i{color:#111}</style><p style='background:url(dark.jpg)'><b>a</b><p "
        "style='background:black'><b>b</b><i>c</i>");
    EXPECT_FALSE(run(0).Color.has_value());
    EXPECT_EQ(color(run(1).Color), "eeeeee");
    EXPECT_NE(color(run(1, 1).Color), "111111");
}

TEST_F(HtmlReaderTest, KeepsNumbersInsideTheShadingOfTheirItems) {
    load("<ol style='background:black;color:white'><li>a</ol>");
    EXPECT_EQ(format(0).FirstIndent, -360);
}

TEST_F(HtmlReaderTest, ReadsOldPagesAsBrowsersDo) {
    const std::string page =
        "<body link=ffff00><p style='margin-left:40'>a<st1:address>b</st1:address><noframes><p>c</noframes><p><a "
        "href=x>d</a>";
    EXPECT_EQ(load("<!DOCTYPE html>" + page), "ab\nd");
    EXPECT_EQ(format(0).LeftIndent.value_or(0), 0);
    load("<!DOCTYPE HTML PUBLIC '-//W3C//DTD HTML 4.0 Transitional//EN'>" + page);
    EXPECT_EQ(format(0).LeftIndent, 600);
    const RtfField& link = *std::get<std::unique_ptr<RtfField>>(paragraph(1).Items.at(0));
    EXPECT_EQ(color(std::get<RtfChar>(std::get<RtfParagraph>(link.Result.at(0)).Items.at(0)).Property->Color),
              "ffff00");
}

}  // namespace
}  // namespace folioport::html
