/*
 * Keeps the pages of a document and draws them by number. Pages arrive in two ways: recorded
 * commands end in `EndCommand`, which appends one page with its tape, or `SetPages` replaces the
 * whole list with pages that refer to an outside source. `mutex_` guards the list and the count of
 * recorded bytes; drawing and the calls to listeners happen after it is released.
 */
#include "components/pages/CKwDocumentRenderer.h"

#include "components/pages/PageMetafile.h"
#include "platform/object/Failure.h"

namespace folioport {

using pages::DrawablePage;

std::int32_t CKwDocumentRenderer::PagesCount() const {
    std::lock_guard lock(mutex_);
    return static_cast<std::int32_t>(pages_.size());
}

// Gives a copy, so that a page can be drawn without the lock while `SetPages` swaps the list. It
// throws for a bad number, which is why its callers run it inside `answer`.
DrawablePage CKwDocumentRenderer::pageAt(std::int32_t number) const {
    std::lock_guard lock(mutex_);
    if (number < 0 || number >= std::ssize(pages_)) throw Failure(E_INVALIDARG, "there is no such page");
    return pages_[number];
}

HRESULT CKwDocumentRenderer::GetPageSize(std::int32_t number, PageSize& size) const {
    return answer([&] { size = pageAt(number).size; });
}

HRESULT CKwDocumentRenderer::DrawPage(std::int32_t number, IKwRenderer& target, double dpiX, double dpiY,
                                      std::stop_token stop) {
    return answer([&] {
        // A resolution of zero or less means the one set through "DPIX" and "DPIY".
        if (dpiX <= 0) dpiX = dpiX_;
        if (dpiY <= 0) dpiY = dpiY_;
        const double fineness = graphics::WorkOfPages::fineness(dpiX, dpiY);
        const auto allowance = graphics::WorkOfPages::Allowance::forFile(fileSize_, PagesCount());
        pageAt(number).draw(target, dpiX, dpiY, stop,
                            [&](double work) { workOfPages_.add(number, work / fineness, allowance); });
    });
}

HRESULT CKwDocumentRenderer::GetMetafile(std::int32_t number, Ref<IKwOfficePages>& metafile) const {
    metafile = {};
    return answer([&] { metafile = make<pages::PageMetafile>(pageAt(number), dpiX_.load(), dpiY_.load()); });
}

HRESULT CKwDocumentRenderer::SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) {
    // Without a source only an empty list is accepted, and that removes all pages.
    if (!source && !sizes.empty()) return E_INVALIDARG;
    std::vector<DrawablePage> others;
    for (std::int32_t number = 0; const PageSize& size : sizes) others.push_back({size, nullptr, source, number++});
    {
        // The former pages move into `others` and are released after the lock.
        std::lock_guard lock(mutex_);
        pages_.swap(others);
    }
    // Outside of the lock, since a listener may ask for `PagesCount`, which takes it.
    announcePages(sizes.size());
    return S_OK;
}

HRESULT CKwDocumentRenderer::EndCommand(std::uint32_t type) {
    if (type != page) return PageRecorder::EndCommand(type);
    if (ranOutOfMemory()) return errorUnexpected;  // the tape may end in the middle of an entry
    DrawablePage complete{{Width(), Height()}, std::make_shared<const graphics::Tape>(takePage())};
    // A header of many words may stand on thousands of pages. Those of documents that people made take less than a
    // tenth of this.
    constexpr double mostForAnyFile = 300 << 20, mostForByte = 200;
    const HRESULT result = answer([&] {
        std::lock_guard lock(mutex_);
        recordedBytes_ += complete.tape->byteSize();
        // A file of 1,000,000 bytes may have 314,572,800 + 200,000,000 bytes of tape. The refused
        // page stays counted, so later pages fail too unless "FileSize" grows.
        if (static_cast<double>(recordedBytes_) > mostForAnyFile + mostForByte * fileSize_)
            throw Failure(errorFileFormat, "all pages together are too large for so small a file");
        pages_.push_back(std::move(complete));
    });
    if (result == S_OK) announcePages(1);
    return result;
}

void CKwDocumentRenderer::announcePages(std::size_t count) {
    while (count-- > 0) listeners_.notify([](PageListener& listener) { listener.OnCompletePage(); });
}

// Unknown names and values that aren't a double are ignored, still with S_OK. "FileSize" should be
// set before pages are recorded, as it raises their limit.
HRESULT CKwDocumentRenderer::SetAddParam(const std::string& name, const AddParam& value) {
    const double* number = std::get_if<double>(&value);
    if (number && name == "DPIX") dpiX_ = *number;
    if (number && name == "DPIY") dpiY_ = *number;
    if (number && name == "FileSize") fileSize_ = *number;
    return S_OK;
}

// For any name but "FileSize", `value` stays as the caller passed it.
HRESULT CKwDocumentRenderer::GetAddParam(const std::string& name, AddParam& value) {
    if (name == "FileSize") value = fileSize_.load();
    return S_OK;
}

}  // namespace folioport
