#pragma once

#include <memory>
#include <thread>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeViewer.h"

namespace folioport {

/// The page holder: runs one layout at a time on a thread of its own. Letting go of it stops the layout and waits for
/// it, except on that thread.
class CKwOfficeViewer : public IKwOfficeViewer, public IKwLastError {
public:
    CKwOfficeViewer();
    ~CKwOfficeViewer() override;

    HRESULT SetDrawingXml(const std::string& xml) override;
    HRESULT SetDrawingXmlSource(std::function<DrawingXmlPiece()> next) override;
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;
    HRESULT Start() override;
    HRESULT Stop() override;
    HRESULT Suspend() override;
    HRESULT Resume() override;
    Subscription Subscribe(ViewerListener& listener) override;
    std::string LastError() const override;

private:
    /// What the thread works with; it outlives this object when a listener lets go of it.
    struct Work;

    std::shared_ptr<Work> work_;
    std::thread thread_;
};

}  // namespace folioport
