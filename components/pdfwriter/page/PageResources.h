#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <unordered_map>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

enum class ResourceKind : std::uint8_t { font, xObject, extGState, shading, pattern };

/// The objects that the operators of one page name.
class PageResources {
public:
    /// "F1", "F2" for fonts, "X1" for images and so on; an object gets its name at its first use.
    std::string nameOf(ResourceKind kind, Reference object);

    CPdfDict dictionary() const;

private:
    struct Resource {
        ResourceKind kind;
        std::uint32_t ordinal;

        std::string name() const;
    };

    std::unordered_map<std::uint32_t, Resource> resources_;  // by the object's number
    std::array<std::uint32_t, 5> counts_{};                  // by kind
};

}  // namespace folioport::pdfwriter
