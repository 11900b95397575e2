#include "platform/xml/XmlDocument.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"
#include "platform/xml/usualPrefixes.h"

namespace folioport {

namespace {

using namespace std::string_view_literals;

/// What the first bytes say about the encoding; empty when they only say that ASCII can be read.
std::string_view encodingOfStart(std::string_view bytes) {
    constexpr std::pair<std::string_view, std::string_view> starts[] = {
        {"\xEF\xBB\xBF"sv, "UTF-8"}, {"\xFF\xFE\0\0"sv, "UTF-32LE"}, {"\0\0\xFE\xFF"sv, "UTF-32BE"},
        {"<\0\0\0"sv, "UTF-32LE"},   {"\0\0\0<"sv, "UTF-32BE"},      {"\xFF\xFE"sv, "UTF-16LE"},
        {"\xFE\xFF"sv, "UTF-16BE"},  {"<\0"sv, "UTF-16LE"},          {"\0<"sv, "UTF-16BE"},
    };
    for (const auto& [start, encoding] : starts) {
        if (bytes.starts_with(start)) return encoding;
    }
    return {};
}

std::string_view declaredEncoding(std::string_view text) {
    if (!text.starts_with("<?xml")) return {};
    const std::string_view declaration = text.substr(0, text.find("?>"));
    const std::size_t name = declaration.find("encoding");
    if (name == std::string_view::npos) return {};
    const std::size_t open = declaration.find_first_of("\"'", name);
    if (open == std::string_view::npos) return {};
    const std::size_t close = declaration.find(declaration[open], open + 1);
    if (close == std::string_view::npos) return {};
    return declaration.substr(open + 1, close - open - 1);
}

void toUtf8(std::string& text) {
    std::string_view encoding = encodingOfStart(text);
    if (encoding.empty()) {
        encoding = declaredEncoding(text);
        // Text that can be read this far isn't in an encoding of wider units, whatever it says.
        const bool isWide = equalIgnoringCase(encoding.substr(0, 4), "utf-") || equalIgnoringCase(encoding, "ucs-2");
        if (isWide || equalIgnoringCase(encoding, "utf8") || equalIgnoringCase(encoding, "us-ascii")) encoding = {};
    }
    if (encoding.empty() || encoding == "UTF-8") {
        if (!isUtf8(text)) text = validUtf8(text);
    } else {
        text = decodeText(text, encoding);
    }
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    if (text.starts_with(mark)) text.erase(0, mark.size());
}

/// The character that a reference beginning at `at` stands for, and where it ends; nothing when it is none.
std::pair<char32_t, std::size_t> referencedCharacter(std::string_view text, std::size_t at) {
    if (text.substr(at, 2) != "&#") return {0, 0};
    const bool isHex = text.substr(at, 3) == "&#x";
    std::uint32_t character = 0;
    const char* const begin = text.data() + at + (isHex ? 3 : 2);
    const auto [end, error] = std::from_chars(begin, text.data() + text.size(), character, isHex ? 16 : 10);
    if (end == begin || end == text.data() + text.size() || *end != ';') return {0, 0};
    if (error != std::errc()) character = 0x110000;
    return {character, end + 1 - text.data()};
}

/// References to zero, which would cut a text short, and to halves of a surrogate pair become real characters.
void mendReferences(std::string& text) {
    std::string mended;
    std::size_t copied = 0;
    for (std::size_t at = text.find("&#"); at != std::string::npos; at = text.find("&#", at)) {
        auto [character, end] = referencedCharacter(text, at);
        const bool isSurrogate = character >= 0xD800 && character < 0xE000;
        if (end == 0 || (character != 0 && character <= 0x10FFFF && !isSurrogate)) {
            at += 2;
            continue;
        }
        if (character >= 0xD800 && character < 0xDC00) {
            const auto [low, lowEnd] = referencedCharacter(text, end);
            if (low >= 0xDC00 && low < 0xE000) {
                character = 0x10000 + ((character & 0x3FF) << 10) + (low & 0x3FF);
                end = lowEnd;
            }
        }
        mended.append(text, copied, at - copied);
        appendUtf8(mended, character ? character : replacementCharacter);
        copied = at = end;
    }
    if (copied > 0) text = mended.append(text, copied);
}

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

    unsigned flags = pugi::parse_default | pugi::parse_ws_pcdata_single;
    if (options.keepAll) flags = pugi::parse_full | pugi::parse_ws_pcdata;
    if (options.keepComments) flags |= pugi::parse_comments | pugi::parse_pi;
    const bool renames = options.usualPrefixes && !hasUsualPrefixes(text_);

    // The parser changes the text up to the place of an error, so lines are counted from the end. It also takes the
    // last character for itself; that is the zero behind the text.
    const std::size_t lines = lineBreaks(text_);
    const pugi::xml_parse_result result =
        document_.load_buffer_inplace(text_.data(), text_.size() + 1, flags, pugi::encoding_utf8);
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
    if (renames) giveUsualPrefixes(top);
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
