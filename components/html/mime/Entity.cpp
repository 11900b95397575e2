#include "components/html/mime/Entity.h"

#include <algorithm>

#include "components/html/mime/quotedPrintable.h"
#include "platform/text/base64.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// Takes the text before the first `separator`, and that too.
std::string_view takePiece(std::string_view& text, char separator) {
    const std::string_view piece = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    return piece;
}

std::string_view withoutLineEnd(std::string_view text) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    if (text.ends_with('\r')) text.remove_suffix(1);
    return text;
}

std::string_view takeLine(std::string_view& text) { return withoutLineEnd(takePiece(text, '\n')); }

/// After the "=" of a parameter.
std::string_view takeParameterValue(std::string_view& text) {
    text = trim(text);
    if (!text.starts_with('"')) return trim(takePiece(text, ';'));
    text.remove_prefix(1);
    return takePiece(text, '"');
}

}  // namespace

Entity::Entity(std::string_view text) : body_(text) {
    while (!takeLine(body_).empty()) headers_ = {text.data(), body_.data()};
}

std::string Entity::header(std::string_view name) const {
    for (std::string_view lines = headers_; !lines.empty();) {
        std::string_view line = takeLine(lines);
        if (!equalIgnoringCase(takePiece(line, ':'), name)) continue;
        std::string value(trim(line));
        while (lines.starts_with(' ') || lines.starts_with('\t')) value += trim(takeLine(lines));
        return value;
    }
    return {};
}

std::string Entity::mediaType() const {
    const std::string type = header("Content-Type");
    return lowerCase(trim(type.substr(0, type.find(';'))));
}

std::string Entity::parameter(std::string_view name) const {
    const std::string type = header("Content-Type");
    for (std::string_view rest = type; !rest.empty();) {
        const std::string_view before = takePiece(rest, '=');
        const std::string_view value = takeParameterValue(rest);
        if (equalIgnoringCase(trim(before.substr(before.rfind(';') + 1)), name)) return std::string(value);
    }
    return {};
}

std::string Entity::content() const {
    const std::string encoding = lowerCase(header("Content-Transfer-Encoding"));
    if (encoding == "base64") return decodeBase64(body_);
    return encoding == "quoted-printable" ? decodeQuotedPrintable(body_) : std::string(body_);
}

std::vector<Entity> Entity::parts(std::size_t most) const {
    const std::string delimiter = "--" + parameter("boundary");
    std::vector<Entity> parts;
    const char* start = nullptr;
    for (std::string_view lines = body_; !lines.empty() && parts.size() < most;) {
        const std::string_view line = takeLine(lines);
        if (!line.starts_with(delimiter)) continue;
        const std::string_view ending = trim(line.substr(delimiter.size()));
        if (!ending.empty() && ending != "--") continue;
        if (start) parts.emplace_back(withoutLineEnd({start, line.data()}));
        if (ending == "--") return parts;
        start = lines.data();
    }
    if (start && parts.size() < most) parts.emplace_back(std::string_view(start, body_.data() + body_.size()));
    return parts;
}

}  // namespace folioport::html
