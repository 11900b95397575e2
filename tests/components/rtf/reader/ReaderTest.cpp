#include "tests/components/rtf/reader/ReaderTest.h"

#include "components/rtf/CRtfFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "platform/xml/XmlDocument.h"
#include "tests/outputOf.h"

namespace folioport::rtf {
namespace {

std::string outline(pugi::xml_node node);

std::string joined(pugi::xml_node node, const char* children, std::string_view separator) {
    std::string text;
    bool isFirst = true;
    pugi::xpath_node_set nodes = node.select_nodes(children);
    nodes.sort();
    for (const pugi::xpath_node& child : nodes) {
        if (!isFirst) text += separator;
        isFirst = false;
        text += outline(child.node());
    }
    return text;
}

std::string outline(pugi::xml_node node) {
    constexpr auto blocks = "w:p|w:tbl";
    const std::string_view name = node.name();
    if (name == "w:t" || name == "w:instrText" || name == "m:t") return node.child_value();
    if (name == "w:tab") return "\t";
    if (name == "w:br") return "\n";
    if (name == "w:softHyphen") return "\u00AD";
    if (name == "w:noBreakHyphen") return "\u2011";
    if (name == "w:footnoteReference" || name == "w:endnoteReference") return "*";
    if (name == "w:tbl") return "[" + joined(node, "w:tr", "/") + "]";
    if (name == "w:tr") return joined(node, "w:tc", "|");
    if (name == "w:tc") return joined(node, blocks, ";");
    if (name == "w:txbxContent") return "(" + joined(node, blocks, "|") + ")";
    if (name == "w:hyperlink") return "{" + joined(node, "*", "") + "}";
    if (name == "w:fldSimple") return "<" + std::string(node.attribute("w:instr").value()) + ">";
    if (name.ends_with("Pr")) return "";
    if (node.select_node(blocks)) return joined(node, blocks, "|");
    return joined(node, "*", "");
}

}  // namespace

void ReaderTest::TearDown() {
    if (packages_.empty()) return;
    EXPECT_EQ(outputOf("python3 '" SOURCE_DIRECTORY "/tests/package.py'" + packages_), "");
}

HRESULT ReaderTest::load(std::string_view file) {
    const std::filesystem::path source = folder() / "source.rtf";
    writeFile(source, file);
    pivot_ = folder() / ("pivot" + std::to_string(++count_));
    std::filesystem::create_directory(pivot_);
    const HRESULT result = make<CRtfFile>()->LoadFromFile(source, pivot_, "");
    if (result == S_OK) packages_ += " '" + pivot_.string() + "'";
    return result;
}

void ReaderTest::read(std::string_view content) {
    constexpr std::string_view head =
        R"({\rtf1\ansi\ansicpg1252\deff0{\fonttbl{\f0\fcharset0 Arial;}{\f1\fcharset204 Arial;}{\f2\fcharset128 MS Mincho;}})"
        R"({\colortbl;\red255\green0\blue0;\red0\green0\blue255;}\pard\plain )";
    ASSERT_EQ(load(std::string(head).append(content) + "}"), S_OK) << content;
}

std::string ReaderTest::part(const std::string& name) const { return readFile(pivot_ / name); }

std::string ReaderTest::text(const std::string& partName) const {
    const auto xml = XmlDocument::load(pivot_ / partName);
    const pugi::xml_node body = xml->root().child("w:body");
    return outline(body ? body : xml->root());
}

}  // namespace folioport::rtf
