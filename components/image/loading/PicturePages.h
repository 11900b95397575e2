#pragma once

#include <memory>
#include <vector>

#include "graphics/pictures/Orientation.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwOfficePages.h"

namespace folioport::image {

/// A picture that fills a page.
struct PicturePage {
    std::shared_ptr<const Picture> picture;  // a JPEG, PNG or GIF file
    graphics::Orientation orientation;
    PageSize size;  // upright
};

/// The pages of a picture file.
class PicturePages : public IKwOfficePages {
public:
    /// Only before the pages are handed on.
    void add(PicturePage page) { pages_.push_back(std::move(page)); }
    std::vector<PageSize> sizes() const;

    std::int32_t PagesCount() const override { return static_cast<std::int32_t>(pages_.size()); }
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) override;

private:
    bool isPage(std::int32_t page) const { return page >= 0 && page < PagesCount(); }

    std::vector<PicturePage> pages_;
};

}  // namespace folioport::image
