/*
 * Takes paths through checking, opening and preparing until they are documents of the list, and
 * closes them again. Slow work runs on worker_ and its results come back as queued calls, so this
 * class touches its list and queues on the window's thread alone. Candidates go from lookAt
 * through take into waiting_, openNext hands one at a time to read, and haveRead adds, renews or
 * refuses it and calls openNext again, until finish tells the outcome. Preparing goes on beside
 * this, and its end arrives as a notice in hear.
 */
#include "app/documents/DocumentDesk.h"

#include <algorithm>
#include <cerrno>

#include "app/conversion/formats.h"
#include "app/languages/languages.h"
#include "interfaces/IKwLastError.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::window {

namespace {

constexpr std::size_t mostPreparations = 3;

template <class Object>
QString lastError(const Object& object, const std::filesystem::path& file) {
    const auto error = object.template as<IKwLastError>();
    return error ? reasonFor(file, error->LastError()) : QString();
}

}  // namespace

DocumentDesk::DocumentDesk(Notices& notices, Ref<IKwOfficeFormatChecker> checker, Ref<IKwOfficeFilesCache> cache,
                           std::filesystem::path workFolder)
    : notices_(notices), checker_(std::move(checker)), cache_(std::move(cache)), workFolder_(std::move(workFolder)) {
    cache_->SetMaxFilesStarted(0);
    notices_.listen(this, {Notice::parseProgress, Notice::parseComplete, Notice::parseError},
                    [this](const Notice& notice) { hear(notice); });
}

DocumentDesk::~DocumentDesk() {
    // Emptied first, because close calls prepareNext, which would otherwise start preparing
    // documents that are about to be closed themselves.
    unprepared_.clear();
    preparing_.clear();
    while (documents_.count() > 0) close(documents_.at(0));
}

void DocumentDesk::open(std::vector<std::filesystem::path> files) {
    worker_.post([this, files = std::move(files)](std::stop_token stop) {
        std::vector<Candidate> candidates;
        for (const auto& file : files) {
            if (stop.stop_requested()) return;
            std::error_code error;
            // FindByPath compares paths literally, so /a/b/../c.pdf has to become /a/c.pdf here,
            // or the same file could be opened twice.
            candidates.push_back(lookAt(std::filesystem::absolute(file, error).lexically_normal()));
        }
        take(std::move(candidates), {});
    });
}

void DocumentDesk::readChanged(const QString& command, std::function<void()> next) {
    if (next) {
        if (awaited_.contains(command)) return;
        awaited_ += command;
        next = [this, command, next = std::move(next)] {
            awaited_ -= command;
            next();
        };
    }
    // Paths and stamps are copied here because the worker must not read the list while the window
    // changes it.
    std::vector<std::pair<std::filesystem::path, FileStamp>> known;
    for (const Document& document : documents_) known.emplace_back(document->path, document->stamp);
    worker_.post([this, known = std::move(known), next = std::move(next)](std::stop_token stop) {
        std::vector<Candidate> changed;
        for (const auto& [path, stamp] : known) {
            if (stop.stop_requested()) return;
            if (FileStamp::of(path) == stamp) continue;
            changed.push_back(lookAt(path));
            changed.back().isCheck = true;
        }
        take(std::move(changed), next);
    });
}

DocumentDesk::Candidate DocumentDesk::lookAt(std::filesystem::path path) const {
    Candidate candidate{std::move(path)};
    std::error_code error;
    candidate.isFolder = std::filesystem::is_directory(candidate.path, error);
    if (candidate.isFolder) return candidate;
    // The stamp is taken before the content is read. A save in between leaves an older stamp with
    // the document, so the next check reads the file once more.
    candidate.stamp = FileStamp::of(candidate.path);
    checker_->GetFileFormat(candidate.path, candidate.format);
    if (!std::filesystem::exists(candidate.path, error))
        candidate.reason = reasonFor(candidate.path, fileFailure(candidate.path, ENOENT).text());
    else if (!canBeOpened(candidate.format))
        candidate.reason = lastError(checker_, candidate.path);
    return candidate;
}

bool DocumentDesk::canBeRead(const Candidate& candidate) const {
    return canBeOpened(candidate.format) && checker_->HasComponent(candidate.format);
}

QString DocumentDesk::refusal(const Candidate& candidate) const {
    if (candidate.isFolder) return languages::text("errFolder");
    const bool isKnown = candidate.reason.isEmpty() && candidate.format != fileType::unknown;
    if (!isKnown || checker_->HasComponent(candidate.format)) return candidate.reason;
    return languages::text("hintNoComponent", fileType::nameOf(candidate.format));
}

