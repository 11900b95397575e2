/*
 * Splits Type 1 programs into head, enciphered middle and tail, and writes programs of all formats
 * as streams. type1Program() goes by segment headers if the file has them, else by marks in the
 * text. write() then stores the bytes with the lengths or subtype of their format, and enters the
 * stream in the font's descriptor.
 */
#include "components/pdfwriter/fonts/FontProgram.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "platform/files/littleEndian.h"

namespace folioport::pdfwriter {
namespace {

constexpr char pfbMark = '\x80';
constexpr char pfbBinary = 2;
constexpr char pfbEnd = 3;
constexpr std::size_t pfbHeaderSize = 6;
constexpr int zerosOfType1Tail = 512;

FontProgram joinPfbSegments(std::string_view file) {
    FontProgram program{FontProgram::Format::type1};
    std::size_t binaryEnd = 0;
    // Ends at the end mark, at a foreign byte or when no whole header is left; what follows is
    // dropped.
    while (file.size() >= pfbHeaderSize && file[0] == pfbMark && file[1] != pfbEnd) {
        const std::size_t size = numberAt(file, 2);
        // The loop's condition keeps the subtraction from wrapping. Without this check,
        // remove_prefix() could go past the end of the file.
        require(size <= file.size() - pfbHeaderSize, CPdfError::unsupportedType1Font);
        program.bytes += file.substr(pfbHeaderSize, size);
        // Must come before the next line, which lets the head grow only until binary data appears.
        // Segments of 1000 text, 5000 and 3000 binary and 532 text bytes give a head of 1000, a
        // binary end of 9000 and a tail of 532.
        if (file[1] == pfbBinary) binaryEnd = program.bytes.size();
        if (binaryEnd == 0) program.headSize = program.bytes.size();
        file.remove_prefix(pfbHeaderSize + size);
    }
    // Also refuses a file that begins with binary data, as its head is empty.
    require(program.headSize > 0 && binaryEnd > 0, CPdfError::unsupportedType1Font);
    program.tailSize = program.bytes.size() - binaryEnd;
    return program;
}

/// The head ends behind "eexec"; the tail is "cleartomark" with the lines of zeros before it.
FontProgram findType1Sections(std::string_view file) {
    constexpr std::string_view headMark = "eexec", blanks = " \t\r\n";
    const std::size_t mark = file.find(headMark);
    require(mark != std::string_view::npos, CPdfError::unsupportedType1Font);
    // Blanks behind the mark belong to the head.
    const std::size_t headSize = file.find_first_not_of(blanks, mark + headMark.size());
    require(headSize != std::string_view::npos, CPdfError::unsupportedType1Font);

    // Searched from the end, as the tail is the last section.
    std::size_t tail = file.rfind("cleartomark");
    if (tail == std::string_view::npos || tail < headSize)
        return {FontProgram::Format::type1, std::string(file), headSize};
    // Goes back over at most 512 zeros and the blanks between them, so that a '0' at the end of
    // the enciphered data isn't taken for one more. It can't pass the head: before headSize the
    // first byte that is no blank is the "c" of "eexec".
    for (int zeros = 0; zeros < zerosOfType1Tail; ++zeros) {
        const std::size_t previous = file.find_last_not_of(blanks, tail - 1);
        if (file[previous] != '0') break;
        tail = previous;
    }
    return {FontProgram::Format::type1, std::string(file), headSize, file.size() - tail};
}

}  // namespace

const char* FontProgram::keyInDescriptor() const {
    // The formats under "FontFile3" are told apart by the "Subtype" in their stream.
    return format == Format::type1 ? "FontFile" : format == Format::trueType ? "FontFile2" : "FontFile3";
}

CPdfDict FontProgram::streamDictionary() const {
    switch (format) {
        case Format::type1:
            // The three lengths add up to the size of the bytes before compression: 9532 with a
            // head of 1000 and a tail of 532 leaves 8000 for the middle.
            return {{"Length1", headSize}, {"Length2", bytes.size() - headSize - tailSize}, {"Length3", tailSize}};
        case Format::trueType: return {{"Length1", bytes.size()}};
        case Format::type1C: return {{"Subtype", Name{"Type1C"}}};
        case Format::cidType0C: return {{"Subtype", Name{"CIDFontType0C"}}};
        default: return {{"Subtype", Name{"OpenType"}}};
    }
}

void FontProgram::write(FileWriter& file, CPdfDict& descriptor, Compression compression) const {
    // Changes the caller's dictionary, which therefore must not be written yet.
    descriptor.Add(keyInDescriptor(), file.addStream(streamDictionary(), bytes, compression));
}

FontProgram type1Program(std::string_view file) {
    return file.starts_with(pfbMark) ? joinPfbSegments(file) : findType1Sections(file);
}

}  // namespace folioport::pdfwriter
