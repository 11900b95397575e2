#pragma once

#include <map>
#include <memory>
#include <stop_token>
#include <string>

#include "components/pdfreader/objects/ObjectCache.h"

namespace folioport::pdfreader {

/// The decoded text of a content stream.
struct Content {
    struct InlineImage {
        PdfObject stream;
        std::int64_t end = 0;  // behind its "EI"
    };

    static constexpr std::size_t mostInlineImages = 1024;  // that are kept with it

    /// Of a stream, or of all streams in an array. Of more bytes than `limit` it has one too many. Throws Cancelled.
    static Content decode(const PdfObject& streams, std::size_t limit, const std::stop_token& stop);

    std::string text;
    bool isKept = false;
    std::map<std::int64_t, InlineImage> inlineImages;  // of a text that is kept, by the place behind their "BI"
};

/// The texts of forms, cells and glyph procedures. It begins anew when it is full. One thread uses it at a time.
class ContentCache {
public:
    std::shared_ptr<Content> contentOf(const PdfObject& stream, std::size_t limit, const std::stop_token& stop);
    std::size_t bytes() const { return bytes_; }

private:
    static constexpr std::size_t capacity = 16 << 20;
    static constexpr std::size_t bytesOfEntry = 256;

    ObjectCache<std::shared_ptr<Content>> contents_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::pdfreader
