/*
 * Wraps each notice in a custom Qt event; post queues it, and event, on the thread that owns the
 * object, hands it to the matching listeners.
 */
#include "app/documents/Notices.h"

#include <QCoreApplication>
#include <QEvent>
#include <algorithm>

namespace folioport::window {

namespace {

const QEvent::Type noticeType = static_cast<QEvent::Type>(QEvent::registerEventType());

struct NoticeEvent : QEvent {
    explicit NoticeEvent(Notice notice) : QEvent(noticeType), notice(std::move(notice)) {}
    Notice notice;
};

}  // namespace

void Notices::post(Notice notice) { QCoreApplication::postEvent(this, new NoticeEvent(std::move(notice))); }

void Notices::listen(QObject* context, std::vector<Notice::Kind> kinds, std::function<void(const Notice&)> listener) {
    // Entries whose context has died are swept out only here; until then event passes over them.
    std::erase_if(listeners_, [](const Listener& known) { return !known.context; });
    listeners_.push_back({context, std::move(kinds), std::move(listener)});
}

bool Notices::event(QEvent* event) {
    if (event->type() != noticeType) return QObject::event(event);
    const Notice notice = static_cast<NoticeEvent*>(event)->notice;
    // A copy, since a listener may call listen and so change the vector during the loop.
    const auto listeners = listeners_;
    for (const auto& [context, kinds, hear] : listeners) {
        if (context && std::ranges::find(kinds, notice.kind) != kinds.end()) hear(notice);
    }
    return true;
}

}  // namespace folioport::window
