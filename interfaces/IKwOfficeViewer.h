#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "interfaces/IKwDocumentRenderer.h"

namespace folioport {

/// Hears a layout, on the thread that makes it. The listener may let go of the page holder inside OnComplete.
class ViewerListener {
public:
    /// Comes exactly once after each successful start: S_OK, the failure, or E_ABORT after a stop.
    virtual void OnComplete(HRESULT result) = 0;
    /// 0 to 100.
    virtual void OnProgress(std::int32_t /*percent*/) {}
    virtual void OnProgressPage(std::int32_t /*percent*/) {}
    virtual void OnCompletePage() {}

protected:
    ~ViewerListener() = default;
};

/// A piece of drawing XML; an empty one ends the text.
struct DrawingXmlPiece {
    std::string text;
    double share = 1;  // of the whole that is known with it
};

/// The page holder (class CKwOfficeViewer): lays out drawing XML into recorded pages, on a thread of its own.
class IKwOfficeViewer : public virtual IUnknown {
public:
    /// The text of the next start; it takes it.
    virtual HRESULT SetDrawingXml(const std::string& xml) = 0;
    /// In its place, for a text that is still being written: the layout asks for the next piece on its own thread. The
    /// function may wait, and throw Failure.
    virtual HRESULT SetDrawingXmlSource(std::function<DrawingXmlPiece()> next) {
        std::string whole;
        for (DrawingXmlPiece piece = next(); !piece.text.empty(); piece = next()) whole += piece.text;
        return SetDrawingXml(whole);
    }
    virtual HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) = 0;
    virtual HRESULT Start() = 0;
    /// Returns at once. Right before a start it counts for that start.
    virtual HRESULT Stop() = 0;
    virtual HRESULT Suspend() = 0;
    virtual HRESULT Resume() = 0;

    [[nodiscard]] virtual Subscription Subscribe(ViewerListener& listener) = 0;
};

}  // namespace folioport
