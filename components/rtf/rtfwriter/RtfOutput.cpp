#include "components/rtf/rtfwriter/RtfOutput.h"

#include <algorithm>
#include <cerrno>
#include <utility>

#include <unistd.h>

#include "platform/files/Descriptor.h"
#include "platform/object/Failure.h"
#include "platform/text/hexadecimal.h"

namespace folioport::rtf {

void RtfOutput::endPiece() {
    if (text.empty()) return;
    sizeInMemory_ += text.size();
    pieces_.emplace_back(std::exchange(text, {}));
}

void RtfOutput::addFile(std::filesystem::path file, std::uint64_t start) {
    endPiece();
    pieces_.emplace_back(FilePart{std::move(file), start});
}

RtfOutput::Place RtfOutput::reservePlace() {
    endPiece();
    return pieces_.emplace(pieces_.end());
}

void RtfOutput::fill(Place place, RtfOutput content) {
    content.endPiece();
    sizeInMemory_ += content.sizeInMemory_;
    pieces_.splice(place, content.pieces_);
}

void RtfOutput::saveMemory(common::ScratchFolder& scratch) {
    // Most documents need no file. Once there is one, it gets pieces that the processor still has in its cache.
    constexpr std::size_t most = 8 << 20, mostBesideFile = 512 << 10;
    if (sizeInMemory_ + text.size() < (savedText_ ? mostBesideFile : most)) return;
    if (!savedText_) savedText_ = std::make_unique<BufferedFileWriter>(scratch.newFile());
    const auto save = [&](const std::string& held) {
        const std::uint64_t start = savedText_->GetPosition();
        savedText_->Write(held);
        return FilePart{savedText_->path(), start, held.size(), false};
    };
    for (Piece& piece : pieces_) {
        const std::string* held = std::get_if<std::string>(&piece);
        if (held && !held->empty()) piece = save(*held);  // an empty one keeps a place
    }
    if (!text.empty()) pieces_.emplace_back(save(text));
    text.clear();  // but its memory stays
    savedText_->Flush();
    sizeInMemory_ = 0;
}

void RtfOutput::writeTo(BufferedFileWriter& target) const {
    std::string block(256 * 1024, '\0');
    std::string digits;
    for (const Piece& piece : pieces_) {
        const FilePart* part = std::get_if<FilePart>(&piece);
        if (!part) {
            target.Write(std::get<std::string>(piece));
            continue;
        }
        const Descriptor source = openRegular(part->file);
        std::uint64_t position = part->start;
        for (std::uint64_t left = part->size; left > 0;) {
            const ssize_t count =
                pread(source, block.data(), std::min<std::uint64_t>(block.size(), left), static_cast<off_t>(position));
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) throw fileFailure(part->file, errno);
            if (count == 0) break;
            const std::string_view bytes(block.data(), count);
            if (part->isHexadecimal) {
                digits.clear();
                appendHexadecimal(digits, bytes);
                target.Write(digits);
            } else {
                target.Write(bytes);
            }
            position += count;
            left -= count;
        }
    }
    target.Write(text);
}

}  // namespace folioport::rtf
