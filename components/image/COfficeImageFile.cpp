#include "components/image/COfficeImageFile.h"

#include "components/common/requireSuccess.h"
#include "components/image/loading/PicturePages.h"
#include "components/image/loading/PicturePivot.h"
#include "components/image/loading/PictureSource.h"
#include "components/image/saving/PictureTarget.h"
#include "components/image/saving/paintPage.h"

namespace folioport {

HRESULT COfficeImageFile::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

void COfficeImageFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                            const common::Options&) {
    image::PictureSource source(sourceFile);
    image::PicturePivot pivot(destinationFolder);
    const auto pages = make<image::PicturePages>();
    workOnPages(source.pageCount(), [&](std::int32_t number, std::stop_token until) -> image::PageStep {
        return [&, loaded = source.read(number, until)] {
            pivot.add(loaded.page.size, *loaded.upright);
            pages->add(loaded.page);
        };
    });
    pivot.finish();
    if (renderer_)
        common::requireSuccess(renderer_->SetPages(pages, pages->sizes()), *renderer_, "the pages are refused");
}

void COfficeImageFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path&,
                            const common::Options& options) {
    const std::int32_t count = renderer_ ? renderer_->PagesCount() : 0;
    if (count == 0) throw Failure(errorNothingToSave, "there is no page to save");
    const auto target =
        image::PictureTarget::open(destinationFile, count, image::PictureOptions(options, destinationFile));
    workOnPages(count, [&](std::int32_t number, std::stop_token until) {
        return target->encode(image::paintPage(*renderer_, number, target->limits(), until), until);
    });
    target->commit();
}

void COfficeImageFile::workOnPages(std::int32_t count, const image::PageWork& work) {
    const auto progress = [&](std::int64_t done) {
        reportOrAsk(static_cast<std::int32_t>(wholeProgress * done / count));
    };
    image::forEachPage(count, work, progress, stop());
}

}  // namespace folioport
