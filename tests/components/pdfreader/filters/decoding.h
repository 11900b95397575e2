#pragma once

#include <random>

#include <gtest/gtest.h>
#include <zlib.h>

#include "components/pdfreader/filters/applyFilters.h"
#include "components/pdfreader/streams/EmbedStream.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "tests/components/pdfreader/PdfText.h"

namespace folioport::pdfreader {

constexpr std::size_t everything = 1 << 30;

/// The decoders that the entries of a dictionary name, over bytes of their own.
class Chain {
public:
    Chain(const std::string& entries, std::string encoded)
        : object_(streamObject("<<" + entries + ">>", std::move(encoded))), stream_(object_.openStream()) {}

    Stream* operator->() const { return stream_.get(); }

private:
    PdfObject object_;
    std::unique_ptr<Stream> stream_;
};

inline std::string decoded(const std::string& entries, std::string encoded) {
    return Chain(entries, std::move(encoded))->readAll(everything);
}

/// Gives its bytes in small windows, and forgets each with the next.
class Trickle final : public Stream {
public:
    Trickle(std::string bytes, std::size_t step) : bytes_(std::move(bytes)), step_(step) {}

private:
    Bytes nextBlock() override {
        if (position_ == bytes_.size()) return {};
        window_ = bytes_.substr(position_, step_);
        position_ += window_.size();
        return bytesOf(window_);
    }
    void restart() override { position_ = 0; }

    std::string bytes_;
    std::size_t step_;
    std::size_t position_ = 0;
    std::string window_;
};

/// What holds for all sound data with an end mark: a second pass gives the same, and inside a page's content they
/// leave what follows them, wherever its windows end.
inline void expectDecoding(const std::string& entries, const std::string& encoded, const std::string& expected) {
    SCOPED_TRACE(entries);
    const Chain chain(entries, encoded);
    chain->skip(expected.size() / 2);
    chain->rewind();
    EXPECT_TRUE(chain->readAll(everything) == expected);
    EXPECT_FALSE(chain->failed());

    const PdfObject dictionary = parsed("<<" + entries + ">>");
    for (const std::size_t step : {std::size_t{1}, std::size_t{19}, everything}) {
        const std::string rest = " EI Q 0 0 m 10 10 l S";
        Trickle content(encoded + rest, step);
        const std::string data =
            applyFilters(std::make_unique<EmbedStream>(content), dictionary.asDict())->readAll(everything);
        EXPECT_TRUE(data == expected) << step;
        EXPECT_EQ(content.readAll(everything), rest) << step;
    }
}

/// Noise, runs, short patterns and repeats from far back.
inline std::string mixedBytes(std::size_t size) {
    std::mt19937 random;
    std::string bytes = "x";
    while (bytes.size() < size) {
        const std::size_t distance = 1 + random() % std::min<std::size_t>(bytes.size(), 1 << random() % 16);
        for (int count = random() % (1 << random() % 10); count > 0; --count) bytes += bytes[bytes.size() - distance];
        for (int count = random() % 40; count > 0; --count) bytes += static_cast<char>(random() % (2 << random() % 8));
    }
    return bytes.substr(0, size);
}

inline std::string deflated(std::string_view bytes, int level = Z_DEFAULT_COMPRESSION) {
    uLongf size = compressBound(bytes.size());
    std::string packed(size, 0);
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, bytesOf(bytes).data(), bytes.size(), level);
    return packed.substr(0, size);
}

}  // namespace folioport::pdfreader
