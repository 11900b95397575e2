#include "platform/object/create.h"
#include "tests/Magick.h"
#include "tests/components/html/writer/SavingTest.h"

namespace folioport::html {
namespace {

using RoundTrip = SavingTest;

TEST_F(RoundTrip, HeadingsStylesAlternativeTextAndInformationComeBack) {
    addStyles(style("H", "heading 1", "<w:pPr><w:outlineLvl w:val='0'/></w:pPr>") +
              style("N", "My Note", "<w:rPr><w:i/></w:rPr>"));
    addFile("docProps/core.xml",
            "<cp:coreProperties xmlns:cp='http://schemas.openxmlformats.org/package/2006/metadata/core-properties' "
            "xmlns:dc='http://purl.org/dc/elements/1.1/'><dc:title>A &amp; B</dc:title><dc:creator>Zoë</dc:creator>"
            "<dc:language>de-AT</dc:language></cp:coreProperties>");
    addFile("_rels/.rels",
            "<Relationships><Relationship Id='a' Type='/officeDocument' Target='word/document.xml'/>"
            "<Relationship Id='b' Type='/core-properties' Target='docProps/core.xml'/></Relationships>");
    finishPackage(styled("H", run("Head")) + styled("N", run("Noted")) +
                  block(picture("a.png", Magick().make("-size 8x8 xc:red", "a.png"), "A red square")));

    const std::pair<const char*, std::string> formats[] = {
        {"COfficeHtmlFile", "html"}, {"COfficeHtmlFile", "mht"}, {"COfficeEpubFile", "epub"}};
    for (const auto& [className, extension] : formats) {
        SCOPED_TRACE(extension);
        const std::filesystem::path file = folder() / ("a." + extension), back = folder() / extension;
        const std::filesystem::path docx = folder() / (extension + ".docx");
        create_directory(back);
        ASSERT_EQ(create<IKwOfficeFileTemplate>(className)->SaveToFile(file, pivot(), ""), S_OK);
        ASSERT_EQ(create<IKwOfficeFileTemplate>(className)->LoadFromFile(file, back, ""), S_OK);
        ASSERT_EQ(create<IKwOfficeFileTemplate>("COfficeDocxFile")->SaveToFile(docx, back, ""), S_OK);

        const std::string seen = outputOf("pandoc -f docx+styles -t html '" + docx.string() + "'") +
                                 readFile(back / "docProps/core.xml") + readFile(back / "word/document.xml");
        for (const char* part : {">Head</h1>", "custom-style=\"My Note\"", "alt=\"A red square\"",
                                 ">A &amp; B</dc:title>", ">Zoë</dc:creator>", ">de-AT</dc:language>"})
            EXPECT_NE(seen.find(part), std::string::npos) << part << '\n' << seen;
    }
}

}  // namespace
}  // namespace folioport::html
