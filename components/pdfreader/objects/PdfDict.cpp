#include "components/pdfreader/objects/PdfDict.h"

#include <algorithm>

namespace folioport::pdfreader {

const PdfObject& PdfDict::getRaw(std::string_view key) const {
    const auto found = std::ranges::find(entries_, key, &Entry::key);
    return found == entries_.end() ? PdfObject::null() : found->value;
}

}  // namespace folioport::pdfreader
