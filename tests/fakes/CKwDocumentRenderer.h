#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "interfaces/IKwDocumentRenderer.h"
#include "tests/fakes/PageText.h"

namespace folioport {

/// Records the text of each page. The call log shows which page is replayed at which resolution.
class CKwDocumentRenderer : public IKwDocumentRenderer, public PageText {
public:
    std::int32_t PagesCount() const override;
    HRESULT GetPageSize(std::int32_t page, double& width, double& height) const override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& target, double dpiX, double dpiY) override;
    HRESULT SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) override;
    Subscription Subscribe(PageListener& listener) override { return listeners_.add(listener); }

    HRESULT NewPage() override;
    HRESULT EndCommand(std::uint32_t type) override;

private:
    mutable std::mutex mutex_;
    std::vector<std::string> pages_;
    Ref<IKwOfficePages> source_;
    std::int32_t sourcePages_ = 0;
    Listeners<PageListener> listeners_;
};

}  // namespace folioport
