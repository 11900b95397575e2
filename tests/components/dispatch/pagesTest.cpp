#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFile.h"
#include "tests/components/dispatch/DispatchTest.h"

namespace folioport::dispatch {

namespace {

/// A sheet with margins on all sides, and what was put on it last.
struct Sheet : IKwPrintDevice {
    Sheet(int dpiX, int dpiY, double width, double height, double margin)
        : dpiX(dpiX), dpiY(dpiY), width(width), height(height), margin(margin) {}

    std::int32_t DpiX() const override { return dpiX; }
    std::int32_t DpiY() const override { return dpiY; }
    std::int32_t SheetWidth() const override { return across(width); }
    std::int32_t SheetHeight() const override { return down(height); }
    std::int32_t PrintableWidth() const override { return across(width - 2 * margin); }
    std::int32_t PrintableHeight() const override { return down(height - 2 * margin); }
    std::int32_t OffsetX() const override { return across(margin); }
    std::int32_t OffsetY() const override { return down(margin); }
    HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>&, std::int32_t x, std::int32_t y, std::int32_t placeWidth,
                       std::int32_t placeHeight) override {
        place = {x * 25.4 / dpiX + margin, y * 25.4 / dpiY + margin, placeWidth * 25.4 / dpiX,
                 placeHeight * 25.4 / dpiY};
        return S_OK;
    }

    int across(double length) const { return static_cast<int>(length * dpiX / 25.4 + 0.5); }
    int down(double length) const { return static_cast<int>(length * dpiY / 25.4 + 0.5); }

    int dpiX, dpiY;
    double width, height, margin;
    std::vector<double> place;  // in millimetres, from the sheet's corner
};

/// A document with two pages of 210 x 297 mm.
class Pages : public DispatchTest {
protected:
    Pages() {
        document_->SetTempDirectory(workFolders());
        EXPECT_EQ(document_->OpenFile(file("a.pdf", "%PDF-1.4\none\ntwo\n"), {}), S_OK);
        EXPECT_EQ(document_->Load(nullptr, {}), S_OK);
    }
    std::string reason() const { return document_.as<IKwLastError>()->LastError(); }

