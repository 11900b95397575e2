#pragma once

#include <string>
#include <string_view>

#include "components/rtf/CRtfFile.h"
#include "platform/object/Ref.h"
#include "tests/document/DocxPackageTest.h"

namespace folioport::rtf {

class ToRtfTest : public document::DocxPackageTest {
protected:
    /// Converts a package with this body and gives what stands behind the words of the first section. In each file the
    /// braces must pair up.
    std::string convert(const std::string& body);
    HRESULT save() { return component_->SaveToFile(target(), pivot(), ""); }
    const std::string& head() const { return head_; }

    /// What the file says to another program.
    std::string pandoc(const char* format = "plain") const;
    /// The text that our own reader finds in the file, its paragraphs divided by a line feed.
    std::string readBack() const;

    std::filesystem::path target() const { return folder() / "target.rtf"; }
    CRtfFile& component() { return *component_; }
    std::string file() const;

private:
    Ref<CRtfFile> component_ = make<CRtfFile>();
    std::string head_;
};

inline bool contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

/// A "w:p" with one run.
std::string paragraph(const std::string& text, const std::string& properties = {});

}  // namespace folioport::rtf
