#pragma once

#include <functional>
#include <memory>

#include "components/common/LockedMembers.h"
#include "components/common/ResultKeeper.h"
#include "components/engine/CKwOfficeFilesCache.h"
#include "components/engine/sources/OpenedSource.h"

namespace folioport {

/// Serves the pages of several documents. What belongs to one description is an OpenedSource.
class CKwXMLSingleOfficeSource : public IKwXMLOfficeSource, public common::ResultKeeper, private common::LockedMembers {
public:
    ~CKwXMLSingleOfficeSource() override { replaceDocuments(nullptr); }

    HRESULT Open(const std::string& xml) override;
    HRESULT Close() override;
    std::int32_t GetState() const override;
    Subscription Subscribe(SourceListener& listener) override { return listeners_->add(listener); }

    std::int32_t GetPageCount() const override;
    HRESULT GetPageSize(std::int32_t page, double& width, double& height) override;
    HRESULT ReadMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) override;
    HRESULT ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override;
    HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override;
    HRESULT PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                      std::stop_token stop) override;
    HRESULT ReadThumbnail(std::int32_t, Ref<IKwUncompressedVideoFrame>&) override { return S_OK; }

    Ref<IKwOfficeFilesCache> OfficeFilesCache() const override { return get(cache_); }
    HRESULT SetOfficeFilesCache(const Ref<IUnknown>& cache) override;
    std::string Watermark() const override { return get(watermark_); }
    HRESULT SetWatermark(const std::string& watermark) override;
    HRESULT GetAddParam(const std::string& name, AddParam& value) override;

private:
    using Documents = std::shared_ptr<engine::OpenedSource>;

    void replaceDocuments(Documents documents, std::int32_t failedId = noId);
    /// Runs `work`, which throws when it fails, with the document that shows the page, if there is one.
    void withPage(std::int32_t page, const std::function<void(IKwOfficeFile&)>& work);

    static constexpr std::int32_t noId = -1;

    const std::shared_ptr<Listeners<SourceListener>> listeners_ = std::make_shared<Listeners<SourceListener>>();
    // Everything below is behind mutex_.
    Ref<IKwOfficeFilesCache> cache_ = make<CKwOfficeFilesCache>();
    Documents documents_;  // none while it is closed
    std::int32_t failedId_ = noId;
    std::string watermark_;
};

}  // namespace folioport
