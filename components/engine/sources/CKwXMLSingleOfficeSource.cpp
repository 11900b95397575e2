#include "components/engine/sources/CKwXMLSingleOfficeSource.h"

#include <algorithm>

#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "components/engine/sources/readDescription.h"
#include "platform/text/numbers.h"

namespace folioport {

using namespace engine;

HRESULT CKwXMLSingleOfficeSource::Open(const std::string& xml) {
    Documents documents;
    const HRESULT result = answer([&] {
        const auto cache = OfficeFilesCache();
        if (!cache) throw Failure(errorUnexpected, "there is no cache to take documents from");
        replaceDocuments(nullptr);
        const auto description = readDescription(xml);
        documents = std::make_shared<OpenedSource>(listeners_);
        std::int32_t id = noId;
        const auto failure = common::failureOf([&] {
            for (const pugi::xml_node source : description->root().children("Source")) {
                const auto page = [&](const char* name) {
                    return leadingNumber(source.attribute(name).as_string("-1"));
                };
                id = leadingNumber(source.attribute("id").value());
                const auto document = cache->GetFile(id);
                if (document) documents->AddSource(document, id, page("startpage"), page("endpage"));
            }
        });
        replaceDocuments(documents, failure ? id : noId);
        if (failure) throw *failure;
    });
    // The client may let go of this object inside an event.
    if (documents) documents->start(result == S_OK);
    return result;
}

HRESULT CKwXMLSingleOfficeSource::Close() {
    return answer([&] { replaceDocuments(nullptr); });
}

void CKwXMLSingleOfficeSource::replaceDocuments(Documents documents, std::int32_t failedId) {
    std::unique_lock lock(mutex_);
    documents_.swap(documents);
    failedId_ = failedId;
    lock.unlock();
    if (documents) documents->close();
}

std::int32_t CKwXMLSingleOfficeSource::GetState() const {
    const auto documents = get(documents_);
    return documents ? documents->GetState() : IKwOfficeFile::closed;
}

std::int32_t CKwXMLSingleOfficeSource::GetPageCount() const {
    const auto documents = get(documents_);
    return documents ? documents->RecountPages() : 0;
}

HRESULT CKwXMLSingleOfficeSource::GetPageSize(std::int32_t page, double& width, double& height) {
    width = height = 0;
    const auto documents = get(documents_);
    if (!documents) return S_OK;
    for (const auto& entry : documents->entries()) {
        double ownWidth = 0, ownHeight = 0;
        if (!entry->HasPage(page) || entry->document()->GetPageSize(page, ownWidth, ownHeight) != S_OK) continue;
        width = std::max(width, ownWidth);
        height = std::max(height, ownHeight);
    }
    return S_OK;
}

void CKwXMLSingleOfficeSource::withPage(std::int32_t page, const std::function<void(IKwOfficeFile&)>& work) {
    const auto documents = get(documents_);
    if (!documents) return;
    const auto& entries = documents->entries();
    const auto entry = std::ranges::find_if(entries, [&](const auto& known) { return known->HasPage(page); });
    if (entry == entries.end()) return;
    try {
        work(*(*entry)->document());
    } catch (const Failure&) {
        set(failedId_, (*entry)->id());
        throw;
    }
}

HRESULT CKwXMLSingleOfficeSource::ReadMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) {
    metafile = {};
    return answer([&] {
        withPage(page, [&](IKwOfficeFile& document) {
            const auto pages = document.CommandRenderer().as<IKwDocumentRenderer>();
            if (!pages) throw Failure(errorUnexpected, "the document has no pages");
            common::requireSuccess(pages->GetMetafile(page, metafile), *pages, "the page can't be read");
        });
    });
}

HRESULT CKwXMLSingleOfficeSource::ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame,
                                           std::stop_token stop) {
    frame = {};
    return answer([&] {
        withPage(page, [&](IKwOfficeFile& document) {
            common::requireSuccess(document.ReadPage(page, frame, stop), document, "the page can't be read");
        });
    });
}

HRESULT CKwXMLSingleOfficeSource::DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame,
                                           std::stop_token stop) {
    return answer([&] {
        if (!frame) throw Failure(E_INVALIDARG, "there is no frame to draw in");
        std::ranges::fill(frame->Buffer(), 255);
        withPage(page, [&](IKwOfficeFile& document) {
            common::requireSuccess(document.DrawPage(page, frame, stop), document, "the page can't be drawn");
        });
    });
}

HRESULT CKwXMLSingleOfficeSource::PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device,
                                            const std::string& xmlSettings, std::stop_token stop) {
    return answer([&] {
        withPage(page, [&](IKwOfficeFile& document) {
            common::requireSuccess(document.PrintPage(page, device, xmlSettings, stop), document,
                                   "the page can't be printed");
        });
    });
}

HRESULT CKwXMLSingleOfficeSource::SetOfficeFilesCache(const Ref<IUnknown>& cache) {
    return set(cache_, cache.as<IKwOfficeFilesCache>());
}

HRESULT CKwXMLSingleOfficeSource::SetWatermark(const std::string& watermark) {
    const auto listeners = listeners_;
    set(watermark_, watermark);
    if (GetState() == IKwOfficeFile::parsed) {
        listeners->notify([](SourceListener& listener) { listener.OnUpdateWM(); });
    }
    return S_OK;
}

HRESULT CKwXMLSingleOfficeSource::GetAddParam(const std::string& name, AddParam& value) {
    if (name == "LastErrorId") value = get(failedId_);
    return S_OK;
}

}  // namespace folioport
