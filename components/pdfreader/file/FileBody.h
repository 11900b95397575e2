#pragma once

#include "components/pdfreader/file/KeywordIndex.h"
#include "components/pdfreader/objects/PdfObject.h"
#include "platform/object/Lazy.h"

namespace folioport::pdfreader {

/// The bytes of a PDF file from its header on, for any number of threads. Positions are those of the base stream.
class FileBody {
public:
    explicit FileBody(std::unique_ptr<BaseStream> bytes);

    /// The number in the header; 0 without one.
    double version() const { return version_; }
    /// Of the header, from which the offsets in the file count.
    std::int64_t start() const { return bytes_->startOffset(); }
    std::int64_t end() const { return bytes_->endOffset(); }
    std::int64_t positionOf(std::int64_t offset) const {
        return offset < 0 || offset > end() - start() ? end() : start() + offset;
    }

    std::unique_ptr<BaseStream> from(std::int64_t position) const { return bytes_->subStream(position); }
    std::unique_ptr<BaseStream> between(std::int64_t first, std::int64_t limit) const {
        return bytes_->subStream(first, limit - first);
    }
    std::string textBetween(std::int64_t first, std::int64_t limit) const;
    /// The first call reads the whole file.
    std::int64_t next(FileKeyword keyword, std::int64_t position) const;

    /// Whether "endstream" follows so many bytes.
    bool lengthHolds(std::int64_t dataStart, const PdfObject& length) const;
    /// Where the data of a stream end: by its Length when that holds, else by the keywords.
    std::int64_t dataEnd(std::int64_t dataStart, const PdfObject& length) const;

private:
    void scanHeader();

    std::unique_ptr<BaseStream> bytes_;
    double version_ = 0;
    Lazy<KeywordIndex> keywords_;
};

}  // namespace folioport::pdfreader
