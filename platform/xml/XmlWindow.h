#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace folioport {

/// The piece of a long XML text that is being read, in UTF-8.
class XmlWindow {
public:
    /// Throws Failure as XmlDocument::load does.
    explicit XmlWindow(const std::filesystem::path& file);
    /// Gives the memory of the text back on the way.
    explicit XmlWindow(std::string text);
    /// For a text that is still being written: `read` fills a buffer, with less only at the end.
    explicit XmlWindow(std::function<std::size_t(char* buffer, std::size_t size)> read);

    /// A zero stands behind the piece. It stays in its place until readMore().
    const char* data() const { return text_.data() + begin_; }
    std::size_t size() const { return text_.size() - begin_; }

    /// The piece begins so much later.
    void letGo(std::size_t size) { begin_ += size; }
    /// Makes the piece longer, by as much as it has, so that even endless markup is looked at only a few times. False
    /// at the end of the text.
    bool readMore();

    /// How much of the text, as far as it is known, stands before the piece, from 0 to 1.
    double progress() const;
    /// Throws Failure (errorFileFormat), with the line when a place in the piece is given.
    [[noreturn]] void fail(const std::string& problem) const;
    [[noreturn]] void fail(const std::string& problem, std::size_t place) const;

private:
    void begin();
    void readBytes(std::size_t size);
    void clean(std::size_t from);

    std::function<std::size_t(char* buffer, std::size_t size)> read_;
    std::uint64_t size_ = 0;  // bytes of the whole text; 0 while that is unknown
    std::uint64_t bytesRead_ = 0;
    std::string name_;  // of the file, for failures

    std::string text_;
    std::size_t begin_ = 0;
    std::string unfinished_;  // the first bytes of a character whose others are still to come
    std::size_t lines_ = 0;   // that ended before this text
    bool isComplete_ = false;
};

}  // namespace folioport
