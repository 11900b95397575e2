#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "components/common/formats/ScratchFolder.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::html::writer {

/// Keeps the markup of a page until all of it is known: in memory, or in a file when there is much of it.
class MarkupPieces {
public:
    /// Takes the markup so far when it has become long. It ends with a whole block.
    void add(std::string& markup);
    void addLast(std::string markup) { last_ = std::move(markup); }
    /// Gives all pieces in their order.
    void forEach(const std::function<void(std::string_view piece)>& use) const;

private:
    common::ScratchFolder scratch_;
    std::unique_ptr<BufferedFileWriter> file_;
    std::vector<std::size_t> sizes_;  // of the pieces in the file
    std::string last_;
};

}  // namespace folioport::html::writer
