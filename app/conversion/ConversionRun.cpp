/*
 * Runs one batch of documents through the conversion engine and keeps their states in step with
 * it. The engine's callbacks turn into notices, and hear applies these to the items and their
 * documents. A run goes from idle through starting and running, perhaps stopping, to done and back
 * to idle. It ends with the engine's completion, also after a stop, when finish hands the results
 * to OnFinish.
 */
#include "app/conversion/ConversionRun.h"

#include <algorithm>

#include "app/languages/languages.h"
#include "interfaces/IKwLastError.h"

namespace folioport::window {

int ConversionRun::Report::failures() const {
    return static_cast<int>(std::ranges::count(items, Item::failed, &Item::outcome));
}

ConversionRun::ConversionRun(Notices& notices, Ref<IKwOfficeUniversalConverter> engine)
    : notices_(notices), engine_(std::move(engine)), subscription_(engine_->Subscribe(*this)) {
    notices_.listen(this,
                    {Notice::batchProgress, Notice::convertStart, Notice::convertProgress, Notice::convertComplete,
                     Notice::convertError, Notice::convertReason, Notice::convertDone},
                    [this](const Notice& notice) { hear(notice); });
}

// False from finish onwards, even while OnFinish runs, because the items have been moved into the
// report by then.
bool ConversionRun::takes(const Document& document) const {
    return state_ != idle && std::ranges::find(items_, document, &Item::document) != items_.end();
}

// Returns an empty string on success, otherwise the reason to show.
QString ConversionRun::start(Kind kind, const std::string& taskXml, std::vector<Item> items) {
    kind_ = kind;
    progress_ = 0;
    wasStopped_ = false;
    items_ = std::move(items);
    if (engine_->Start(taskXml) != S_OK) {
        // The state hasn't changed yet and no document is marked, so dropping the items is all
        // there is to undo.
        items_.clear();
        // The engine may not offer this interface or may have no text; either way the general
        // message is used.
        const auto error = engine_.as<IKwLastError>();
        const std::string reason = error ? error->LastError() : "";
        return reason.empty() ? languages::text("errNoReason") : QString::fromStdString(reason);
    }
    for (const Item& item : items_) {
        item.document->progress = 0;
        item.document->include(dsQueued);
    }
    change(starting);
    return {};
}

void ConversionRun::StopConversion() {
    if (state_ != starting && state_ != running) return;
    wasStopped_ = true;
    // Comes before Stop, so that progress heard from here on no longer moves the bar. The run
    // isn't over until convertDone arrives.
    change(stopping);
    engine_->Stop();
}

void ConversionRun::OnProcess(std::int32_t percent) { notices_.post({Notice::batchProgress, 0, percent}); }

void ConversionRun::OnProcessFile(std::int32_t percent, std::int32_t id) {
    notices_.post({Notice::convertProgress, id, percent});
}

void ConversionRun::OnError(std::int32_t error, std::int32_t id) {
    // Kept for OnErrorWide, which gets a description but no id and so relies on OnError having
    // come first.
    failedId_ = id;
    notices_.post({Notice::convertError, id, error});
}

void ConversionRun::OnErrorWide(const std::string& description, std::int16_t&) {
    notices_.post({Notice::convertReason, failedId_, 0, QString::fromStdString(description)});
}

void ConversionRun::OnDestinationFileStart(std::int32_t id) { notices_.post({Notice::convertStart, id}); }
void ConversionRun::OnDestinationFileComplete(std::int32_t id) { notices_.post({Notice::convertComplete, id}); }
void ConversionRun::OnComplete() { notices_.post({Notice::convertDone}); }

// Null for a document outside this run. The pointer is good only while items_ stays unchanged.
ConversionRun::Item* ConversionRun::find(int document) {
    const auto item = std::ranges::find(items_, document, [](const Item& item) { return item.document->id; });
    return item == items_.end() ? nullptr : &*item;
}

void ConversionRun::hear(const Notice& notice) {
    if (state_ == idle) return;
    // These two kinds concern the whole batch and must be handled before the lookup by document.
    if (notice.kind == Notice::convertDone) return finish();
    if (notice.kind == Notice::batchProgress) {
        if (state_ == stopping) return;  // the bar stays where it was
        progress_ = static_cast<int>(notice.value);
        if (OnChange) OnChange();
        return;
    }
    Item* item = find(notice.document);
    if (!item) return;
    TDocumentInfo& document = *item->document;
    switch (notice.kind) {
        case Notice::convertStart:
            document.exclude(dsQueued);
            document.include(dsConverting);
            // The first file to start makes the run running; a run that is stopping stays so.
            if (state_ == starting) change(running);
            break;
        case Notice::convertProgress: document.progress = static_cast<int>(notice.value); break;
        case Notice::convertComplete:
            // A completion after an error doesn't turn the failure into a success.
            if (item->outcome != Item::waiting) break;
            item->outcome = document.has(dsOutdated) ? Item::outdated : Item::converted;
            item->reason = document.outdatedReason;
            item->pages = document.file->GetPageCount();
            document.lastRun = TDocumentInfo::converted;
            document.exclude(dsConverting);
            break;
        case Notice::convertError:
            // An error counts even after a completion, since the outcome isn't checked here.
            item->outcome = Item::failed;
            document.lastRun = TDocumentInfo::notConverted;
            document.exclude(dsQueued | dsConverting);
            document.fail(dsConvertError, static_cast<HRESULT>(notice.value), {});
            break;
        case Notice::convertReason:
            // The text comes separately from the error code, and replaces the reason both in the
            // document and in the report.
            document.reason = item->reason = reasonFor(document.path, notice.text.toStdString());
            break;
        default: break;
    }
}

void ConversionRun::finish() {
    for (Item& item : items_) {
        // Whatever has neither completed nor failed by the end counts as stopped.
        if (item.outcome == Item::waiting) item.outcome = Item::stopped;
        // Whether a PDF has images shows only now; this removes no folder that holds any.
        std::error_code error;
        // Removal stands first in the condition, so empty folders of failed or stopped items go
        // too, though their outcome stays. A folder with content makes remove return false, and
        // the error code keeps it from throwing.
        if (kind_ == extraction && std::filesystem::remove(item.target, error) &&
            (item.outcome == Item::converted || item.outcome == Item::outdated))
            item.outcome = Item::withoutImages;
        item.document->exclude(dsQueued | dsConverting);
    }
    const Report report{kind_, wasStopped_, std::move(items_)};
    items_.clear();
    // Listeners see done before the report is delivered and idle after it.
    change(done);
    if (OnFinish) OnFinish(report);
    change(idle);
}

void ConversionRun::change(State state) {
    // Set before the call, so that OnChange sees the new state.
    state_ = state;
    if (OnChange) OnChange();
}

}  // namespace folioport::window
