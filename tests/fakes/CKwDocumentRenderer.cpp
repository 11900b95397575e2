/*
 * Holds pages either as recorded texts or through a source that draws them on demand; once
 * SetPages has given a source, counting and drawing use it instead of the texts. Recording runs
 * from NewPage over the drawing calls that gather in text_ to EndCommand, which stores the page
 * and tells the listeners. mutex_ guards the stored pages and the source.
 */
#include "tests/fakes/CKwDocumentRenderer.h"

#include "tests/fakes/CCallLog.h"

namespace folioport {

std::int32_t CKwDocumentRenderer::PagesCount() const {
    std::lock_guard lock(mutex_);
    return source_ ? sourcePages_ : static_cast<std::int32_t>(pages_.size());
}

HRESULT CKwDocumentRenderer::GetPageSize(std::int32_t page, double& width, double& height) const {
    width = 210;
    height = 297;
    return page >= 0 && page < PagesCount() ? S_OK : E_INVALIDARG;
}

HRESULT CKwDocumentRenderer::DrawPage(std::int32_t page, IKwRenderer& target, double dpiX, double) {
    if (page < 0 || page >= PagesCount()) return E_INVALIDARG;
    CCallLog::add("CKwDocumentRenderer.DrawPage " + std::to_string(page) + " at " +
                  std::to_string(static_cast<int>(dpiX)));
    // The lock is given up before either way of drawing, because std::mutex isn't recursive and a
    // target that asks for PagesCount would block on it.
    std::unique_lock lock(mutex_);
    if (const auto source = source_) {
        lock.unlock();
        return source->DrawPage(page, target, {});
    }
    const std::string text = pages_[page];
    lock.unlock();
    return target.CommandDrawText(text, 0, 0, 210, 297, 0);
}

HRESULT CKwDocumentRenderer::SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) {
    {
        std::lock_guard lock(mutex_);
        source_ = source;
        sourcePages_ = static_cast<std::int32_t>(sizes.size());
    }
    // The source is in place before the first event, so a listener already sees the full count.
    for (std::size_t page = 0; page < sizes.size(); ++page) {
        listeners_.notify([](PageListener& listener) { listener.OnCompletePage(); });
    }
    return S_OK;
}

HRESULT CKwDocumentRenderer::NewPage() {
    text_.clear();
    return S_OK;
}

HRESULT CKwDocumentRenderer::EndCommand(std::uint32_t type) {
    if (type != page) return S_OK;
    {
        std::lock_guard lock(mutex_);
        pages_.push_back(text_);
    }
    listeners_.notify([](PageListener& listener) { listener.OnCompletePage(); });
    return S_OK;
}

}  // namespace folioport
