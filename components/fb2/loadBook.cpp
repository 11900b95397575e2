#include "components/fb2/loadBook.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::fb2 {

namespace {

constexpr std::size_t nowhere = std::string_view::npos;
constexpr std::string_view blanks = " \t\r\n";
constexpr std::string_view documentType = "<!DOCTYPE";

/// Takes all up to `end`, and `end`; everything where it is missing.
std::string_view takeUpTo(std::string_view& text, std::string_view end) {
    const std::size_t at = text.find(end);
    const std::string_view taken = text.substr(0, at);
    text.remove_prefix(at == nowhere ? text.size() : at + end.size());
    return taken;
}

class Entities {
public:
    /// Takes the document type off `text`, up to the end of its declarations.
    void read(std::string_view& text) {
        constexpr std::size_t mostEntities = 1000;
        while (!text.empty() && text[0] != ']') {
            if (text.starts_with("<!--")) {
                takeUpTo(text, "-->");
            } else if (text.starts_with(declaration) && values_.size() < mostEntities) {
                readDeclaration(text);
            } else if (text[0] == '"' || text[0] == '\'') {
                takeString(text);
            } else {
                text.remove_prefix(1);
            }
        }
    }

    /// Appends the text with the entities that it names. What goes beyond the bounds stays a reference.
    void append(std::string& resolved, std::string_view text, int depth = 0) {
        constexpr int deepest = 8;
        for (std::size_t at; (at = text.find_first_of("&<")) != nowhere;) {
            resolved += text.substr(0, at);
            text.remove_prefix(at);
            const std::string_view piece = text;
            if (text.starts_with("<![CDATA[")) {
                takeUpTo(text, "]]>");
            } else if (text.starts_with("<!--")) {
                takeUpTo(text, "-->");
            } else if (const auto entity = text[0] == '&' ? find(text.substr(1)) : values_.end();
                       entity != values_.end() && depth < deepest && entity->second.size() <= spareBytes_) {
                spareBytes_ -= entity->second.size();
                takeUpTo(text, ";");
                append(resolved, entity->second, depth + 1);
                continue;
            } else {
                text.remove_prefix(1);
            }
            resolved += piece.substr(0, piece.size() - text.size());
        }
        resolved += text;
    }

    static constexpr std::string_view declaration = "<!ENTITY";

private:
    using Values = std::unordered_map<std::string_view, std::string_view>;

    static std::string_view takeString(std::string_view& text) {
        const std::string_view quote = text.substr(0, 1);
        text.remove_prefix(1);
        return takeUpTo(text, quote);
    }

    /// One that names a file has a word in the place of its value, and isn't kept; nor are XML's own.
    void readDeclaration(std::string_view& text) {
        text.remove_prefix(declaration.size());
        text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
        const std::string_view name = text.substr(0, text.find_first_of(blanks));
        text.remove_prefix(name.size());
        text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
        if (!text.starts_with('"') && !text.starts_with('\'')) return;
        const std::string_view value = takeString(text);
        constexpr std::string_view ownOfXml[] = {"amp", "lt", "gt", "quot", "apos"};
        if (std::ranges::find(ownOfXml, name) == std::end(ownOfXml)) values_.try_emplace(name, value);
    }

    Values::const_iterator find(std::string_view reference) const {
        constexpr std::size_t longestName = 64;
        const std::size_t end = reference.substr(0, longestName).find(';');
        return end == nowhere ? values_.end() : values_.find(reference.substr(0, end));
    }

    Values values_;
    std::size_t spareBytes_ = 1 << 20;  // that the references may add to the book
};

std::string withEntities(std::string_view text) {
    std::string_view rest = text;
    takeUpTo(rest, documentType);
    takeUpTo(rest, "[");
    Entities entities;
    entities.read(rest);
    std::string resolved(text.substr(0, text.size() - rest.size()));
    entities.append(resolved, rest);
    return resolved;
}

}  // namespace

std::shared_ptr<XmlDocument> loadBook(const std::filesystem::path& file) {
    constexpr XmlOptions options{.keepAll = true, .maximumDepth = 256};
    constexpr std::size_t longestStart = 64 * 1024;
    const std::string start = readFileStart(file, longestStart);
    const std::size_t type = start.find(documentType);
    if (type == nowhere || start.find(Entities::declaration, type) == nowhere) return XmlDocument::load(file, options);
    try {
        return XmlDocument::parse(withEntities(readFile(file)), options);
    } catch (const Failure& failure) {
        throw Failure(failure.code(), file.string() + ": " + failure.text());
    }
}

}  // namespace folioport::fb2
