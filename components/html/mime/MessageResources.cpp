#include "components/html/mime/MessageResources.h"

#include "components/html/tree/names.h"
#include "components/html/tree/resources/absoluteAddress.h"
#include "components/html/tree/resources/addresses.h"
#include "platform/object/Failure.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

constexpr int deepestMultipart = 16;
constexpr std::size_t mostParts = 65'536;
/// The base that MIME gives a message without one.
constexpr std::string_view baseOfMessage = "thismessage:/";

std::string_view withoutAngles(std::string_view id) {
    return id.starts_with('<') && id.ends_with('>') ? id.substr(1, id.size() - 2) : id;
}

std::string locationOf(const Entity& entity, std::string_view base) {
    std::string location(base);
    for (const char* name : {"Content-Base", "Content-Location"}) {
        if (const std::string address = entity.header(name); !address.empty())
            location = absoluteAddress(address, location);
    }
    return location.size() <= longestBase ? location : std::string(base);
}

/// All spellings of an absolute address have one name, which is an address again.
std::string nameOfPart(std::string_view address) {
    const std::string_view path = pathOf(address);
    return percentEncoded(percentDecoded(path), "%?#") +
           percentEncoded(percentDecoded(address.substr(path.size())), "%#");
}

std::string_view withoutPreamble(std::string_view message) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (message.starts_with(byteOrderMark)) message.remove_prefix(byteOrderMark.size());
    message.remove_prefix(std::min(message.find_first_not_of("\r\n"), message.size()));
    return message;
}

}  // namespace

MessageResources::MessageResources(std::string message) : message_(std::move(message)) {
    const Entity whole(withoutPreamble(message_));
    collect(whole, baseOfMessage, 0);
    page_ = &findPage(whole.parameter("start"));
    for (const Part& part : parts_) index(part);
}

void MessageResources::collect(const Entity& entity, std::string_view base, int depth) {
    if (parts_.size() == mostParts || depth > deepestMultipart) return;
    const std::string location = locationOf(entity, base);
    if (!entity.mediaType().starts_with("multipart/")) return parts_.push_back({entity, location});
    for (const Entity& part : entity.parts(mostParts)) collect(part, location, depth + 1);
}

const MessageResources::Part& MessageResources::findPage(std::string_view start) const {
    const Part* first = nullptr;
    for (const Part& part : parts_) {
        if (!isOneOf(part.entity.mediaType(), {"text/html", "application/xhtml+xml"})) continue;
        if (start.empty() || withoutAngles(part.entity.header("Content-ID")) == withoutAngles(start)) return part;
        if (!first) first = &part;
    }
    if (!first) throw Failure(errorFileFormat, "the web archive has no HTML part");
    return *first;
}

void MessageResources::index(const Part& part) {
    if (const std::string id = part.entity.header("Content-ID"); !id.empty())
        byName_.emplace(nameOfPart("cid:" + std::string(withoutAngles(id))), &part);
    const std::string address = part.entity.header("Content-Location");
    if (address.empty()) return;
    byName_.emplace(nameOfPart(part.location), &part);
    // Some writers mean a relative one as the page does.
    byName_.emplace(nameOfPart(absoluteAddress(address, pageName())), &part);
}

std::optional<std::string> MessageResources::findHeld(std::string_view address, std::string_view base) const {
    if (base.empty() || schemeOf(base) == "cid") base = pageName();
    const std::string name = nameOfPart(absoluteAddress(address, base));
    return byName_.contains(name) ? std::optional(name) : std::nullopt;
}

std::optional<Resource> MessageResources::readHeld(const std::string& name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? std::nullopt : std::optional(found->second->resource());
}

}  // namespace folioport::html
