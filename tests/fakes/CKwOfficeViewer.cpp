/*
 * Lays out the drawing XML on a thread of its own: Start launches layOut, which records a page for
 * each line and tells the listeners, from that thread, about pages, progress and the final result.
 * The XML and the renderer have to be set before Start, since layOut reads them without a lock.
 */
#include "tests/fakes/CKwOfficeViewer.h"

#include <chrono>
#include <sstream>
#include <thread>

#include "tests/fakes/CCallLog.h"

namespace folioport {

HRESULT CKwOfficeViewer::SetDrawingXml(const std::string& xml) {
    xml_ = xml;
    return S_OK;
}

HRESULT CKwOfficeViewer::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

HRESULT CKwOfficeViewer::Start() {
    CCallLog::add("CKwOfficeViewer.Start");
    thread_ = std::jthread([this] {
        const HRESULT result = layOut();
        listeners_.notify([&](ViewerListener& listener) { listener.OnComplete(result); });
    });
    return S_OK;
}

HRESULT CKwOfficeViewer::Stop() {
    CCallLog::add("CKwOfficeViewer.Stop");
    // layOut watches stop_, not the token of the jthread, so this request is what gets it out of a
    // "stuck" line.
    stop_.request_stop();
    return S_OK;
}

HRESULT CKwOfficeViewer::Suspend() {
    suspended_ = true;
    return S_OK;
}

HRESULT CKwOfficeViewer::Resume() {
    suspended_ = false;
    return S_OK;
}

HRESULT CKwOfficeViewer::layOut() {
    const auto recorder = renderer_.as<IKwRenderer>();
    std::istringstream lines(xml_);
    for (std::string line; std::getline(lines, line);) {
        if (line == "broken page") return errorFileFormat;
        while ((line == "stuck" || suspended_) && !stop_.stop_requested())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (stop_.stop_requested()) return E_ABORT;
        recorder->NewPage();
        recorder->CommandDrawText(line, 20, 100, 0, 0, 0);
        recorder->EndCommand(IKwRenderer::page);
        // The share of the XML read so far: "first slide\nsecond slide\n" has 25 characters, so
        // its pages report 48 and 100.
        const auto percent = static_cast<std::int32_t>(100 * lines.tellg() / static_cast<std::int64_t>(xml_.size()));
        listeners_.notify([&](ViewerListener& listener) {
            listener.OnCompletePage();
            listener.OnProgress(percent);
        });
    }
    return S_OK;
}

}  // namespace folioport
