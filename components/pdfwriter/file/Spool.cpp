/*
 * Stores bytes as one run that begins in a file and goes on in `buffer_`, and gives them back by
 * place. append fills the buffer up to its limit; bytes that would pass it send the buffer and
 * then themselves to the file. A place counts from the start of the run, so it stays true when its
 * bytes move to the file.
 */
#include "components/pdfwriter/file/Spool.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include <fcntl.h>
#include <unistd.h>

#include "components/pdfwriter/file/CPdfError.h"
#include "platform/files/files.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t spoolMemory = 1024 * 1024;
constexpr std::uint64_t spoolPiece = 256 * 1024;

Failure spoolFailure(CPdfError error, int reason) {
    return failure(error, fileFailure("temporary file", reason).text());
}

/// -1, with the reason in errno, when there is none to be had.
Descriptor namelessFile() {
    const std::filesystem::path name = MakeSystemTempFileName();
    if (name.empty()) return Descriptor(-1);
    Descriptor file(open(name.c_str(), O_RDWR | O_CLOEXEC | O_NOFOLLOW));
    // The open descriptor keeps the file alive, and the system frees it once that closes, however
    // the program ends.
    unlink(name.c_str());
    return file;
}

}  // namespace

Spool::Place Spool::append(std::string_view bytes) {
    requireIntact();
    // With 1,000,000 bytes buffered and no file yet, 100,000 more would pass 1,048,576: the place
    // is {1000000, 100000}, and the file then holds 1,100,000 bytes.
    const Place place{fileSize_ + buffer_.size(), bytes.size()};
    if (buffer_.size() + bytes.size() <= spoolMemory) {
        buffer_ += bytes;
    } else {
        writeToFile(buffer_);
        buffer_.clear();
        writeToFile(bytes);
    }
    return place;
}

void Spool::copy(Place place, const ByteSink& sink) const {
    // The buffer moves out whole, so a place lies either all in it or all in the file.
    if (place.start >= fileSize_) return sink(std::string_view(buffer_).substr(place.start - fileSize_, place.size));
    std::string piece(std::min(place.size, spoolPiece), '\0');
    while (place.size > 0) {
        // pread leaves the file's own position at the end, where the next write goes on.
        const ssize_t count = pread(file_, piece.data(), std::min(place.size, spoolPiece), place.start);
        if (count < 0 && errno == EINTR) continue;
        // A count of 0 means that the file ends too early; errno says nothing then, so EIO stands
        // in.
        if (count <= 0) throw spoolFailure(CPdfError::fileIo, count < 0 ? errno : EIO);
        sink(std::string_view(piece).substr(0, count));
        place.start += count;
        place.size -= count;
    }
}

void Spool::writeToFile(std::string_view bytes) {
    if (file_ < 0) file_ = namelessFile();
    if (file_ < 0) lose(spoolFailure(CPdfError::fileWrite, errno));
    if (const int reason = writeAll(file_, bytes)) lose(spoolFailure(CPdfError::fileIo, reason));
    fileSize_ += bytes.size();
}

// Kept for later appends too: after a write that failed halfway, new places would no longer match
// the file.
void Spool::lose(Failure failure) {
    loss_ = std::move(failure);
    throw *loss_;
}

}  // namespace folioport::pdfwriter
