#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>

#include "components/pdfwriter/fonts/definitions/FontProgram.h"

namespace folioport::pdfwriter {

/// Adds the streams of exported fonts to a document; what several fonts share is stored once.
class FontStreams {
public:
    explicit FontStreams(CPdfXref& objects) : objects_(objects) {}

    CPdfXref& objects() { return objects_; }
    /// A stream that has nothing in its dictionary.
    Reference addPlain(std::string data);
    /// The entry that names it in a descriptor. Throws Failure for a file that can't be read or is no such program.
    const CPdfDict::Entry& addProgram(const std::filesystem::path& file, FontProgram::Format format);

private:
    CPdfDict::Entry addProgramOnce(std::string bytes, FontProgram::Format format);

    CPdfXref& objects_;
    std::unordered_map<std::string, Reference> plainStreams_;
    std::map<std::pair<std::filesystem::path, FontProgram::Format>, CPdfDict::Entry> programsByFile_;
    std::map<std::pair<std::string, FontProgram::Format>, Reference> programsByDigest_;
};

}  // namespace folioport::pdfwriter
