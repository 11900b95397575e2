/*
 * Makes the handler for an encrypted file whose "Filter" is "Standard", giving it the first part
 * of the trailer's "ID", and drops it again if it isn't fit for use.
 */
#include "components/pdfreader/file/security/SecurityHandler.h"

#include "components/pdfreader/file/security/StandardSecurityHandler.h"

namespace folioport::pdfreader {

std::unique_ptr<SecurityHandler> SecurityHandler::create(const PdfObject& trailer) {
    const PdfObject& encrypt = trailer.dictGet("Encrypt");
    if (!encrypt.dictGet("Filter").isNameOf("Standard")) return nullptr;
    auto handler = std::make_unique<StandardSecurityHandler>(encrypt, trailer.dictGet("ID").arrayElement(0).asString());
    if (!handler->isOk()) return nullptr;
    return handler;
}

}  // namespace folioport::pdfreader
