/*
 * Creates files under names that are counted up, so that fonts exported from several threads don't
 * collide. A file is either written completely or removed again before the failure is thrown.
 */
#include "components/pdfreader/fontexport/TempFile.h"

#include <atomic>
#include <cerrno>

#include <fcntl.h>
#include <unistd.h>

#include "platform/files/Descriptor.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader::TempFile {
namespace {

// The third call with ".ttf" gives "x3.ttf". The counter is shared by all folders.
std::filesystem::path nextName(const std::filesystem::path& folder, std::string_view suffix) {
    static std::atomic<std::uint64_t> count = 0;
    return folder / std::to_string(++count).insert(0, 1, 'x').append(suffix);
}

void writeNew(const std::filesystem::path& path, std::string_view bytes) {
    // O_EXCL makes the call fail where the name is taken, also by a link, instead of overwriting.
    Descriptor file(::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR));
    if (file < 0) throw fileFailure(path, errno);
    int error = writeAll(file, bytes);
    // Some write errors show up only on closing, so the result of close() counts as well.
    if (error == 0 && !file.close()) error = errno;
    if (error == 0) return;
    ::unlink(path.c_str());
    // Uses the saved error, since unlink() may have changed errno.
    throw fileFailure(path, error);
}

}  // namespace

std::filesystem::path create(const std::filesystem::path& folder, std::string_view suffix, std::string_view bytes) {
    std::filesystem::path path = nextName(folder, suffix);
    writeNew(path, bytes);
    return path;
}

std::filesystem::path createLink(const std::filesystem::path& file, std::string_view suffix) {
    std::filesystem::path path = nextName(file.parent_path(), suffix);
    // The target is a bare file name, which is resolved from the folder of the link. That works
    // because the link is put beside the file.
    if (::symlink(file.filename().c_str(), path.c_str()) != 0) throw fileFailure(path, errno);
    return path;
}

// Takes the path by value, as replace_extension() changes it: "x3.pfb_t1" and ".afm" give
// "x3.afm".
void createBeside(std::filesystem::path file, std::string_view suffix, std::string_view bytes) {
    writeNew(file.replace_extension(suffix), bytes);
}

}  // namespace folioport::pdfreader::TempFile
