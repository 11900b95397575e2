#pragma once

#include <memory>
#include <string>
#include <string_view>

struct z_stream_s;

namespace folioport {

/// Packs bytes that come in pieces, as zip archives and PNG files hold them. It can stop between two pieces, and needs
/// no more memory than one takes; bytes that are at hand and few are packed faster by libdeflate.
class PieceDeflater {
public:
    enum Frame { withoutFrame, zlibFrame };

    /// The level is zlib's.
    PieceDeflater(Frame frame, int level);
    ~PieceDeflater();

    /// The answer may be empty, and holds until the next call.
    std::string_view pack(std::string_view piece, bool isLast);

private:
    std::unique_ptr<z_stream_s> stream_;
    std::string packed_;
};

}  // namespace folioport
