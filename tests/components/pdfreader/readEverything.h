#pragma once

#include <map>

#include "components/pdfreader/annotations/PdfAnnotList.h"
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
    document.catalog().outline();
    for (int number = 1; number <= document.pageCount(); ++number) {
        const PdfPage& page = *document.page(number);
        page.attributes().resourceDict();
        page.links(document.catalog());
        PdfAnnotList(page.annotations()).buildFieldAppearances(document.catalog().fields());
    }
    return hashes;
}

}  // namespace folioport::pdfreader
