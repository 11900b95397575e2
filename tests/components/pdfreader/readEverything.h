#pragma once

#include <map>

#include "tests/components/pdfreader/PdfText.h"

namespace folioport::pdfreader {

/// An object as text, and of a stream the first decoded bytes too.
inline std::string described(const PdfObject& object, std::size_t mostBytes = std::string::npos) {
    return object.isStream() ? printed(object.asDict()) + object.openStream()->readAll(mostBytes) : printed(object);
}

/// Asks a document that opened for all that it has, and answers a hash of each object.
inline std::map<PdfRef, std::size_t> readEverything(const PdfDocument& document, std::size_t mostBytes) {
    std::map<PdfRef, std::size_t> hashes;
    for (const PdfRef ref : document.xrefTable().references()) {
        hashes[ref] = std::hash<std::string>()(described(document.xrefTable().fetch(ref), mostBytes));
    }
    document.probeLinearized();
    document.catalog().destinationArray("any");
    for (int number = 1; number <= document.pageCount(); ++number) {
        const PdfPage& page = *document.page(number);
        page.attributes().resourceDict();
        page.contents();
    }
    return hashes;
}

}  // namespace folioport::pdfreader
