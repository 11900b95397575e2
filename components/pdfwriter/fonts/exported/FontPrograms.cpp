/*
 * Embeds font programs in the document and remembers the descriptor entry of each by file and
 * format. A file seen before is answered without reading it; a new one is checked, converted if it
 * is Type 1, and stored as a stream.
 */
#include "components/pdfwriter/fonts/exported/FontPrograms.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "platform/files/files.h"

namespace folioport::pdfwriter {

const CPdfDict::Entry& FontPrograms::add(const std::filesystem::path& file, FontProgram::Format format) {
    std::error_code error;
    const std::pair key(std::filesystem::canonical(file, error), format);
    require(!error, CPdfError::fileOpen);
    if (const auto known = byFile_.find(key); known != byFile_.end()) return known->second;
    // The right side runs first, so a program that throws leaves no entry behind.
    return byFile_[key] = addBytes(readFile(file), format);
}

/// A reader that ran short of memory exports its fonts again, so equal programs are one stream.
CPdfDict::Entry FontPrograms::addBytes(std::string bytes, FontProgram::Format format) {
    require(!bytes.empty(), CPdfError::unsupportedFontType);
    const FontProgram program =
        format == FontProgram::Format::type1 ? type1Program(bytes) : FontProgram{format, std::move(bytes)};
    if (format == FontProgram::Format::openType) objects_.requireVersion(Version::pdf16);
    return {program.keyInDescriptor(),
            objects_.findOrAddStream(program.streamDictionary(), program.bytes, Compression::flate)};
}

}  // namespace folioport::pdfwriter
