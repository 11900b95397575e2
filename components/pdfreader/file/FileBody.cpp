/*
 * Finds the header of a PDF file, makes it the start of all offsets, and determines where stream
 * data end. dataEnd trusts a Length that lengthHolds confirms; otherwise it turns to the keyword
 * index, which next builds on first use.
 */
#include "components/pdfreader/file/FileBody.h"

#include "components/pdfreader/file/PdfLexer.h"
#include "platform/text/numbers.h"

namespace folioport::pdfreader {

FileBody::FileBody(std::unique_ptr<BaseStream> bytes) : bytes_(std::move(bytes)) { scanHeader(); }

void FileBody::scanHeader() {
    constexpr std::string_view mark = "%PDF-";
    constexpr std::int64_t reach = 1024;
    constexpr std::int64_t longestVersion = 16;
    const std::size_t place = textBetween(start(), start() + reach).find(mark);
    if (place == std::string::npos) return;
    // Junk before the header is left out from here on, so start() in the next line is already the
    // header's place.
    bytes_->shiftStart(static_cast<std::int64_t>(place));
    version_ = leadingReal(textBetween(start() + std::ssize(mark), start() + longestVersion));
}

std::string FileBody::textBetween(std::int64_t first, std::int64_t limit) const {
    return between(std::max(first, start()), limit)->readAll(std::string::npos);
}

std::int64_t FileBody::next(FileKeyword keyword, std::int64_t position) const {
    return keywords_.get([this] { return std::make_unique<KeywordIndex>(*bytes_); }).next(keyword, position);
}

bool FileBody::lengthHolds(std::int64_t dataStart, const PdfObject& length) const {
    constexpr std::string_view keyword = "endstream";
    constexpr std::int64_t reach = 256;
    // Subtracting from the end instead of adding to dataStart keeps a huge Length from
    // overflowing.
    if (!length.isInt() || length.asInt64() < 0 || length.asInt64() > end() - dataStart) return false;
    // The short stream also bounds the skipping of white space.
    const auto rest = bytes_->subStream(dataStart + length.asInt64(), reach);
    while (PdfLexer::isSpace(rest->peekByte())) rest->consume(1);
    return rest->readAll(keyword.size()) == keyword;
}

std::int64_t FileBody::dataEnd(std::int64_t dataStart, const PdfObject& length) const {
    if (lengthHolds(dataStart, length)) return dataStart + length.asInt64();
    const std::int64_t endstream = next(FileKeyword::endstream, dataStart);
    const std::int64_t endobj = next(FileKeyword::endobj, dataStart);
    // An endstream behind the start of another object belongs to that one. With endobj at 500, the
    // next obj at 520 and endstream at 900, the data end at 500.
    const bool hasOwnEndstream = endstream < end() && endstream < next(FileKeyword::obj, endobj);
    std::int64_t limit = hasOwnEndstream ? endstream : endobj;
    if (limit == end()) return limit;
    const std::string last = textBetween(std::max(limit - 2, dataStart), limit);
    // The line end before the keyword isn't data. "\r\n" loses one byte here and the other below;
    // a single "\r" or "\n" loses just one.
    if (last == "\r\n") --limit;
    return last.ends_with('\n') || last.ends_with('\r') ? limit - 1 : limit;
}

}  // namespace folioport::pdfreader
