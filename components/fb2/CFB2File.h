#pragma once

#include "components/common/formats/FormatComponent.h"

namespace folioport {

/// Reads FictionBook 2 books. They are never written.
class CFB2File : public common::FormatComponent {
protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
};

}  // namespace folioport
