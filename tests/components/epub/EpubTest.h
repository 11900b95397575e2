#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "interfaces/IKwLastError.h"
#include "interfaces/IOfficeEpubFile.h"
#include "interfaces/IOfficeUtils.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "platform/text/base64.h"
#include "tests/document/DocxPackageTest.h"
#include "tests/outputOf.h"

namespace folioport::epub {

using Files = std::map<std::string, std::string>;

/// The EPUB component with the real ones behind it, and a listener that notes the progress and can cancel.
class EpubTest : public document::DocxPackageTest, ProgressListener {
protected:
    static constexpr std::int32_t never = wholeProgress + 1;

    HRESULT load(const std::filesystem::path& file) {
        RemoveFileOrFolder(pivot());
        create_directory(pivot());
        return epub_->LoadFromFile(file, pivot(), "");
    }
    /// The loaded document, as pandoc writes it in that format.
    std::string loaded(const std::string& format = "plain") const {
        const TemporaryFolder scratch(folder());
        const std::string file = (scratch.path() / "loaded.docx").string();
        utils_->CompressFileOrDirectory(pivot(), file, 0);
        return outputOf("pandoc --wrap=none -t " + format + " " + file);
    }

    std::string lastError() const { return epub_.as<IKwLastError>()->LastError(); }
    std::string leftInFolder() const { return outputOf("ls -Am " + folder().string()); }

    const Ref<IOfficeEpubFile> epub_ = create<IOfficeEpubFile>("COfficeEpubFile");
    const Ref<IOfficeUtils2> utils_ = create<IOfficeUtils2>("COfficeUtils");
    std::vector<std::int32_t> progress_;
    std::int32_t cancelFrom_ = never;

private:
    void OnProgress(std::int32_t, std::int32_t percent) override { progress_.push_back(percent); }
    void OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        cancel = percent >= cancelFrom_;
    }

    const Subscription subscription_ = epub_->Subscribe(*this);
};

inline std::string tinyGif() { return decodeBase64("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7"); }

inline int occurrences(std::string_view text, std::string_view piece) {
    int count = 0;
    for (std::size_t place = 0; (place = text.find(piece, place)) != text.npos; ++place) ++count;
    return count;
}

}  // namespace folioport::epub
