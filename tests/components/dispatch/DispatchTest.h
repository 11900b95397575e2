#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "interfaces/IKwOfficeFileConverter.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "tests/fakes/ICallLog.h"

namespace folioport::dispatch {

/// A folder for the test's files, and one for the converter's work folders.
class DispatchTest : public testing::Test {
protected:
    DispatchTest() {
        std::filesystem::create_directory(workFolders());
        log()->clear();
    }

    std::filesystem::path path(const std::string& name) const { return folder_.path() / name; }
    std::filesystem::path file(const std::string& name, std::string_view content) const {
        writeFile(path(name), content);
        return path(name);
    }
    std::filesystem::path workFolders() const { return path("work"); }

    Ref<IKwOfficeFileConverter> makeConverter() const {
        auto converter = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
        converter->SetTempDirectory(workFolders());
        return converter;
    }
    static Ref<ICallLog> log() { return create<ICallLog>("CCallLog"); }

private:
    TemporaryFolder folder_{""};
};

/// Cancels as soon as a progress is reached, and remembers the progress.
struct CancelAt : ProgressListener {
    explicit CancelAt(std::int32_t progress) : limit(progress) {}

    void OnProgress(std::int32_t, std::int32_t percent) override { seen.push_back(percent); }
    void OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        if (percent >= limit) cancel = 2;
    }

    std::int32_t limit;
    std::vector<std::int32_t> seen;
};

}  // namespace folioport::dispatch
