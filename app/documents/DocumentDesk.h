#pragma once

#include <QObject>
#include <QString>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/documents/CDocumentList.h"
#include "app/documents/Notices.h"
#include "app/documents/SerialWorker.h"
#include "app/documents/TDocumentPrepare.h"
#include "interfaces/IKwOfficeFilesCache.h"
#include "interfaces/IKwOfficeFormatChecker.h"

namespace folioport::window {

/// Opens, prepares and closes the documents of the window. Files are read on a thread of its own, in order; the window
/// only answers questions. Three documents are prepared at a time.
class DocumentDesk : public QObject {
public:
    static constexpr int mostDocuments = 20;

    struct Refusal {
        std::filesystem::path path;
        OfficeFileType format;  // also of a file that only other programs of ours can convert
        QString reason;
    };

    DocumentDesk(Notices& notices, Ref<IKwOfficeFormatChecker> checker, Ref<IKwOfficeFilesCache> cache,
                 std::filesystem::path workFolder);
    ~DocumentDesk() override;

    /// Adds what can be opened, in this order, and then selects the last of them. Folders are ignored.
    void open(std::vector<std::filesystem::path> files);
    /// Takes the document off the list at once and stops all that goes on with it.
    void close(const Document& document);

    CDocumentList& documents() { return documents_; }

    // Questions and news, asked and told on the window's thread.
    std::function<std::optional<std::string>(const std::filesystem::path&, bool wasWrong)> OnPassword;
    /// Whether to open a document that withholds rights; `permissions` are those of IKwOfficeFile.
    std::function<bool(const std::filesystem::path&, int permissions)> OnPermissions;
    std::function<void(const Document&)> OnAdded;
    std::function<void(const Document&)> OnSelect;
    /// Once for all files that came when there was no room for more.
    std::function<void()> OnLimit;
    /// Once for all files that could not be opened.
    std::function<void(const std::vector<Refusal>&)> OnRefused;

private:
    struct Candidate {
        std::filesystem::path path;
        OfficeFileType format = fileType::unknown;
        QString reason;
        Ref<IKwOfficeFile> file;
        bool wasAsked = false;
    };

    void openNext();
    void read(Candidate candidate);
    void haveRead(Candidate candidate, HRESULT result);
    void add(Candidate candidate);
    void finish();
    void prepareNext();
    void hear(const Notice& notice);

    Notices& notices_;
    const Ref<IKwOfficeFormatChecker> checker_;
    const Ref<IKwOfficeFilesCache> cache_;
    const std::filesystem::path workFolder_;
    CDocumentList documents_;
    std::deque<Candidate> waiting_;
    bool isReading_ = false;
    Document lastAdded_;
    std::vector<Refusal> refusals_;
    bool isOverLimit_ = false;
    std::deque<Document> unprepared_;
    std::vector<std::unique_ptr<TDocumentPrepare>> preparing_;
    SerialWorker worker_;  // last: ends first
};

}  // namespace folioport::window
