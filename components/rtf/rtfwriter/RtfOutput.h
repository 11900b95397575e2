#pragma once

#include <cstdint>
#include <filesystem>
#include <list>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "components/rtf/modelNames.h"
#include "components/rtf/rtfwriter/EmbeddedFiles.h"
#include "document/model/RtfDocument.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::rtf {

/// RTF while it is written. Elements add themselves to the end of `text`; the bytes of files stand between two pieces
/// of text, and are read only when everything goes into the target.
class RtfOutput {
    struct FilePart {
        std::filesystem::path file;
        std::uint64_t start = 0;
        std::uint64_t size = UINT64_MAX;
        bool isHexadecimal = true;
    };
    using Piece = std::variant<std::string, FilePart>;

public:
    RtfOutput(const RtfDocument& rtfDocument, EmbeddedFiles& embeddedFiles)
        : document(rtfDocument), files(embeddedFiles) {}

    const RtfDocument& document;
    EmbeddedFiles& files;
    std::string text;

    /// The bytes of a file from `start` on, as hexadecimal digits.
    void addFile(std::filesystem::path file, std::uint64_t start = 0);

    /// Room for something that is known only later.
    using Place = std::list<Piece>::iterator;
    Place reservePlace();
    void fill(Place place, RtfOutput content);

    /// Moves the text so far into a file when it has become long.
    void saveMemory(common::ScratchFolder& scratch);
    void writeTo(BufferedFileWriter& target) const;

    /// Where the text stands that is being written.
    struct Position {
        const RtfParagraph* paragraph = nullptr;
        const RtfParagraphStyle* style = nullptr;  // of that paragraph
        std::size_t paragraphNumber = 0;
        int tableDepth = 0;
        bool isComplexScript = false;  // the last letters
    };
    Position position;
    std::size_t paragraphCount = 0;

    struct OpenField {
        std::size_t paragraphNumber = 0;  // of the paragraph in which it begins
        Shared<RtfCharProperty> format;
        bool hasResult = false;
        std::string bookmarks;  // found in its code, where they would be lost: they go before the result
    };
    std::vector<OpenField> openFields;

private:
    void endPiece();

    std::list<Piece> pieces_;
    std::size_t sizeInMemory_ = 0;  // of all pieces but `text`
    std::unique_ptr<BufferedFileWriter> savedText_;
};

}  // namespace folioport::rtf
