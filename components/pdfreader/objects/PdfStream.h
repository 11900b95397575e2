#pragma once

#include <memory>
#include <stop_token>

#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {

/// A stream object: its dictionary, and the way to its bytes. It has no position, so any number of threads may open it.
class PdfStream {
public:
    explicit PdfStream(PdfDict dictionary) : dictionary_(std::move(dictionary)) {}
    virtual ~PdfStream() = default;

    const PdfDict& dictionary() const { return dictionary_; }
    /// The bytes as the filters of the dictionary take them: decrypted, but not decoded.
    virtual std::unique_ptr<Stream> openEncoded() const = 0;

private:
    PdfDict dictionary_;
};

}  // namespace folioport::pdfreader
