#pragma once

#include "components/common/ResultKeeper.h"
#include "components/engine/sources/CKwXMLSingleOfficeSource.h"

namespace folioport {

/// Finds the description of a single source in a larger one, and passes all else on to that source.
class CKwXMLMultiOfficeSource : public IKwXMLOfficeSource, public common::ResultKeeper {
public:
    HRESULT Open(const std::string& xml) override;
    HRESULT Close() override { return pass(inner_->Close()); }
    std::int32_t GetState() const override { return inner_->GetState(); }
    Subscription Subscribe(SourceListener&) override { return {}; }

    std::int32_t GetPageCount() const override { return inner_->GetPageCount(); }
    HRESULT GetPageSize(std::int32_t page, double& width, double& height) override {
        return pass(inner_->GetPageSize(page, width, height));
    }
    HRESULT ReadMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) override {
        return pass(inner_->ReadMetafile(page, metafile));
    }
    HRESULT ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override {
        return pass(inner_->ReadPage(page, frame, std::move(stop)));
    }
    HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override {
        return pass(inner_->DrawPage(page, frame, std::move(stop)));
    }
    HRESULT PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                      std::stop_token stop) override {
        return pass(inner_->PrintPage(page, device, xmlSettings, std::move(stop)));
    }
    HRESULT ReadThumbnail(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame) override {
        return pass(inner_->ReadThumbnail(page, frame));
    }

    Ref<IKwOfficeFilesCache> OfficeFilesCache() const override { return inner_->OfficeFilesCache(); }
    HRESULT SetOfficeFilesCache(const Ref<IUnknown>& cache) override { return inner_->SetOfficeFilesCache(cache); }
    std::string Watermark() const override { return inner_->Watermark(); }
    HRESULT SetWatermark(const std::string& watermark) override { return inner_->SetWatermark(watermark); }
    HRESULT SetAddParam(const std::string& name, const AddParam& value) override {
        return inner_->SetAddParam(name, value);
    }
    HRESULT GetAddParam(const std::string& name, AddParam& value) override { return inner_->GetAddParam(name, value); }

private:
    /// Answers what the inner source has answered, and keeps its reason.
    HRESULT pass(HRESULT result);

    const Ref<IKwXMLOfficeSource> inner_ = make<CKwXMLSingleOfficeSource>();
};

}  // namespace folioport
