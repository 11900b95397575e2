/*
 * Loads, parses and closes one file on behalf of several threads. A parse has a detached thread of
 * its own, which loads the content, lays it out where the load gives no pages, and tells the
 * listeners of the end. Direct loads and the parse meet in loadOnce(), where one caller does the
 * work and the others wait for its outcome. The mutex guards the state between them and is let go
 * for the load, the layout and the calls to parse listeners.
 */
#include "components/dispatch/opened/OpenedFile.h"

#include <latch>
#include <system_error>

#include "components/common/createOrFail.h"
#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "components/dispatch/CKwOfficeFileConverter.h"
#include "components/dispatch/opened/ParseEvents.h"
#include "platform/files/PackageFolder.h"

namespace folioport::dispatch {

struct OpenedFile::ParseRun {
    std::stop_source stop;
    std::latch ended{1};  // when its thread holds nothing any more
};

OpenedFile::OpenedFile(const std::filesystem::path& temporaryFolder, std::shared_ptr<const ParseListeners> listeners)
    : converter_(make<CKwOfficeFileConverter>()), listeners_(std::move(listeners)) {
    converter_->SetTempDirectory(temporaryFolder);
}

void OpenedFile::open(const std::filesystem::path& file) {
    std::lock_guard lock(mutex_);
    file_ = file;
    status_ = State::opened;
}

void OpenedFile::close() {
    std::unique_lock lock(mutex_);
    // Set under the same lock as the stops, so that no new load or parse can begin after them:
    // both check the state under this mutex.
    status_ = State::closed;
    if (loadRun_) loadRun_->stop.request_stop();
    if (parseRun_) parseRun_->stop.request_stop();
    // stopParse() takes the mutex itself, and the parse it waits for needs it to end.
    lock.unlock();
    stopParse();
}

HRESULT OpenedFile::load(const std::string& xmlOptions, ProgressListener* listener, std::stop_token stop) {
    return answer([&] { loadOnce(xmlOptions, listener, stop); });
}

void OpenedFile::loadOnce(const std::string& xmlOptions, ProgressListener* listener, const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    // A waiter shares the outcome of the run it found, success or failure. Only E_ABORT sends it
    // round again: that load was stopped, perhaps for another caller, so this one looks for a
    // newer run or loads the file itself.
    while (const auto run = loadRun_) {
        // False means that this caller's own stop came; the run goes on for the others.
        if (!loadEnded_.wait(lock, stop, [&] { return run->ended; })) throw Cancelled();
        if (!run->failure) return;
        if (run->failure->code() != E_ABORT) throw *run->failure;
    }
    if (converter_->IsLoadComplete()) return;
    if (status_ == State::closed) throw Failure(errorFileAccess, "no document is open");
    const auto run = loadRun_ = std::make_shared<LoadRun>();
    lock.unlock();

    // A failure is held back here until the run is marked as ended and the waiters are woken;
    // thrown straight away, it would leave them waiting for good.
    const auto failure = common::failureOf([&] {
        // The caller's stop is passed on to the run's own source, which close() can stop as well.
        const std::stop_callback stopRun(stop, [&] { run->stop.request_stop(); });
        const Subscription subscription = listener ? converter_->Subscribe(*listener) : Subscription();
        common::requireSuccess(converter_->LoadFromFile(file_, {}, xmlOptions, run->stop.get_token()), *converter_,
                               "the document can't be read");
    });

    lock.lock();
    run->failure = failure;
    run->ended = true;
    loadRun_ = nullptr;
    loadEnded_.notify_all();
    if (failure) throw *failure;
}

bool OpenedFile::startParse(OfficeFileType type, const std::string& xmlOptions) {
    std::lock_guard lock(mutex_);
    // A parse that runs or is complete counts as started, so only a closed file gives false here.
    if (status_ != State::opened) return status_ != State::closed;
    const auto run = std::make_shared<ParseRun>();
    try {
        // The thread's own reference keeps this object alive when the document lets go of it.
        std::thread([self = Ref(this), run, before = parseRun_, type, xmlOptions]() mutable {
            if (before) before->ended.wait();  // it may still be telling of its end
            self->parse(type, xmlOptions, run->stop);
            // Let go before the latch opens, so that whoever waits for it knows that the thread no
            // longer holds the file. The latch belongs to the run and outlives this object if that
            // was the last reference.
            self = nullptr;
            run->ended.count_down();
        }).detach();
    } catch (const std::system_error&) {
        return false;
    }
    // The thread runs already, but it can't change these members before they are set, since the
    // mutex is still held.
    status_ = State::parsing;
    parseRun_ = run;
    isSuspended_ = false;
    parseResult_ = S_OK;
    return true;
}

void OpenedFile::stopParse() {
    std::unique_lock lock(mutex_);
    const auto run = parseRun_;
    const bool isInsideEvent = parser_ == std::this_thread::get_id();
    lock.unlock();
    if (!run) return;
    run->stop.request_stop();
    // A listener may stop the parse from inside an event, on the parse's own thread; waiting there
    // would be waiting for itself.
    if (!isInsideEvent) run->ended.wait();
}

void OpenedFile::suspendParse(bool suspend) {
    std::lock_guard lock(mutex_);
    if (status_ != State::parsing) return;
    isSuspended_ = suspend;
    if (viewer_) suspend ? viewer_->Suspend() : viewer_->Resume();
}

void OpenedFile::parse(OfficeFileType type, const std::string& xmlOptions, const std::stop_source& stop) {
    set(parser_, std::this_thread::get_id());
    const auto countPages = [&] { return pagesCount(); };
    const bool needsLayout = !fileType::isPaged(type) && !fileType::isPicture(type);
    ParseEvents events(*listeners_, stop, countPages, needsLayout);
    const HRESULT result = answer([&] {
        loadOnce(xmlOptions, &events, stop.get_token());
        if (fileType::isText(type) || fileType::isPicture(type)) countPictures();
        // There may be pages of a layout that goes on for somebody else.
        if (needsLayout || countPages() == 0) layOut(events, stop.get_token());
        events.finish();
    });

    std::unique_lock lock(mutex_);
    const bool isStopped = stop.stop_requested();
    // Only a state of parsing is replaced, so a file closed meanwhile stays closed. A stopped or
    // failed parse goes back to opened, from which startParse() can begin anew.
    if (status_ == State::parsing) status_ = result == S_OK && !isStopped ? State::parsed : State::opened;
    if (!isStopped) parseResult_ = result;
    // Taken out under the lock but released at the end of the function, when the mutex is free.
    const auto viewer = std::exchange(viewer_, {});
    lock.unlock();
    // The parser's thread id is still set during these calls, so a listener can close the file
    // from them without waiting for itself.
    if (!isStopped) {
        listeners_->notify([&](ParseListener& listener) {
            result == S_OK ? listener.OnCompleteParseFile() : listener.OnError(result);
        });
    }
    set(parser_, {});
}

void OpenedFile::layOut(ParseEvents& events, const std::stop_token& stop) {
    const auto viewer = common::createOrFail<IKwOfficeViewer>("CKwOfficeViewer");
    {
        std::lock_guard lock(mutex_);
        viewer_ = viewer;
        // Makes up for a suspend that came before there was a viewer.
        if (isSuspended_) viewer->Suspend();
    }
    common::requireSuccess(converter_->LayOut(viewer, events.ofLayout(), stop), *converter_,
                           "the document can't be laid out");
}

void OpenedFile::countPictures() {
    std::int32_t count = 0;
    PackageFolder(converter_->TempDirectory()).forEachPicture([&](const std::string&) { ++count; });
    setImagesCount(count);
}

std::int32_t OpenedFile::pagesCount() const {
    const auto pages = converter_->CommandRenderer().as<IKwDocumentRenderer>();
    return pages ? pages->PagesCount() : 0;
}

Ref<IKwDocumentRenderer> OpenedFile::pages() const {
    if (auto pages = converter_->CommandRenderer().as<IKwDocumentRenderer>()) return pages;
    // Nothing is recorded yet: the new renderer isn't kept, so each such call gives another one.
    return common::createOrFail<IKwDocumentRenderer>("CKwDocumentRenderer");
}

bool OpenedFile::isParseComplete() const {
    std::lock_guard lock(mutex_);
    // False before the first parse; true after a failed or stopped one too, once its thread has
    // set the state.
    return parseRun_ && status_ != State::parsing;
}

}  // namespace folioport::dispatch
