#pragma once

#include <memory>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// A stream that makes its bytes from those of another, which it owns. Where its data have an end of their own, it uses
/// no byte of the source beyond that end: what it has looked at in advance it gives back.
class FilterStream : public Stream {
public:
    explicit FilterStream(std::unique_ptr<Stream> source) : source_(std::move(source)) {}

    void finish() override { source_->finish(); }
    bool failed() const override { return failed_ || stopRequested() || source_->failed(); }
    Stream* sourceStream() const override { return source_.get(); }

protected:
    Stream& source() const { return *source_; }
    void markFailed() { failed_ = true; }
    /// Forgets all that was decoded; the source is at its start again.
    virtual void reset() = 0;

    void restart() override {
        source_->rewind();
        failed_ = false;
        reset();
    }

private:
    std::unique_ptr<Stream> source_;
    bool failed_ = false;
};

}  // namespace folioport::pdfreader
