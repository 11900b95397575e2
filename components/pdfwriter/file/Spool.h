#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/files/Descriptor.h"
#include "platform/object/Failure.h"

namespace folioport::pdfwriter {

using ByteSink = std::function<void(std::string_view)>;

/// Keeps the data of a document's streams until it is saved: in memory at first, beyond 1 MB in a nameless temporary
/// file.
class Spool {
public:
    struct Place {
        std::uint64_t start = 0;
        std::uint64_t size = 0;
    };

    /// Throws fileWrite when no temporary file can be made, fileIo when it can't be written; from then on always.
    Place append(std::string_view bytes);
    /// Hands the bytes over in pieces.
    void copy(Place place, const ByteSink& sink) const;

    /// Throws the failure by which data was lost, if there was one.
    void requireIntact() const {
        if (loss_) throw *loss_;
    }

private:
    void writeToFile(std::string_view bytes);
    [[noreturn]] void lose(Failure failure);

    Descriptor file_{-1};
    std::uint64_t fileSize_ = 0;
    std::string buffer_;  // what follows the file's end
    std::optional<Failure> loss_;
};

}  // namespace folioport::pdfwriter
