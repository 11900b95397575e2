/*
 * Keeps a sliding piece of a text from a file, a string or a function as valid UTF-8. begin()
 * reads the first block and decodes a foreign encoding; later letGo() moves the start forward, and
 * readMore() throws away what lies before it and reads on. New text goes through clean(), which
 * holds back the bytes of a split character until the others arrive. lines_ counts the line breaks
 * thrown away, so that a failure can still name its line.
 */
#include "platform/xml/XmlWindow.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

#include <sys/mman.h>
#include <unistd.h>

#include "platform/files/Descriptor.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"
#include "platform/xml/xmlText.h"

namespace folioport {

namespace {

constexpr std::size_t blockSize = 256 << 10;

/// Hands out a text from memory, whose pages go back to the system behind it.
class PassingText {
public:
    explicit PassingText(std::string text) : text_(std::move(text)) {}

    std::size_t read(char* buffer, std::size_t size) {
        size = std::min(size, text_.size() - used_);
        std::memcpy(buffer, text_.data() + used_, size);
        used_ += size;
        giveBack();
        return size;
    }

private:
    void giveBack() {
        const std::size_t pageSize = sysconf(_SC_PAGESIZE);
        void* first = text_.data() + givenBack_;
        std::size_t room = used_ - givenBack_;
        if (room < blockSize || !std::align(pageSize, pageSize, first, room)) return;
        // Only whole pages can go: std::align has moved the start up to a page and shortened the
        // room, so with pages of 4096 a room of 10000 bytes gives back 8192. Their contents are
        // lost, so used_ must never go back.
        madvise(first, room / pageSize * pageSize, MADV_DONTNEED);
        givenBack_ = static_cast<char*>(first) - text_.data() + room / pageSize * pageSize;
    }

    std::string text_;
    std::size_t used_ = 0;
    std::size_t givenBack_ = 0;
};

/// The bytes at the end of `text` that are only the beginning of a character.
std::size_t unfinishedLength(std::string_view text) {
    for (std::size_t length = 1; length <= std::min<std::size_t>(text.size(), 3); ++length) {
        const auto byte = static_cast<unsigned char>(text[text.size() - length]);
        // When a three-byte character is cut after two bytes, its first byte is met at length 2,
        // and 2 < 3 answers 2. When it is whole, that byte is met at 3 and the answer is 0.
        if (byte >= 0xC0) return length < (byte < 0xE0 ? 2U : byte < 0xF0 ? 3U : 4U) ? length : 0;
        if (byte < 0x80) break;
    }
    return 0;
}

}  // namespace

XmlWindow::XmlWindow(const std::filesystem::path& file) : name_(file.string() + ": ") {
    const auto descriptor = std::make_shared<Descriptor>(openRegular(file));
    size_ = sizeOf(*descriptor);
    read_ = [=](char* buffer, std::size_t size) { return readSome(*descriptor, buffer, size, file); };
    begin();
}

XmlWindow::XmlWindow(std::string text) : size_(text.size()) {
    // Shared, since a stored function has to be copyable and its copies have to go on from the
    // same position.
    const auto passing = std::make_shared<PassingText>(std::move(text));
    read_ = [=](char* buffer, std::size_t size) { return passing->read(buffer, size); };
    begin();
}

XmlWindow::XmlWindow(std::function<std::size_t(char*, std::size_t)> read) : read_(std::move(read)) { begin(); }

void XmlWindow::begin() {
    readBytes(blockSize);
    // Decoding takes the whole text at once, so it is read to the end first, each time as much
    // again as is there.
    if (!foreignEncodingOf(text_).empty()) {
        while (!isComplete_) readBytes(text_.size());
        try {
            toUtf8(text_);
        } catch (const Failure& failure) {
            throw Failure(failure.code(), name_ + failure.text());
        }
    }
    clean(0);
    if (text_.starts_with(byteOrderMark)) begin_ = byteOrderMark.size();
    if (!trim(std::string_view(text_).substr(begin_, 1000)).starts_with('<')) fail("no XML");
}

bool XmlWindow::readMore() {
    if (isComplete_) return false;
    lines_ += lineBreaks(std::string_view(text_).substr(0, begin_));
    text_.erase(0, std::exchange(begin_, 0));
    // Taken before the held-back bytes are added, so that clean() checks them together with the
    // new ones.
    const std::size_t known = text_.size();
    text_ += std::exchange(unfinished_, {});
    readBytes(std::max(blockSize, known));
    clean(known);
    return true;
}

// For a file of 1000 bytes the first call asks for 1001; the 1000 that come are fewer, which
// completes the text.
void XmlWindow::readBytes(std::size_t size) {
    // One byte more than there should be shows the end without another call.
    if (size_ > 0) size = std::min<std::uint64_t>(size, bytesRead_ < size_ ? size_ - bytesRead_ + 1 : 1);
    const std::size_t known = text_.size();
    // Room that isn't used yet costs nothing, a move does.
    if (text_.capacity() < known + size && known > 0) reserveLarge(text_, 4 * (known + size));
    text_.resize(known + size);
    const std::size_t count = read_(text_.data() + known, size);
    text_.resize(known + count);
    bytesRead_ += count;
    isComplete_ = count < size;
}

void XmlWindow::clean(std::size_t from) {
    // For the parser a zero ends the text.
    if (const std::size_t zero = text_.find('\0', from); zero != std::string::npos) {
        text_.resize(zero);
        isComplete_ = true;
    }
    // At the end nothing more can arrive, so a split character stays in and is replaced below.
    if (!isComplete_) {
        const std::size_t length = unfinishedLength(std::string_view(text_).substr(from));
        unfinished_ = text_.substr(text_.size() - length);
        text_.resize(text_.size() - length);
    }
    const std::string_view fresh = std::string_view(text_).substr(from);
    if (!isUtf8(fresh)) text_.replace(from, std::string::npos, validUtf8(fresh));
}

double XmlWindow::progress() const {
    // While size_ is 0, the bytes read so far stand for the whole. Decoded or replaced text can be
    // longer than its bytes were, so the difference is kept from falling below zero.
    return static_cast<double>(bytesRead_ - std::min<std::uint64_t>(size(), bytesRead_)) /
           static_cast<double>(std::max<std::uint64_t>(size_, bytesRead_));
}

void XmlWindow::fail(const std::string& problem) const { throw Failure(errorFileFormat, name_ + problem); }

void XmlWindow::fail(const std::string& problem, std::size_t place) const {
    if (place == size() && place > 0) --place;  // the line that ends there
    const std::size_t line = 1 + lines_ + lineBreaks(std::string_view(text_).substr(0, begin_ + place));
    fail("line " + std::to_string(line) + ": " + problem);
}

}  // namespace folioport
