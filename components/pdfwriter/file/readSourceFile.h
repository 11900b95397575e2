#pragma once

#include "components/pdfwriter/file/CPdfError.h"
#include "platform/files/files.h"

namespace folioport::pdfwriter {

/// The whole file; throws fileOpen with the system's reason.
inline std::string readSourceFile(const std::filesystem::path& file) {
    return withCode(codeOf(CPdfError::fileOpen), [&] { return readFile(file); });
}

}  // namespace folioport::pdfwriter
