#pragma once

#include <cstdint>
#include <stop_token>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwOfficeFilesCache.h"
#include "interfaces/IKwOfficePages.h"
#include "interfaces/IKwPrintDevice.h"
#include "interfaces/IKwUncompressedVideoFrame.h"
#include "platform/object/Listeners.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Hears a page source, on the threads that parse its documents, and on the one that opens it or sets its watermark. A
/// listener may open and close the source, and may let go of it.
class SourceListener {
public:
    /// The parse of a document has failed.
    virtual void OnError(std::int32_t /*error*/) {}
    /// Once, when all documents are parsed; it may come before Open() returns.
    virtual void OnComplete() {}
    /// The mean progress of all documents, which only rises. Any value but 0 in `cancel` stops the parse that reported.
    virtual void OnProgress(std::int32_t /*id*/, std::int32_t /*progress*/, std::int16_t& /*cancel*/) {}
    /// There are more pages.
    virtual void OnCompletePage() {}
    /// The watermark can be drawn: before OnComplete, and whenever it is set afterwards.
    virtual void OnUpdateWM() {}

protected:
    ~SourceListener() = default;
};

/// The pages of several documents of a cache as if they were one document's (classes CKwXMLSingleOfficeSource and
/// CKwXMLMultiOfficeSource). The documents lie over each other: a page is that of the first document that has it. Pages
/// are counted from 0, and any number of threads may draw them at once. A page that no document has is no failure:
/// there is no frame and no metafile, only white, and nothing is printed. Also answers IKwLastError.
///
/// The add-param "LastErrorId", exactly so, is the id of the document that failed last, else -1.
class IKwXMLOfficeSource : public virtual IKwAddParams {
public:
    /// `<Any><Source id="7" startpage="0" endpage="3"/>…</Any>`: documents by their ids in the cache, with the first
    /// and the last page to show; -1, or none, sets no bound. An unknown id is skipped. A document whose parse has
    /// failed ends it, with that code; those before it can be used. The multi source takes `<Any><MultiSource>
    /// <SingleSource><Source/>…</SingleSource></MultiSource></Any>`, and has no events.
    virtual HRESULT Open(const std::string& xml) = 0;
    /// Keeps watermark and cache.
    virtual HRESULT Close() = 0;
    /// A status of IKwOfficeFile: `parsed` when all documents are.
    virtual std::int32_t GetState() const = 0;
    [[nodiscard]] virtual Subscription Subscribe(SourceListener& listener) = 0;

    /// An end page is shown, but not counted.
    virtual std::int32_t GetPageCount() const = 0;
    /// In millimetres: the largest width and the largest height of all documents that have the page.
    virtual HRESULT GetPageSize(std::int32_t page, double& width, double& height) = 0;
    /// The page by itself, which can still be drawn when its document is closed.
    virtual HRESULT ReadMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) = 0;
    /// These three as in IKwOfficeFile, but the frame is made white before the page is drawn in it.
    virtual HRESULT ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop = {}) = 0;
    virtual HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame,
                             std::stop_token stop = {}) = 0;
    virtual HRESULT PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                              std::stop_token stop = {}) = 0;
    /// Does nothing.
    virtual HRESULT ReadThumbnail(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame) = 0;

    /// At first a new, empty one.
    virtual Ref<IKwOfficeFilesCache> OfficeFilesCache() const = 0;
    virtual HRESULT SetOfficeFilesCache(const Ref<IUnknown>& cache) = 0;
    /// Kept for the listeners; it isn't drawn.
    virtual std::string Watermark() const = 0;
    virtual HRESULT SetWatermark(const std::string& watermark) = 0;
};

}  // namespace folioport
