/*
 * Loads font files and reads big-endian numbers from them, testing the range first, so that an
 * offset from a damaged file can't lead outside the bytes.
 */
#include "graphics/fonts/files/CFontFileBase.h"

#include "platform/files/bigEndian.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

// Exceptions other than Failure go on to the caller.
std::shared_ptr<const std::string> CFontFileBase::loadWholeFile(const std::filesystem::path& file) {
    try {
        return std::make_shared<const std::string>(readFile(file));
    } catch (const Failure&) {
        return nullptr;
    }
}

std::uint32_t CFontFileBase::readUIntN(std::int64_t position, int size, bool& ok) const {
    if (isRangeInFile(position, size)) return bigEndianAt(bytes_, position, size);
    ok = false;
    return 0;
}

}  // namespace folioport::graphics
