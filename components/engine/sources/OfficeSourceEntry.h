#pragma once

#include <cstdint>

#include "interfaces/IKwOfficeFile.h"

namespace folioport::engine {

class OpenedSource;

/// A document of a page source, with the pages that are to be shown. It passes the events of the document's parse on to
/// the source, which it keeps alive meanwhile: a listener may let go of it.
class OfficeSourceEntry final : private ParseListener {
public:
    /// Pages of -1 set no bound.
    OfficeSourceEntry(OpenedSource& source, Ref<IKwOfficeFile> document, std::int32_t id, std::int32_t startPage,
                      std::int32_t endPage);

    const Ref<IKwOfficeFile>& document() const { return document_; }
    std::int32_t id() const { return id_; }
    bool HasPage(std::int32_t page) const;
    /// What this document adds to the number of pages.
    std::int32_t pagesCount() const;

    std::int32_t progress = 0;  // these two are guarded by the source
    bool isParsed = false;

private:
    void OnError(std::int32_t error) override;
    void OnCompleteParseFile() override;
    void OnProgressParseFile(std::int32_t id, std::int32_t progress, std::int16_t& cancel) override;
    void OnCompleteParsePage() override;

    OpenedSource& source_;
    const Ref<IKwOfficeFile> document_;
    const std::int32_t id_;
    const std::int32_t startPage_;
    const std::int32_t endPage_;
    const Subscription subscription_;  // ends before all else
};

}  // namespace folioport::engine
