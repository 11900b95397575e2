#include "components/engine/sources/OfficeSourceEntry.h"

#include "components/engine/sources/OpenedSource.h"

namespace folioport::engine {

OfficeSourceEntry::OfficeSourceEntry(OpenedSource& source, Ref<IKwOfficeFile> document, std::int32_t id,
                                     std::int32_t startPage, std::int32_t endPage)
    : source_(source),
      document_(std::move(document)),
      id_(id),
      startPage_(startPage),
      endPage_(endPage),
      subscription_(document_->Subscribe(*this)) {}

bool OfficeSourceEntry::HasPage(std::int32_t page) const {
    return page >= 0 && (startPage_ == -1 || page >= startPage_) && (endPage_ == -1 || page <= endPage_) &&
           page < document_->GetPageCount();
}

std::int32_t OfficeSourceEntry::pagesCount() const {
    const std::int32_t count = document_->GetPageCount();
    if (startPage_ != -1 && count < startPage_) return 0;
    return endPage_ != -1 && count > endPage_ ? endPage_ : count;
}

void OfficeSourceEntry::OnError(std::int32_t error) {
    if (const auto source = source_.weak_from_this().lock()) source->tellError(error);
}

void OfficeSourceEntry::OnCompleteParseFile() {
    if (const auto source = source_.weak_from_this().lock()) source->noteParsed(*this);
}

void OfficeSourceEntry::OnProgressParseFile(std::int32_t id, std::int32_t reached, std::int16_t& cancel) {
    if (const auto source = source_.weak_from_this().lock()) source->noteProgress(*this, id, reached, cancel);
}

void OfficeSourceEntry::OnCompleteParsePage() {
    if (const auto source = source_.weak_from_this().lock()) source->tellNews();
}

}  // namespace folioport::engine
