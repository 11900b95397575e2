/*
 * Leads a wish for a conversion or an extraction of pictures through its checks to a run, and the
 * run's news back to the widgets. Both ways begin in desk_.readChanged(), check that no run is
 * going on and that there are documents, make the folder, build the task and meet in start(). From
 * then on run_ reports by itself: OnChange leads to showRun(), OnFinish to ShowConversionResult().
 * folder_ and targetAtStart_ keep what the report needs after the widgets may have been changed.
 */
#include "app/shell/RunControl.h"

#include <algorithm>

#include "app/frames/dialogs/DorvHelp.h"
#include "app/frames/dialogs/RefusedFiles.h"
#include "app/frames/dialogs/ShowRunResult.h"
#include "app/frames/dialogs/openFolder.h"
#include "app/languages/languages.h"
#include "app/shell/BottomRow.h"
#include "app/shell/OptionColumn.h"
#include "app/util/files.h"

namespace folioport::window {

RunControl::RunControl(DocumentDesk& desk, ConversionRun& run, OptionColumn& options, BottomRow& bottom,
                       QWidget* window)
    : desk_(desk), documents_(desk.documents()), run_(run), options_(options), bottom_(bottom), window_(window) {
    run_.OnChange = [this] { showRun(); };
    run_.OnFinish = [this](const ConversionRun::Report& report) { ShowConversionResult(report); };
    bottom_.OnConvert = [this] { convert(); };
    options_.extraction().OnExtract = [this] { desk_.readChanged("btnExtract", [this] { extractImages(); }); };
    bottom_.OnStop = options_.extraction().OnStop = [this] { run_.StopConversion(); };
}

void RunControl::showRun() {
    // Read before the widgets are told, because disabling the one with the focus makes Qt move the
    // focus on.
    QWidget* const focus = window_->focusWidget();
    bottom_.showRun(run_);
    options_.extraction().showRun(run_);
    if (OnRun) OnRun(run_.state() != ConversionRun::idle);
    if (focus && !focus->isEnabled()) {  // so Qt has moved it on
        focus_ = focus;
        focusMeanwhile_ = window_->focusWidget();
    } else if (focus_ && focus_->isEnabled()) {
        // Given back only if the focus is still where Qt put it; if the user has moved it
        // meanwhile, it stays there.
        if (focus == focusMeanwhile_) focus_->setFocus();
        focus_.clear();
    }
}

void RunControl::SetTargetFormat(OfficeFileType target) {
    // The marks belong to the former format. During a run they are left alone, and
    // ShowConversionResult() clears them afterwards if the format is no longer the one at the
    // start.
    if (std::exchange(target_, target) != target && run_.state() == ConversionRun::idle) documents_.ClearRunMarks();
}

int RunControl::ask(const QString& text, MessageType type, MessageButtons buttons) {
    const int answer = ShowMessageDlgEx(window_, text, type, buttons, {.captions = {languages::text("btnHelp")}});
    // The link is returned like any answer. For CheckCanStart() it isn't mrOK, so who goes to the
    // help starts no run.
    if (answer == mrLink) DorvHelp::Show();
    return answer;
}

bool RunControl::isIdle(ConversionRun::Kind wanted) {
    if (run_.state() == ConversionRun::idle) return true;
    // The ending tells whether the run in the way is of the same kind: a conversion wanted during
    // a conversion gives errStartConvert2, during an extraction errStartConvert1.
    const QString key = wanted == ConversionRun::conversion ? "errStartConvert" : "errStartExtract";
    ShowMessageDlg(window_, languages::text(key + (run_.kind() == wanted ? "2" : "1")), MessageType::information, mbOK);
    return false;
}

bool RunControl::CheckCanStart(const tagConversionParams& request) {
    if (!isIdle(ConversionRun::conversion)) return false;
    if (documents_.count() == 0) {
        if (OnNoDocuments) OnNoDocuments();
        return false;
    }
    // Those asked for but not ready are gathered with their reasons. If none is ready, the list is
    // only shown and the run is off; if some are, the user decides whether to go on without the
    // others.
    const std::vector<Document> ready = documents_.takingPart(request);
    RefusedFiles others;
    for (const Document& document : documents_) {
        const bool isAsked =
            request.selector == tagConversionParams::all || document == documents_.at(request.selector);
        if (isAsked && std::ranges::find(ready, document) == ready.end()) others.add(*document, request.target);
    }
    if (ready.empty()) return ask(others.below(languages::text("warnAllFiles")), MessageType::information, mbOK), false;
    if (!others.isEmpty() &&
        ask(others.below(languages::text("warnSomeFiles")), MessageType::confirmation, mbOK | mbCancel) != mrOK)
        return false;
    return request.target != fileType::pdf || options_.settings().CheckPasswords();
}

bool RunControl::makeFolder(const std::filesystem::path& folder) {
    std::error_code error;
    if (!folder.empty()) std::filesystem::create_directories(folder, error);
    folder_ = folder;
    // What counts is whether the folder is there afterwards, not what create_directories()
    // reported: one that existed before is as good as a new one.
    if (DorvUTILS::DirectoryExists(folder)) return true;
    ShowMessageDlg(window_, languages::text("errFileConvert1"), MessageType::error);
    return false;
}

void RunControl::convert(const Document& only) {
    desk_.readChanged(only ? "actCurrConvert" : "btnConvert", [this, only] {
        if (!only) return startConversion(tagConversionParams::all);
        // Looked up only now, since the place in the list may have changed while the files were
        // read again. A document that has gone by then is passed over.
        if (const int place = documents_.IndexOf(only); place >= 0) startConversion(place);
    });
}

void RunControl::startConversion(int selector) {
    tagConversionParams request{.folder = bottom_.outputFolder(), .target = target_, .selector = selector};
    if (!CheckCanStart(request)) return;
    if (!makeFolder(request.folder)) return;
    // Has to come before the items are built, as they take each document's outputName from here.
    if (!options_.names().MakeOutputNames(documents_, request)) return;
    // The options go into the request before BuildTaskXml() reads it.
    request.options = options_.settings().GetOptionsXml();
    std::vector<ConversionRun::Item> items;
    for (const Document& document : documents_.takingPart(request))
        items.push_back({document, request.folder / document->outputName});
    start(ConversionRun::conversion, documents_.BuildTaskXml(request), std::move(items));
}

void RunControl::extractImages() {
    if (!isIdle(ConversionRun::extraction)) return;
    if (documents_.count() == 0) {
        if (OnNoDocuments) OnNoDocuments();
        return;
    }
    if (documents_.withPictures().empty())
        return (void)ask(languages::text("warnExtractNoFiles"), MessageType::information, mbOK);
    std::vector<ConversionRun::Item> items;
    // The extraction gets the bottom row's folder first and then names the folder it really writes
    // to, which is the one made and later opened from the report.
    options_.extraction().SetOutputFolder(bottom_.outputFolder());
    if (!makeFolder(options_.extraction().GetDestFolder())) return;
    const std::string task = options_.extraction().GetExtractTaskXml(documents_, items);
    // An empty task starts nothing, and no message follows from here.
    if (!task.empty()) start(ConversionRun::extraction, task, std::move(items));
}

void RunControl::start(ConversionRun::Kind kind, const std::string& task, std::vector<ConversionRun::Item> items) {
    documents_.ClearRunMarks();
    // Kept so that a change of format during the run can be noticed at its end.
    targetAtStart_ = target_;
    const QString reason = run_.start(kind, task, std::move(items));
    if (!reason.isEmpty())
        ShowMessageDlg(window_, languages::text("errStart", languages::reason(reason)), MessageType::error);
}

void RunControl::ShowConversionResult(const ConversionRun::Report& report) {
    const int answer = ShowRunResult(window_, report);
    if (answer == mrOpenFolder) openFolder(window_, folder_);
    if (answer == mrLink) DorvHelp::Show();
    // After the dialog, so that the errors last as long as the report is shown.
    for (const ConversionRun::Item& item : report.items) item.document->forgetConvertError();
    if (target_ != targetAtStart_) documents_.ClearRunMarks();
}

}  // namespace folioport::window
