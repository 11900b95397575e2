#pragma once

#include "components/pdfreader/filters/postscript/Encoder.h"

namespace folioport::pdfreader {

/// Writes lines of 65 digits to the base 85, and "~>" at the end.
class ASCII85Encoder final : public Encoder {
public:
    using Encoder::Encoder;

    bool producesBinary(bool) const override { return false; }

private:
    bool appendPiece(std::string& block) override;
    void reset() override { lineLength_ = 0; }

    int lineLength_ = 0;
};

}  // namespace folioport::pdfreader
