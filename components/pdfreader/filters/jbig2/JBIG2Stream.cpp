/*
 * Hands out a decoded page as one single block. The first read decodes it, with the segments of
 * the globals at hand if there are any, inverts it and keeps it, so a restart can deliver it again
 * without decoding. Globals are decoded with a budget of their own, through the cache of the xref
 * table where there is one.
 */
#include "components/pdfreader/filters/jbig2/JBIG2Stream.h"

#include <utility>

#include "components/pdfreader/file/XrefTable.h"
#include "components/pdfreader/filters/jbig2/JBIG2Decoder.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {

struct JBIG2Stream::Globals {
    JBIG2Segments segments;
    bool isSound = false;
    std::int64_t cost = 0;  // each picture pays it, so that none depends on the cache

    std::size_t byteSize() const { return segments.byteSize(); }
};

void JBIG2Stream::finish() {
    // The window may still show bytes of the page, so it goes before they are freed.
    dropWindow();
    page_.reset();
    isDelivered_ = true;
    FilterStream::finish();
}

Bytes JBIG2Stream::nextBlock() {
    // The flag is set before decoding. If that yields no page, the next call answers with an empty
    // block and doesn't try again.
    if (std::exchange(isDelivered_, true)) return {};
    if (!page_) decodePage();
    return page_ ? page_->bytes() : Bytes();
}

void JBIG2Stream::restart() { page_ ? reset() : FilterStream::restart(); }

void JBIG2Stream::decodePage() {
    constexpr double costOfUnit = 8;  // nanoseconds
    // The decoder gets a bare pointer to these segments, so this must hold them until the page is
    // done.
    const std::shared_ptr<const Globals> globals = sharedGlobals();
    JBIG2Budget budget = newBudget(budget_ - (globals ? globals->cost : 0));
    JBIG2Decoder decoder(budget, globals ? &globals->segments : nullptr);
    const bool isSound = decoder.processSegments(source());
    cost_ = costOfUnit * budget.spentOnWork();
    // After a stop the page may be half decoded, so it isn't kept. Damage is different: the page
    // is delivered with what it has, and the stream is marked as failed.
    if (!stopRequested()) page_ = decoder.takePage();
    if (!isSound || !page_ || (globals && !globals->isSound)) markFailed();
    if (page_)
        for (std::uint8_t& byte : page_->bytes()) byte = ~byte;
}

std::shared_ptr<const JBIG2Stream::Globals> JBIG2Stream::sharedGlobals() const {
    if (!globals_.isStream()) return nullptr;
    const XrefTable* xref = globals_.asDict().xref();
    return xref ? xref->decodedCache().get<Globals>(globals_, [this] { return decodeGlobals(); }) : decodeGlobals();
}

std::shared_ptr<JBIG2Stream::Globals> JBIG2Stream::decodeGlobals() const {
    const auto globals = std::make_shared<Globals>();
    const std::unique_ptr<Stream> data = globals_.openStream(stopToken());
    // Without this check such a stream would open itself again and again. The globals returned
    // here are empty and not sound, which marks the picture as failed.
    for (Stream* filter = data.get(); filter; filter = filter->sourceStream())
        if (filter->streamKind() == streamJBIG2) return globals;  // it could be its own globals

    JBIG2Budget budget = newBudget(budget_);
    JBIG2Decoder decoder(budget, nullptr);
    const bool isSound = decoder.processSegments(*data);
    *globals = {decoder.takeSegments(), isSound, budget.spent()};
    return stopRequested() ? nullptr : globals;
}

JBIG2Budget JBIG2Stream::newBudget(std::int64_t units) const {
    return {units, [this] { return stopRequested(); }};
}

}  // namespace folioport::pdfreader
