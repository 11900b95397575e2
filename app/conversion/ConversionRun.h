#pragma once

#include <QObject>
#include <functional>
#include <string>
#include <vector>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentInfo.h"
#include "interfaces/IKwOfficeUniversalConverter.h"

namespace folioport::window {

/// One run of the engine over documents of the list, from its start until its report has been given.
class ConversionRun : public QObject, private BatchListener {
public:
    enum State { idle, starting, running, stopping, done };
    enum Kind { conversion, extraction };

    struct Item {
        Document document;
        std::filesystem::path target;  // a file, or the folder of an extraction
        // `outdated` is converted too, but as the document was last read: its changed file can't be.
        enum { waiting, converted, outdated, withoutImages, failed, stopped } outcome = waiting;
        QString reason;  // why it failed, or is outdated
        int pages = 1;   // of a converted document, which may be closed before the run ends
    };

    struct Report {
        Kind kind;
        bool wasStopped;
        std::vector<Item> items;

        int failures() const;
    };

    ConversionRun(Notices& notices, Ref<IKwOfficeUniversalConverter> engine);

    State state() const { return state_; }
    Kind kind() const { return kind_; }
    /// 0 to 1,000,000.
    int progress() const { return progress_; }
    bool takes(const Document& document) const;

    /// From idle only. When the engine refuses the task nothing changes, and the reason is the answer.
    QString start(Kind kind, const std::string& taskXml, std::vector<Item> items);
    /// The run ends soon after; a second call does nothing.
    void StopConversion();

    /// The state or the progress has changed.
    std::function<void()> OnChange;
    /// The run is over: the state is `done` during the call and idle after it, so none starts beneath a report.
    std::function<void(const Report&)> OnFinish;

private:
    void OnProcess(std::int32_t percent) override;
    void OnProcessFile(std::int32_t percent, std::int32_t id) override;
    void OnError(std::int32_t error, std::int32_t id) override;
    void OnErrorWide(const std::string& description, std::int16_t& cancel) override;
    void OnDestinationFileStart(std::int32_t id) override;
    void OnDestinationFileComplete(std::int32_t id) override;
    void OnComplete() override;

    void hear(const Notice& notice);
    void finish();
    void change(State state);
    Item* find(int document);

    Notices& notices_;
    const Ref<IKwOfficeUniversalConverter> engine_;
    State state_ = idle;
    Kind kind_ = conversion;
    int progress_ = 0;
    bool wasStopped_ = false;
    std::vector<Item> items_;
    int failedId_ = 0;           // of the last OnError; only the engine's thread uses it
    Subscription subscription_;  // last: ends first
};

}  // namespace folioport::window
