#pragma once

#include <atomic>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentInfo.h"

namespace folioport::window {

/// Has a document parsed for the preview, and tells the window how far that is, until it ends.
class TDocumentPrepare : private ParseListener {
public:
    TDocumentPrepare(Notices& notices, const Document& document);

    int documentId() const { return id_; }

private:
    void OnError(std::int32_t error) override;
    void OnCompleteParseFile() override;
    void OnProgressParseFile(std::int32_t id, std::int32_t progress, std::int16_t& cancel) override;
    void OnCompleteParsePage() override;

    Notices& notices_;
    const int id_;
    const Ref<IKwOfficeFile> file_;
    std::atomic<int> toldProgress_ = 0;
    Subscription subscription_;  // last: ends first
};

}  // namespace folioport::window
