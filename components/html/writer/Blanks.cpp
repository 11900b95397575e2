#include "components/html/writer/Blanks.h"

#include "platform/text/numbers.h"

namespace folioport::html::writer {
namespace {

/// Markup has no control characters of its own.
constexpr char edge = '\x01';

}  // namespace

std::string Blanks::add() {
    texts_.emplace_back();
    return edge + std::to_string(texts_.size() - 1) + edge;
}

void Blanks::fill(std::string_view blank, std::string text) {
    texts_.at(leadingNumber(blank.substr(1))) = std::move(text);
}

std::string Blanks::filled(std::string_view markup) const {
    std::string result;
    for (std::size_t at; !texts_.empty() && (at = markup.find(edge)) != markup.npos;) {
        result.append(markup.substr(0, at)).append(texts_.at(leadingNumber(markup.substr(at + 1))));
        markup.remove_prefix(markup.find(edge, at + 1) + 1);
    }
    return result.append(markup);
}

}  // namespace folioport::html::writer
