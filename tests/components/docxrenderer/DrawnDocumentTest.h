#pragma once

#include <gtest/gtest.h>

#include "components/docxrenderer/CKwDocxRenderer.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/xml/XmlDocument.h"
#include "tests/components/docxrenderer/Sheet.h"

namespace folioport::docxrenderer {

/// Draws pages on the real renderer, and answers questions about the document that it makes of them.
class DrawnDocumentTest : public testing::Test {
protected:
    /// Begins a document with its first page.
    void begin(Mode mode = Mode::pages, double width = 600, double height = 800) {
        const std::string formatting = mode == Mode::flow ? "3" : mode == Mode::textOnly ? "4" : "0";
        std::filesystem::remove_all(pivot());
        document_.reset();
        ASSERT_EQ(renderer->SetSettings("<DocxRenderer destinationpath='" + pivot().string() + "' textformatting='" +
                                        formatting + "'/>"),
                  S_OK);
        ASSERT_EQ(sheet.newPage(width, height), S_OK);
    }

    /// The root of document.xml; the first call finishes the document.
    pugi::xml_node document() {
        if (!document_) {
            EXPECT_EQ(renderer->Finish(), S_OK) << renderer->LastError();
            document_ = XmlDocument::load(pivot() / "word/document.xml");
        }
        return document_->root();
    }
    std::string documentXml() { return markupOf(document()); }
    /// The value of an XPath expression, as a text: "count(//w:p)", "//w:jc/@w:val".
    std::string ask(const std::string& xpath) { return pugi::xpath_query(xpath.c_str()).evaluate_string(document()); }
    /// The texts of all elements, or the values of all attributes, that an XPath expression selects.
    std::vector<std::string> all(const std::string& xpath) {
        std::vector<std::string> texts;
        pugi::xpath_node_set nodes = document().select_nodes(xpath.c_str());
        nodes.sort();
        for (const pugi::xpath_node& found : nodes)
            texts.push_back(found.attribute() ? found.attribute().value() : textOf(found.node()));
        return texts;
    }

    std::filesystem::path pivot() const { return folder_.path() / "pivot"; }

    Ref<CKwDocxRenderer> renderer = make<CKwDocxRenderer>();
    Sheet sheet{*renderer};

private:
    TemporaryFolder folder_{std::filesystem::path()};
    std::shared_ptr<XmlDocument> document_;
};

}  // namespace folioport::docxrenderer
