#include <QAbstractButton>
#include <QLabel>

#include "tests/app/window/preview/PreviewTest.h"

namespace folioport::window {
namespace {

TEST_F(PreviewTest, TellsWhatGoesOnWithTheDocument) {
    const Document document = open(pdf("a.pdf", 1));
    ASSERT_TRUE(document && waitFor([&] { return document->has(dsParsed); }));
    auto* text = child<QLabel>("lblBanner");
    auto* link = child<QAbstractButton>("btnBanner");
    const struct {
        unsigned marks;
        OfficeFileType target;
        QString text;  // a part of it; empty: no banner
        bool hasLink;
    } cases[] = {
        {0, fileType::png, "", false},
        {dsQueued, fileType::png, "waits", false},
        {dsConverting, fileType::png, "converted: 42 %", false},
        {dsPrinting, fileType::png, "printed", false},
        {dsOutdated, fileType::png, "can't be read any more: a <b>disk</b> & more", false},
        {dsError | dsConvertError, fileType::png, "wasn't converted: a <b>disk</b> & more", false},
        {0, fileType::pdf, "This is a PDF already", true},
        {0, fileType::docx, "Only the command \"./convert\" can convert the document to DOCX", true},
        {dsConverting, fileType::pdf, "converted: 42 %", false},
        {0, fileType::png, "", false},
    };
    document->progress = 420'000;
    document->reason = document->outdatedReason = "a <b>disk</b> & more";
    for (const auto& expected : cases) {
        document->include(expected.marks);
        preview.SetTargetFormat(expected.target);
        EXPECT_TRUE(waitFor([&] {
            return text->isVisible() != expected.text.isEmpty() && text->text().contains(expected.text) &&
                   link->isVisible() == expected.hasLink;
        })) << expected.text.toStdString()
            << "; " << text->text().toStdString();
        document->exclude(expected.marks);
    }

    int asked = 0;
    preview.OnSetAvailableFormat = [&] { ++asked; };
    preview.SetTargetFormat(fileType::pdf);
    QTest::mouseClick(link, Qt::LeftButton);
    EXPECT_EQ(asked, 1);
}

TEST_F(PreviewTest, IsTheStartPageWithoutADocument) {
    int asked = 0;
    preview.OnAddFiles = [&] { ++asked; };
    auto* add = child<QAbstractButton>("btnStartAdd");
    EXPECT_TRUE(add->isVisible());
    QTest::keyClick(add, Qt::Key_Space);
    EXPECT_EQ(asked, 1);
    const QString formats = child<QLabel>("lblFormats")->text();
    EXPECT_TRUE(formats.contains("DOCX") && !formats.contains("ODT")) << formats.toStdString();

    ASSERT_TRUE(open(pdf("a.pdf", 1)));
    EXPECT_FALSE(add->isVisible());
    preview.ClearView(TFrameDocumentPreview::noDocument);
    EXPECT_TRUE(add->isVisible());
    EXPECT_EQ(preview.GetCurrentPage(), -1);
}

}  // namespace
}  // namespace folioport::window
