/*
 * Compares the password with the document's first line before it lets the paged load run, and
 * answers two parameters with fixed numbers.
 */
#include "tests/fakes/CPDFFile.h"

#include "platform/files/files.h"

namespace folioport {

HRESULT CPDFFile::GetAddParam(const std::string& name, AddParam& value) {
    // Other names leave value as it was and still get S_OK.
    if (name == "Permissions") value = 4;
    if (name == "ImagesCount") value = 7;
    return S_OK;
}

void CPDFFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const common::Options& options) {
    const std::string text = readFile(sourceFile);
    const std::string firstLine = text.substr(0, text.find('\n'));
    // The signature includes the blank, so a first line of just "%PDF-1.4" asks for no password.
    if (const std::string_view signature = "%PDF-1.4 "; firstLine.starts_with(signature)) {
        if (textOf(options["Password"]) != firstLine.substr(signature.size())) {
            throw Failure(errorPassword, "the document needs its password");
        }
    }
    PagedFile::load(sourceFile, destinationFolder, options);
}

}  // namespace folioport
