#pragma once

#include <string>

#include "components/pdfwriter/file/CPdfXref.h"

namespace folioport::pdfwriter {

/// A font program as a PDF embeds it.
struct FontProgram {
    enum class Format { type1, type1C, cidType0C, trueType, openType };

    Format format;
    std::string bytes;
    std::size_t headSize = 0;  // of Type 1: the clear text before and after the enciphered part
    std::size_t tailSize = 0;

    const char* keyInDescriptor() const;
    CPdfDict streamDictionary() const;
    /// Writes the stream, and names it in a font's descriptor.
    void write(FileWriter& file, CPdfDict& descriptor, Compression compression) const;
};

/// Finds the sections of a Type 1 program; the segment headers of a PFB file are taken out. Throws unsupportedType1Font
/// when it has no enciphered part; the tail may be missing.
FontProgram type1Program(std::string_view file);

}  // namespace folioport::pdfwriter