    Ref<IKwOfficeFile> document_ = create<IKwOfficeFile>("CKwOfficeFile");
    Ref<IKwUncompressedVideoFrame> frame_;
    std::stop_source stop_;
};

TEST_F(Pages, AreReadInTheSizeThatIsWanted) {
    struct Case {
        std::int32_t width, height, mode;
        std::int32_t frameWidth, frameHeight;
    };
    for (const auto& [width, height, mode, frameWidth, frameHeight] : {Case{-1, -1, 1, 793, 1122},
                                                                       {200, 200, 1, 141, 200},
                                                                       {200, 200, 0, 200, 200},
                                                                       {200, 400, 1, 200, 282},
                                                                       {1, 1, 1, 1, 1}}) {
        document_->SetWidth(width);
        document_->SetHeight(height);
        document_->SetResizeMode(mode);
        ASSERT_EQ(document_->ReadPage(1, frame_), S_OK) << reason();
        EXPECT_EQ(frame_->Width(), frameWidth);
        EXPECT_EQ(frame_->Height(), frameHeight);
    }
    double pageWidth = 0, pageHeight = 0;
    EXPECT_EQ(document_->GetPageSize(1, pageWidth, pageHeight), S_OK);
    EXPECT_EQ(pageWidth, 210);
    EXPECT_EQ(pageHeight, 297);
}

TEST_F(Pages, CannotBeReadWithoutAReason) {
    double length = 0;
    stop_.request_stop();
    ASSERT_EQ(document_->ReadPage(0, frame_), S_OK);
    EXPECT_EQ(document_->DrawPage(0, frame_, stop_.get_token()), E_ABORT);
    const auto sheet = make<Sheet>(300, 300, 210, 297, 5);
    for (const std::int32_t page : {-1, 2}) {
        const Ref<IKwUncompressedVideoFrame> frame = frame_;
        EXPECT_EQ(document_->DrawPage(page, frame), E_INVALIDARG);
        EXPECT_EQ(reason(), "there is no such page");
        EXPECT_EQ(document_->GetPageSize(page, length, length), E_INVALIDARG);
        EXPECT_EQ(document_->ReadPage(page, frame_), E_INVALIDARG);
        EXPECT_FALSE(frame_);
        frame_ = frame;
    }
    EXPECT_EQ(document_->PrintPage(2, sheet, {}), E_INVALIDARG);
    EXPECT_EQ(document_->PrintPage(0, {}, {}), E_INVALIDARG);
    EXPECT_EQ(document_->DrawPage(0, {}), E_INVALIDARG);
    EXPECT_TRUE(sheet->place.empty());
}

TEST_F(Pages, LieOnTheSheetAsTheSettingsSay) {
    const auto settings = [](const std::string& mode, const std::string& details = "") {
        return "<PrintSettings Mode=\"" + mode + "\"><Mode " + details + "/></PrintSettings>";
    };
    const std::string rotate = "RotateEnable=\"true\"", zoom = "ZoomEnable=\"1\"", both = rotate + " " + zoom;
    struct Case {
        std::string settings;
        double width, height;       // of the sheet, in millimetres
        std::vector<double> place;  // what is seen of the page
    };
    const Case cases[] = {
        {"", 420, 600, {105, 0, 210, 297}},
        {"", 105, 297, {0, 74.25, 105, 148.5}},
        {settings("0", "PrintableAreaEnable=\"true\""), 220, 158.5, {57.5, 5, 105, 148.5}},
        {settings("0", "RotateEnable=\"False\""), 297, 210, {74.25, 0, 148.5, 210}},
        {settings("0", rotate), 297, 210, {0, 0, 297, 210}},
        {settings("0", rotate), 400, 250, {103, 20, 297, 210}},
        {settings("0", rotate), 148.5, 105, {0, 0, 148.5, 105}},
        {settings("0", zoom), 420, 600, {0, 3, 420, 594}},
        {settings("0", both), 594, 420, {0, 0, 594, 420}},
        {settings("1"), 100, 50, {0, 0, 100, 50}},
        {settings("1", rotate), 100, 50, {0, 0, 100, 50}},
        {settings("2"), 300, 400, {45, 0, 210, 297}},
        {settings("2"), 100, 400, {0, 0, 100, 297}},
        {settings("2", rotate), 300, 220, {3, 5, 297, 210}},
        {settings("2", rotate), 250, 100, {0, 0, 250, 100}},
    };
    for (const Case& expected : cases) {
        // The resolutions differ, as those of some printers do.
        const auto sheet = make<Sheet>(120, 60, expected.width, expected.height, 5);
        ASSERT_EQ(document_->PrintPage(0, sheet, expected.settings), S_OK) << reason();
        ASSERT_EQ(sheet->place.size(), 4u);
        for (int number = 0; number < 4; ++number) {
            EXPECT_NEAR(sheet->place[number], expected.place[number], 1) << expected.settings << " " << number;
        }
    }
}

TEST_F(Pages, TellWhenTheyAreTooLargeForThePrinter) {
    const auto fits = [&](double margin, const std::string& mode) {
        return document_->PrintPage(-1, make<Sheet>(300, 600, 210, 297, margin),
                                    "<PrintSettings Mode='" + mode + "'/>");
    };
    EXPECT_EQ(fits(0.4, "2"), S_OK);
    EXPECT_EQ(fits(0.6, "2"), errorPrintableArea);
    EXPECT_EQ(reason(), "page 1 is larger than the printable area");
    EXPECT_EQ(fits(20, "0"), S_OK);
}

}  // namespace
}  // namespace folioport::dispatch
