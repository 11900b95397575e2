#include "components/pdfreader/annotations/forms/FormField.h"

namespace folioport::pdfreader {

const PdfObject& FormField::inheritedEntry(std::string_view key) const {
    constexpr int maximumAncestors = 500;  // also ends a ring
    const PdfObject* field = &field_;
    for (int level = 0; level <= maximumAncestors && field->isDict(); ++level) {
        if (const PdfObject& entry = field->dictGet(key); !entry.isNull()) return entry;
        field = &field->dictGet("Parent");
    }
    return PdfObject::null();
}

}  // namespace folioport::pdfreader
