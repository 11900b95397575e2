#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace folioport::html {

/// A MIME message or one of its parts, read in place: header lines, an empty line, the body.
class Entity {
public:
    explicit Entity(std::string_view text);

    /// The value of the first header of that name, its lines joined; empty without one.
    std::string header(std::string_view name) const;
    /// In lower case, as "text/html".
    std::string mediaType() const;
    /// One of "Content-Type", without quotes.
    std::string parameter(std::string_view name) const;

    /// The body without its transfer encoding.
    std::string content() const;
    /// The first parts of a multipart body. One that is cut off ends with what there is.
    std::vector<Entity> parts(std::size_t most) const;

private:
    std::string_view headers_;
    std::string_view body_;
};

}  // namespace folioport::html
