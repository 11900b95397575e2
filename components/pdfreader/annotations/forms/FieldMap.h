#pragma once

#include <unordered_map>

#include "components/pdfreader/annotations/forms/FormField.h"

namespace folioport::pdfreader {

/// Which field of the interactive form each widget belongs to.
class FieldMap {
public:
    /// From the catalog's "AcroForm", which may be missing.
    explicit FieldMap(const PdfObject& form);

    /// Null for an annotation that the tree of fields doesn't hold.
    const FormField* fieldOf(const PdfObject& widget) const;

private:
    std::unordered_map<const void*, FormField> fields_;  // by the widget's identity
};

}  // namespace folioport::pdfreader
