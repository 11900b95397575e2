#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "components/pdfwriter/fonts/FontProgram.h"

namespace folioport::pdfwriter {

/// Adds the programs of exported fonts to a document. One that several fonts share is read once.
class FontPrograms {
public:
    explicit FontPrograms(CPdfXref& objects) : objects_(objects) {}

    CPdfXref& objects() { return objects_; }
    /// The entry that names it in a descriptor. Throws Failure for a file that can't be read or is no such program.
    const CPdfDict::Entry& add(const std::filesystem::path& file, FontProgram::Format format);

private:
    CPdfDict::Entry addBytes(std::string bytes, FontProgram::Format format);

    CPdfXref& objects_;
    std::map<std::pair<std::filesystem::path, FontProgram::Format>, CPdfDict::Entry> byFile_;
};

}  // namespace folioport::pdfwriter
