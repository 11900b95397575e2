#pragma once

#include "components/html/COfficeHtmlFile.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "platform/xml/XmlStringWriter.h"
#include "tests/document/DocxPackageTest.h"
#include "tests/outputOf.h"

namespace folioport::html {

inline std::string run(const std::string& text, const std::string& properties = {}) {
    return "<w:r><w:rPr>" + properties + "</w:rPr><w:t xml:space='preserve'>" + text + "</w:t></w:r>";
}
inline std::string block(const std::string& content, const std::string& properties = {}) {
    return "<w:p><w:pPr>" + properties + "</w:pPr>" + content + "</w:p>";
}
inline std::string styled(const std::string& id, const std::string& content) {
    return block(content, "<w:pStyle w:val='" + id + "'/>");
}
inline std::string style(const std::string& id, const std::string& name, const std::string& content = {}) {
    return "<w:style w:type='paragraph' w:styleId='" + id + "'><w:name w:val='" + name + "'/>" + content + "</w:style>";
}

/// Saves small pivot folders as pages and chapters, each of which has to satisfy xmllint.
class SavingTest : public document::DocxPackageTest {
protected:
    void addStyles(const std::string& styles) {
        add("word/styles.xml", "styles", "w:styles",
            "<w:style w:type='paragraph' w:default='1' w:styleId='Normal'><w:name w:val='Normal'/>"
            "<w:rPr><w:rFonts w:ascii='Arial' w:hAnsi='Arial'/></w:rPr></w:style>" +
                styles);
    }

    /// A run with a picture of 96 by 48 pixels.
    std::string picture(const std::string& name, std::string_view bytes, const std::string& alternativeText = {},
                        const std::string& crop = {}) {
        addFile("word/media/" + name, bytes);
        return "<w:r><w:drawing><wp:inline><wp:extent cx='914400' cy='457200'/><wp:docPr id='1' descr='" +
               alternativeText + "'/><a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed='" +
               relate("image", "media/" + name) + "'/>" + crop +
               "</pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>";
    }

    /// What stands in `div.basic`, without line ends.
    std::string page(const std::string& body, const std::string& name = "a.html") {
        finishPackage(body);
        EXPECT_EQ(component->SaveToFile(folder() / name, pivot(), ""), S_OK) << component->LastError();
        return checked(name, "");
    }
    std::string chapter(const std::string& body) {
        finishPackage(body);
        EXPECT_EQ(component->SaveChapter(folder() / "Chapter1.html", pivot(), details), S_OK);
        return checked("Chapter1.html", "--valid --nonet");
    }

    bool has(std::string_view part) const { return whole.find(part) != whole.npos; }

    Ref<COfficeHtmlFile> component = make<COfficeHtmlFile>();
    BookDetails details;
    std::string whole;  // the file that was saved last

private:
    std::string checked(const std::string& name, const std::string& options) {
        constexpr std::string_view start = "<div class=\"basic\">";
        EXPECT_EQ(outputOf("xmllint --noout " + options + " - < '" + (folder() / name).string() + "'"), "");
        whole = readFile(folder() / name);
        std::string body = whole.substr(0, whole.rfind("</div>")).substr(whole.find(start) + start.size());
        std::erase(body, '\n');
        std::ranges::replace(body, '"', '\'');
        return body;
    }
};

}  // namespace folioport::html
