#pragma once

#include <QObject>
#include <QPointer>
#include <QString>
#include <cstdint>
#include <functional>
#include <vector>

namespace folioport::window {

/// What a worker tells the window. `document` is the number of the document that it is about, 0 for none.
struct Notice {
    enum Kind {
        parseProgress,  // value: 0 to 1,000,000
        pagesReady,     // value: how many pages can be shown by now
        parseComplete,  // value: all pages
        parseError,     // value: the code, text: the reason
        batchProgress,  // value: 0 to 1,000,000, of the whole run
        convertStart,
        convertProgress,  // value: 0 to 1,000,000
        convertComplete,
        convertError,   // value: the code
        convertReason,  // text: the reason of the last convertError
        convertDone,    // the run has ended
        printChecked,   // value: whether true size would lose something
        printDone,      // value: the code, text: the reason of a failure
        stateChanged,   // the document's marks have changed
    } kind;
    int document = 0;
    std::int64_t value = 0;
    QString text = {};
};

/// Takes notices from any thread to the listeners in the window's own, in the order in which they were posted. Nobody
/// waits for anybody.
class Notices : public QObject {
public:
    void post(Notice notice);
    /// `listener` hears the notices of these kinds for as long as `context` lives.
    void listen(QObject* context, std::vector<Notice::Kind> kinds, std::function<void(const Notice&)> listener);

protected:
    bool event(QEvent* event) override;

private:
    struct Listener {
        QPointer<QObject> context;
        std::vector<Notice::Kind> kinds;
        std::function<void(const Notice&)> hear;
    };
    std::vector<Listener> listeners_;
};

}  // namespace folioport::window
