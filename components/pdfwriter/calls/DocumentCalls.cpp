/*
 * Saves a document that has at least one page, sets its passwords and selects a page by index.
 */
#include "components/pdfwriter/calls/DocumentCalls.h"

namespace folioport::pdfwriter {

HRESULT DocumentCalls::SaveToFile(const std::filesystem::path& file) {
    return call([&] {
        require(pages().count() > 0, CPdfError::invalidDocument);
        document().SaveToFile(file);
    });
}

HRESULT DocumentCalls::SetPDFPassword(const std::string& ownerPassword, const std::string& userPassword) {
    return call([&] {
        CPdfEncryptDict& encryption = document().encryption();
        // With both passwords empty nothing is set.
        if (!ownerPassword.empty() || !userPassword.empty()) encryption.SetPDFPassword(ownerPassword, userPassword);
    });
}

HRESULT DocumentCalls::SetCurrentPage(std::int32_t index) {
    bool missing = false;
    const HRESULT code = call([&] {
        // The cast turns a negative index into a huge one, so -1 counts as missing too.
        missing = static_cast<std::size_t>(index) >= pages().count();
        if (!missing) pages().SetCurrentPage(index);
    });
    // S_FALSE tells an absent page from an error, whose code comes from call.
    return missing ? S_FALSE : code;
}

}  // namespace folioport::pdfwriter
