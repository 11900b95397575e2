/*
 * Converts the attributes and elements of a descriptor file to PDF numbers, bytes, arrays and
 * dictionary entries. The larger helpers build on describedNumber and describedBytes, so the same
 * rules for missing or odd values hold in all of them.
 */
#include "components/pdfwriter/fonts/exported/describedValues.h"

#include "platform/text/base64.h"
#include "platform/text/numbers.h"
#include "platform/text/percentEncoding.h"

namespace folioport::pdfwriter {

CPdfObject describedNumber(pugi::xml_attribute attribute) {
    if (const auto integer = parseNumber<std::int32_t>(attribute.value())) return *integer;
    // Flags with the highest bit set, such as 4294967292, don't fit the signed type but are still
    // integers.
    if (const auto flags = parseNumber<std::uint32_t>(attribute.value())) return *flags;
    return leadingReal(attribute.value());
}

std::string describedBytes(pugi::xml_attribute attribute) { return percentDecoded(attribute.value(), '#'); }

std::string describedData(pugi::xml_node element) { return decodeBase64(element.text().get()); }

CPdfArray describedNumbers(pugi::xml_node element, int count) {
    CPdfArray numbers;
    for (int index = 0; index < count; ++index) {
        // A missing attribute reads as 0, so the array has count entries and callers may index it.
        numbers.push_back(describedNumber(element.attribute(("value" + std::to_string(index)).c_str())));
    }
    return numbers;
}

CPdfArray describedMetrics(pugi::xml_node element) {
    CPdfArray metrics;
    for (const pugi::xml_node child : element.children()) {
        const std::string_view kind = child.name();
        // The order of the children is kept, since a number's place in the array gives its
        // meaning.
        if (kind == "Int") metrics.push_back(describedNumber(child.attribute("value")));
        if (kind != "Array") continue;
        CPdfArray list;
        for (const pugi::xml_node each : child.children("Int"))
            list.push_back(describedNumber(each.attribute("value")));
        metrics.push_back(std::move(list));
    }
    return metrics;
}

void addDescribedNames(CPdfDict& dictionary, pugi::xml_node parent, std::initializer_list<const char*> keys) {
    for (const char* key : keys) {
        std::string name = describedBytes(parent.child(key).first_attribute());
        if (!name.empty()) dictionary.Add(key, Name{std::move(name)});
    }
}

void addDescribedNumbers(CPdfDict& dictionary, pugi::xml_node parent, std::initializer_list<const char*> keys) {
    for (const char* key : keys) {
        // The child is tested first, because a missing one would otherwise add a 0.
        if (const pugi::xml_node child = parent.child(key))
            dictionary.Add(key, describedNumber(child.first_attribute()));
    }
}

}  // namespace folioport::pdfwriter
