#include "components/html/writer/text/Anchors.h"

#include <algorithm>
#include <cctype>

#include "components/html/tree/addresses.h"
#include "components/html/writer/markupText.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {
namespace {

/// What has such a start would be mistaken for an id that the page makes up.
bool isReservedId(std::string_view name) {
    constexpr std::string_view starts[] = {"bookmark-", "mark-", "note-"};
    return std::ranges::any_of(starts, [&](std::string_view start) { return name.starts_with(start); });
}

/// As "1a:b": neither an address with a scheme nor a relative one.
bool hasBrokenScheme(std::string_view address) {
    return schemeOf(address).empty() && address.find(':') < address.find_first_of("/?");
}

// What is encoded already stays so.
std::string withValidCharacters(std::string_view address) {
    const std::string_view forbidden = address.find("://[") == address.npos ? "\"#<>^`{|}[]" : "\"#<>^`{|}";
    const auto isDigitAt = [&](std::size_t at) {
        return at < address.size() && std::isxdigit(static_cast<unsigned char>(address[at]));
    };
    std::string valid;
    for (std::size_t at = 0; at < address.size(); ++at) {
        const char byte = address[at];
        const bool isStraySign = byte == '%' && !(isDigitAt(at + 1) && isDigitAt(at + 2));
        if (isStraySign || static_cast<unsigned char>(byte) <= ' ' || forbidden.find(byte) != forbidden.npos) {
            valid += percentEncoded(byte);
        } else {
            valid += byte == '\\' ? '/' : byte;
        }
    }
    return valid;
}

}  // namespace

bool Anchors::canBeId(std::string_view name) const {
    const auto canBegin = [this](unsigned char byte) {
        return byte > '~' ? !isChapter_ : std::isalpha(byte) || byte == '_';
    };
    const auto canFollow = [&](unsigned char byte) {
        return canBegin(byte) || std::isdigit(byte) || byte == '.' || byte == '-';
    };
    return !name.empty() && canBegin(name.front()) && std::ranges::all_of(name, canFollow) && !isReservedId(name) &&
           allowedText(name) == name;
}

const std::string& Anchors::idOfBookmark(std::string_view name) {
    const auto [entry, isNew] = ids_.try_emplace(lowerCase(name), name);
    if (isNew && !canBeId(name)) entry->second = "bookmark-" + std::to_string(ids_.size());
    return entry->second;
}

std::string Anchors::addressOf(const document::HyperlinkInstruction& link) {
    const std::string allowed = allowedText(link.address);
    const std::string_view whole = trim(allowed);
    const std::string_view anchor = link.anchor.empty() ? fragmentOf(whole) : link.anchor;
    const std::string_view resource = whole.substr(0, whole.find('#'));
    if (resource.empty()) return anchor.empty() ? "" : '#' + idOfBookmark(anchor);

    const std::string address = withValidCharacters(resource);
    if (!isSafeLink(address) || hasBrokenScheme(address)) return {};
    if (const std::string scheme = schemeOf(address); isChapter_ && (scheme.empty() || scheme == "file")) return {};
    return anchor.empty() ? address : address + '#' + withValidCharacters(allowedText(anchor));
}

std::string Anchors::startTag(const document::HyperlinkInstruction& link) {
    const std::string address = addressOf(link);
    if (address.empty()) return {};
    std::string tag = "<a";
    appendAttribute(tag, "href", address);
    if (!link.tip.empty()) appendAttribute(tag, "title", allowedText(link.tip));
    return tag += '>';
}

// In text and values "<" and ">" are escaped, and links never nest.
std::string Anchors::withoutDeadLinks(std::string_view markup) const {
    constexpr std::string_view start = "<a href=\"#", end = "</a>";
    std::string result;
    std::size_t copied = 0;
    for (std::size_t at = 0; (at = markup.find(start, at)) != markup.npos; at += start.size()) {
        const std::string_view rest = markup.substr(at + start.size());
        if (placed_.contains(rest.substr(0, rest.find('"')))) continue;
        const std::size_t content = markup.find('>', at) + 1, contentEnd = markup.find(end, content);
        result.append(markup.substr(copied, at - copied)).append(markup.substr(content, contentEnd - content));
        copied = contentEnd + end.size();
    }
    return result.append(markup.substr(copied));
}

}  // namespace folioport::html::writer
