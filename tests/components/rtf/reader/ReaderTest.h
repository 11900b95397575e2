#pragma once

#include <string>
#include <string_view>

#include <gtest/gtest.h>

#include "platform/files/TemporaryFolder.h"
#include "platform/object/Result.h"

namespace folioport::rtf {

/// Converts RTF texts. At the end of each test the package checker must find no fault in what came of them.
class ReaderTest : public testing::Test {
protected:
    void TearDown() override;

    /// Makes a package of a whole file; the functions below look at the last one.
    HRESULT load(std::string_view file);
    /// The same for what stands in a file behind a head with three fonts (0 Western, 1 Russian, 2 Japanese) and the
    /// colours red and blue.
    void read(std::string_view content);

    bool hasPart(const std::string& name) const { return exists(pivot_ / name); }
    std::string part(const std::string& name) const;
    std::string document() const { return part("word/document.xml"); }

    /// The text of a part, paragraphs divided by "|". A table is "[a|b/c|d]", "<PAGE>" a field, "{text}" a link,
    /// "(text)" a text box, "*" the place of a note.
    std::string text(const std::string& partName = "word/document.xml") const;

    const std::filesystem::path& folder() const { return folder_.path(); }
    const std::filesystem::path& pivot() const { return pivot_; }

private:
    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    std::filesystem::path pivot_;
    std::string packages_;
    int count_ = 0;
};

}  // namespace folioport::rtf