void DocumentDesk::take(std::vector<Candidate> candidates, std::function<void()> next) {
    QMetaObject::invokeMethod(
        this,
        [this, candidates = std::move(candidates), next = std::move(next)]() mutable {
            std::ranges::move(candidates, std::back_inserter(waiting_));
            if (next) afterReading_.push_back(std::move(next));
            // While a file is being read, new candidates only queue up; haveRead goes on with
            // them, so no two reads overlap.
            if (!isReading_) openNext();
        },
        Qt::QueuedConnection);
}

void DocumentDesk::openNext() {
    while (!waiting_.empty()) {
        Candidate next = std::move(waiting_.front());
        waiting_.pop_front();
        if (const Document known = documents_.at(documents_.FindByPath(next.path))) {
            if (!next.isCheck) lastAdded_ = known;
            // The old stamp stays with a document that is part of a run, so a check after the run
            // finds the change again.
            if (next.stamp == known->stamp || known->has(dsQueued | dsConverting)) continue;
            next.password = known->file->Password();
            if (canBeRead(next)) return read(std::move(next));
            // The stamp is taken over though the file can't be read, or each later check would
            // report the same save again.
            known->stamp = next.stamp;
            keepOutdated(known, refusal(next));
        } else if (next.isCheck) {
            continue;  // closed meanwhile
        } else if (!canBeRead(next)) {
            refusals_.push_back({next.path, next.format, refusal(next)});
        } else if (documents_.count() >= mostDocuments) {
            isOverLimit_ = true;
        } else {
            return read(std::move(next));
        }
    }
    finish();
}

void DocumentDesk::read(Candidate candidate) {
    isReading_ = true;
    worker_.post([this, candidate = std::move(candidate)](std::stop_token stop) mutable {
        if (stop.stop_requested()) return;
        HRESULT result = errorUnexpected;
        if (!candidate.file) candidate.file = create<IKwOfficeFile>("CKwOfficeFile");
        if (candidate.file) {
            candidate.file->SetTempDirectory(workFolder_);
            candidate.file->SetPassword(candidate.password);
            result = candidate.file->OpenFile(candidate.path, "");
            if (result != S_OK) candidate.reason = lastError(candidate.file, candidate.path);
        }
        QMetaObject::invokeMethod(
            this,
            [this, candidate = std::move(candidate), result]() mutable { haveRead(std::move(candidate), result); },
            Qt::QueuedConnection);
    });
}

void DocumentDesk::haveRead(Candidate candidate, HRESULT result) {
    // Without OnPassword a wrong password counts as an ordinary failure. When the question is
    // cancelled, a new file is dropped without a refusal, and a document that is open keeps what
    // it has loaded.
    const bool needsPassword = result == errorPassword && OnPassword;
    if (needsPassword) {
        if (const auto password = OnPassword(candidate.path, candidate.wasAsked)) {
            candidate.password = *password;
            candidate.wasAsked = true;
            return read(std::move(candidate));
        }
    }
    // Looked up again, because the document may have been closed while its file was read.
    if (const Document known = documents_.at(documents_.FindByPath(candidate.path))) {
        known->stamp = candidate.stamp;
        result == S_OK ? renew(known, std::move(candidate)) : keepOutdated(known, candidate.reason);
    } else if (result == S_OK && !candidate.isCheck) {
        add(std::move(candidate));
    } else if (!needsPassword && !candidate.isCheck) {
        refusals_.push_back({candidate.path, candidate.format, candidate.reason});
    }
    // Cleared only now: if a question above runs its own event loop, take must still find the desk
    // busy.
    isReading_ = false;
    openNext();
}

void DocumentDesk::add(Candidate candidate) {
    const int permissions = candidate.file->Permissions();
    if (OnPermissions && !OnPermissions(candidate.path, permissions)) return;
    const Document document = documents_.Add(candidate.path, candidate.format, candidate.file);
    document->stamp = candidate.stamp;
    // The id is captured instead of the document, which would otherwise keep itself alive through
    // a shared pointer.
    document->OnChange = [&notices = notices_, id = document->id] { notices.post({Notice::stateChanged, id}); };
    cache_->AddFile(document->id, document->file);
    lastAdded_ = document;
    if (OnAdded) OnAdded(document);
    prepare(document);
}

