#pragma once

#include "components/pdfreader/streams/BaseStream.h"

namespace folioport::pdfreader {

/// Bytes in memory, which must outlive it. Its window is all that is left.
class MemoryStream final : public BaseStream {
public:
    explicit MemoryStream(std::string_view bytes) : MemoryStream(bytes, 0, std::ssize(bytes)) {}
    MemoryStream(std::string_view bytes, std::int64_t start, std::int64_t end)
        : BaseStream(start, end), bytes_(bytes) {}

private:
    Bytes blockAt(std::int64_t position, std::int64_t limit) override {
        return bytesOf(bytes_.substr(position, limit - position));
    }
    std::unique_ptr<BaseStream> piece(std::int64_t start, std::int64_t end) const override {
        return std::make_unique<MemoryStream>(bytes_, start, end);
    }

    std::string_view bytes_;
};

}  // namespace folioport::pdfreader
