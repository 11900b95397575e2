/*
 * Turns the inotify events of one folder into a list of file changes. SetPidl opens a queue and a
 * notifier for it, and the notifier calls read from the event loop. One call of read empties the
 * queue and raises one event at most: the loss of the folder, or the changes collected.
 */
#include "app/itemview/folders/UcpThreadFilesUpdating.h"

#include <cerrno>

#include <sys/inotify.h>
#include <unistd.h>

#include "app/itemview/container/raiseEvent.h"

namespace folioport::itemview {

UcpThreadFilesUpdating::~UcpThreadFilesUpdating() { SetPidl({}); }

void UcpThreadFilesUpdating::SetPidl(const std::filesystem::path& folder) {
    // The notifier is deleted later, not at once, so it is disabled before its descriptor is
    // closed.
    if (notifier_) notifier_->setEnabled(false);
    notifier_.reset();
    queue_.close();
    if (folder.empty()) return;

    queue_ = Descriptor(inotify_init1(IN_NONBLOCK | IN_CLOEXEC));
    constexpr std::uint32_t events = IN_CREATE | IN_DELETE | IN_MOVED_FROM | IN_MOVED_TO | IN_CLOSE_WRITE |
                                     IN_DELETE_SELF | IN_MOVE_SELF | IN_ONLYDIR;
    if (queue_ < 0 || inotify_add_watch(queue_, folder.c_str(), events) < 0) return;
    folder_ = folder;
    notifier_.reset(new QSocketNotifier(queue_, QSocketNotifier::Read));
    QObject::connect(notifier_.get(), &QSocketNotifier::activated, notifier_.get(), [this] { read(); });
}

void UcpThreadFilesUpdating::read() {
    FileChanges changes;
    std::uint32_t cookie = 0;  // of the last change, when that was a move out of the folder
    bool isLost = false;
    alignas(inotify_event) char buffer[65536];
    for (ssize_t size; (size = ::read(queue_, buffer, sizeof buffer)) > 0;) {
        for (const char* next = buffer; next < buffer + size;) {
            const auto& event = *reinterpret_cast<const inotify_event*>(next);
            next += sizeof event + event.len;
            if (event.mask & (IN_Q_OVERFLOW | IN_DELETE_SELF | IN_MOVE_SELF | IN_UNMOUNT)) isLost = true;
            // Events without a name concern the folder or the queue, not a file in it.
            if (event.len == 0) continue;

            FileAction action = FileAction::modified;
            if (event.mask & (IN_DELETE | IN_MOVED_FROM)) action = FileAction::removed;
            if (event.mask & (IN_CREATE | IN_MOVED_TO)) action = FileAction::added;
            // A move out followed directly by a move in with the same cookie is a rename, so the
            // removal just stored becomes renamedFrom. Any other named event in between resets the
            // cookie, and the two stay a removal and an addition.
            if (event.mask & IN_MOVED_TO && event.cookie == cookie) {
                changes.back().action = FileAction::renamedFrom;
                action = FileAction::renamedTo;
            }
            cookie = event.mask & IN_MOVED_FROM ? event.cookie : 0;
            changes.push_back({action, folder_ / event.name});
        }
    }
    // After a loss the collected changes are incomplete, so they are dropped.
    if (isLost) {
        raiseEvent(OnFolderLost);
    } else if (!changes.empty()) {
        raiseEvent(OnFileChange, changes);
    }
}

}  // namespace folioport::itemview
