#pragma once

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// The decoded bytes of an object stream, and where its objects begin. Any thread may parse them.
class PackedObjectStream {
public:
    /// A damaged stream has the objects up to the damage.
    PackedObjectStream(const PdfObject& stream, std::int32_t mostObjects);

    std::size_t objectCount() const { return members_.size(); }
    std::int32_t numberAt(std::size_t index) const { return members_[index].number; }
    /// The text of the object of that number, also when it stands at another index; nothing when it isn't there.
    std::optional<std::string_view> textOf(std::size_t index, std::int32_t number) const;

    /// Also of a stream that was too large to keep.
    std::size_t decodedSize() const { return decodedSize_; }
    std::size_t byteSize() const { return bytes_.capacity() + 2 * members_.size() * sizeof(Member); }

private:
    struct Member {
        std::int32_t number;
        std::uint32_t start;
        std::uint32_t end;
    };

    void readBytes(Stream& decoded);
    void readMembers(std::int64_t count, std::int64_t first);
    void findEnds();

    std::string bytes_;
    std::size_t decodedSize_ = 0;
    std::vector<Member> members_;
    std::vector<Member> membersByNumber_;
};

}  // namespace folioport::pdfreader
