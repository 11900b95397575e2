#pragma once

#include <QObject>
#include <QSet>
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
/// only answers questions. Three documents are prepared at a time. One whose file was saved again is opened anew, with
/// its password; until that has succeeded, and where it fails, it keeps what was loaded.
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

    /// Adds what can be opened, in this order, and then selects the last of them.
    void open(std::vector<std::filesystem::path> files);
    /// Opens the documents anew whose files have been saved again, but those of a run, and then calls `next`. Who gives
    /// the same `command` again meanwhile is impatient, and gets it once.
    void readChanged(const QString& command = {}, std::function<void()> next = {});
    /// Takes the document off the list at once and stops all that goes on with it.
    void close(const Document& document);

    CDocumentList& documents() { return documents_; }

    // Questions and news, asked and told on the window's thread.
    std::function<std::optional<std::string>(const std::filesystem::path&, bool wasWrong)> OnPassword;
    /// Whether to open a document that withholds rights; `permissions` are those of IKwOfficeFile.
    std::function<bool(const std::filesystem::path&, int permissions)> OnPermissions;
    std::function<void(const Document&)> OnAdded;
    /// The document has another `file`, and with it other pages.
    std::function<void(const Document&)> OnRenewed;
    std::function<void(const Document&)> OnSelect;
    /// Once for all files that came when there was no room for more.
    std::function<void()> OnLimit;
    /// Once for all files that could not be opened.
    std::function<void(const std::vector<Refusal>&)> OnRefused;

private:
    struct Candidate {
        std::filesystem::path path;
        FileStamp stamp;
        OfficeFileType format = fileType::unknown;
        bool isFolder = false;
        QString reason;
        Ref<IKwOfficeFile> file;
        std::string password;
        bool wasAsked = false;
        bool isCheck = false;  // of a document that is open, which nobody has asked for
    };

    Candidate lookAt(std::filesystem::path path) const;
    bool canBeRead(const Candidate& candidate) const;
    QString refusal(const Candidate& candidate) const;
    void take(std::vector<Candidate> candidates, std::function<void()> next);
    void openNext();
    void read(Candidate candidate);
    void haveRead(Candidate candidate, HRESULT result);
    void add(Candidate candidate);
    void renew(const Document& document, Candidate candidate);
    void exchangeFile(const Document& document, Ref<IKwOfficeFile> file);
    void keepOutdated(const Document& document, const QString& reason);
    void finish();
    void prepare(const Document& document);
    void prepareNext();
    void endPreparation(const Document& document);
    /// The end of a file waits for its parse.
    void letGo(Ref<IKwOfficeFile> file);
    void hear(const Notice& notice);

    Notices& notices_;
    const Ref<IKwOfficeFormatChecker> checker_;
    const Ref<IKwOfficeFilesCache> cache_;
    const std::filesystem::path workFolder_;
    CDocumentList documents_;
    std::deque<Candidate> waiting_;
    QSet<QString> awaited_;  // the commands that `readChanged` was given
    std::vector<std::function<void()>> afterReading_;
    bool isReading_ = false;
    Document lastAdded_;
    std::vector<Refusal> refusals_;
    bool isOverLimit_ = false;
    std::deque<Document> unprepared_;
    std::vector<std::unique_ptr<TDocumentPrepare>> preparing_;
    SerialWorker worker_;  // last: ends first
};

}  // namespace folioport::window
