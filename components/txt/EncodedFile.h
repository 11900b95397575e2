#pragma once

#include <string>
#include <string_view>

#include "platform/files/BufferedFileWriter.h"

namespace folioport::txt {

/// Writes text in one code page. UTF-16 begins with a byte-order mark, if there is any text.
class EncodedFile {
public:
    EncodedFile(const TargetFile& target, int codePage) : file_(target), codePage_(codePage) {}

    /// Throws Failure; that for a character which the code page lacks names it.
    void write(std::string_view text);
    /// Whether its code page has all these characters.
    bool canHold(std::string_view text) const;
    void close() { file_.close(); }

private:
    bool isUnicode() const;
    std::string asUtf16(std::string_view text) const;
    std::string inCodePage(std::string_view text) const;

    BufferedFileWriter file_;
    int codePage_;
};

}  // namespace folioport::txt
