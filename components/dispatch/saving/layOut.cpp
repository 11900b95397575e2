#include "components/dispatch/saving/layOut.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <optional>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IKwOfficeViewer.h"
#include "interfaces/IOfficeFOFile.h"
#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport::dispatch {

namespace {

/// Takes the events from the page holder's thread to the one that waits for it.
class Layout : public ViewerListener {
public:
    /// Reports the progress until the layout has ended, and returns its result.
    HRESULT wait(Operation& operation) {
        std::unique_lock lock(mutex_);
        for (std::int32_t reported = 0; !result_;) {
            changed_.wait(lock, operation.stop(), [&] { return result_ || percent_ > reported; });
            if (result_) break;
            reported = percent_;
            lock.unlock();
            operation.report(std::min(reported, 100) * progressPerPercent);
            lock.lock();
        }
        return *result_;
    }

private:
    void OnComplete(HRESULT result) override {
        std::lock_guard lock(mutex_);
        result_ = result;
        changed_.notify_one();
    }
    void OnProgress(std::int32_t percent) override {
        std::lock_guard lock(mutex_);
        percent_ = percent;
        changed_.notify_one();
    }

    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::int32_t percent_ = 0;
    std::optional<HRESULT> result_;
};

}  // namespace

std::string drawingXmlOf(const std::filesystem::path& pivotFolder) {
    const auto component = common::createOrFail<IOfficeFOFile>("COfficeFOFile");
    std::string xml;
    common::requireSuccess(component->GetFOXml(pivotFolder, xml), *component, "the document can't be laid out");
    return xml;
}

Ref<IKwDocumentRenderer> layOut(const std::string& drawingXml, Operation& operation) {
    auto pages = common::createOrFail<IKwDocumentRenderer>("CKwDocumentRenderer");
    const auto viewer = common::createOrFail<IKwOfficeViewer>("CKwOfficeViewer");
    common::requireSuccess(viewer->SetDrawingXml(drawingXml), *viewer, "the page layout refuses the document");
    common::requireSuccess(viewer->SetCommandRenderer(pages), *viewer, "the page layout refuses its target");

    Layout layout;
    const Subscription subscription = viewer->Subscribe(layout);
    common::requireSuccess(viewer->Start(), *viewer, "the page layout can't start");
    try {
        common::requireSuccess(layout.wait(operation), *viewer, "the page layout failed");
    } catch (const Cancelled&) {
        viewer->Stop();
        throw;
    }
    return pages;
}

}  // namespace folioport::dispatch
