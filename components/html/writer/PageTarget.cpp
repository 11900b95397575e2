#include "components/html/writer/PageTarget.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "components/html/writer/pictures/PagePictures.h"
#include "platform/files/Descriptor.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::html::writer {

PageTarget::PageTarget(const std::filesystem::path& page) : page_(page), folder_(companionFolder(page)) {}

void PageTarget::addPicture(const std::string& name, std::string_view bytes) try {
    if (!stage_) stage_ = TemporaryFolder(absolute(folder_).parent_path());
    writeFile(stage_.path() / name, bytes);
    pictureNames_.push_back(name);
} catch (const Failure& failure) {
    // The stage's name would tell the user nothing.
    const std::string reason = failure.text().substr(failure.text().rfind(':'));
    throw Failure(failure.code(), (folder_ / name).string() + reason);
}

void PageTarget::commit(const std::function<void(BufferedFileWriter& page)>& write) {
    BufferedFileWriter file(page_);
    write(file);
    file.close();
    pictureNames_.empty() ? page_.commit() : commitWithPictures();
}

// With the lock, two conversions to one target never leave the page of one with the pictures of the other.
void PageTarget::commitWithPictures() {
    const bool isNewFolder = mkdir(folder_.c_str(), 0777) == 0;
    if (!isNewFolder && errno != EEXIST) throw fileFailure(folder_, errno);
    const Descriptor folder(open(folder_.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
    if (folder < 0) throw fileFailure(folder_, errno);
    flock(folder, LOCK_EX);
    try {
        exchangePictures();
        page_.commit();
    } catch (...) {
        moveAllBack();
        if (isNewFolder) rmdir(folder_.c_str());
        throw;
    }
}

void PageTarget::exchangePictures() {
    for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
        const std::string name = entry.path().filename();
        if (PictureFile::couldBeNamed(name) && entry.is_regular_file()) move(entry, stage_.path() / ("older-" + name));
    }
    for (const std::string& name : pictureNames_) move(stage_.path() / name, folder_ / name);
}

void PageTarget::move(const std::filesystem::path& from, const std::filesystem::path& to) {
    moveTo(from, to);
    moves_.push_back({from, to});
}

void PageTarget::moveAllBack() {
    for (; !moves_.empty(); moves_.pop_back()) {
        try {
            moveTo(moves_.back().to, moves_.back().from);
        } catch (const Failure&) {
            // The others still go back.
        }
    }
}

}  // namespace folioport::html::writer
