#pragma once

#include <condition_variable>
#include <filesystem>
#include <memory>
#include <optional>
#include <thread>

#include "components/common/LockedMembers.h"
#include "components/common/ResultKeeper.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwOfficeFile.h"
#include "platform/object/Failure.h"

namespace folioport::dispatch {

class ParseEvents;

/// What a document object holds of one file, from its opening to its closing: the converter with its content, and the
/// parse. The parse's thread, which nobody owns, holds it too, so that a listener may close the document or let go of
/// it.
class OpenedFile : public common::ResultKeeper, private common::LockedMembers {
public:
    using State = IKwOfficeFile::State;
    using ParseListeners = Listeners<ParseListener>;

    OpenedFile(const std::filesystem::path& temporaryFolder, std::shared_ptr<const ParseListeners> listeners);

    /// Once.
    void open(const std::filesystem::path& file);
    /// Stops all that works on the file, and waits for the parse.
    void close();

    /// As IKwOfficeFile::Load().
    HRESULT load(const std::string& xmlOptions, ProgressListener* listener, std::stop_token stop);

    bool startParse(OfficeFileType type, const std::string& xmlOptions);
    void stopParse();
    void suspendParse(bool suspend);
    bool isParseComplete() const;
    /// Of the last parse; S_OK while one runs and after a stop.
    HRESULT parseResult() const { return get(parseResult_); }

    /// Empty until the file is open.
    std::filesystem::path path() const { return get(file_); }
    const Ref<IKwOfficeFileConverter>& converter() const { return converter_; }
    std::int32_t pagesCount() const;
    /// Throws Failure when the component that records pages is missing.
    Ref<IKwDocumentRenderer> pages() const;

    State status() const { return get(status_); }
    std::int32_t imagesCount() const { return get(imagesCount_); }
    void setImagesCount(std::int32_t count) { set(imagesCount_, count); }
    Ref<IKwOfficeViewer> viewer() const { return get(viewer_); }
    void setViewer(const Ref<IKwOfficeViewer>& viewer) { set(viewer_, viewer); }

    using common::ResultKeeper::answer;

private:
    /// One load that several threads may wait for.
    struct LoadRun {
        std::stop_source stop;
        bool ended = false;
        std::optional<Failure> failure;
    };
    struct ParseRun;

    /// These throw Failure or Cancelled.
    void loadOnce(const std::string& xmlOptions, ProgressListener* listener, const std::stop_token& stop);
    void parse(OfficeFileType type, const std::string& xmlOptions, const std::stop_source& stop);
    void layOut(ParseEvents& events, const std::stop_token& stop);
    void countPictures();

    const Ref<IKwOfficeFileConverter> converter_;
    const std::shared_ptr<const ParseListeners> listeners_;
    // Everything below is behind mutex_.
    std::condition_variable_any loadEnded_;
    std::shared_ptr<LoadRun> loadRun_;  // while one runs
    std::filesystem::path file_;
    State status_ = State::closed;
    std::int32_t imagesCount_ = 0;
    std::shared_ptr<ParseRun> parseRun_;  // the last one
    std::thread::id parser_;              // the thread that parses or tells of the end
    Ref<IKwOfficeViewer> viewer_;
    bool isSuspended_ = false;
    HRESULT parseResult_ = S_OK;
};

}  // namespace folioport::dispatch
