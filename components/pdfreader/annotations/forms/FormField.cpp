/*
 * Answers what a field holds by looking entries up on the field and then along its "Parent" links.
 * The type comes from "FT" and the flags in "Ff", and it decides how the value is read: as text,
 * as chosen options or as the state of a button. Depth, number of options and length of strings
 * are capped, so an oversized or circular document costs bounded work.
 */
#include "components/pdfreader/annotations/forms/FormField.h"

#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/textString.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {

namespace {

// Far beyond what a widget can show; any number of them may share one field.
constexpr std::size_t longestFieldValue = 1 << 17;
constexpr std::size_t longestOption = 1 << 10;
constexpr int mostOptions = 1 << 15;
constexpr std::size_t mostAncestors = 500;  // also ends a ring

auto optionsIn(const PdfObject& array) { return array.asArray().elements() | std::views::take(mostOptions); }

// The cut is made in bytes, before decoding, so the rest of a huge string is never decoded.
std::string optionText(const PdfObject& string) { return decodeTextString(string.asString().substr(0, longestOption)); }

std::string asterisksFor(std::string_view text) {
    std::string asterisks;
    // Counts characters, not bytes: an "é" is two bytes of UTF-8 but gives one asterisk.
    for (; !text.empty(); takeCharacter(text)) asterisks += '*';
    return asterisks;
}

}  // namespace

// Level 0 is the field itself. An entry that is null counts as missing, so the search goes on to
// the parent.
const PdfObject& FormField::inheritedEntry(std::string_view key) const {
    const PdfObject* field = &field_;
    for (std::size_t level = 0; level <= mostAncestors && field->isDict(); ++level) {
        if (const PdfObject& entry = field->dictGet(key); !entry.isNull()) return entry;
        field = &field->dictGet("Parent");
    }
    return PdfObject::null();
}

std::size_t FormField::ancestorCount() const {
    std::size_t count = 0;
    const PdfObject* field = &field_.dictGet("Parent");
    for (; count < mostAncestors && field->isDict(); ++count) field = &field->dictGet("Parent");
    return count;
}

FormField::Type FormField::type() const {
    // The radio flag is asked first, so a button that has both flags is a radio button.
    if (isButton()) return has(radio) ? Type::radioButton : has(push) ? Type::pushButton : Type::checkBox;
    const PdfObject& name = inheritedEntry("FT");
    if (name.isNameOf("Ch")) return has(combo) ? Type::comboBox : Type::listBox;
    return name.isNameOf("Tx") ? Type::text : Type::other;
}

bool FormField::isFilledIn(const PdfObject& widget) const {
    const PdfObject& value = inheritedEntry("V");
    switch (type()) {
        case Type::text:
        case Type::comboBox:
        // A list with several chosen options has an array as its value, not a string.
        case Type::listBox: return !value.asString().empty() || value.arrayLength() > 0;
        case Type::checkBox:
        case Type::radioButton: {
            if (!value.isName() || value.isNameOf("Off")) return false;
            // The buttons of a group share one value, so the widget's own state tells which is on:
            // for the value "B", only widgets in state "B" are. Without a state a check box still
            // counts as on, but a radio button doesn't, as the value alone can't tell it from its
            // siblings.
            const PdfObject& state = widget.dictGet("AS");
            return state.isName() ? state.isNameOf(value.asName()) : type() == Type::checkBox;
        }
        default: return false;
    }
}

std::string FormField::shownText() const {
    const PdfObject& value = inheritedEntry("V");
    if (!value.isString()) return {};
    const std::string text = decodeTextString(value.asString().substr(0, longestFieldValue));
    if (type() == Type::text) return has(password) ? asterisksFor(text) : text;
    // The value is what is stored, the option's text what is shown: "de" with the pair "de",
    // "German" shows "German". The first match wins, and a value that matches none is shown
    // itself.
    for (const Option& option : options())
        if (option.value == text) return option.text;
    return text;
}

std::vector<FormField::Option> FormField::options() const {
    std::vector<Option> options;
    for (const PdfObject& option : optionsIn(ownEntry("Opt"))) {
        // A pair holds value and text; a lone string serves as both.
        const bool isPair = option.arrayLength() == 2;
        options.push_back({optionText(isPair ? option.arrayElement(0) : option),
                           optionText(isPair ? option.arrayElement(1) : option)});
    }
    return options;
}

std::vector<std::string> FormField::chosenValues() const {
    const PdfObject& value = inheritedEntry("V");
    // Cut by the same function as the options, so an overlong value is shortened just as its
    // option is.
    if (value.isString()) return {optionText(value)};
    std::vector<std::string> values;
    for (const PdfObject& element : optionsIn(value))
        if (element.isString()) values.push_back(optionText(element));
    return values;
}

std::string_view FormField::defaultAppearance() const {
    const PdfObject& inherited = inheritedEntry("DA");
    // Both branches are references, so the view isn't taken from a temporary.
    return (inherited.isNull() ? form_.dictGet("DA") : inherited).asString();
}

}  // namespace folioport::pdfreader
