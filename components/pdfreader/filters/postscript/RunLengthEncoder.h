#pragma once

#include "components/pdfreader/filters/postscript/Encoder.h"

namespace folioport::pdfreader {

/// Writes run-length records, without an end mark. Two equal bytes are a run already.
class RunLengthEncoder final : public Encoder {
public:
    using Encoder::Encoder;

    bool producesBinary(bool) const override { return true; }

private:
    bool appendPiece(std::string& block) override;
    void reset() override { ahead_.clear(); }

    std::string ahead_;  // read and not written yet
};

}  // namespace folioport::pdfreader
