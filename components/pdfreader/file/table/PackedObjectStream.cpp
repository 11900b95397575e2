/*
 * Decodes an object stream once and cuts it into one text per object. The constructor's order
 * matters: the bytes come first, the pairs of number and offset are read from them, the ends
 * follow from all the starts, and the copy sorted by number is made last so that it has the ends
 * too. Lookups try the given index first and fall back on that copy.
 */
#include "components/pdfreader/file/table/PackedObjectStream.h"

#include "components/pdfreader/file/PdfLexer.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

// This also keeps places in the stream within the 32 bits that a Member has for them.
constexpr std::size_t largestObjectStream = 256 << 20;
constexpr std::size_t largestUnmeasuredObjectStream = 8 << 20;

/// What "First" should say: it lies behind the pairs of numbers.
std::int64_t placeOfFirstObject(std::string_view bytes, std::int64_t count) {
    MemoryStream pairs(bytes);
    PdfLexer lexer(pairs);
    // Counting matters, since the first object may itself be a number. For one pair, "7 0 <<"
    // gives 4.
    for (std::int64_t index = 0; index < 2 * count && lexer.nextInteger(); ++index) {
    }
    lexer.skipSpace();
    return pairs.tell();
}

}  // namespace

PackedObjectStream::PackedObjectStream(const PdfObject& stream, std::int32_t mostObjects) {
    const PdfObject& first = stream.dictGet("First");
    const std::int64_t count = std::min(stream.dictGet("N").asInt(), mostObjects);
    readBytes(*stream.openStream());
    readMembers(count, first.isInt() && first.asInt() >= 0 ? first.asInt() : placeOfFirstObject(bytes_, count));
    findEnds();
    membersByNumber_ = members_;
    // Stable, so that a lookup by number finds the first of several members with the same number.
    std::ranges::stable_sort(membersByNumber_, {}, &Member::number);
}

std::optional<std::string_view> PackedObjectStream::textOf(std::size_t index, std::int32_t number) const {
    const Member* member = index < members_.size() ? &members_[index] : nullptr;
    if (!member || member->number != number) {
        const auto found = std::ranges::lower_bound(membersByNumber_, number, {}, &Member::number);
        if (found == membersByNumber_.end() || found->number != number) return std::nullopt;
        member = &*found;
    }
    // A view into bytes_, valid only as long as this PackedObjectStream.
    return std::string_view(bytes_).substr(member->start, member->end - member->start);
}

// A large stream is measured before memory is taken for it; one that is too large gives nothing.
void PackedObjectStream::readBytes(Stream& decoded) {
    std::string start = decoded.readAll(largestUnmeasuredObjectStream);
    // 20 MiB of data are read for 8 and skipped for 12, then decoded again into exactly 20. When
    // nothing was left to skip, the first read has it all.
    decodedSize_ = start.size() + decoded.skip(largestObjectStream);
    if (decodedSize_ == start.size()) {
        bytes_ = std::move(start);
    } else if (decodedSize_ <= largestObjectStream) {
        bytes_.resize(decodedSize_);
        decoded.rewind();
        decoded.read({reinterpret_cast<std::uint8_t*>(bytes_.data()), bytes_.size()});
    }
}

void PackedObjectStream::readMembers(std::int64_t count, std::int64_t first) {
    const std::int64_t size = std::ssize(bytes_);
    // The window ends at the first object, so that its text isn't taken for more pairs.
    MemoryStream pairs(bytes_, 0, std::min(first, size));
    PdfLexer lexer(pairs);
    while (std::ssize(members_) < count) {
        const std::int64_t number = lexer.nextInteger().value_or(-1);
        const std::int64_t offset = lexer.nextInteger().value_or(-1);
        // With 100 bytes and the first object at 20, offset 80 still passes and gives an empty
        // text, while 81 ends the list. If "First" lies behind the end, the difference is negative
        // and no offset passes.
        if (number < 0 || offset < 0 || offset > size - first) return;
        members_.push_back({nearestInt32(number), static_cast<std::uint32_t>(first + offset), 0});
    }
}

// No two objects share a byte: of those that begin at one place, the last has it.
void PackedObjectStream::findEnds() {
    // Offsets may come in any order, and sorting pointers leaves members_ in the order of their
    // indexes.
    std::vector<Member*> byStart;
    for (Member& member : members_) byStart.push_back(&member);
    std::ranges::stable_sort(byStart, {}, &Member::start);
    for (std::size_t i = 0; i < byStart.size(); ++i) {
        // Starts 20, 20 and 50 in 100 bytes get the ends 20, 50 and 100.
        byStart[i]->end = i + 1 < byStart.size() ? byStart[i + 1]->start : bytes_.size();
    }
}

}  // namespace folioport::pdfreader
