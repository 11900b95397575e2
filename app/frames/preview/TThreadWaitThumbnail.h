#pragma once

#include <QImage>
#include <QObject>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

#include "app/frames/preview/PageFrames.h"
#include "app/frames/preview/PagePictures.h"
#include "interfaces/IKwOfficeFile.h"

namespace folioport::window {

/// Draws pages and thumbnails on a thread of its own, the most urgent first.
class TThreadWaitThumbnail : public QObject {
public:
    struct Job {
        PageKey key;
        QSize size;  // in pixels

        bool operator==(const Job&) const = default;
    };

    TThreadWaitThumbnail();
    ~TThreadWaitThumbnail() override;

    /// Where the pages of the next jobs come from. Drops those that wait.
    void SetOfficeFile(const Ref<IKwOfficeFile>& file);
    /// Takes the place of the jobs that wait. The one in work goes on if it is among them and none is more urgent.
    void setJobs(std::vector<Job> jobs);
    /// Ends the drawing; nothing is told any more.
    void Shutdown();

    /// A job is done, told on the thread that made this object, unless the pages come from another file since. A page
    /// that can't be drawn has no picture, but a reason.
    std::function<void(const Job&, const QImage& picture, const QString& reason)> OnPicture;

private:
    void run(std::stop_token stop);
    void draw(const Ref<IKwOfficeFile>& file, const Job& job, std::stop_token stop);

    PageFrames frames_;
    std::mutex mutex_;
    std::condition_variable_any changed_;
    Ref<IKwOfficeFile> file_;  // only the thread that made this object changes it
    std::deque<Job> jobs_;
    Job current_{};  // while `currentStop_` has a state
    std::stop_source currentStop_{std::nostopstate};
    std::jthread thread_;  // last: ends first
};

}  // namespace folioport::window
