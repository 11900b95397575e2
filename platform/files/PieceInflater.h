#pragma once

#include "platform/files/PieceDeflater.h"

namespace folioport {

/// Unpacks, a piece at a time, what a PieceDeflater or any other packer has made.
class PieceInflater {
public:
    enum State { unfinished, finished, cutOff, damaged };

    explicit PieceInflater(PieceDeflater::Frame frame);
    ~PieceInflater();

    /// Takes what it reads off `packed`, which is empty only at the end of the data. The answer holds until the next
    /// call.
    std::string_view unpack(std::string_view& packed);
    State state() const { return state_; }

private:
    std::unique_ptr<z_stream_s> stream_;
    std::string bytes_;
    State state_ = unfinished;
};

}  // namespace folioport
