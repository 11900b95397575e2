#pragma once

#include <string>
#include <string_view>

#include <gtest/gtest.h>

#include "components/rtf/CRtfFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Ref.h"

namespace folioport {

/// Converts small packages, whose parts are written as text, to RTF.
class ToRtfTest : public testing::Test {
protected:
    ToRtfTest();

    /// Adds a part to the package: "word/styles.xml" with the relationship type "styles". The text is what stands
    /// inside of the root element.
    void add(const std::string& name, const std::string& type, const std::string& root, const std::string& content);
    void addFile(const std::string& name, std::string_view bytes);
    /// Adds a relationship of the main part and returns its id.
    std::string relate(const std::string& type, const std::string& target, bool isExternal = false);
    /// Writes the main part and its relationships.
    void finishPackage(const std::string& body);

    /// Converts a package with this body and gives what stands behind the words of the first section. In each file the
    /// braces must pair up.
    std::string convert(const std::string& body);
    HRESULT save() { return component_->SaveToFile(target(), pivot(), ""); }
    const std::string& head() const { return head_; }

    /// What the file says to another program.
    std::string pandoc(const char* format = "plain") const;
    /// The text that our own reader finds in the file, its paragraphs divided by a line feed.
    std::string readBack() const;

    std::filesystem::path pivot() const { return folder_.path() / "pivot"; }
    std::filesystem::path target() const { return folder_.path() / "target.rtf"; }
    CRtfFile& component() { return *component_; }
    std::string file() const;

private:
    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    Ref<CRtfFile> component_ = make<CRtfFile>();
    std::string relationships_;
    int relationshipCount_ = 0;
    std::string head_;
};

/// A "w:p" with one run.
std::string paragraph(const std::string& text, const std::string& properties = {});

}  // namespace folioport
