#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlWalk.h"
#include "tests/fuzz/fuzz.h"

using namespace folioport;
using namespace std::string_literals;

namespace {

const std::string word = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";
constexpr std::size_t blockSize = 256 << 10;

/// Elements that the walk opens; all others are taken.
bool isOpened(std::string_view name) {
    const std::string_view local = localName(name);
    return local == "body" || local == "ins" || local == "document";
}

void addTag(std::string& text, pugi::xml_node element) {
    text += "<"s + element.name();
    for (const auto attribute : element.attributes()) text += " "s + attribute.name() + "=" + attribute.value();
    text += ">";
}

std::string readWhole(pugi::xml_node element) {
    if (!isOpened(element.name())) return markupOf(element);
    std::string text;
    addTag(text, element);
    for (const pugi::xml_node child : element.children()) {
        if (child.type() == pugi::node_element) text += readWhole(child);
    }
    return text + "</>";
}

std::string walkThrough(XmlWalk walk) {
    std::string text;
    for (int depth = 0; depth >= 0;) {
        if (!walk.next()) {
            if (--depth >= 0) text += "</>";
        } else if (isOpened(walk.name())) {
            addTag(text, walk.tag());
            walk.open();
            ++depth;
        } else {
            text += markupOf(walk.take());
        }
    }
    return text;
}

enum class Failures { tell, onlyFail };

template <class Read>
std::string resultOf(Failures failures, Read read) {
    try {
        return read();
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), errorFileFormat);
        return failures == Failures::tell ? failure.text() : "refused";
    }
}

/// What is damaged in two places may fail by either.
void expectSame(const std::string& xml, const XmlOptions& options = {}, Failures failures = Failures::tell) {
    EXPECT_EQ(resultOf(failures, [&] { return walkThrough(XmlWalk::parse(xml, options)); }),
              resultOf(failures, [&] { return readWhole(XmlDocument::parse(xml, options)->root()); }))
        << xml.substr(0, 1000);
}

/// The text behind so much that the first block ends inside it.
std::string acrossBlocks(std::string_view xml, std::size_t before) {
    constexpr std::size_t markSize = 7;
    return "<!--" + std::string(blockSize - markSize - before, ' ') + "-->" + std::string(xml);
}

}  // namespace

TEST(XmlWalk, FindsWhatTheWholeTreeHas) {
    const std::string texts[] = {
        "<?xml version=\"1.0\"?><!-- c --><document><body a='>' b=\"&lt;'/>\"> x <p>a <r> "
        "</r>\n<r/></p><p/></body></document>",
        "<!DOCTYPE document [<!ENTITY e \"]>\"><!-- > --><![IGNORE[ <![x]]> > "
        "]]>]><document><body/><ins/><body><p>&e;</p></body></document >",
        "<document><!-- <p> --><?p <p>?><![CDATA[<p>]]><p><![CDATA[</p>]]><!-- </p> --><?p </p>?></p></document>",
        "<p>\xC5\xBC \xFF &#0; &#xD83D;&#xDE00; &#13;</p>",
        "<document xmlns='" + word + "'><body><p y='1'/></body><x:p xmlns:x='u'/><p xmlns='u'/><p/></document>",
        "<a:document xmlns:a='" + word +
            "'><a:ins xmlns:a='u'><a:p/></a:ins><a:p a:b='1'/><w:p xmlns:w='u'/></a:document>",
        "\xEF\xBB\xBF<document xmlns:w='" + word + "'><w:p w:x='2'/></document>",
        "<?xml version='1.0' encoding='windows-1251'?><document><p>\xEC\xE8\xF0</p></document>",
        "<document><p/>\n<ins></body></document>",
        "<document>\n<p><r></p></document>",
        "<document><p a='1'b='2'/></document>",
        "<document><p a/></document>",
        "<document><p <r/></p></document>",
        "<document>\n\n<p>x",
        "<document><p/>\n",
        "<document><!DOCTYPE a></document>",
        "<document/><document/>",
        "<document/>\n</document>",
        "<document/>\nx",
        "<!-- nothing -->",
        "nothing",
        "",
    };
    for (const std::string& text : texts) {
        expectSame(text);
        expectSame(text, {.keepAll = true});
        expectSame(text, {.usualPrefixes = true});
    }
    expectSame("<document><body><p/></body></document>", {.maximumDepth = 2});
    expectSame("<document><p><r/></p></document>", {.maximumDepth = 2});
}

TEST(XmlWalk, FindsTheSameInDamagedTexts) {
    const std::vector<std::string> seeds = {
        "<?xml version=\"1.0\"?><a:document xmlns:a=\"" + word +
            "\"><a:body><a:p a:x='1'>\u017C\u4E1C</a:p><a:ins> <a:p/></a:ins></a:body></a:document>",
        "<!DOCTYPE d [<!ENTITY e '>'><?p ?><!-- c -->]><document><![CDATA[x]]><p><!-- c --><?p ?><r "
        "y=\"\"/></p></document>",
    };
    fuzz(seeds, 2'000, [](std::string_view bytes) {
        const std::string text(bytes);
        expectSame(text, {.usualPrefixes = true}, Failures::onlyFail);
        // Long texts take long.
        if (text.size() % 32 == 0) expectSame(acrossBlocks(text, text.size() / 2), {}, Failures::onlyFail);
    });
}

TEST(XmlWalk, ReadsAcrossTheEndsOfBlocks) {
    const std::string text = "<document><p a=\"1\">\u017C\U0001F600</p><!-- c --><p><![CDATA[x]]></p></document>";
    for (std::size_t before = 0; before <= text.size(); ++before) expectSame(acrossBlocks(text, before));
}

TEST(XmlWalk, ReadsFiles) {
    const TemporaryFolder folder{{}};
    const auto file = folder.path() / "part.xml";
    const std::string start = "<document>" + std::string(3 * blockSize, '\n');
    writeFile(file, start + "<p>x</p></document>");
    EXPECT_EQ(walkThrough(XmlWalk::load(file)), "<document><p>x</p></>");
    writeFile(file, start + "<p>x</document>");
    for (const auto& bad : {file, folder.path() / "missing.xml"}) {
        const auto failureOf = [&](auto read) {
            try {
                read();
            } catch (const Failure& failure) {
                return std::pair(failure.code(), failure.text());
            }
            return std::pair(S_OK, std::string());
        };
        EXPECT_EQ(failureOf([&] { walkThrough(XmlWalk::load(bad)); }), failureOf([&] { XmlDocument::load(bad); }));
    }
}
