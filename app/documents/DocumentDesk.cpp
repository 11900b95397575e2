#include "app/documents/DocumentDesk.h"

#include <algorithm>

#include "app/conversion/formats.h"
#include "interfaces/IKwLastError.h"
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
    notices_.listen(this, [this](const Notice& notice) { hear(notice); });
}

DocumentDesk::~DocumentDesk() {
    unprepared_.clear();
    preparing_.clear();
    while (documents_.count() > 0) close(documents_.at(0));
}

void DocumentDesk::open(std::vector<std::filesystem::path> files) {
    worker_.post([this, files = std::move(files)](std::stop_token stop) {
        std::deque<Candidate> candidates;
        for (const auto& path : files) {
            if (stop.stop_requested()) return;
            std::error_code error;
            Candidate candidate{std::filesystem::absolute(path, error).lexically_normal()};
            if (std::filesystem::is_directory(candidate.path, error)) continue;
            checker_->GetFileFormat(candidate.path, candidate.format);
            if (!std::filesystem::exists(candidate.path, error))
                candidate.reason =
                    QString::fromStdString(std::make_error_code(std::errc::no_such_file_or_directory).message());
            else if (!canBeOpened(candidate.format))
                candidate.reason = lastError(checker_, candidate.path);
            candidates.push_back(std::move(candidate));
        }
        QMetaObject::invokeMethod(
            this,
            [this, candidates = std::move(candidates)]() mutable {
                std::ranges::move(candidates, std::back_inserter(waiting_));
                if (!isReading_) openNext();
            },
            Qt::QueuedConnection);
    });
}

void DocumentDesk::openNext() {
    while (!waiting_.empty()) {
        Candidate next = std::move(waiting_.front());
        waiting_.pop_front();
        if (const int known = documents_.FindByPath(next.path); known >= 0)
            lastAdded_ = documents_.at(known);
        else if (!canBeOpened(next.format))
            refusals_.push_back({next.path, next.format, next.reason});
        else if (documents_.count() >= mostDocuments)
            isOverLimit_ = true;
        else
            return read(std::move(next));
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
    if (result == errorPassword && OnPassword) {
        const auto password = OnPassword(candidate.path, candidate.wasAsked);
        if (password) {
            candidate.file->SetPassword(*password);
            candidate.wasAsked = true;
            return read(std::move(candidate));
        }
    } else if (result != S_OK) {
        refusals_.push_back({candidate.path, candidate.format, candidate.reason});
    } else {
        add(std::move(candidate));
    }
    isReading_ = false;
    openNext();
}

void DocumentDesk::add(Candidate candidate) {
    const int permissions = candidate.file->Permissions();
    if (OnPermissions && !OnPermissions(candidate.path, permissions)) return;
    const Document document = documents_.Add(candidate.path, candidate.format, candidate.file);
    cache_->AddFile(document->id, document->file);
    document->include(dsPreparing);
    unprepared_.push_back(document);
    lastAdded_ = document;
    if (OnAdded) OnAdded(document);
    prepareNext();
}

void DocumentDesk::finish() {
    if (const Document last = std::exchange(lastAdded_, nullptr); documents_.IndexOf(last) >= 0 && OnSelect)
        OnSelect(last);
    if (std::exchange(isOverLimit_, false) && OnLimit) OnLimit();
    if (const auto refusals = std::exchange(refusals_, {}); !refusals.empty() && OnRefused) OnRefused(refusals);
}

void DocumentDesk::prepareNext() {
    while (preparing_.size() < mostPreparations && !unprepared_.empty()) {
        const Document document = std::move(unprepared_.front());
        unprepared_.pop_front();
        preparing_.push_back(std::make_unique<TDocumentPrepare>(notices_, document));
    }
}

void DocumentDesk::close(const Document& document) {
    document->setClosing();
    documents_.Delete(documents_.IndexOf(document));
    std::erase(unprepared_, document);
    std::erase_if(preparing_, [&](const auto& preparation) { return preparation->documentId() == document->id; });
    worker_.post([file = document->file](std::stop_token) {
        file->StopParse();
        file->CloseFile();
    });
    cache_->RemoveFile(document->id);
    prepareNext();
}

void DocumentDesk::hear(const Notice& notice) {
    const Document document = documents_.FindById(notice.document);
    if (!document) return;
    switch (notice.kind) {
        case Notice::parseProgress: document->progress = static_cast<int>(notice.value); return;
        case Notice::parseComplete:
            document->include(dsParsed);
            document->imagesCount = document->file->ImagesCount();
            break;
        case Notice::parseError:
            document->fail(dsOpenError, static_cast<HRESULT>(notice.value),
                           reasonFor(document->path, notice.text.toStdString()));
            break;
        default: return;
    }
    document->exclude(dsPreparing);
    std::erase_if(preparing_, [&](const auto& preparation) { return preparation->documentId() == document->id; });
    prepareNext();
}

}  // namespace folioport::window
