#include "components/layout/CKwOfficeViewer.h"

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>

#include "components/common/failureOf.h"
#include "components/layout/layOutDocument.h"
#include "components/layout/tree/readFo.h"

namespace folioport {
namespace {

/// Drawing XML that comes in pieces.
class PiecedText {
public:
    explicit PiecedText(std::function<DrawingXmlPiece()> next) : next_(std::move(next)) {}

    /// Fills a buffer, with less only at the end of the text.
    std::size_t read(char* buffer, std::size_t size) {
        std::size_t filled = 0;
        while (filled < size && !isComplete_) {
            if (used_ == piece_.text.size()) {
                piece_ = next_();
                used_ = 0;
                isComplete_ = piece_.text.empty();
            }
            const std::size_t count = piece_.text.copy(buffer + filled, size - filled, used_);
            filled += count;
            used_ += count;
        }
        return filled;
    }
    /// How much of the whole text is known so far, 0 to 1.
    double share() const { return piece_.share; }

private:
    std::function<DrawingXmlPiece()> next_;
    DrawingXmlPiece piece_{.share = 0};
    std::size_t used_ = 0;
    bool isComplete_ = false;
};

void joinUnlessOwn(std::thread& thread) {
    if (!thread.joinable()) return;
    thread.get_id() == std::this_thread::get_id() ? thread.detach() : thread.join();
}

}  // namespace

struct CKwOfficeViewer::Work {
    struct Text {
        std::string whole;
        std::function<DrawingXmlPiece()> next;  // in its place

        bool isEmpty() const { return whole.empty() && !next; }
    };

    std::mutex mutex;
    std::condition_variable resumed;
    Text text;  // until a layout takes it
    Ref<IKwRenderer> renderer;
    std::string lastError;
    bool running = false;
    std::atomic<bool> stopped = false, suspended = false;  // changed under the mutex
    Listeners<ViewerListener> listeners;

    HRESULT set(std::atomic<bool>& flag, bool value) {
        std::lock_guard lock(mutex);
        flag = value;
        resumed.notify_all();
        return S_OK;
    }

    HRESULT setText(Text given) {
        std::lock_guard lock(mutex);
        std::swap(text, given);
        return S_OK;
    }

    void checkpoint() {
        if (suspended) {
            std::unique_lock lock(mutex);
            resumed.wait(lock, [&] { return !suspended || stopped; });
        }
        if (stopped) throw Cancelled();
    }

    void layOut(Text text, IKwRenderer& target) {
        checkpoint();
        PiecedText pieces(std::move(text.next));
        const auto read = [&](char* buffer, std::size_t size) { return pieces.read(buffer, size); };
        const auto document = text.whole.empty()
                                  ? layout::readFo(
                                        XmlWindow(read), [&] { checkpoint(); }, [&] { return pieces.share(); })
                                  : layout::readFo(XmlWindow(std::move(text.whole)), [&] { checkpoint(); });
        const auto pageDone = [&](std::int32_t percent) {
            listeners.notify([](ViewerListener& listener) { listener.OnCompletePage(); });
            listeners.notify([&](ViewerListener& listener) { listener.OnProgress(percent); });
        };
        layout::layOutDocument(*document, target, {[&] { checkpoint(); }, pageDone});
    }

    void complete(const std::optional<Failure>& failure) {
        {
            std::lock_guard lock(mutex);
            lastError = failure ? failure->text() : "";
            running = stopped = suspended = false;
        }
        listeners.notify([&](ViewerListener& listener) { listener.OnComplete(failure ? failure->code() : S_OK); });
    }
};

CKwOfficeViewer::CKwOfficeViewer() : work_(std::make_shared<Work>()) {}

CKwOfficeViewer::~CKwOfficeViewer() {
    Stop();
    joinUnlessOwn(thread_);
}

HRESULT CKwOfficeViewer::SetDrawingXml(const std::string& xml) { return work_->setText({.whole = xml}); }

HRESULT CKwOfficeViewer::SetDrawingXmlSource(std::function<DrawingXmlPiece()> next) {
    return work_->setText({.next = std::move(next)});
}

HRESULT CKwOfficeViewer::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    std::lock_guard lock(work_->mutex);
    work_->renderer = renderer.as<IKwRenderer>();
    return renderer && !work_->renderer ? E_INVALIDARG : S_OK;
}

HRESULT CKwOfficeViewer::Start() {
    std::unique_lock lock(work_->mutex);
    work_->lastError = work_->running          ? "a layout is running"
                       : work_->text.isEmpty() ? "there is no text to lay out"
                       : !work_->renderer      ? "there is nothing to record the pages"
                                               : "";
    if (!work_->lastError.empty()) return errorUnexpected;

    std::thread former = std::exchange(
        thread_,
        std::thread([work = work_, text = std::exchange(work_->text, {}), renderer = work_->renderer]() mutable {
            work->complete(common::failureOf([&] { work->layOut(std::move(text), *renderer); }));
        }));
    work_->running = true;
    lock.unlock();
    joinUnlessOwn(former);
    return S_OK;
}

HRESULT CKwOfficeViewer::Stop() { return work_->set(work_->stopped, true); }
HRESULT CKwOfficeViewer::Suspend() { return work_->set(work_->suspended, true); }
HRESULT CKwOfficeViewer::Resume() { return work_->set(work_->suspended, false); }

Subscription CKwOfficeViewer::Subscribe(ViewerListener& listener) { return work_->listeners.add(listener); }

std::string CKwOfficeViewer::LastError() const {
    std::lock_guard lock(work_->mutex);
    return work_->lastError;
}

}  // namespace folioport
