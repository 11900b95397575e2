#include "components/dispatch/saving/layOut.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <optional>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IOfficeFOFile.h"

namespace folioport::dispatch {

namespace {

/// Takes the events from the page holder's thread to the one that waits for it.
class Layout : public ViewerListener {
public:
    /// Tells the listener of them until the layout has ended, and returns its result.
    HRESULT wait(ViewerListener& listener, const std::stop_token& stop) {
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, stop, [&] { return result_ || news_.any(); });
            if (stop.stop_requested()) throw Cancelled();
            if (!news_.any()) return *result_;
            const News news = std::exchange(news_, {});
            lock.unlock();
            for (std::int32_t page = 0; page < news.pages; ++page) listener.OnCompletePage();
            if (news.pagePercent) listener.OnProgressPage(*news.pagePercent);
            if (news.percent) listener.OnProgress(std::min(*news.percent, 100));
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
        tell([&] { result_ = result; });
    }
    void OnProgress(std::int32_t percent) override {
        tell([&] { news_.percent = percent; });
    }
    void OnProgressPage(std::int32_t percent) override {
        tell([&] { news_.pagePercent = percent; });
    }
    void OnCompletePage() override {
        tell([&] { ++news_.pages; });
    }
    template <class Change>
    void tell(Change&& change) {
        std::lock_guard lock(mutex_);
        change();
        changed_.notify_one();
    }

    std::mutex mutex_;
    std::condition_variable_any changed_;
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

void layOut(const std::string& drawingXml, IKwOfficeViewer& viewer, const Ref<IKwDocumentRenderer>& pages,
            ViewerListener& listener, const std::stop_token& stop) {
    common::requireSuccess(viewer.SetDrawingXml(drawingXml), viewer, "the page layout refuses the document");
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
