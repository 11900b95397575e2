#include "components/common/formats/ScratchFolder.h"

#include <string>

namespace folioport::common {

std::filesystem::path ScratchFolder::newFile() {
    if (!folder_)
        folder_ = neighbour_.empty() ? TemporaryFolder(std::filesystem::path()) : TemporaryFolder::beside(neighbour_);
    return folder_.path() / std::to_string(++count_);
}

}  // namespace folioport::common
