#pragma once

#include <string>

#include "components/txt/COfficeTxtFile.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "tests/document/DocxPackageTest.h"

namespace folioport::txt {

class TxtTest : public document::DocxPackageTest {
protected:
    static std::string encodingOption(const std::string& codePage) {
        return "<Options><TXTOptions><Encoding>" + codePage + "</Encoding></TXTOptions></Options>";
    }

    HRESULT load(std::string_view bytes, const std::string& options = {}) {
        writeFile(folder() / "source.txt", bytes);
        return component_->LoadFromFile(folder() / "source.txt", pivot(), options);
    }
    HRESULT save(const std::string& options = {}) { return component_->SaveToFile(target(), pivot(), options); }

    /// The pivot folder as a text file.
    std::string saved(const std::string& options = {}) {
        EXPECT_EQ(save(options), S_OK) << component_->LastError();
        return readFile(target());
    }
    std::string thereAndBack(std::string_view bytes, const std::string& loadOptions = {}) {
        EXPECT_EQ(load(bytes, loadOptions), S_OK) << component_->LastError();
        return saved();
    }

    std::filesystem::path target() const { return folder() / "target.txt"; }

    Ref<COfficeTxtFile> component_ = make<COfficeTxtFile>();
};

}  // namespace folioport::txt
