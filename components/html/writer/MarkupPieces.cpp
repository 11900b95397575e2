#include "components/html/writer/MarkupPieces.h"

#include <cerrno>

#include "platform/files/Descriptor.h"
#include "platform/object/Failure.h"

namespace folioport::html::writer {

void MarkupPieces::add(std::string& markup) {
    constexpr std::size_t longest = 4 << 20;
    if (markup.size() < longest) return;
    if (!file_) file_ = std::make_unique<BufferedFileWriter>(scratch_.newFile());
    file_->Write(markup);
    file_->Flush();
    sizes_.push_back(markup.size());
    markup.clear();
}

void MarkupPieces::forEach(const std::function<void(std::string_view piece)>& use) const {
    if (file_) {
        const Descriptor file = openRegular(file_->path());
        std::string piece;
        for (const std::size_t size : sizes_) {
            piece.resize(size);
            for (std::size_t used = 0; used < size;) {
                const std::size_t count = readSome(file, piece.data() + used, size - used, file_->path());
                if (count == 0) throw fileFailure(file_->path(), EIO);
                used += count;
            }
            use(piece);
        }
    }
    use(last_);
}

}  // namespace folioport::html::writer
