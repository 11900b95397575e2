#include "components/html/writer/PageTarget.h"

#include "platform/files/BufferedFileWriter.h"
#include "platform/object/Failure.h"

namespace folioport::html::writer {

std::string picturesFolderName(const std::filesystem::path& page) { return page.stem().string() + "_files"; }

PageTarget::PageTarget(const std::filesystem::path& page)
    : page_(page), folder_(absolute(page).parent_path() / picturesFolderName(page)) {}

void PageTarget::addPicture(const std::string& name, std::string_view bytes) {
    if (!stage_) {
        std::error_code error;
        if (const auto status = symlink_status(folder_, error); exists(status) && !is_directory(status))
            throw fileFailure(folder_, ENOTDIR);
        stage_ = TemporaryFolder(folder_.parent_path());
        if (!create_directory(newFolder(), error)) throw fileFailure(folder_, error.value());
    }
    writeFile(newFolder() / name, bytes);
}

void PageTarget::commit(std::string_view markup) {
    BufferedFileWriter file(page_);
    file.Write(markup);
    file.close();
    stage_ ? commitWithFolder() : page_.commit();
}

void PageTarget::commitWithFolder() {
    const std::filesystem::path older = stage_.path() / "older";
    std::error_code error;
    rename(folder_, older, error);
    if (error && error != std::errc::no_such_file_or_directory) throw fileFailure(folder_, error.value());
    try {
        rename(newFolder(), folder_, error);
        if (error) throw fileFailure(folder_, error.value());
        page_.commit();
    } catch (const Failure&) {
        if (!error) rename(folder_, newFolder(), error);
        rename(older, folder_, error);
        throw;
    }
}

}  // namespace folioport::html::writer
