#pragma once

#include <atomic>
#include <filesystem>

#include "components/common/ResultKeeper.h"
#include "interfaces/IKwUncompressedVideoFrame.h"
#include "interfaces/IOfficeOCR.h"

namespace folioport {

/// Hands pictures to the program gocr. Each call has a process of its own, so no failure there can end this one.
class COfficeOCR : public virtual IOfficeOCR, public common::ResultKeeper {
public:
    COfficeOCR();
    /// With another program that takes gocr's place.
    explicit COfficeOCR(std::filesystem::path engine) : engine_(std::move(engine)) {}

    HRESULT Recognize(const Ref<IUnknown>& image, std::string& text) override;

    std::int32_t OutputFormat() const override { return outputFormat_; }
    HRESULT SetOutputFormat(std::int32_t format) override;
    std::int32_t GrayLevel() const override { return grayLevel_; }
    HRESULT SetGrayLevel(std::int32_t level) override;
    std::int32_t DustSize() const override { return dustSize_; }
    HRESULT SetDustSize(std::int32_t size) override;
    std::int32_t SpaceWidthDots() const override { return spaceWidthDots_; }
    HRESULT SetSpaceWidthDots(std::int32_t dots) override;
    std::int32_t Certainty() const override { return certainty_; }
    HRESULT SetCertainty(std::int32_t percent) override;

private:
    std::string recognize(IKwUncompressedVideoFrame& frame, bool asXml) const;

    const std::filesystem::path engine_;
    std::atomic<std::int32_t> outputFormat_ = xml;
    std::atomic<std::int32_t> grayLevel_ = 0;
    std::atomic<std::int32_t> dustSize_ = -1;
    std::atomic<std::int32_t> spaceWidthDots_ = 0;
    std::atomic<std::int32_t> certainty_ = 95;
};

}  // namespace folioport
