#pragma once

#include <initializer_list>
#include <utility>

#include "components/pdfreader/objects/PdfObject.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::pdfreader {

/// "#" and the bytes outside 0x21 to 0x7E become "#xx".
std::string escapedName(std::string_view bytes);

/// Writes PDF values as the elements of a font's descriptor file. A value of another kind than the method's is left
/// out.
class DescriptorWriter {
public:
    /// An element with children, which ends with this object.
    struct [[nodiscard]] OpenElement {
        ~OpenElement() { xml.writeNodeEnd(name); }

        XmlStringWriter& xml;
        std::string_view name;
    };

    OpenElement open(std::string_view element, std::initializer_list<std::pair<const char*, std::int64_t>> = {});
    /// With the name as its "value".
    OpenElement openNamed(std::string_view element, const PdfObject& name);

    void name(std::string_view element, std::string_view attribute, const PdfObject& value);
    void string(std::string_view element, const PdfObject& value);
    void number(std::string_view element, std::string_view attribute, const PdfObject& value);
    /// An array of exactly this length, as "value0", "value1" and so on.
    void numbers(std::string_view element, std::size_t count, const PdfObject& array);
    /// Its decoded bytes in base64. Throws Failure when they are too many.
    void stream(std::string_view element, const PdfObject& value);

    std::string take() { return xml_.takeXmlString(); }

private:
    void leaf(std::string_view element, std::string_view attribute, std::string_view value);

    XmlStringWriter xml_;
};

}  // namespace folioport::pdfreader
