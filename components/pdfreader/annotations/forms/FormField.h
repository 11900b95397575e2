#pragma once

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// A field of the interactive form, as one of its widgets sees it.
class FormField {
public:
    enum class Type { text, comboBox, listBox, checkBox, radioButton, pushButton, other };
    enum Flag {
        multiline = 0x1000,
        password = 0x2000,
        radio = 0x8000,
        push = 0x10000,
        combo = 0x20000,
        comb = 0x1000000
    };
    /// Both are UTF-8.
    struct Option {
        std::string value;
        std::string text;
    };

    FormField(PdfObject field, PdfObject form) : field_(std::move(field)), form_(std::move(form)) {}

    /// The catalog's "AcroForm".
    const PdfObject& form() const { return form_; }
    const PdfObject& ownEntry(std::string_view key) const { return field_.dictGet(key); }
    /// Its own, or that of the nearest ancestor that has one.
    const PdfObject& inheritedEntry(std::string_view key) const;
    /// How many fields such a look-up may pass.
    std::size_t ancestorCount() const;

    Type type() const;
    bool isButton() const { return inheritedEntry("FT").isNameOf("Btn"); }
    bool has(Flag flag) const { return inheritedEntry("Ff").asInt64() & flag; }
    /// Whether the widget has a value to show; a check box or a radio button has one when it is on.
    bool isFilledIn(const PdfObject& widget) const;
    /// What a text field or a combo box shows, as UTF-8.
    std::string shownText() const;
    std::vector<Option> options() const;
    /// The values of the options that are chosen.
    std::vector<std::string> chosenValues() const;
    /// The operators that set font and colour.
    std::string_view defaultAppearance() const;

private:
    PdfObject field_;
    PdfObject form_;
};

}  // namespace folioport::pdfreader
