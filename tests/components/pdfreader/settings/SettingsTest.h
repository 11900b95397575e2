#pragma once

#include <gtest/gtest.h>

#include "components/pdfreader/settings/EngineSettings.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::pdfreader {

/// For tests with a configuration of their own, and the files that it names.
class SettingsTest : public testing::Test {
protected:
    std::filesystem::path write(const std::string& name, std::string_view text) const {
        const std::filesystem::path file = folder_.path() / name;
        std::filesystem::create_directories(file.parent_path());
        writeFile(file, text);
        return file;
    }

    /// "@" stands for the folder of the files.
    std::filesystem::path pdfrc(std::string text) const {
        for (std::size_t at = text.size(); at-- > 0;) {
            if (text[at] == '@') text.replace(at, 1, folder_.path().string());
        }
        return write("pdfrc", text);
    }

    const TemporaryFolder folder_{{}};
};

}  // namespace folioport::pdfreader
