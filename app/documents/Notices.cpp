#include "app/documents/Notices.h"

#include <QCoreApplication>
#include <QEvent>

namespace folioport::window {

namespace {

const QEvent::Type noticeType = static_cast<QEvent::Type>(QEvent::registerEventType());

struct NoticeEvent : QEvent {
    explicit NoticeEvent(Notice notice) : QEvent(noticeType), notice(std::move(notice)) {}
    Notice notice;
};

}  // namespace

void Notices::post(Notice notice) { QCoreApplication::postEvent(this, new NoticeEvent(std::move(notice))); }

void Notices::listen(QObject* context, std::function<void(const Notice&)> listener) {
    std::erase_if(listeners_, [](const auto& known) { return !known.first; });
    listeners_.emplace_back(context, std::move(listener));
}

bool Notices::event(QEvent* event) {
    if (event->type() != noticeType) return QObject::event(event);
    const Notice notice = static_cast<NoticeEvent*>(event)->notice;
    const auto listeners = listeners_;
    for (const auto& [context, listener] : listeners) {
        if (context) listener(notice);
    }
    return true;
}

}  // namespace folioport::window
