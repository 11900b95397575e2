#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QSlider>

#include "app/conversion/formats.h"
#include "app/frames/options/TFrameWatermark.h"
#include "tests/app/window/frames/FramesTest.h"

namespace folioport::window {
namespace {

TEST_F(FramesTest, WriteNoOptionsForDefaults) {
    for (const TargetFormat& format : targetFormats()) {
        settings.SetTargetFormat(format.type);
        EXPECT_EQ(settings.GetOptionsXml(), "") << format.name;
        EXPECT_FALSE(settings.GetFormatDescription(format.type).startsWith("desc")) << format.name;
        const auto frames = settings.findChildren<QWidget*>(Qt::FindDirectChildrenOnly);
        const bool isEmpty = std::ranges::all_of(frames, [](const QWidget* frame) { return frame->isHidden(); });
        EXPECT_EQ(isEmpty, !format.hasSettings) << format.name;
    }
}

TEST(Formats, TakeEveryText) {
    for (const fileType::Format& format : fileType::formats)
        EXPECT_TRUE(!fileType::isText(format.type) || acceptsSource(fileType::pdf, format.type)) << format.name;
}

TEST_F(FramesTest, ProtectPdfFiles) {
    settings.SetTargetFormat(fileType::pdf);
    auto click = [&](const char* name) {
        auto* box = settings.findChild<QCheckBox*>(name);
        QTest::mouseClick(box, Qt::LeftButton, {}, {8, box->height() / 2});
    };
    auto* password = settings.findChild<QLineEdit*>("edtUserPassword");
    EXPECT_TRUE(settings.CheckPasswords());
    click("chkProtect");
    {
        Answer answer("btnOK");  // no password, and all rights
        EXPECT_FALSE(settings.CheckPasswords());
    }
    QTest::keyClicks(password, QString(33, 'x'));
    {
        Answer answer("btnOK");
        EXPECT_FALSE(settings.CheckPasswords());
    }
    QTest::keyClick(password, Qt::Key_Backspace);
    EXPECT_TRUE(settings.CheckPasswords());
    EXPECT_EQ(password->displayText().count('x'), 0);
    click("chkShowPasswords");
    EXPECT_EQ(password->displayText(), QString(32, 'x'));

    password->clear();
    QTest::keyClicks(password, "a&<b");
    click("chkCopy");
    EXPECT_TRUE(settings.CheckPasswords());
    open({text("a.txt")});
    const std::string file = convert(fileType::pdf).string();
    EXPECT_EQ(outputOf("qpdf --requires-password " + file + "; echo $?"), "0\n");
    const std::string rights = outputOf("qpdf --password='a&<b' --show-encryption " + file);
    EXPECT_NE(rights.find("extract for any purpose: not allowed"), std::string::npos) << rights;
    EXPECT_NE(rights.find("print high resolution: allowed"), std::string::npos) << rights;
    EXPECT_NE(rights.find("modify anything: allowed"), std::string::npos) << rights;
}

TEST_F(FramesTest, SetQualityCompressionAndEncoding) {
    open({text("a.txt", "я")});
    settings.findChild<QSlider*>("sldQuality")->setValue(30);
    settings.findChild<QComboBox*>("cmbCompression")->setCurrentIndex(2);
    QTest::keyClicks(settings.findChild<QComboBox*>("cmbEncoding"), "Cyr");
    EXPECT_EQ(magick.tell(convert(fileType::jpeg), "%Q"), "30");
    EXPECT_EQ(magick.tell(convert(fileType::tiff), "%C"), "Group4");
    EXPECT_EQ(readFile(convert(fileType::txt)).substr(0, 1), "\xFF");
}

TEST_F(FramesTest, DrawWatermarks) {
    open({text("a.txt", " ")});
    TFrameWatermark mark;
    mark.text = "R&D <1>";
    EXPECT_EQ(mark.GetWatermarkText(false), "R&D <1>");
    const std::string darkest = "%[fx:minima]";
    EXPECT_EQ(magick.tell(convert(fileType::png), darkest), "1");
    std::filesystem::remove_all(folder / "out");
    EXPECT_NE(magick.tell(convert(fileType::png, mark.GetWatermarkXml()), darkest), "1");
}

}  // namespace
}  // namespace folioport::window
