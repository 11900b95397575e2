#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace folioport::html {

struct Tag {
    std::string name;       // in lower case
    std::string_view text;  // from "<" to ">"
    bool isEnd = false;
    std::size_t attributeCount = 0;

    bool closesItself() const { return !isEnd && text.ends_with("/>"); }
};

/// Finds the tags of a text without building a tree. It passes over comments and the text of scripts and their kin.
class Tags {
public:
    explicit Tags(std::string_view text) : rest_(text) {}

    std::optional<Tag> next();

private:
    Tag takeTag();
    void skipBehind(std::string_view end);
    void skipToEndTag(std::string_view name);

    std::string_view rest_;
};

/// Whether an element of that name never has content, as "br".
bool isVoidElement(std::string_view name);

}  // namespace folioport::html
