#include "components/dispatch/saving/layOut.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <optional>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/dispatch/saving/DrawingXmlWriter.h"
#include "interfaces/IOfficeFOFile.h"

namespace folioport::dispatch {

namespace {

/// Takes the events from the page holder's thread to the one that waits for it. That is woken for the first page, then
/// only when the percentage rises: long documents have thousands of pages.
class Layout : public ViewerListener {
public:
    /// Tells the listener of them until the layout has ended, and returns its result.
    HRESULT wait(ViewerListener& listener, const std::stop_token& stop) {
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, stop, [&] { return isDue_; });
            if (stop.stop_requested()) throw Cancelled();
            if (result_ && !news_.any()) return *result_;
            isDue_ = result_.has_value();
            const News news = std::exchange(news_, {});
            lock.unlock();
            for (std::int32_t page = 0; page < news.pages; ++page) listener.OnCompletePage();
            if (news.pagePercent) listener.OnProgressPage(*news.pagePercent);
            if (news.percent) listener.OnProgress(*news.percent);
            lock.lock();
        }
    }

private:
    struct News {
        std::int32_t pages = 0;
        std::optional<std::int32_t> percent, pagePercent;

        bool any() const { return pages > 0 || percent || pagePercent; }
    };

    void OnComplete(HRESULT result) override {
        std::lock_guard lock(mutex_);
        result_ = result;
        wake();
    }
    void OnProgress(std::int32_t percent) override {
        std::lock_guard lock(mutex_);
        percent = std::min(percent, 100);
        if (percent <= percent_) return;
        news_.percent = percent_ = percent;
        wake();
    }
    void OnProgressPage(std::int32_t percent) override {
        std::lock_guard lock(mutex_);
        news_.pagePercent = percent;
        wake();
    }
    void OnCompletePage() override {
        std::lock_guard lock(mutex_);
        ++news_.pages;
        if (!std::exchange(hasPages_, true)) wake();
    }
    void wake() {
        isDue_ = true;
        changed_.notify_one();
    }

    std::mutex mutex_;
    std::condition_variable_any changed_;
    bool isDue_ = false;
    bool hasPages_ = false;
    std::int32_t percent_ = 0;
    News news_;
    std::optional<HRESULT> result_;
};

}  // namespace

std::string drawingXmlOf(const std::filesystem::path& pivotFolder) {
    const auto component = common::createOrFail<IOfficeFOFile>("COfficeFOFile");
    std::string xml;
    common::requireSuccess(component->GetFOXml(pivotFolder, xml), *component, "the document can't be laid out");
    return xml;
}

void layOut(const std::string& drawingXml, const std::filesystem::path& pivotFolder, IKwOfficeViewer& viewer,
            const Ref<IKwDocumentRenderer>& pages, ViewerListener& listener, const std::stop_token& stop) {
    std::optional<DrawingXmlWriter> writer;
    common::requireSuccess(drawingXml.empty() ? viewer.SetDrawingXmlSource(writer.emplace(pivotFolder, stop).source())
                                              : viewer.SetDrawingXml(drawingXml),
                           viewer, "the page layout refuses the document");
    common::requireSuccess(viewer.SetCommandRenderer(pages), viewer, "the page layout refuses its target");

    Layout layout;
    const Subscription subscription = viewer.Subscribe(layout);
    common::requireSuccess(viewer.Start(), viewer, "the page layout can't start");
    try {
        common::requireSuccess(layout.wait(listener, stop), viewer, "the page layout failed");
    } catch (...) {
        viewer.Stop();
        throw;
    }
}

}  // namespace folioport::dispatch
