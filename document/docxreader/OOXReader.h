#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>

#include "document/docxreader/ReadingOptions.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

struct DocxReading;

/// Reads a pivot folder (an unpacked DOCX) into the document model: first the tables of the document, then the body,
/// whose items and sections go to a receiver one by one.
class OOXReader {
public:
    /// `document` is new and outlives the reader. Pictures and objects of the model are files of the pivot folder,
    /// which must stay until the receiver is done. `progress` gets rising values up to 1,000,000 and may throw to stop
    /// the work.
    OOXReader(const std::filesystem::path& pivotFolder, RtfDocument& document,
              std::function<void(std::int32_t)> progress = {}, ReadingOptions options = {});
    ~OOXReader();

    /// Throws Failure: errorFileAccess without a folder, errorFileFormat (with the part's name) when the main part is
    /// missing or no XML. Everything else that is missing or damaged is left out. A reader reads once.
    void Parse(ItemReceiver& receiver);
    /// Reads only the tables, and what the document says about itself.
    void ParseTables();

private:
    std::unique_ptr<DocxReading> reading_;
    std::function<void(std::int32_t)> progress_;
};

}  // namespace folioport::document
