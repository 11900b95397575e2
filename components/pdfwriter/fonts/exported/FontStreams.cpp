/*
 * Stores the streams of fonts so that equal content gets one stream. Plain data is recognised by
 * its full bytes. Programs are looked up by file first, then by a digest of their content, so that
 * copies under other paths are still found.
 */
#include "components/pdfwriter/fonts/exported/FontStreams.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/digestOfBytes.h"
#include "platform/files/files.h"

namespace folioport::pdfwriter {

Reference FontStreams::addPlain(std::string data) {
    auto& [stored, reference] = *plainStreams_.try_emplace(std::move(data)).first;
    // An empty reference marks data that is new, or whose stream couldn't be added the last time.
    if (!reference) reference = objects_.addStream({}, stored, Compression::flate);
    return reference;
}

const CPdfDict::Entry& FontStreams::addProgram(const std::filesystem::path& file, FontProgram::Format format) {
    std::error_code error;
    const std::pair key(std::filesystem::canonical(file, error), format);
    require(!error, CPdfError::fileOpen);
    if (const auto known = programsByFile_.find(key); known != programsByFile_.end()) return known->second;
    return programsByFile_[key] = addProgramOnce(readFile(file), format);
}

/// A reader that ran short of memory exports its fonts again.
CPdfDict::Entry FontStreams::addProgramOnce(std::string bytes, FontProgram::Format format) {
    require(!bytes.empty(), CPdfError::unsupportedFontType);
    const FontProgram program =
        format == FontProgram::Format::type1 ? type1Program(bytes) : FontProgram{format, std::move(bytes)};
    if (format == FontProgram::Format::openType) objects_.requireVersion(Version::pdf16);
    // The digest is taken after the Type 1 conversion, so files that differ only before it share a
    // stream.
    Reference& stream = programsByDigest_[{digestOfBytes(program.bytes), format}];
    if (!stream) stream = objects_.addStream(program.streamDictionary(), program.bytes, Compression::flate);
    return {program.keyInDescriptor(), stream};
}

}  // namespace folioport::pdfwriter
