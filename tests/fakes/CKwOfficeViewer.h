#pragma once

#include <atomic>
#include <stop_token>
#include <string>
#include <thread>

#include "interfaces/IKwOfficeViewer.h"

namespace folioport {

/// Makes a page of each line of the drawing XML. The line "stuck" keeps it busy until it is stopped, "broken page" ends
/// the layout with errorFileFormat.
class CKwOfficeViewer : public IKwOfficeViewer {
public:
    HRESULT SetDrawingXml(const std::string& xml) override;
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;
    HRESULT Start() override;
    HRESULT Stop() override;
    HRESULT Suspend() override;
    HRESULT Resume() override;
    Subscription Subscribe(ViewerListener& listener) override { return listeners_.add(listener); }

private:
    HRESULT layOut();

    std::string xml_;
    Ref<IKwDocumentRenderer> renderer_;
    std::stop_source stop_;
    std::atomic<bool> suspended_ = false;
    Listeners<ViewerListener> listeners_;
    std::jthread thread_;  // ends with the object, so that none runs on into the end of a test program
};

}  // namespace folioport
