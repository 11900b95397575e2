#include "components/pages/CKwDocumentRenderer.h"

#include "components/common/requireSuccess.h"
#include "platform/object/Failure.h"

namespace folioport {
namespace {

/// A page begins with the initial state, and leaves nothing behind for what is drawn after it.
void resetStateOf(IKwRenderer& target) {
    if (auto* base = dynamic_cast<graphics::RendererBase*>(&target)) base->resetState();
}

}  // namespace

std::int32_t CKwDocumentRenderer::PagesCount() const {
    std::lock_guard lock(mutex_);
    return static_cast<std::int32_t>(pages_.size());
}

CKwDocumentRenderer::Page CKwDocumentRenderer::pageAt(std::int32_t number) const {
    std::lock_guard lock(mutex_);
    if (number < 0 || number >= std::ssize(pages_)) throw Failure(E_INVALIDARG, "there is no such page");
    return pages_[number];
}

HRESULT CKwDocumentRenderer::GetPageSize(std::int32_t number, PageSize& size) const {
    return answer([&] { size = pageAt(number).size; });
}

HRESULT CKwDocumentRenderer::DrawPage(std::int32_t number, IKwRenderer& target, double dpiX, double dpiY,
                                      std::stop_token stop) {
    resetStateOf(target);
    const HRESULT code = answer([&] {
        const Page wanted = pageAt(number);
        target.SetAddParam("DPIX", dpiX > 0 ? dpiX : dpiX_.load());
        target.SetAddParam("DPIY", dpiY > 0 ? dpiY : dpiY_.load());
        target.SetWidth(wanted.size.width);
        target.SetHeight(wanted.size.height);
        if (wanted.tape) return graphics::PagePlayer::play(*wanted.tape, target, stop);
        common::requireSuccess(wanted.source->DrawPage(number, target, stop), *wanted.source,
                               "the page can't be drawn");
    });
    resetStateOf(target);
    return code;
}

HRESULT CKwDocumentRenderer::SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) {
    if (!source && !sizes.empty()) return E_INVALIDARG;
    std::vector<Page> others;
    for (const PageSize& size : sizes) others.push_back({size, nullptr, source});
    {
        std::lock_guard lock(mutex_);
        pages_.swap(others);
    }
    announcePages(sizes.size());
    return S_OK;
}

HRESULT CKwDocumentRenderer::EndCommand(std::uint32_t type) {
    if (type != page) return PageRecorder::EndCommand(type);
    Page complete{{Width(), Height()}, std::make_shared<const graphics::Tape>(takePage())};
    {
        std::lock_guard lock(mutex_);
        pages_.push_back(std::move(complete));
    }
    announcePages(1);
    return S_OK;
}

void CKwDocumentRenderer::announcePages(std::size_t count) {
    while (count-- > 0) listeners_.notify([](PageListener& listener) { listener.OnCompletePage(); });
}

HRESULT CKwDocumentRenderer::SetAddParam(const std::string& name, const AddParam& value) {
    const double* dpi = std::get_if<double>(&value);
    if (dpi && name == "DPIX") dpiX_ = *dpi;
    if (dpi && name == "DPIY") dpiY_ = *dpi;
    return S_OK;
}

}  // namespace folioport