void DocumentDesk::renew(const Document& document, Candidate candidate) {
    // Asked before the marks change. When file B replaces a prepared A, A becomes formerFile; when
    // C comes while B is still being prepared, A stays there and B is let go.
    const bool wasPrepared = !document->has(dsPreparing | dsOpenError);
    endPreparation(document);
    if (wasPrepared) document->formerFile = document->file;
    exchangeFile(document, candidate.file);
    document->exclude(dsError | dsOpenError | dsConvertError | dsOutdated);
    document->reason.clear();
    document->lastRun = TDocumentInfo::none;
    document->progress = 0;
    document->imagesCount = -1;
    prepare(document);
}

void DocumentDesk::exchangeFile(const Document& document, Ref<IKwOfficeFile> file) {
    std::swap(document->file, file);
    document->sourceFormat = document->file->FileType();
    cache_->AddFile(document->id, document->file);
    if (OnRenewed) OnRenewed(document);
    letGo(std::move(file));
}

void DocumentDesk::keepOutdated(const Document& document, const QString& reason) {
    document->outdatedReason = reason;
    document->exclude(dsOutdated);  // so that another reason is told too
    document->include(dsOutdated);
}

void DocumentDesk::finish() {
    // Each field is emptied before its callback, so files that a callback opens start a fresh
    // round. IndexOf gives -1 for null and for a document closed meanwhile, and neither is
    // selected.
    if (const Document last = std::exchange(lastAdded_, nullptr); documents_.IndexOf(last) >= 0 && OnSelect)
        OnSelect(last);
    if (std::exchange(isOverLimit_, false) && OnLimit) OnLimit();
    if (const auto refusals = std::exchange(refusals_, {}); !refusals.empty() && OnRefused) OnRefused(refusals);
    for (const auto& next : std::exchange(afterReading_, {})) next();
}

void DocumentDesk::prepare(const Document& document) {
    document->include(dsPreparing);
    unprepared_.push_back(document);
    prepareNext();
}

void DocumentDesk::prepareNext() {
    // Of five documents added together, three start and two wait until hear or close frees a
    // place.
    while (preparing_.size() < mostPreparations && !unprepared_.empty()) {
        const Document document = std::move(unprepared_.front());
        unprepared_.pop_front();
        preparing_.push_back(std::make_unique<TDocumentPrepare>(notices_, document));
    }
}

void DocumentDesk::endPreparation(const Document& document) {
    std::erase(unprepared_, document);
    std::erase_if(preparing_, [&](const auto& preparation) { return preparation->documentId() == document->id; });
}

void DocumentDesk::letGo(Ref<IKwOfficeFile> file) {
    // Dropping the reference on the worker keeps a wait for the parse off the window's thread.
    if (file) worker_.post([file = std::move(file)](std::stop_token) mutable { file = {}; });
}

// The caller must hold its own pointer, since a reference to the list's element would dangle after
// Delete.
void DocumentDesk::close(const Document& document) {
    document->setClosing();
    documents_.Delete(documents_.IndexOf(document));
    endPreparation(document);
    worker_.post([file = document->file](std::stop_token) {
        file->StopParse();
        file->CloseFile();
    });
    letGo(std::move(document->formerFile));
    cache_->RemoveFile(document->id);
    prepareNext();
}

void DocumentDesk::hear(const Notice& notice) {
    const Document document = documents_.FindById(notice.document);
    const auto isOfDocument = [&](const auto& preparation) { return preparation->documentId() == notice.document; };
    // Notices are queued, so one may arrive after its document was closed or its preparation
    // ended; such a notice is dropped.
    if (!document || std::ranges::none_of(preparing_, isOfDocument)) return;
    if (notice.kind == Notice::parseProgress) {
        document->progress = static_cast<int>(notice.value);
        return;
    }
    if (document->file->Status() == IKwOfficeFile::parsing) return;  // told of a file that was replaced since
    endPreparation(document);
    const QString reason = reasonFor(document->path, notice.text.toStdString());
    if (notice.kind == Notice::parseComplete) {
        letGo(std::exchange(document->formerFile, {}));
        document->include(dsParsed);
    } else if (document->formerFile) {
        // The new file failed to parse, so the former one, still loaded, takes its place again.
        // The stamp remains that of the failed save, which therefore isn't tried again until the
        // file changes.
        exchangeFile(document, std::exchange(document->formerFile, {}));
        keepOutdated(document, reason);
    } else {
        document->fail(dsOpenError, static_cast<HRESULT>(notice.value), reason);
    }
    // Must follow the exchange above, so that the count is that of the file now in use.
    document->imagesCount = document->file->ImagesCount();
    document->exclude(dsPreparing);
    prepareNext();
}

}  // namespace folioport::window
