#pragma once

#include <cstdint>
#include <vector>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwEffectPainter.h"
#include "interfaces/IKwLastError.h"

namespace folioport::dispatch {

/// A view of recorded pages: the selected ones in order. A save hands it to a component with its resolution and with
/// watermarks, which follow each page.
class SelectedPages : public IKwDocumentRenderer, public IKwLastError {
public:
    /// `watermarks` may be null. A resolution of 0 leaves it to the component.
    SelectedPages(Ref<IKwDocumentRenderer> pages, std::vector<std::int32_t> selection, double dpi = 0,
                  Ref<IKwEffectPainter> watermarks = {})
        : pages_(std::move(pages)), selection_(std::move(selection)), dpi_(dpi), watermarks_(std::move(watermarks)) {}

    std::int32_t PagesCount() const override { return static_cast<std::int32_t>(selection_.size()); }
    HRESULT GetPageSize(std::int32_t page, PageSize& size) const override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& target, double dpiX, double dpiY, std::stop_token stop) override;
    HRESULT GetMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) const override;
    /// Refused: the pages are chosen.
    HRESULT SetPages(const Ref<IKwOfficePages>&, std::vector<PageSize>) override { return errorUnexpected; }
    Subscription Subscribe(PageListener&) override { return {}; }
    std::string LastError() const override;

private:
    bool isPage(std::int32_t page) const { return page >= 0 && page < PagesCount(); }

    Ref<IKwDocumentRenderer> pages_;
    std::vector<std::int32_t> selection_;
    double dpi_;
    Ref<IKwEffectPainter> watermarks_;
};

/// The numbers of `wanted` that `pages` has; all of its pages when none are wanted.
std::vector<std::int32_t> selectPages(const IKwDocumentRenderer& pages, std::vector<std::int32_t> wanted);

}  // namespace folioport::dispatch
