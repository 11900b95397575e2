/*
 * Builds, parses and changes XML through the wrappers and compares the result as text. Nodes work
 * on the tree of their document, so what is changed through a node shows when the document is
 * saved. Failures come back as false or as an empty node, which itself turns false, and the last
 * test checks that calls on such a node do no harm.
 */
#include <gtest/gtest.h>

#include "app/util/XmlWrapper.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::XML {
namespace {

// "nothing" tells an empty part from one whose text is wrong.
QString xmlOf(const auto& part) {
    QString xml;
    return part.GetXML(xml) ? xml : "nothing";
}

TEST(XmlWrapper, buildsSavesAndLoads) {
    const TemporaryFolder folder(std::filesystem::temp_directory_path());
    const std::filesystem::path file = folder.path() / "presets.xml";
    XMLDocumentWrapper document;
    EXPECT_TRUE(document.CreateProcessingInstruction("xml", "version='1.0'"));
    XMLNodeWrapper presets = document.AppendNode("presets");
    // XML allows a single root element, so the second one is refused.
    EXPECT_FALSE(document.AppendNode("second"));
    XMLNodeWrapper preset = presets.AppendNode("preset");
    EXPECT_TRUE(preset.SetAttributeValue("name", "R&D <1>"));
    EXPECT_TRUE(preset.SetAttributeValue("id", 7));
    EXPECT_TRUE(preset.SetAttributeValue("size", 0.125));
    EXPECT_TRUE(preset.SetText("a<b"));
    // The node is already in the tree; appending it again adds a copy, which is why two presets
    // are found after loading.
    presets.AppendNode(preset);
    EXPECT_TRUE(document.Save(file));
    // Saving doesn't create missing folders.
    EXPECT_FALSE(document.Save(folder.path() / "missing" / "file.xml"));

    XMLDocumentWrapper loaded;
    ASSERT_TRUE(loaded.Load(file));
    EXPECT_EQ(xmlOf(loaded), xmlOf(document));
    XMLNodeListWrapper found = loaded.GetRootNode().FindNodes("preset");
    ASSERT_EQ(found.GetCount(), 2);
    QString text;
    EXPECT_TRUE(found.GetNode(1).GetAttributeValue("name", text));
    EXPECT_EQ(text, "R&D <1>");
    // GetNode() hasn't moved the position, so Next() begins with the first of the two nodes. The
    // third call finds none, until Start() goes back to the beginning.
    EXPECT_TRUE(found.Next().GetText(text));
    EXPECT_EQ(text, "a<b");
    EXPECT_TRUE(found.Next());
    EXPECT_FALSE(found.Next());
    EXPECT_TRUE(found.Start());
    EXPECT_TRUE(found.Next());
    EXPECT_TRUE(loaded.GetRootNode().SetText("changed"));
    // Without a path it writes to the file that was loaded, where the other document then finds
    // the change.
    EXPECT_TRUE(loaded.Save());
    ASSERT_TRUE(document.Load(file));
    EXPECT_EQ(xmlOf(document), "<presets>changed</presets>");
}

TEST(XmlWrapper, readsAttributes) {
    XMLDocumentWrapper document;
    // The declared encoding must not matter: read as windows-1251, the "ä" would be lost. The
    // prefix "w" needs no namespace declaration either.
    ASSERT_TRUE(document.LoadXML("<?xml version='1.0' encoding='windows-1251'?><w:a one='ä' two='2' three=''/>"));
    XMLNodeWrapper node = document.GetRootNode();
    QString text;
    QVariant value;
    EXPECT_TRUE(node.GetName(text));
    // The name comes without its prefix, though the XML text keeps it.
    EXPECT_EQ(text, "a");
    EXPECT_TRUE(node.GetAttributeValue(0, text));
    EXPECT_EQ(text, QString::fromUtf8("ä"));
    EXPECT_TRUE(node.GetAttributeName(1, text));
    EXPECT_EQ(text, "two");
    EXPECT_FALSE(node.GetAttributeValue("four", text, "default"));
    EXPECT_EQ(text, "default");
    EXPECT_TRUE(node.GetAttributeValue("two", value));
    EXPECT_EQ(value.toInt(), 2);
    // With a QVariant a missing attribute is a success with a null value, whereas the text call
    // above returns false and gives the default.
    EXPECT_TRUE(node.GetAttributeValue("four", value));
    EXPECT_TRUE(value.isNull());
    node.RemoveAttribute(1);
    EXPECT_EQ(node.GetAttributesCount(), 2);
    node.RemoveAllAttributes();
    EXPECT_EQ(xmlOf(node), "<w:a/>");
}

TEST(XmlWrapper, movesAndRemovesNodes) {
    XMLDocumentWrapper document;
    ASSERT_TRUE(document.LoadXML("<a><b><b/></b><c/><b/></a>"));
    XMLNodeWrapper root = document.GetRootNode();
    EXPECT_EQ(root.GetNodesCount(), 3);
    EXPECT_EQ(xmlOf(root.GetNode(1).GetPreviousSibling()), "<b><b/></b>");
    EXPECT_EQ(xmlOf(root.GetNode("c").GetNextSibling()), "<b/>");
    const XMLNodeWrapper removed = root.RemoveNode(root.GetNode("c"));
    EXPECT_EQ(xmlOf(removed), "<c/>");
    // The path matches three elements, one of them inside another that is removed too.
    root.RemoveNodes("//b");
    EXPECT_EQ(xmlOf(root), "<a/>");
    root.AppendNode(removed);
    root.AppendNode(document.CreateNode("d"));
    EXPECT_EQ(xmlOf(root), "<a><c/><d/></a>");

    // An empty text is accepted and leaves a document without a root, while malformed text is
    // refused.
    EXPECT_TRUE(document.LoadXML(""));
    EXPECT_FALSE(document.GetRootNode());
    EXPECT_EQ(xmlOf(root), "<a><c/><d/></a>");  // it keeps its document
}

TEST(XmlWrapper, answersNothingWhereNothingIs) {
    XMLDocumentWrapper document;
    EXPECT_FALSE(document.Load("/no/such/file"));
    EXPECT_FALSE(document.Save());
    EXPECT_FALSE(document.LoadXML("<a><b></a>"));
    XMLNodeWrapper none = document.GetRootNode();
    QString text = "kept";
    // Each || goes on only after a false, so all calls are made when the check passes.
    EXPECT_FALSE(none || none.GetParent() || none.GetNode(0) || none.GetNode("a") || none.AppendNode("a"));
    EXPECT_FALSE(none.GetText(text) || none.GetXML(text) || none.GetName(text) || none.GetAttributeValue(0, text));
    // Failed reads leave the caller's variable as it was.
    EXPECT_EQ(text, "kept");
    EXPECT_FALSE(none.SetText("a") || none.SetAttributeValue("a", 1));
    EXPECT_EQ(none.GetNodesCount() + none.GetAttributesCount() + none.FindNodes("a").GetCount(), 0);

    ASSERT_TRUE(document.LoadXML("<a/>"));
    EXPECT_FALSE(document.GetRootNode().GetNode("[no path"));
    EXPECT_FALSE(document.GetRootNode().GetNode(-1));
}

}  // namespace
}  // namespace folioport::XML
