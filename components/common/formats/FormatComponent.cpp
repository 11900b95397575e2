#include "components/common/formats/FormatComponent.h"

#include <algorithm>
#include <cerrno>
#include <future>
#include <system_error>
#include <thread>

#include "components/common/failureOf.h"
#include "interfaces/OfficeFileType.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::common {

namespace {

std::string formatOf(const std::filesystem::path& file) {
    return std::string(fileType::nameOf(fileType::ofExtension(file.extension().string())));
}

/// A failure with a file in `folder` as `text`; but when the disk is full, the user needs to know which.
Failure temporaryFailure(const Failure& failure, const std::filesystem::path& folder, std::string text) {
    for (const int error : {ENOSPC, EDQUOT, EFBIG}) {
        const std::string reason = ": " + std::generic_category().message(error);
        if (failure.text().ends_with(reason))
            text = "no room for temporary files in " + folder.parent_path().string() + reason;
    }
    return {failure.code(), std::move(text)};
}

/// "FOLDER/word/a.xml: why" becomes "word/a.xml: why", and "FOLDER: why" only "why".
Failure withoutFolder(const Failure& failure, const std::filesystem::path& folder) {
    if (folder.empty()) return failure;
    for (const std::string& start : {folder.string() + '/', folder.string() + ": "}) {
        if (failure.text().starts_with(start))
            return temporaryFailure(failure, folder, failure.text().substr(start.size()));
    }
    return failure;
}

/// The name of a file in a temporary folder that the failed work has already removed would tell nobody anything.
Failure withoutScratchFile(const Failure& failure) {
    const std::size_t reason = failure.text().rfind(": ");
    if (reason == std::string::npos) return failure;
    const std::size_t name = failure.text().rfind(std::string("/") + TemporaryFolder::prefix, reason);
    if (name == std::string::npos) return failure;
    const std::size_t folderEnd = failure.text().find('/', name + 1);
    std::error_code error;
    const bool isScratch = folderEnd < reason && !std::filesystem::exists(failure.text().substr(0, folderEnd), error);
    if (!isScratch) return failure;
    return temporaryFailure(failure, failure.text().substr(0, folderEnd),
                            "a temporary file" + failure.text().substr(reason));
}

}  // namespace

HRESULT FormatComponent::LoadFromFile(const std::filesystem::path& sourceFile,
                                      const std::filesystem::path& destinationFolder, const std::string& xmlOptions,
                                      std::stop_token stop) {
    const auto work = [&] { load(sourceFile, destinationFolder, Options(xmlOptions)); };
    return answer(destinationFolder, work, std::move(stop));
}

HRESULT FormatComponent::SaveToFile(const std::filesystem::path& destinationFile,
                                    const std::filesystem::path& sourceFolder, const std::string& xmlOptions,
                                    std::stop_token stop) {
    const auto work = [&] { save(destinationFile, sourceFolder, Options(xmlOptions)); };
    return answer(sourceFolder, work, std::move(stop));
}

void FormatComponent::load(const std::filesystem::path& sourceFile, const std::filesystem::path&, const Options&) {
    throw Failure(errorFileFormat, formatOf(sourceFile) + " can't be read");
}

void FormatComponent::save(const std::filesystem::path& destinationFile, const std::filesystem::path&, const Options&) {
    throw Failure(errorFileFormat, formatOf(destinationFile) + " can't be written");
}

HRESULT FormatComponent::answer(const std::function<void()>& work, std::stop_token stop) {
    lastProgress_ = -1;
    stop_ = std::move(stop);
    return ResultKeeper::answer(work);
}

HRESULT FormatComponent::answer(const std::filesystem::path& pivotFolder, const std::function<void()>& work,
                                std::stop_token stop) {
    const auto named = [&] {
        if (const auto failure = failureOf(work)) throw withoutScratchFile(withoutFolder(*failure, pivotFolder));
    };
    return answer(named, std::move(stop));
}

bool FormatComponent::report(std::int32_t progress) {
    if (progress <= lastProgress_) return false;
    lastProgress_ = progress;
    listeners_.notify([&](ProgressListener& listener) { listener.OnProgress(0, progress); });
    checkCancelled();
    return true;
}

void FormatComponent::checkCancelled() {
    if (stop_.stop_requested()) throw Cancelled();
    std::int16_t cancel = 0;
    const std::int32_t progress = std::max(lastProgress_, 0);
    listeners_.notify([&](ProgressListener& listener) { listener.OnProgressEx(0, progress, cancel); });
    if (cancel != 0) throw Cancelled();
}

std::function<void(std::int32_t)> FormatComponent::percentSteps() {
    return [this, reported = 0](std::int32_t progress) mutable {
        if (progress / progressPerPercent > reported) {
            reported = progress / progressPerPercent;
            report(progress);
        } else {
            checkCancelled();
        }
    };
}

void FormatComponent::runStoppable(const std::function<void(std::stop_token)>& work) {
    // Listeners can only answer.
    constexpr std::chrono::milliseconds longestSilence{50};
    checkCancelled();
    std::packaged_task<void(std::stop_token)> task(work);
    std::future<void> done = task.get_future();
    std::jthread thread(std::move(task));
    const std::stop_callback stopThread(stop_, [&] { thread.request_stop(); });
    while (done.wait_for(longestSilence) != std::future_status::ready) checkCancelled();
    done.get();
}

}  // namespace folioport::common
