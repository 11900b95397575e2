/*
 * Chooses the command by whether the installed tool lies in the `bin` three levels above the
 * running program's folder.
 */
#include "app/util/convertCommand.h"

#include <filesystem>

namespace folioport {

std::string convertCommand() {
    std::error_code error;
    const auto folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    const std::string installed = "folioport-convert";
    return std::filesystem::exists(folder / "../../../bin" / installed, error) ? installed : "./convert";
}

}  // namespace folioport
