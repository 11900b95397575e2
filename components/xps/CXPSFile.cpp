/*
 * Loads a package by unpacking it into a temporary folder and listing its pages, then gives their
 * sizes and draws them on request. A renderer that was set beforehand receives this object as the
 * source of pages at the end of a load; without one, the pages can still be asked for directly.
 */
#include "components/xps/CXPSFile.h"

#include <utility>

#include "components/common/ProgressWindow.h"
#include "components/common/formats/Archiver.h"
#include "components/common/pageFailure.h"
#include "components/common/requireSuccess.h"
#include "components/xps/drawing/drawPage.h"
#include "components/xps/markup/units.h"

namespace folioport {

HRESULT CXPSFile::SetDocumentRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

void CXPSFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const common::Options&) {
    // The renderer is going to hold this component, so it must not be held in turn.
    const Ref<IKwDocumentRenderer> renderer = std::exchange(renderer_, nullptr);
    // From here until both the new package and its pages are ready there are no pages, so a
    // failure in between leaves PagesCount() at 0.
    pages_.clear();
    package_ = nullptr;

    // Unpacking fills the first nine tenths of the progress; the listing after it can be cancelled
    // but reports nothing until it ends.
    static constexpr common::ProgressWindow unpacking{0, 0.9};
    TemporaryFolder folder = TemporaryFolder::beside(destinationFolder);
    common::Archiver([&](std::int32_t progress) {
        reportOrAsk(unpacking.scale(progress));
    }).unpack(sourceFile, folder.path());
    auto package = std::make_unique<xps::Package>(std::move(folder));
    auto pages = xps::listPages(*package, [&] { checkCancelled(); });
    report(wholeProgress);

    package_ = std::move(package);
    pages_ = std::move(pages);
    workOfPages_ = std::make_unique<graphics::WorkOfPages>();
    allowance_ = graphics::WorkOfPages::Allowance::forFile(file_size(sourceFile), pages_.size());
    // Last, because the renderer may ask for pages at once, and DrawPage needs the package, the
    // work and the allowance.
    if (renderer) handPagesTo(*renderer);
}

void CXPSFile::handPagesTo(IKwDocumentRenderer& renderer) {
    std::vector<PageSize> sizes;
    for (const xps::Page& page : pages_) sizes.push_back(page.size);
    common::requireSuccess(renderer.SetPages(Ref<IKwOfficePages>(this), std::move(sizes)), renderer,
                           "the pages can't be handed over");
}

HRESULT CXPSFile::GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) {
    if (!hasPage(page)) return E_INVALIDARG;
    width = pages_[page].size.width;
    height = pages_[page].size.height;
    dpiX = dpiY = xps::unitsPerInch;
    return S_OK;
}

HRESULT CXPSFile::DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) {
    // Any thread may be here, so the progress of a load is left alone.
    return ResultKeeper::answer([&] {
        // Thrown outside the inner try, so pageFailure isn't applied to a page that doesn't exist.
        if (!hasPage(page)) throw Failure(E_INVALIDARG, "there is no such page");
        try {
            workOfPages_->add(page, xps::drawPage(pages_[page], *package_, renderer, stop), allowance_);
        } catch (const Failure& failure) {
            throw common::pageFailure(page, failure);
        }
    });
}

}  // namespace folioport
