#pragma once

#include "components/common/ResultKeeper.h"
#include "components/pages/DrawablePage.h"

namespace folioport::pages {

/// One page of a document by itself, with the resolution that its target is told.
class PageMetafile : public IKwOfficePages, public common::ResultKeeper {
public:
    PageMetafile(DrawablePage page, double dpiX, double dpiY) : page_(std::move(page)), dpiX_(dpiX), dpiY_(dpiY) {}

    std::int32_t PagesCount() const override { return 1; }
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& target, std::stop_token stop) override;

private:
    const DrawablePage page_;
    const double dpiX_, dpiY_;
};

}  // namespace folioport::pages
