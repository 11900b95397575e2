#include "document/docxreader/parts/OOXHeaderFooterReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/text/OOXContentReader.h"

namespace folioport::document {

std::shared_ptr<const TextItemContainer> OOXHeaderFooterReader::Parse(const OOXReaderParameter& parameter,
                                                                      std::string_view relationshipId) {
    DocxReading& reading = parameter.reading;
    const auto part = parameter.relationships.partById(relationshipId);
    if (!part) return nullptr;
    const auto [entry, isNew] = reading.headers.try_emplace(*part);
    if (isNew) {
        const auto document = reading.loadOptional(part, {"w:hdr", "w:ftr"});
        if (!document) return nullptr;
        const OOXRelsReader relationships(reading.package, *part);
        const OOXReaderParameter inner{.reading = reading,
                                       .relationships = relationships,
                                       .section = parameter.section,
                                       .textWidth = parameter.textWidth};
        entry->second = std::make_shared<const TextItemContainer>(OOXContentReader::Parse(inner, document->root()));
    }
    return entry->second;
}

}  // namespace folioport::document
