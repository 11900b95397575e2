#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlDomReader.h"
#include "platform/xml/XmlStringWriter.h"

using namespace folioport;
using namespace std::string_literals;

namespace {

std::string errorOf(std::string text, const XmlOptions& options = {}) {
    try {
        XmlDocument::parse(std::move(text), options);
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), errorFileFormat);
        return failure.text();
    }
    return {};
}

std::string repeated(std::string_view text, int count) {
    std::string result;
    for (int index = 0; index < count; ++index) result += text;
    return result;
}

}  // namespace

TEST(XmlStringWriter, EscapesWhateverItIsGiven) {
    const std::pair<std::string, std::string> cases[] = {
        {"a & <b> \"c\" 'd' &amp;", "a &amp; &lt;b&gt; &quot;c&quot; &apos;d&apos; &amp;amp;"},
        {"line\nfeed\ttab\rreturn", "line&#10;feed&#9;tab&#13;return"},
        {"x\x01\0y\x1F\uFFFE\uFFFFz"s, "xyz"},
        {"żółć \xFF 東 \uFFFD", "żółć \uFFFD 東 \uFFFD"},
        {"", ""},
    };
    for (const auto& [text, xml] : cases) EXPECT_EQ(EscapeXml(text), xml);
}

TEST(XmlStringWriter, WritesElements) {
    XmlStringWriter writer;
    writer.writeNodeBegin("w:tr");
    writer.writeNodeBegin("w:tc", true);
    writer.writeAttribute("w:id", 7);
    writer.writeAttribute("w:name", "a\"b");
    writer.writeNodeEnd("w:tc", true, false);
    writer.writeText("<");
    writer.writeNodeBegin("w:p", true);
    writer.writeNodeEnd("w:p", true);
    writer.writeNodeEnd("w:tc");
    writer.writeNodeEnd("w:tr", false, false);
    EXPECT_EQ(writer.getXmlString(), "<w:tr><w:tc w:id=\"7\" w:name=\"a&quot;b\">&lt;<w:p /></w:tc></w:tr>");
}

TEST(XmlDocument, ReadsEveryEncoding) {
    const auto utf16 = [](std::string_view text, bool lowestFirst) {
        std::string bytes;
        for (const char16_t unit : toUtf16(text)) {
            const char low = static_cast<char>(unit), high = static_cast<char>(unit >> 8);
            bytes += lowestFirst ? low : high;
            bytes += lowestFirst ? high : low;
        }
        return bytes;
    };
    const std::string cases[] = {
        "<a>мир</a>",
        "\uFEFF<a>мир</a>",
        "<?xml version=\"1.0\" encoding=\"UTF-8\"?><a>мир</a>",
        "<?xml version='1.0' encoding='windows-1251'?><a>\xEC\xE8\xF0</a>",
        "<?xml version=\"1.0\" encoding = \"koi8-r\" ?><a>\xCD\xC9\xD2</a>",
        "<?xml version=\"1.0\" encoding=\"utf-16\"?><a>мир</a>",  // was converted without a look at its declaration
        utf16("\uFEFF<a>мир</a>", true),
        utf16("\uFEFF<?xml version=\"1.0\" encoding=\"utf-16\"?><a>мир</a>", false),
        utf16("<a>мир</a>", true),
        utf16("<a>мир</a>", false),
    };
    for (const std::string& text : cases) {
        EXPECT_EQ(textOf(XmlDocument::parse(text)->root()), "мир") << text;
    }
    EXPECT_EQ(textOf(XmlDocument::parse("<a>x\xFFy</a>")->root()), "x\uFFFDy");
    EXPECT_EQ(errorOf("<?xml version=\"1.0\" encoding=\"x-none\"?><a/>"), "unknown encoding \"x-none\"");
}

TEST(XmlDocument, SaysWhatIsWrongAndWhere) {
    EXPECT_EQ(errorOf("<a>\r\n<b\n c='1'>x\r\ny\r\n</b></c>\n</a>\n"), "line 5: Start-end tags mismatch");
    EXPECT_EQ(errorOf("<a>\n<b>text"), "line 2: Start-end tags mismatch");
    EXPECT_EQ(errorOf("hello <a/>"), "no XML");
    EXPECT_EQ(errorOf(""), "no XML");
    EXPECT_EQ(errorOf("<a/><b/>"), "more than one root element");
    EXPECT_NE(errorOf("<!-- nothing -->"), "");
    try {
        XmlDocument::load("/nowhere/a.xml");
        FAIL();
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), errorFileAccess);
        EXPECT_EQ(failure.text(), "/nowhere/a.xml: No such file or directory");
    }
}

