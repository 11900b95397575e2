/*
 * Gives format components a common frame for loading and saving. The public calls run the virtual
 * load or save inside answer(), which turns exceptions into result codes and cuts the working
 * folder from the start of their text. During the work, report() passes progress to the listeners
 * and asks them whether to stop; a yes leaves the work as a Cancelled exception.
 */
#include "components/common/FormatComponent.h"

#include <algorithm>

#include "components/common/failureOf.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::common {

namespace {

std::string formatOf(const std::filesystem::path& file) {
    return std::string(fileType::nameOf(fileType::ofExtension(file.extension().string())));
}

/// "FOLDER/word/a.xml: why" becomes "word/a.xml: why", and "FOLDER: why" only "why".
Failure withoutFolder(const Failure& failure, const std::filesystem::path& folder) {
    // An empty folder would give the start "/", and absolute paths would lose their first slash.
    if (folder.empty()) return failure;
    for (const std::string& start : {folder.string() + '/', folder.string() + ": "}) {
        if (failure.text().starts_with(start)) return {failure.code(), failure.text().substr(start.size())};
    }
    return failure;
}

}  // namespace

HRESULT FormatComponent::LoadFromFile(const std::filesystem::path& sourceFile,
                                      const std::filesystem::path& destinationFolder, const std::string& xmlOptions) {
    return answer(destinationFolder, [&] { load(sourceFile, destinationFolder, xmlOptions); });
}

HRESULT FormatComponent::SaveToFile(const std::filesystem::path& destinationFile,
                                    const std::filesystem::path& sourceFolder, const std::string& xmlOptions) {
    return answer(sourceFolder, [&] { save(destinationFile, sourceFolder, xmlOptions); });
}

// Runs unless a derived component overrides it, so a format without a reader fails here.
void FormatComponent::load(const std::filesystem::path& sourceFile, const std::filesystem::path&, const std::string&) {
    throw Failure(errorFileFormat, formatOf(sourceFile) + " can't be read");
}

void FormatComponent::save(const std::filesystem::path& destinationFile, const std::filesystem::path&,
                           const std::string&) {
    throw Failure(errorFileFormat, formatOf(destinationFile) + " can't be written");
}

HRESULT FormatComponent::answer(const std::function<void()>& work) {
    // Below 0, so that each new run can report 0 again.
    lastProgress_ = -1;
    return ResultKeeper::answer(work);
}

HRESULT FormatComponent::answer(const std::filesystem::path& pivotFolder, const std::function<void()>& work) {
    return answer([&] {
        // Caught here and thrown again with the shorter text, which the outer answer() then keeps.
        if (const auto failure = failureOf(work)) throw withoutFolder(*failure, pivotFolder);
    });
}

bool FormatComponent::report(std::int32_t progress) {
    // Progress only rises within a run: after 500, another 500 or a 400 reaches no listener and
    // asks for no cancellation.
    if (progress <= lastProgress_) return false;
    lastProgress_ = progress;
    listeners_.notify([&](ProgressListener& listener) { listener.OnProgress(0, progress); });
    checkCancelled();
    return true;
}

void FormatComponent::checkCancelled() {
    std::int16_t cancel = 0;
    // Before the first report the value is -1, and listeners get 0 instead.
    const std::int32_t progress = std::max(lastProgress_, 0);
    listeners_.notify([&](ProgressListener& listener) { listener.OnProgressEx(0, progress, cancel); });
    if (cancel != 0) throw Cancelled();
}

}  // namespace folioport::common
