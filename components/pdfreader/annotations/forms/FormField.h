#pragma once

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// A field of the interactive form, as one of its widgets sees it.
class FormField {
public:
    FormField(PdfObject field, PdfObject form) : field_(std::move(field)), form_(std::move(form)) {}

    /// The catalog's "AcroForm".
    const PdfObject& form() const { return form_; }
    const PdfObject& ownEntry(std::string_view key) const { return field_.dictGet(key); }
    /// Its own, or that of the nearest ancestor that has one.
    const PdfObject& inheritedEntry(std::string_view key) const;

private:
    PdfObject field_;
    PdfObject form_;
};

}  // namespace folioport::pdfreader
