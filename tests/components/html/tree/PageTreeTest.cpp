#include <algorithm>
#include <random>

#include <gtest/gtest.h>

#include "components/html/tree/PageTree.h"
#include "components/html/tree/checkNesting.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::html {
namespace {

using namespace std::string_literals;

std::string bodyOf(std::string_view page, const PageHints& hints = {}) {
    std::string markup;
    const PageTree tree(std::string(page), hints);
    for (const pugi::xml_node node : tree.root().child("body").children()) markup += markupOf(node);
    return markup;
}

std::string repeated(std::string_view piece, int count) {
    std::string text;
    while (count-- > 0) text += piece;
    return text;
}

HRESULT resultOf(std::string_view page) {
    try {
        PageTree tree{std::string(page)};
        return S_OK;
    } catch (const Failure& failure) {
        return failure.code();
    }
}

TEST(PageTree, KeepsEmptyElementsOfXhtmlEmptyWhetherItIsWellFormedOrNot) {
    const std::string start = "<html xmlns='http://www.w3.org/1999/xhtml'><head><title/><script/></head><body>";
    const std::string body = "<a id='x'/><p>a&nbsp;&#146;&#x3c;&amp;nbsp;&unknown;<br/></p><p>b</p>";
    const std::string expected = "<a id=\"x\"/><p>a\u00A0’&lt;&amp;nbsp;&amp;unknown;<br/></p><p>b</p>";
    EXPECT_EQ(bodyOf(start + body + "</body></html>"), expected);
    EXPECT_EQ(bodyOf(start + body + "&</body></html>"), expected + "&amp;");
    EXPECT_EQ(bodyOf(start + body + "<b>c</body>"), expected + "<b>c</b>");
}

TEST(PageTree, HasOnlyElementsAndTextsWithPlainNames) {
    EXPECT_EQ(bodyOf("<h:html xmlns:h='h'><h:BODY><!--c--><?p?><OL e:type='list' xmlns:e='e' type='a' xml:lang='de'>"
                     "<![CDATA[&nbsp;]]></OL></h:BODY></h:html>",
                     {.isXhtml = true}),
              "<ol type=\"a\" type=\"list\" lang=\"de\">&amp;nbsp;</ol>");
    EXPECT_EQ(bodyOf("<P>a<o:p></o:p><My:Thing>b</My:Thing><svg viewBox='0'><image xlink:href='x'/></svg>"),
              "<p>a<span/><thing>b</thing><svg viewbox=\"0\"><image href=\"x\"/></svg></p>");
    EXPECT_EQ(textOf(PageTree("<title>The <svg> element</title>").root()), "The <svg> element");
}

TEST(PageTree, FindsTheEncoding) {
    const std::string meta = "<meta http-equiv=content-type content='text/html; charset=windows-1251'><body>";
    EXPECT_EQ(bodyOf(meta + "\xE4\xE0"), "да");
    EXPECT_EQ(bodyOf(meta + "\xC4\xC1", {.charset = "koi8-r"}), "да");
    EXPECT_EQ(bodyOf("\xEF\xBB\xBF" + meta + "да", {.charset = "koi8-r"}), "да");
    EXPECT_EQ(bodyOf("<?xml version='1.0' encoding='koi8-r'?><html><body>\xC4\xC1</body></html>"), "да");
    EXPECT_EQ(bodyOf("<!-- <meta charset=koi8-r> --><meta charset=nonsense>да"), "да");
    EXPECT_EQ(bodyOf("<meta charset=iso-8859-1><body>Müller"), "Müller");
    EXPECT_EQ(bodyOf("<meta charset=utf-8><body>M\xFCller"), "Müller");
    EXPECT_EQ(bodyOf("\xFF\xFE<\0p\0>\0a\0"s), "<p>a</p>");
}

TEST(PageTree, RefusesOnlyWhatIsReallyNestedTooDeep) {
    for (const char* piece : {"<span>", "<span><div></span>", "<table><tr><td>", "<li><article>", "<div/>", "<rt>"})
        EXPECT_EQ(resultOf(repeated(piece, 10'001)), errorFileFormat) << piece;
    for (const char* piece : {"<p>a", "<div><span></div>", "<a name=a>", "<li><span>", "<br>"})
        EXPECT_EQ(resultOf(repeated(piece, 10'001)), S_OK) << piece;
    EXPECT_EQ(resultOf("<title><script></title>" + repeated("<div>", 10'001)), errorFileFormat);
    EXPECT_EQ(resultOf("<table>" + repeated("<tr><td><font>a", 10'001)), S_OK);
    EXPECT_EQ(resultOf("<svg>" + repeated("<path/>", 10'001)), S_OK);
}

TEST(PageTree, RefusesBeforeTheParseWhatWouldKeepItBusy) {
    const auto isRefusedAtOnce = [](const std::string& page) {
        try {
            checkNesting(page);
            return false;
        } catch (const Failure&) {
            return true;
        }
    };
    for (const char* piece : {"<dd><li>", "<li><h2>", "<div><select></div></select>", "<form><div></form>",
                              "<body><span></body>", "<body a>"})
        EXPECT_TRUE(isRefusedAtOnce(repeated(piece, 30'000))) << piece;
    for (const char* piece : {"<dd><ul><li>a</ul>", "<li><dl><dd>a</dl>", "<h1>a</h2>", "<form>", "<p a b>"})
        EXPECT_FALSE(isRefusedAtOnce(repeated(piece, 30'000))) << piece;
    for (const char* attribute : {" a", "/a", " a = b", " a='>'"})
        EXPECT_TRUE(isRefusedAtOnce("<p" + repeated(attribute, 10'001) + '>')) << attribute;
    EXPECT_FALSE(isRefusedAtOnce("<path d = '" + repeated("1 ", 30'000) + "'>"));
}

TEST(PageTree, CanBeStoppedWhileItParses) {
    EXPECT_THROW(PageTree(repeated("<p>a", 10'000), {.checkpoint = [] { throw Cancelled(); }}), Cancelled);
}

TEST(PageTree, RefusesFormattingThatMultiplies) {
    std::string page = "<p>";
    for (int number = 0; number < 1000; ++number) page += "<b id=" + std::to_string(number) + '>';
    EXPECT_EQ(resultOf(page + repeated("<p>a", 5000)), errorFileFormat);
}

TEST(PageTree, FlattensDeepElementsAndKeepsTheirTextInOrder) {
    const PageTree tree(repeated("<span>a", 1000) + repeated("</span>b", 1000));
    EXPECT_EQ(textOf(tree.root()), std::string(1000, 'a') + std::string(1000, 'b'));
    int depth = 1, deepest = 0;
    for (pugi::xml_node node = tree.root(); node; node = nextNode(node, tree.root(), depth))
        deepest = std::max(deepest, depth);
    EXPECT_EQ(deepest, PageTree::maximumDepth + 1);
}

TEST(PageTree, SurvivesDrawingsAndFormulasThatBreakATable) {
    for (const char* page : {"<table><math><select><mi><select><td>", "<table><b><svg><title><![CDATA[c]]>x",
                             "<table><SVG\n><td><desc><select></table>"})
        EXPECT_EQ(resultOf(page), S_OK) << page;
}

// Each byte chooses a piece of markup, so that damage makes new nestings rather than new words.
TEST(PageTree, SurvivesAnyOrderOfTags) {
    std::vector<std::string> pieces{"x",   " ",   "<![CDATA[c]]>",   "<!--c-->", "&amp;",
                                    "\0"s, "</>", "<!doctype html>", "<"};
    for (const std::string name :
         {"html",     "head",   "body",     "table",    "tbody", "tr",   "td",      "th",   "caption", "colgroup",
          "col",      "select", "option",   "template", "svg",   "math", "mi",      "desc", "title",   "foreignObject",
          "frameset", "form",   "isindex",  "a",        "b",     "nobr", "p",       "li",   "button",  "annotation-xml",
          "input",    "script", "textarea", "rt",       "ruby",  "br",   "unknown", "font", "object",  "noscript"}) {
        pieces.insert(pieces.end(), {'<' + name + '>', '<' + name + '>', '<' + name + "/>", "</" + name + '>'});
    }
    std::mt19937 random;
    std::vector<std::string> seeds(300, std::string(60, ' '));
    for (std::string& seed : seeds)
        for (char& choice : seed) choice = static_cast<char>(random());
    fuzz(seeds, 1500, [&](std::string_view choices) {
        std::string page;
        for (const unsigned char choice : choices) page += pieces[choice % pieces.size()];
        resultOf(page);
    });
}

}  // namespace
}  // namespace folioport::html
