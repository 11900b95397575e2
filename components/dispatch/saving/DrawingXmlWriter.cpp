#include "components/dispatch/saving/DrawingXmlWriter.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>

#include "components/common/createOrFail.h"
#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IOfficeFOFile.h"

namespace folioport::dispatch {

class DrawingXmlWriter::Queue {
public:
    /// Waits for room; throws Cancelled after a stop.
    void put(DrawingXmlPiece piece, const std::stop_token& stop) {
        constexpr std::size_t mostPieces = 4;
        if (piece.text.empty()) throw Failure(errorNothingToSave, "the document has no pages");
        std::unique_lock lock(mutex_);
        if (!changed_.wait(lock, stop, [&] { return pieces_.size() < mostPieces; })) throw Cancelled();
        pieces_.push_back(std::move(piece));
        changed_.notify_all();
    }

    void end(std::optional<Failure> failure) {
        std::lock_guard lock(mutex_);
        failure_ = std::move(failure);
        hasEnded_ = true;
        changed_.notify_all();
    }

    DrawingXmlPiece take() {
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [&] { return !pieces_.empty() || hasEnded_; });
        if (!pieces_.empty()) {
            DrawingXmlPiece piece = std::move(pieces_.front());
            pieces_.pop_front();
            changed_.notify_all();
            return piece;
        }
        if (failure_) throw *failure_;
        return {};
    }

private:
    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::deque<DrawingXmlPiece> pieces_;
    bool hasEnded_ = false;
    std::optional<Failure> failure_;
};

DrawingXmlWriter::DrawingXmlWriter(const std::filesystem::path& pivotFolder, const std::stop_token& stop)
    : queue_(std::make_shared<Queue>()),
      thread_([queue = queue_, pivotFolder](const std::stop_token& stop) {
          const auto write = [&] {
              const auto component = common::createOrFail<IOfficeFOFile>("COfficeFOFile");
              const auto put = [&](std::string text, double share) { queue->put({std::move(text), share}, stop); };
              common::requireSuccess(component->WriteFOXml(pivotFolder, put, stop), *component,
                                     "the document can't be laid out");
          };
          queue->end(common::failureOf([&] { withCode(errorNothingToSave, write); }));
      }),
      stopWriting_(stop, [this] { thread_.request_stop(); }) {}

std::function<DrawingXmlPiece()> DrawingXmlWriter::source() const {
    return [queue = queue_] { return queue->take(); };
}

}  // namespace folioport::dispatch
