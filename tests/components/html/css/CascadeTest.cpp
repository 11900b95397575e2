#include <gtest/gtest.h>

#include "components/html/css/RuleIndex.h"
#include "tests/components/html/css/stylesOf.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::html {
namespace {

const std::string sampleBody =
    "<section lang=de-AT><div class=outer><div><i></i> text <span id=x class='a b:c' title=Hello epub:type=note>";

std::string repeated(const std::string& text, int count) {
    std::string result;
    while (count-- > 0) result += text;
    return result;
}

TEST(Cascade, MatchesSelectors) {
    const auto matches = [](const std::string& selector) {
        return describe("<style>" + selector + "{width:1pt}</style>" + sampleBody) == "width=1";
    };
    for (const char* selector : {"SPAN",
                                 "*",
                                 "#x",
                                 ".a.b\\:c",
                                 "span/**/.a",
                                 "section span",
                                 "section>div span",
                                 "div > div>span",
                                 "i+span",
                                 ".outer i + .a",
                                 "div:first-child > span",
                                 "[title]",
                                 "[title=Hello]",
                                 "[title='hELLO' i]",
                                 "[title^=He]",
                                 "[title$=lo]",
                                 "[title*=ell]",
                                 "[lang|=de] *",
                                 "[epub|type~=note]",
                                 "[epub\\:type]",
                                 ":root span",
                                 "span:last-child",
                                 "span:not(:first-child)",
                                 "a:hover, span",
                                 "i ~ span",
                                 "section i~.a",
                                 "span:not(b, .c, :hover, section > span)",
                                 ":is(b, [title]):where(.outer :not(i))",
                                 ":is(:unknown, div) > :is(span, :unknown)",
                                 "span:not(:is(div > span + span, :link))",
                                 "a:not(:unknown), #x"})
        EXPECT_TRUE(matches(selector)) << selector;
    for (const char* selector : {".A",
                                 "#X",
                                 "span .a",
                                 "section > span",
                                 ".outer > span",
                                 "div + span",
                                 "b ~ span",
                                 "span ~ i",
                                 "span:first-child",
                                 "span:not(:last-child)",
                                 "span:hover",
                                 "span:root",
                                 "span::before",
                                 "span:not(b, span)",
                                 "span:not(:unknown)",
                                 "span:not(section *)",
                                 "span:is(b)",
                                 "span:is(:unknown)",
                                 "[title=hello]",
                                 "[title^='']",
                                 "[lang|=d] *",
                                 "> span",
                                 "span >",
                                 ". a",
                                 "* html span",
                                 "[title=Hello x]",
                                 "[",
                                 ""})
        EXPECT_FALSE(matches(selector)) << selector;
}

TEST(Cascade, FindsPlacesAmongSiblings) {
    const std::string page = "text<b id=1></b><i id=2></i><!-- --><b id=3></b><b id=4></b>text<i id=5></i><b id=6></b>";
    const std::pair<const char*, const char*> cases[] = {
        {":nth-child(odd)", "135"},
        {":nth-child( EVEN )", "246"},
        {":nth-child(3)", "3"},
        {":nth-child(3n+1)", "14"},
        {":nth-child( -n + 3 )", "123"},
        {":nth-child(n+5)", "56"},
        {":nth-child(-2n-1)", ""},
        {":nth-child(2n+x)", ""},
        {":nth-child()", ""},
        {":nth-last-child(-n+2)", "56"},
        {":nth-last-child(3n)", "14"},
        {"b:nth-of-type(even)", "36"},
        {":nth-of-type(2)", "35"},
        {":nth-last-of-type(2)", "24"},
        {":first-of-type", "12"},
        {"i:last-of-type", "5"},
        {":first-child, :last-child", "16"},
        {":only-child, :only-of-type", ""},
        {"b:nth-child(3) ~ b:nth-last-child(n+2)", "4"},
        {"i ~ b:not(:last-child)", "34"},
        {"i ~ i ~ b", "6"},
    };
    for (const auto& [selector, expected] : cases) {
        Cascade cascade;
        std::string found;
        for (const auto& [id, style] :
             stylesOf(std::string("<style>body>") + selector + "{width:1pt}</style><body>" + page, cascade)) {
            if (!id.empty() && !style->width.isAutomatic()) found += id;
        }
        EXPECT_EQ(found, expected) << selector;
    }
}

TEST(Cascade, CountsTheRowsOfALongTableOnce) {
    Cascade cascade;
    const auto styles = stylesOf(
        "<style>tr:nth-child(even){width:1pt} tr:nth-last-of-type(1){height:2pt} .a ~ tr{color:red}</style><table>"
        "<tr class=a>" +
            repeated("<tr>", 39'998) + "<tr id=x>",
        cascade);
    EXPECT_EQ(describe(*styles.at("x")), "#ff0000 middle width=1 height=2");
}

TEST(Cascade, WeighsRulesAndSkipsWhatIsBroken) {
    for (const std::string css : {
             "#x{width:1pt} .a.a.a.a.a.a.a.a.a.a.a{width:2pt}",
             "[title]{width:1pt} section div div span{width:2pt}",
             "[title]{width:2pt} .a{width:1pt}",
             "span:is(#x, b){width:1pt} .a.a.a{width:2pt}",
             "span:not(b, .c){width:1pt} span:where(#x){width:2pt} span{width:3pt}",
             "*{width:1pt ! IMPORTANT; width:3pt} #x{width:2pt}",
             "@media print, screen{@media all{span{width:1pt}}} @media print{span{width:2pt}}",
             "span{width:1pt} @page{width:2pt} @container (width > 1px){span{width:2pt}}",
             "@layer a, b.c; @layer b{@layer d{span{width:1pt}}} @layer a{#x{width:2pt}}",
             "span{width:1pt} @layer a{@media all{#x{width:2pt}}} @layer{#x{width:2pt}}",
             "@charset 'x'; @font-face{src:url(a}b)} @unknown (;) [{}]; span{width:1pt}",
             "<!-- span{width:1pt} -->",
             "span{content:'};'; /* } */ a:{;}; *zoom:1; :; width:1pt; width:; width:2pt 2pt}",
             "span{content:'open\n; width:1pt",
             "span{width:1pt} /* span{width:2pt}",
         })
        EXPECT_EQ(describe("<style>" + css + "</style>" + sampleBody), "width=1") << css;

    EXPECT_EQ(describe("<style>p{color:red} .a{color:blue} p.a:hover, div>p{font-size:150%}</style>"
                       "<div><p class=a id=x>"),
              "18pt #0000ff margin=18,0,18,0");
    EXPECT_EQ(describe("<style>#x{width:2pt; height:1pt!important; color:red!important}</style>"
                       "<span id=x style='width:1pt; height:2pt; color:blue!important'>"),
              "#0000ff width=1 height=1");
    Cascade cascade;
    EXPECT_EQ(stylesOf("<p id=x hidden style='display:block!important'>", cascade)["x"]->display, Display::none);
}

TEST(Cascade, KnowsRulesInsideOthers) {
    for (const std::string css : {
             "section{width:2pt; span{width:1pt}}",
             ".b, .outer{> div{.a{width:1pt} width:2pt}}",
             ".a{height:1pt; &#x{height:auto} width:1pt}",
             "span{.outer &, b{width:1pt}} .a{.a{width:2pt} & + &{width:2pt} ~ span{width:2pt}}",
             ".a{@media screen{width:1pt; &:hover{width:2pt}} @media print{width:2pt}}",
             "#none, .a{&{width:1pt}} .a.a{width:2pt}",
             ".a{width:1pt; content:'{'; --b:{width:2pt}}",
         })
        EXPECT_EQ(describe("<style>" + css + "</style>" + sampleBody), "width=1") << css;
}

TEST(Cascade, JudgesConditionsAsAWindowOfThePapersWidth) {
    const auto holds = [](const std::string& condition) {
        return describe("<style>" + condition + "{span{width:1pt}}</style>" + sampleBody) == "width=1";
    };
    for (const char* condition :
         {"@media only screen and (min-width:600px)", "@media (min-width: 45em) AND (max-width:900px)",
          "@media print, (width<=720px)", "@media (20em<width<=60em)",
          "@media ((width > 2000px) or (width = 720px)) and (prefers-color-scheme: light)", "@media not print",
          "@media not (prefers-color-scheme: dark)", "@media not all and (min-width: 1000px)",
          "@supports (display: grid)", "@supports (position: sticky) and (not (-ms-ime-align: auto))",
          "@supports (--a: b) and (color: var(--a))", "@supports (display: none-such) or (selector(a > b))",
          "@supports not selector(:unknown)", "@media screen and (min-width: 900px), print"})
        EXPECT_TRUE(holds(condition)) << condition;
    for (const char* condition :
         {"@media print", "@media (min-width: 721px)", "@media screen and (max-width: 800px)", "@media (width > 720px)",
          "@media (600px <= width < 45em)", "@media (width)", "@media (prefers-color-scheme: dark)",
          "@media screen and (prefers-color-scheme: dark), print", "@media not screen and (min-width: 1px)",
          "@supports not (display: grid)", "@supports not ((position: sticky) or (display: none-such))",
          "@supports (display: none-such)", "@supports (-moz-appearance: none)", "@supports"})
        EXPECT_FALSE(holds(condition)) << condition;
}

TEST(Cascade, HidesWhatIsHiddenInPrint) {
    Cascade cascade;
    const auto styles = stylesOf(
        "<style>#b{display:none} @media print{body, #a{color:red; display:none!important; width:1pt} #b{display:block}}"
        "</style><style media=print>#c{display:none}</style><p id=a><p id=b><p id=c>",
        cascade);
    EXPECT_EQ(styles.at("a")->display, Display::none);
    EXPECT_EQ(describe(*styles.at("a")), "margin=12,0,12,0");
    EXPECT_EQ(styles.at("b")->display, Display::block);
    EXPECT_EQ(styles.at("c")->display, Display::none);
    EXPECT_EQ(styles.at("a")->parent->display, Display::block);
}

TEST(Cascade, ReadsEachSheetOnceForAllPages) {
    MadeResources book;
    book.files = {{"css/a", "@layer a; @import 'b' layer(a); @import url(\"c\") print; span{width:1pt} @import 'c';"},
                  {"css/b", "@charset \"koi8-r\"; @import url( a ); span{width:2pt; font-family:\xF1}"},
                  {"css/c", "span{color:red}"}};
    const std::string page =
        "<link rel=Stylesheet href=css/a><link rel='alternate stylesheet' href=css/c><link rel=stylesheet href=gone>"
        "<link rel=stylesheet media=print href=css/c><style media=print>span{color:red}</style>"
        "<template><style>span{color:red}</style></template><span id=x></span><span id=y></span>";
    Cascade cascade;
    auto first = stylesOf(page, cascade, book);
    EXPECT_EQ(describe(*first["x"]), "'Я' width=1");
    EXPECT_EQ(describe(*stylesOf("<span id=x>", cascade, book)["x"]), "");
    EXPECT_EQ(first["y"], first["x"]);
    EXPECT_EQ(stylesOf(page, cascade, book)["x"], first["x"]);
    EXPECT_EQ(book.reads, 3);
}

TEST(Cascade, KnowsTheParagraphStylesOfAPage) {
    Cascade cascade;
    auto styles = stylesOf(
        "<style>body{font-size:10pt} p.My_Note{margin:0;color:red} h2.Big{} .c, div p.c, p.c.d, div.c{color:blue}"
        "p:first-child{width:1pt}</style><div style='font-size:30pt'><p id=note class='c My_Note' align=right>"
        "<i id=inner></i><p id=plain class='c d'><h2 id=heading class=Big></h2><h3 id=other class=Big>",
        cascade);
    const ParagraphStyle *note = styles["note"]->paragraphStyle, *heading = styles["heading"]->paragraphStyle;
    ASSERT_TRUE(note && heading);
    EXPECT_EQ(note->name, "My Note");
    EXPECT_EQ(note->headingLevel, 0);
    EXPECT_EQ(describe(*note->style), "10pt #ff0000");
    EXPECT_EQ(heading->headingLevel, 2);
    for (const char* id : {"inner", "plain", "other"}) EXPECT_FALSE(styles[id]->paragraphStyle) << id;
    EXPECT_EQ(describe(cascade.styleInBody("h4")), "10pt bold margin=13.3,0,13.3,0");
}

TEST(Cascade, MatchesInDeepTreesWithLittleEffortAndStopsWhenItIsUsedUp) {
    const PageTree tree(repeated("<div>", 300));
    const pugi::xml_node deepest = tree.root().find_node(
        [](pugi::xml_node node) { return node.name() == std::string_view("div") && !node.first_child(); });
    const std::string block = "{width:1pt} ";
    const StyleSheet sheet("p " + repeated("div ", 100) + block + "p " + repeated("div > div ", 50) + block +
                           "body div" + block);
    const RuleIndex index(std::array{&sheet});
    Matching enough{Effort(2'000), {}}, tooLittle{Effort(100), {}};
    EXPECT_EQ(index.rulesFor(deepest, enough), std::vector{&sheet.rules().back()});
    EXPECT_TRUE(index.rulesFor(deepest, tooLittle).empty());
}

TEST(Cascade, SurvivesDeepSheets) {
    const std::string good = "<style>span{width:1pt}";
    for (const char* opening : {"(", "{", "@media all{", "@media (", "@supports not ((", ":not(:is(", "a{b:rgb(",
                                "a{width:calc(", "a{color:light-dark(", "a{&{", "a{b &"})
        EXPECT_EQ(describe(good + repeated(opening, 10'000) + "</style><span id=x>"), "width=1") << opening;
    EXPECT_EQ(describe(good + repeated(":is(a)", 80) + '{' + repeated("&", 500'000) + "{}}</style><span id=x>"),
              "width=1");
    const StyleSheet growing(std::string(1000, 'a') + "{width:1pt; b{width:1pt}" + repeated("&", 100'000) +
                             "{width:1pt}}");
    EXPECT_EQ(growing.rules().size(), 2);

    MadeResources chain;
    for (int link = 0; link < 20'000; ++link)
        chain.files[std::to_string(link)] = "@import '" + std::to_string(link + 1) + "';";
    EXPECT_EQ(describe("<link rel=stylesheet href=0>" + good + "</style><span id=x>", chain), "width=1");
}

TEST(Cascade, Fuzz) {
    fuzz({"@charset \"utf-8\"; @import url(a) all; @media screen{div>div .a, i+#x[title^='H' i]:first-child{"
          "font:italic bold 1.5em/120% 'A\\41 ', serif!important; margin:1px 2% auto}}",
          "p.a, h1.b{border:thin solid hsla(10,20%,30%,.4); background:#1234 url('x'); color:rgb(1 2 3/50%);"
          "vertical-align:1e2ex; list-style:square; /* */ padding:inherit} [epub|type~=note]{text-decoration:none}"},
         1000, [](std::string_view css) {
             MadeResources resources;
             resources.files["a"] = css;
             Cascade cascade;
             stylesOf("<link rel=stylesheet href=a><p class=a>" + sampleBody, cascade, resources);
         });
}

}  // namespace
}  // namespace folioport::html
