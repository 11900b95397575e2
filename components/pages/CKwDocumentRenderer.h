#pragma once

#include <atomic>
#include <cstdint>
#include <limits>
#include <mutex>
#include <vector>

#include "components/pages/DrawablePage.h"
#include "graphics/drawing/WorkOfPages.h"
#include "graphics/drawing/recording/PageRecorder.h"

namespace folioport {

/// The pages of a document. One thread records, while any number of others draw the pages that are complete.
class CKwDocumentRenderer : public IKwDocumentRenderer, public graphics::PageRecorder {
public:
    std::int32_t PagesCount() const override;
    HRESULT GetPageSize(std::int32_t number, PageSize& size) const override;
    HRESULT DrawPage(std::int32_t number, IKwRenderer& target, double dpiX = 0, double dpiY = 0,
                     std::stop_token stop = {}) override;
    HRESULT GetMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) const override;
    HRESULT SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) override;
    Subscription Subscribe(PageListener& listener) override { return listeners_.add(listener); }

    HRESULT EndCommand(std::uint32_t type) override;
    HRESULT SetAddParam(const std::string& name, const AddParam& value) override;
    HRESULT GetAddParam(const std::string& name, AddParam& value) override;

private:
    pages::DrawablePage pageAt(std::int32_t number) const;
    void announcePages(std::size_t count);

    mutable std::mutex mutex_;
    std::vector<pages::DrawablePage> pages_;
    std::size_t recordedBytes_ = 0;
    std::atomic<double> dpiX_ = 96, dpiY_ = 96;
    std::atomic<double> fileSize_ = std::numeric_limits<double>::infinity();  // of the source; bounds work and memory
    graphics::WorkOfPages workOfPages_;
    Listeners<PageListener> listeners_;
};

}  // namespace folioport
