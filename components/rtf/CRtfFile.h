#pragma once

#include "components/common/formats/FormatComponent.h"

namespace folioport {

/// Turns an RTF file into a pivot folder and a pivot folder into an RTF file.
class CRtfFile : public common::FormatComponent {
protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;
};

}  // namespace folioport
