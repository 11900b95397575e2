#pragma once

#include <functional>
#include <string>
#include <utility>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwLastError.h"
#include "platform/object/create.h"

namespace folioport::tools {

/// A source of A4 pages that a function draws when they are asked for.
class DrawnPages : public IKwOfficePages, public IKwLastError {
public:
    using Draw = std::function<HRESULT(std::int32_t page, IKwRenderer&)>;

    DrawnPages(std::int32_t count, Draw draw) : count_(count), draw_(std::move(draw)) {}

    /// A renderer that has such pages.
    static Ref<IKwDocumentRenderer> document(std::int32_t count, Draw draw) {
        const auto pages = create<IKwDocumentRenderer>("CKwDocumentRenderer");
        if (pages) pages->SetPages(make<DrawnPages>(count, std::move(draw)), std::vector(count, a4));
        return pages;
    }

    std::int32_t PagesCount() const override { return count_; }
    HRESULT GetPageInfo(std::int32_t, double& width, double& height, double& dpiX, double& dpiY) override {
        width = a4.width;
        height = a4.height;
        dpiX = dpiY = 72;
        return S_OK;
    }
    HRESULT DrawPage(std::int32_t page, IKwRenderer& target, std::stop_token) override { return draw_(page, target); }
    std::string LastError() const override { return "the function has failed"; }

private:
    static constexpr PageSize a4{210, 297};

    std::int32_t count_;
    Draw draw_;
};

}  // namespace folioport::tools
