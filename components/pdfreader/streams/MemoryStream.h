#pragma once

#include "components/pdfreader/streams/BaseStream.h"

namespace folioport::pdfreader {

/// Bytes in memory, which must outlive it. Its window is all that is left.
class MemoryStream final : public BaseStream {
public:
    explicit MemoryStream(std::string_view bytes) : MemoryStream(bytes, 0, std::ssize(bytes)) {}
    MemoryStream(std::string_view bytes, std::int64_t start, std::int64_t end)
        : BaseStream(start, end), bytes_(bytes) {}

    /// One that keeps its bytes; it must outlive its sub-streams.
    static std::unique_ptr<MemoryStream> owning(std::string bytes) {
        auto owned = std::make_unique<const std::string>(std::move(bytes));
        auto stream = std::make_unique<MemoryStream>(*owned);
        stream->owned_ = std::move(owned);
        return stream;
    }

private:
    Bytes blockAt(std::int64_t position, std::int64_t limit) override {
        return bytesOf(bytes_.substr(position, limit - position));
    }
    std::unique_ptr<BaseStream> piece(std::int64_t start, std::int64_t end) const override {
        return std::make_unique<MemoryStream>(bytes_, start, end);
    }

    std::string_view bytes_;
    std::unique_ptr<const std::string> owned_;
};

}  // namespace folioport::pdfreader
