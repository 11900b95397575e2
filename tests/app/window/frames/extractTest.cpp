#include "interfaces/TaskXml.h"
#include "tests/app/window/frames/FramesTest.h"

namespace folioport::window {
namespace {

TEST_F(FramesTest, ExtractImagesIntoFoldersOfTheirOwn) {
    magick.run("rose: rose.tif");
    open({folder / "rose.tif"});
    const auto withPicture = convert(fileType::docx);
    const auto strange = folder / "r\xFFse.docx";
    std::filesystem::copy_file(withPicture, strange);
    const auto namesake = folder / withPicture.filename();
    std::filesystem::copy_file(withPicture, namesake);
    desk.close(desk.documents().at(0));
    open({text("a.txt")});
    const auto withoutPicture = convert(fileType::pdf);
    open({withPicture, namesake, strange, withoutPicture});

    text("images/rose_images/older.txt");
    extraction.SetOutputFolder(folder / "images");
    EXPECT_EQ(extraction.GetDestFolder(), folder / "images");
    std::vector<ConversionRun::Item> items;
    const std::string task = extraction.GetExtractTaskXml(desk.documents(), items);
    const auto report = start(ConversionRun::extraction, task, items);
    using Item = ConversionRun::Item;
    const struct {
        std::string folder;
        int outcome, files;
    } expected[] = {
        {"rose_images_001", Item::converted, 1},
        {"rose_images_002", Item::converted, 1},
        {"r\xFFse_images", Item::converted, 1},
        {"a_images", Item::withoutImages, 0},
    };
    ASSERT_EQ(report.items.size(), std::size(expected));
    for (std::size_t index = 0; index < std::size(expected); ++index) {
        const auto& target = report.items[index].target;
        EXPECT_EQ(target, folder / "images" / expected[index].folder);
        EXPECT_EQ(report.items[index].outcome, expected[index].outcome) << report.items[index].reason.toStdString();
        EXPECT_EQ(std::filesystem::exists(target), expected[index].files > 0);
        if (!std::filesystem::exists(target)) continue;
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(target), {}), expected[index].files);
    }
}

TEST_F(FramesTest, StopAnExtractionWithItsButton) {
    auto* button = extraction.findChild<QPushButton*>("btnExtract");
    int starts = 0, stops = 0;
    extraction.OnExtract = [&] { ++starts; };
    extraction.OnStop = [&] { ++stops; };
    QTest::mouseClick(button, Qt::LeftButton);
    EXPECT_EQ(starts, 1);

    open({text("a.txt")});
    QStringList captions;
    run.OnChange = [&] {
        extraction.showRun(run);
        if (run.state() == ConversionRun::starting) QTest::mouseClick(button, Qt::LeftButton);
        captions += button->text() + (button->isEnabled() ? "" : " (off)");
    };
    TaskXml xml;
    const Document document = desk.documents().at(0);
    xml.add({document->id, document->path}, {folder / "a.pdf", fileType::pdf});
    start(ConversionRun::extraction, xml.take(), {{document, folder / "a.pdf"}});
    EXPECT_EQ(stops, 1);
    captions.removeDuplicates();
    EXPECT_EQ(captions, (QStringList{"Stop Extracting!", "Stop Extracting! (off)", "Extract Images"}));
}

}  // namespace
}  // namespace folioport::window
