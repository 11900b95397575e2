#pragma once

#include <string_view>

namespace folioport {
class BufferedFileWriter;
}

namespace folioport::html {

/// Writes one "multipart/related" message, as an MHT file is: the page first, then what it refers to.
class MessageWriter {
public:
    /// What the addresses of the parts are relative to. Browsers show no parts with a "file:" address, and no
    /// server ever has this name.
    static constexpr std::string_view baseAddress = "http://page.invalid/";

    /// `subject` is UTF-8 and may be empty.
    MessageWriter(BufferedFileWriter& file, std::string_view subject);

    /// `address` is how the page names the part, percent-encoded and relative to the page, as "page_files/1.png"; the
    /// page's own is a plain name. `mediaType` may have parameters: "text/html; charset=utf-8". Every part decodes to
    /// exactly its bytes.
    void addPart(std::string_view address, std::string_view mediaType, std::string_view bytes);
    /// Ends the message, but doesn't close the file.
    void finish();

private:
    BufferedFileWriter& file_;
};

}  // namespace folioport::html
