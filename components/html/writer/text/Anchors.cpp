#include "components/html/writer/text/Anchors.h"

#include <algorithm>
#include <cctype>

#include "components/html/tree/resources/addresses.h"
#include "components/html/writer/markupText.h"
#include "components/html/writer/text/linkAddress.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {
namespace {

/// What has such a start would be mistaken for an id that the page makes up.
bool isReservedId(std::string_view name) {
    constexpr std::string_view starts[] = {"bookmark-", "mark-", "note-"};
    return std::ranges::any_of(starts, [&](std::string_view start) { return name.starts_with(start); });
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
    const std::string_view whole = trim(link.address);
    const std::string_view anchor = link.anchor.empty() ? fragmentOf(whole) : link.anchor;
    const std::string_view resource = whole.substr(0, whole.find('#'));
    if (resource.empty()) return anchor.empty() ? "" : '#' + idOfBookmark(anchor);

    const std::string address = linkAddress(resource), scheme = schemeOf(address);
    if (address.empty() || (isChapter_ && (scheme.empty() || scheme == "file"))) return {};
    return anchor.empty() ? address : address + '#' + encodedForAddress(anchor);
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
