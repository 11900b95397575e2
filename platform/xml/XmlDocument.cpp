#include "platform/xml/XmlDocument.h"

#include <algorithm>
#include <utility>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"
#include "platform/xml/UsualPrefixes.h"
#include "platform/xml/xmlText.h"

namespace folioport {

namespace {

std::size_t lineBreaks(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = text.find('\n'); at != std::string_view::npos; at = text.find('\n', at + 1)) ++count;
    return count;
}

struct StringSink : pugi::xml_writer {
    std::string text;
    /// A carriage return comes as it is, and would be read as a line feed.
    void write(const void* data, std::size_t size) override {
        std::string_view rest(static_cast<const char*>(data), size);
        for (std::size_t at; (at = rest.find('\r')) != rest.npos; rest.remove_prefix(at + 1)) {
            text.append(rest.substr(0, at)).append("&#13;");
        }
        text += rest;
    }
};

struct FileSink : pugi::xml_writer {
    explicit FileSink(const std::filesystem::path& path) : file(path) {}
    BufferedFileWriter file;
    void write(const void* data, std::size_t size) override { file.Write({static_cast<const char*>(data), size}); }
};

}  // namespace

std::shared_ptr<XmlDocument> XmlDocument::load(const std::filesystem::path& file, const XmlOptions& options) {
    std::shared_ptr<XmlDocument> document(new XmlDocument);
    document->read(readFile(file), options, file.string() + ": ");
    return document;
}

std::shared_ptr<XmlDocument> XmlDocument::parse(std::string text, const XmlOptions& options) {
    std::shared_ptr<XmlDocument> document(new XmlDocument);
    document->read(std::move(text), options, {});
    return document;
}

void XmlDocument::read(std::string text, const XmlOptions& options, const std::string& name) {
    text_ = std::move(text);
    try {
        toUtf8(text_);
    } catch (const Failure& failure) {
        throw Failure(failure.code(), name + failure.text());
    }
    mendReferences(text_);
    if (!trim(std::string_view(text_).substr(0, 1000)).starts_with('<'))
        throw Failure(errorFileFormat, name + "no XML");

    UsualPrefixes prefixes;
    const bool renames = options.usualPrefixes && !prefixes.holdIn(text_);

    // The parser changes the text up to the place of an error, so lines are counted from the end. It also takes the
    // last character for itself; that is the zero behind the text.
    const std::size_t lines = lineBreaks(text_);
    const pugi::xml_parse_result result =
        document_.load_buffer_inplace(text_.data(), text_.size() + 1, parserFlags(options), pugi::encoding_utf8);
    if (!result) {
        const std::string_view after =
            std::string_view(text_).substr(std::min<std::size_t>(result.offset, text_.size()));
        const std::size_t line = lines - lineBreaks(after) + 1;
        throw Failure(errorFileFormat, name + "line " + std::to_string(line) + ": " + result.description());
    }
    const auto isElement = [](pugi::xml_node node) { return node.type() == pugi::node_element; };
    if (std::ranges::count_if(document_.children(), isElement) > 1) {
        throw Failure(errorFileFormat, name + "more than one root element");
    }
    const pugi::xml_node top = root();
    int depth = 1;
    for (pugi::xml_node node = top; node; node = nextNode(node, top, depth)) {
        if (depth > options.maximumDepth && isElement(node)) {
            throw Failure(errorFileFormat,
                          name + "elements nested more than " + std::to_string(options.maximumDepth) + " deep");
        }
    }
    if (renames) prefixes.give(top);
}

void XmlDocument::save(const std::filesystem::path& file) const {
    TargetFile target(file);
    FileSink sink(target.path());
    std::string_view standalone;
    for (const pugi::xml_node node : document_.children()) {
        if (node.type() == pugi::node_declaration) standalone = node.attribute("standalone").value();
    }
    sink.file.Write("<?xml version=\"1.0\" encoding=\"UTF-8\"");
    if (standalone == "yes") sink.file.Write(" standalone=\"yes\"");
    sink.file.Write("?>\n");
    for (const pugi::xml_node node : document_.children()) {
        if (node.type() != pugi::node_declaration) node.print(sink, "", pugi::format_raw);
    }
    sink.file.close();
    target.commit();
}

pugi::xml_node nextNode(pugi::xml_node node, pugi::xml_node root, int& depth) {
    if (const pugi::xml_node child = node.first_child()) {
        ++depth;
        return child;
    }
    for (; node != root; node = node.parent(), --depth) {
        if (const pugi::xml_node next = node.next_sibling()) return next;
    }
    return {};
}

std::string textOf(pugi::xml_node node) {
    std::string text;
    int depth = 0;
    for (pugi::xml_node inner = node; inner; inner = nextNode(inner, node, depth)) {
        if (inner.type() == pugi::node_pcdata || inner.type() == pugi::node_cdata) text += inner.value();
    }
    return text;
}

std::string markupOf(pugi::xml_node node) {
    StringSink sink;
    node.print(sink, "", pugi::format_raw | pugi::format_no_declaration);
    return std::move(sink.text);
}

std::string_view localName(std::string_view name) { return name.substr(name.find(':') + 1); }

}  // namespace folioport
