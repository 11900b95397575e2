#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <stop_token>
#include <string>
#include <string_view>

namespace folioport::pdfreader {

using Bytes = std::span<const std::uint8_t>;

inline Bytes bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view textOf(Bytes bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

enum StreamKind {
    streamFile,
    streamASCIIHex,
    streamASCII85,
    streamLZW,
    streamRunLength,
    streamCCITTFax,
    streamDCT,
    streamFlate,
    streamJBIG2,
    streamJPX,
    streamOther
};

/// What the header of a JPEG or JPEG 2000 says of the bytes that its decoder gives.
struct ImageParameters {
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int32_t components = 0;
    std::int32_t bits = 0;
};

/// A source of bytes for one reader. It shows a window of ready bytes and is told how many were used. Nothing in it
/// throws: damage, a bound and a stop request end the data.
class Stream {
public:
    static constexpr int end = -1;

    Stream() = default;
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;
    virtual ~Stream() = default;

    /// Empty only at the end. The bytes stay until the window is used up and more are asked for.
    Bytes window() { return isReady() ? Bytes(next_, limit_) : Bytes(); }
    /// At most as many as the window has.
    void consume(std::size_t count) { next_ += count; }
    /// Makes bytes unread again, as far as they came from the present window.
    void giveBack(std::size_t count) { next_ -= std::min<std::size_t>(count, next_ - first_); }

    int readByte() { return isReady() ? *next_++ : end; }
    int peekByte() { return isReady() ? *next_ : end; }
    /// Answer how many bytes there were: fewer only at the end.
    std::size_t read(std::span<std::uint8_t> target);
    std::size_t skip(std::size_t count);
    /// What is left, cut at the limit.
    std::string readAll(std::size_t limit);
    /// Up to CR, LF or both, which are dropped; a longer line goes on in the next call. Nothing at the end.
    std::optional<std::string> readLine(std::size_t limit);

    /// A new stream is at its start already.
    void rewind();
    /// Frees what a decoder keeps for another pass.
    virtual void finish() {}
    /// Whether a filter was unknown, or ended on damage, a bound or a stop request.
    virtual bool failed() const { return false; }
    /// In nanoseconds, what a decoder has done before its first byte came, which the number of its bytes doesn't tell.
    virtual double costOfStart() const { return 0; }
    /// For this stream and all below it.
    void setStopToken(std::stop_token stop);

    virtual StreamKind streamKind() const { return streamOther; }
    /// What a filter reads; null for the others.
    virtual Stream* sourceStream() const { return nullptr; }
    /// The bottom of the chain.
    Stream& baseStream();
    /// Reads only the header, and leaves the position as it is.
    virtual std::optional<ImageParameters> imageParameters() { return std::nullopt; }

    // For whoever writes PostScript. `filters/postscript` answers them for all decoders.

    /// The filters that make a PostScript interpreter of this level decode the chain; nothing when it has none.
    std::optional<std::string> postScriptFilterText(int level, std::string_view indent) const;
    virtual bool producesBinary(bool last) const;
    bool encodes() const;

protected:
    /// The next bytes, which stay until the next call. Empty at the end; after that it isn't called before a restart.
    virtual Bytes nextBlock() = 0;
    virtual void restart() = 0;

    /// For decoders that work long on one block.
    bool stopRequested() const { return stop_.stop_requested(); }
    const std::stop_token& stopToken() const { return stop_; }
    /// How many bytes of the last block are not used yet.
    std::size_t unread() const { return limit_ - next_; }
    /// For a stream that was moved to another place.
    void dropWindow();

private:
    bool isReady() { return next_ != limit_ || advance(); }
    bool advance();

    const std::uint8_t* first_ = nullptr;
    const std::uint8_t* next_ = nullptr;
    const std::uint8_t* limit_ = nullptr;
    bool ended_ = false;
    std::stop_token stop_;
};

}  // namespace folioport::pdfreader
