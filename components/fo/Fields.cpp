#include "components/fo/Fields.h"

#include "components/fo/Attributes.h"
#include "platform/text/NumberFormat.h"
#include "platform/text/utf8.h"

namespace folioport::fo {
namespace {

/// A format that has capitals gives them when its name begins with one.
struct FormatSwitch {
    std::string_view name;
    NumberFormat small, capital;
};
constexpr FormatSwitch formatSwitches[] = {
    {"roman", NumberFormat::LowerRoman, NumberFormat::UpperRoman},
    {"alphabetic", NumberFormat::LowerLetter, NumberFormat::UpperLetter},
    {"arabic", NumberFormat::Decimal, NumberFormat::Decimal},
    {"arabicdash", NumberFormat::NumberInDash, NumberFormat::NumberInDash},
    {"ordinal", NumberFormat::Ordinal, NumberFormat::Ordinal},
    {"cardtext", NumberFormat::CardinalText, NumberFormat::CardinalText},
    {"ordtext", NumberFormat::OrdinalText, NumberFormat::OrdinalText},
    {"hex", NumberFormat::Hex, NumberFormat::Hex},
};

document::Number numberFormatOf(const document::FieldInstruction& field) {
    for (const auto& [sign, value] : field.switches) {
        for (const FormatSwitch& known : formatSwitches) {
            if (sign == '*' && equalIgnoringCase(value, known.name))
                return value.front() == known.name.front() ? known.small : known.capital;
        }
    }
    return {};
}

}  // namespace

std::optional<std::string> pageFieldTag(const document::FieldInstruction& field) {
    std::string tag;
    if (field.is("PAGE")) {
        startTag(tag, "fo:page-number");
    } else if (field.is("NUMPAGES")) {
        startTag(tag, "x:page-count");
    } else if (field.is("SECTIONPAGES")) {
        startTag(tag, "x:section-page-count");
    } else if (field.is("PAGEREF") && !field.has('p')) {  // `\p` asks for words: "above", "on page 3"
        startTag(tag, "fo:page-number-citation").text("ref-id", field.argument);
    } else {
        return std::nullopt;
    }
    Attributes(tag).number("x:number-format", numberFormatOf(field));
    return tag;
}

std::string destinationOf(const document::HyperlinkInstruction* link) {
    std::string attribute;
    if (link && link->address.empty()) {
        Attributes(attribute).text("internal-destination", link->anchor);
    } else if (link) {
        const std::string address = link->anchor.empty() ? link->address : link->address + '#' + link->anchor;
        Attributes(attribute).text("external-destination", "url('" + address + "')");
    }
    return attribute;
}

}  // namespace folioport::fo