TEST(XmlDocument, BoundsTheDepth) {
    EXPECT_EQ(errorOf("<a><b><c>x</c></b></a>", {.maximumDepth = 3}), "");
    EXPECT_EQ(errorOf("<a><b><c><d/></c></b></a>", {.maximumDepth = 3}), "elements nested more than 3 deep");
    const int depth = 1'000'000;
    const std::string deep = repeated("<a>", depth) + "x" + repeated("</a>", depth);
    EXPECT_NE(errorOf(deep), "");
    EXPECT_NE(errorOf(repeated("<a>", depth)), "");
    const auto document = XmlDocument::parse(deep, {.usualPrefixes = true, .maximumDepth = depth});
    EXPECT_EQ(textOf(document->root()), "x");
    EXPECT_EQ(markupOf(document->root()), deep);
}

TEST(XmlDocument, KeepsBlanksAndSkipsTheDoctype) {
    const std::string text =
        "<!DOCTYPE a [<!ENTITY e SYSTEM \"file:///etc/passwd\"><!ENTITY f \"&e;&e;\">]>"
        "<a> <!-- c --><b> </b> <b>x <i>y</i> <i>z</i></b><![CDATA[ & ]]>&f;</a>";
    EXPECT_EQ(markupOf(XmlDocument::parse(text)->root()),
              "<a><b> </b><b>x <i>y</i><i>z</i></b><![CDATA[ & ]]>&amp;f;</a>");
    EXPECT_EQ(markupOf(XmlDocument::parse(text, {.keepAll = true})->root()),
              "<a> <!-- c --><b> </b> <b>x <i>y</i> <i>z</i></b><![CDATA[ & ]]>&amp;f;</a>");
}

TEST(XmlDocument, ReadsReferencesThatOthersWouldStumbleOver) {
    EXPECT_EQ(textOf(XmlDocument::parse("<a>x&#0;y&#xD83D;&#xDE00;z&#xD83D;&#65;&#99999999999;&#;&#x41;</a>")->root()),
              "x\uFFFDy\U0001F600z\uFFFDA\uFFFD&#;A");
}

TEST(XmlDocument, SavesAllButTheEdit) {
    const TemporaryFolder folder{{}};
    const auto file = folder.path() / "part.xml";
    const std::string body =
        "<!-- c --><?p i?><w:a xmlns:w=\"u\" w:x=\"&lt;&quot;&#10;\"> <w:t> </w:t>\n<w:t>a  b &amp; "
        "\"c\"</w:t><w:e/></w:a>";
    writeFile(file, "<?xml version=\"1.0\" encoding=\"windows-1251\" standalone=\"yes\"?>\r\n" + body);
    const auto document = XmlDocument::load(file, {.keepAll = true});
    document->root().append_child("w:new").text().set("мир");
    document->save(file);
    std::string expected = "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n" + body;
    expected.insert(expected.size() - 6, "<w:new>мир</w:new>");
    EXPECT_EQ(readFile(file), expected);
}

