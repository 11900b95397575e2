/*
 * Draws pages on one worker thread that takes jobs from a queue and posts each result to the
 * thread of the object. SetOfficeFile and setJobs change the queue under the mutex and can stop
 * the job in work, while run copies what it needs under the lock and draws without it. Shutdown
 * ends the loop before the members go.
 */
#include "app/frames/preview/TThreadWaitThumbnail.h"

#include <QCoreApplication>

#include "interfaces/IKwLastError.h"

namespace folioport::window {

TThreadWaitThumbnail::TThreadWaitThumbnail() : thread_([this](std::stop_token stop) { run(stop); }) {}

TThreadWaitThumbnail::~TThreadWaitThumbnail() { Shutdown(); }

void TThreadWaitThumbnail::SetOfficeFile(const Ref<IKwOfficeFile>& file) {
    std::lock_guard lock(mutex_);
    file_ = file;
    jobs_.clear();
    currentStop_.request_stop();
}

void TThreadWaitThumbnail::setJobs(std::vector<Job> jobs) {
    {
        std::lock_guard lock(mutex_);
        jobs_.assign(jobs.begin(), jobs.end());
        // The source has a state just while a job is being drawn, so `current_` counts here. If
        // that job is also the first of the new ones it goes on and leaves the queue, else it
        // would be drawn twice.
        if (currentStop_.stop_possible() && !currentStop_.stop_requested()) {
            if (!jobs_.empty() && jobs_.front() == current_)
                jobs_.pop_front();
            else
                currentStop_.request_stop();
        }
    }
    changed_.notify_one();
}

void TThreadWaitThumbnail::Shutdown() {
    thread_.request_stop();
    // After a stop the wait still returns its predicate, so the loop ends only when the queue is
    // empty. Clearing it here is what lets the join return.
    SetOfficeFile({});
    if (thread_.joinable()) thread_.join();
    // Results still queued are dropped after the join, since the thread can post until then.
    QCoreApplication::removePostedEvents(this);
}

void TThreadWaitThumbnail::run(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    while (changed_.wait(lock, stop, [this] { return !jobs_.empty(); })) {
        Ref<IKwOfficeFile> file = file_;
        const Job job = current_ = jobs_.front();
        jobs_.pop_front();
        currentStop_ = std::stop_source();
        const std::stop_token jobStop = currentStop_.get_token();
        lock.unlock();
        draw(file, job, jobStop);
        file = {};  // a file that was replaced may end here, which takes its time
        lock.lock();
        currentStop_ = std::stop_source(std::nostopstate);
    }
}

void TThreadWaitThumbnail::draw(const Ref<IKwOfficeFile>& file, const Job& job, std::stop_token stop) {
    QImage picture;
    QString reason = QStringLiteral("it can't be drawn");
    if (const auto frame = frames_.white(job.size); !frame) {
        reason = QStringLiteral("there is not enough memory");
    } else if (file->DrawPage(job.key.page, frame, stop) == S_OK) {
        picture = frames_.pictureOf(frame);
    } else if (const auto error = file.as<IKwLastError>(); error && !error->LastError().empty()) {
        reason = QString::fromStdString(error->LastError());
    }
    if (stop.stop_requested()) return;
    QMetaObject::invokeMethod(
        this,
        [this, source = file.get(), job, picture, reason] {
            // Runs on the thread that changes `file_`, so it is read without the mutex; `source`
            // is just compared.
            if (OnPicture && source == file_.get()) OnPicture(job, picture, reason);
        },
        Qt::QueuedConnection);
}

}  // namespace folioport::window
