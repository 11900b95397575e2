#include "components/pdfreader/content/ContentCache.h"

#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/streams/Stream.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

Content Content::decode(const PdfObject& streams, std::size_t limit, const std::stop_token& stop) {
    Content content{streams.openStream(stop)->readAll(limit + 1)};
    for (const PdfObject& stream : streams.asArray().elements()) {
        if (content.text.size() > limit) break;
        content.text += stream.openStream(stop)->readAll(limit - content.text.size()) + '\n';
    }
    if (stop.stop_requested()) throw Cancelled();
    return content;
}

std::shared_ptr<Content> ContentCache::contentOf(const PdfObject& stream, std::size_t limit,
                                                 const std::stop_token& stop) {
    const std::size_t before = bytes_;
    const auto content = contents_.get(stream, [&] {
        auto decoded = std::make_shared<Content>(Content::decode(stream, limit, stop));
        decoded->isKept = true;
        bytes_ += decoded->text.size() + bytesOfEntry;
        return decoded;
    });
    // The newest stays, however large it is.
    if (bytes_ > capacity && bytes_ > before) {
        contents_ = {};
        contents_.get(stream, [&] { return content; });
        bytes_ -= before;
    }
    return content;
}

}  // namespace folioport::pdfreader