TEST(XmlDocument, GivesUsualPrefixes) {
    const std::string word = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";
    const std::string strict = "http://purl.oclc.org/ooxml/wordprocessingml/main";
    const std::string relationships = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
    const std::pair<std::string, std::string> cases[] = {
        {"<ns0:p xmlns:ns0=\"" + word + "\" xmlns:q='" + relationships + "' q:id=\"1\" ns0:x=\"2\" y=\"3\"/>",
         "w:p r:id w:x y"},
        {"<p xmlns=\"" + strict + "\" y=\"3\"><b/><c xmlns=\"\"/></p>", "w:p y w:b c"},
        {"<w:p xmlns:w=\"urn:other\"><x:r xmlns:x=\"" + word + "\"/><x:r/></w:p>", "foreign:p w:r x:r"},
        {"<w:p xmlns:w=\"" + word + "\"><w:r a=\"1\"/></w:p>", "w:p w:r a"},
        {"<n:p xmlns:n=\"" + word + "\"><n:r xmlns:n=\"urn:other\"><n:i/></n:r><n:r/></n:p>", "w:p n:r n:i w:r"},
    };
    std::string many = "<a";
    for (int number = 0; number < 20'000; ++number) many += " xmlns:n" + std::to_string(number) + "=\"" + word + "\"";
    EXPECT_EQ(errorOf(many + ">" + repeated("<n5:p/>", 20'000) + "</a>", {.usualPrefixes = true}), "");
    for (const auto& [text, expected] : cases) {
        const auto document = XmlDocument::parse(text, {.usualPrefixes = true});
        std::string names;
        int depth = 0;
        for (pugi::xml_node node = document->root(); node; node = nextNode(node, document->root(), depth)) {
            names += node.name() + " "s;
            for (const auto attribute : node.attributes()) {
                if (!std::string_view(attribute.name()).starts_with("xmlns")) names += attribute.name() + " "s;
            }
        }
        EXPECT_EQ(names, expected + " ") << text;
    }
}

TEST(XmlDomReader, KeepsAndLosesItsPosition) {
    XmlDomReader reader;
    EXPECT_FALSE(reader.SelectRoot("a"));
    EXPECT_FALSE(reader.LoadXml(""));
    ASSERT_TRUE(reader.LoadXml(
        "<?xml version=\"1.0\"?><!-- c --><w:a e=\"\"><b x=\"1\">one</b><b x=\"2\">t<i>w</i>o</b></w:a>"));
    EXPECT_EQ(reader.GetNodeName(), "#comment");
    EXPECT_EQ(reader.GetTextOf("b", "none"), "none");
    ASSERT_TRUE(reader.SelectRoot("w:a"));
    EXPECT_EQ(reader.GetNodeName(), "w:a");
    EXPECT_EQ(reader.GetAttribute("e", "none"), "");
    EXPECT_EQ(reader.GetAttribute("f", "none"), "none");
    EXPECT_EQ(reader.GetAttribute("", "none"), "none");
    EXPECT_EQ(reader.GetTextOf("b"), "one");
    EXPECT_EQ(reader.GetTextOf("", "none"), "none");
    EXPECT_EQ(reader.GetTextOf("b[2]/@x"), "2");
    EXPECT_EQ(reader.GetTextOf("b[", "none"), "none");
    EXPECT_EQ(reader.GetXml("b"), "<b x=\"1\">one</b>");

    ASSERT_TRUE(reader.SelectNodes("*"));
    EXPECT_EQ(reader.GetNodeCount(), 2);
    EXPECT_EQ(reader.GetTextAt(1), "two");
    EXPECT_EQ(reader.GetXmlAt(0), "<b x=\"1\">one</b>");
    EXPECT_EQ(reader.GetAttributeAt(1, "x"), "2");
    EXPECT_EQ(reader.GetChildAttributeAt(1, "i"), "w");
    EXPECT_EQ(reader.GetChildAttributeAt(1, "@x"), "2");
    EXPECT_EQ(reader.GetNodeNameAt(0), "b");
    for (const int index : {-1, 2}) {
        EXPECT_EQ(reader.GetTextAt(index, "none"), "none");
        EXPECT_EQ(reader.GetNodeNameAt(index), "");
        EXPECT_EQ(reader.GetXmlAt(index), "");
        pugi::xml_node node;
        EXPECT_TRUE(reader.GetNodeAt(index, node));
        EXPECT_FALSE(node);
    }

    pugi::xml_node node;
    ASSERT_TRUE(reader.GetNode(node));
    EXPECT_EQ(GetXmlOfNode(node.first_child()), "<b x=\"1\">one</b>");
    EXPECT_EQ(GetXmlOfNode(node, "b/i", "none"), "<i>w</i>");
    for (const char* path : {"c", "]["}) EXPECT_EQ(GetXmlOfNode(node, path, "none"), "none");
    EXPECT_EQ(GetXmlOfNode({}, "", "none"), "none");

    // The list survives a lost position and a new document.
    EXPECT_FALSE(reader.SelectNode("b/@x"));
    EXPECT_FALSE(reader.SelectNode("b"));
    EXPECT_TRUE(reader.LoadXml("<c><d> </d></c>"));
    EXPECT_EQ(reader.GetTextOf("d"), " ");
    EXPECT_EQ(reader.GetTextAt(1), "two");
    EXPECT_TRUE(reader.SelectNodes("missing"));
    EXPECT_EQ(reader.GetNodeCount(), 0);
    EXPECT_TRUE(reader.SelectRoot("missing"));
    EXPECT_EQ(reader.GetAttribute("x", "none"), "none");
    EXPECT_FALSE(reader.SelectNodes("*"));
    EXPECT_TRUE(reader.SelectRoot(""));
    EXPECT_EQ(reader.GetNodeName(), "c");
    EXPECT_FALSE(reader.SelectRoot("]["));
    EXPECT_EQ(reader.GetNodeName(), "");
    EXPECT_FALSE(reader.Load("/nowhere/a.xml"));
}
