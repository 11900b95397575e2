#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/devices/commands/RendererOutputDev.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/pages/PageTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using graphics::Rgba;

Rgb pixelOf(const graphics::SBitmap& bitmap, int x, int y) {
    Rgba color;
    bitmap.getPixel(x, y, color);
    return {color.red, color.green, color.blue};
}

const PageCase redQuarter{"", "1 0 0 rg 0 0 50 50 re f 0.5 g 50 50 50 50 re f"};

TEST(RasterDevice, FormatsOfBitmaps) {
    const PdfDocument document = opened(redQuarter.file());
    const auto painted = [&](const PageBitmapFormat& format) {
        DrawingContext context;
        SImageOutputDev device(context, format);
        document.drawPages(device, 0, 5, {}, context);
        graphics::SBitmap bitmap = device.detachBitmap();
        EXPECT_EQ(device.bitmapWidth(), 1);
        return bitmap;
    };
    EXPECT_NEAR(pixelOf(painted({graphics::ModeMono8}), 25, 75)[0], 76, 1);
    const auto reversed = painted({.colorMode = graphics::ModeBGR8,
                                   .rowPad = 16,
                                   .topDown = false,
                                   .reverseVideo = true,
                                   .paperColor = {0, 0, 0}});
    EXPECT_EQ(pixelOf(reversed, 25, 75), (Rgb{0, 255, 255}));
    EXPECT_EQ(pixelOf(reversed, 25, 25), black);

    const auto halftoned = painted({graphics::ModeMono1});
    int whitePixels = 0;
    for (int i = 0; i < 16 * 16; ++i) whitePixels += pixelOf(halftoned, 60 + i % 16, 10 + i / 16) == white;
    EXPECT_NEAR(whitePixels, 128, 16);
}

TEST(RasterDevice, SlicesAndViews) {
    PageCase page = redQuarter;
    page.pageEntries = "/CropBox [10 10 100 100]";
    const PdfDocument document = opened(page.file());
    DrawingContext context;
    SImageOutputDev device(context);
    document.drawPage(
        device, 1, {.horizontalResolution = 144, .verticalResolution = 144, .slice = PageView::Slice{70, 90, 20, 30}},
        context);
    EXPECT_EQ(device.bitmap().box(), (graphics::PixelBox{0, 0, 20, 30}));
    EXPECT_EQ(pixelOf(device.bitmap(), 5, 15), red);
    EXPECT_EQ(pixelOf(device.bitmap(), 15, 5), gray);

    const PageView whole{.rotation = 90, .useMediaBox = true};
    document.drawPage(device, 1, whole, context);
    EXPECT_EQ(pixelOf(device.bitmap(), 5, 5), white) << "outside of the crop box";
    EXPECT_EQ(pixelOf(device.bitmap(), 15, 15), red);
    EXPECT_EQ(document.page(1)->defaultMatrix(whole, true)({10, 30}), (Point{30, 10}));
    EXPECT_EQ(device.deviceToUser({30, 10}), (Point{10, 30}));
}

TEST(RasterDevice, WritesOnAFinishedPage) {
    const PdfDocument document = opened(PageCase{"", "0 0 1 1 re W n 2 0 0 2 0 0 cm 0 0 1 1 re f"}.file());
    DrawingContext context;
    SImageOutputDev device(context);
    document.drawPage(device, 1, {}, context);
    EXPECT_EQ(device.loadFontByName("Arial", {100, 0, 0, 100}), nullptr);
    const graphics::SFont* font = device.loadFontByName("Helvetica-Bold", {100, 0, 0, 100});
    ASSERT_NE(font, nullptr);
    device.setFillColorRGB(0, 0, 255);
    device.rasterizer().drawGlyphCode(10, 10, 'I', *font);
    EXPECT_EQ(pixelOf(device.bitmap(), 23, 50), blue);
}

TEST(GrState, KnowsItsClipInUserSpaceUnlessThatIsGone) {
    GrState state(144, 72, {0, 0, 612, 792}, 0, true);
    EXPECT_EQ(state.ctm, (Matrix{2, 0, 0, -1, 0, 792}));
    state.clipTo(GrPath::rectangle({10, 20, 30, 40}));
    EXPECT_EQ(state.clip.bounds, (graphics::Box{20, 732, 60, 40}));
    EXPECT_EQ(state.clipBoundsInUserSpace(), (graphics::Box{10, 20, 30, 40}));
    state.multiplyMatrix({0, 0, 0, 3e12, 0, 0});
    EXPECT_EQ(state.ctm.d, -1e10);
    EXPECT_FALSE(state.clipBoundsInUserSpace());
}

TEST(Interpreter, RunsWithoutAPageOnADeviceOfWholeStrings) {
    struct : OutputDev {
        RendererOutputDev* commands = nullptr;
        bool isYAxisDown() const override { return false; }
        bool wantsCharByChar() const override { return false; }
        void beginPage(int, const GrState&) override { ADD_FAILURE(); }
        void drawGlyphs(const GrState&, ShownGlyphs, GlyphRun::Paint) override { ADD_FAILURE(); }
        void drawTextString(const GrState& state, Point start, std::string_view bytes) override {
            commands->drawTextString(state, start, bytes);
        }
    } device;
    DrawingContext context;
    const auto taker = make<graphics::NotingRenderer>();
    RendererOutputDev commands(*taker, context, {});
    device.commands = &commands;
    GrInterpreter(device, context, PdfObject::null(), GrState(72, 72, {0, 0, 100, 100}, 0, false))
        .run(streamObject("<< >>", "BT /F 10 Tf 20 30 Td [(A) -1000 (BC)] TJ ET"));
    ASSERT_EQ(taker->elements.size(), 2);
    EXPECT_EQ(taker->elements[1].text, "BC");
    EXPECT_NEAR(taker->elements[1].glyphs[0].x, 36.67, 1e-4);
}

TEST(Interpreter, DrawsNothingOnADeviceThatRefusesThePage) {
    struct : OutputDev {
        bool isYAxisDown() const override { return true; }
        bool approvePageSlice(const PdfPage& page) override { return page.number() != 1; }
        void beginPage(int, const GrState&) override { ADD_FAILURE(); }
        void fillPath(const GrState&, const GrPath&, FillRule) override { ADD_FAILURE(); }
    } device;
    DrawingContext context;
    opened(redQuarter.file()).drawPage(device, 1, {}, context);
}

TEST(Interpreter, AStopEndsThePage) {
    std::stop_source stop;
    stop.request_stop();
    DrawingContext context;
    EXPECT_THROW(
        displayPage(opened(redQuarter.file()), 1, context, *make<graphics::NotingRenderer>(), stop.get_token()),
        Cancelled);
}

TEST(Interpreter, APainterThatFailsGivesNoBlankPage) {
    struct FailingPainter : graphics::NotingRenderer {
        void onPicture(const std::shared_ptr<const Picture>&, const graphics::Box&) override { throw std::bad_alloc(); }
    };
    const auto painter = make<FailingPainter>();
    painter->type = IKwRenderer::painter;
    DrawingContext context;
    EXPECT_THROW(displayPage(opened(redQuarter.file()), 1, context, *painter), Failure);
}

TEST(Interpreter, Fuzz) {
    const std::string function = "/Function << /FunctionType 2 /Domain [0 1] /N 1 /C0 [1 0 0] /C1 [0 0 1] >>";
    PageCase page{
        "",
        "",
        {},
        "/XObject << /X 4 0 R /I 5 0 R >> /Pattern << /T 7 0 R /S << /PatternType 2 /Shading 8 0 R >> >> /Shading << "
        "/M 9 0 R /R 8 0 R >>"
        " /ColorSpace << /U [/Pattern /DeviceRGB] /P [/Indexed /DeviceCMYK 1 <00000000FF00FF00>] /L [/Lab << >>] >>"
        " /ExtGState << /H << /ca 0.5 /CA 0.5 /BM /Hue >> /M << /SMask << /G 4 0 R /S /Luminosity /BC [0.5] >> >> /N "
        "<< /SMask /None /BM /Normal >> >>"
        " /Font << /F << /Subtype /Type1 /BaseFont /Times-Roman >> /T << /Subtype /Type3 /FontMatrix [0.1 0 0 0.1 0 0]"
        " /FirstChar 97 /Widths [10] /Encoding << /Differences [97 /a] >> /CharProcs << /a 10 0 R >> >> >>",
        {formText("/Group << /S /Transparency >>", "/H gs 0.5 g 2 2 9 9 re B /X Do"),
         streamText("/Subtype /Image /Width 2 /Height 1 /BitsPerComponent 8 /ColorSpace /P /SMask 6 0 R", "ab"),
         streamText("/Subtype /Image /Width 1 /Height 2 /BitsPerComponent 8 /ColorSpace /DeviceGray", "xy"),
         streamText("/PatternType 1 /PaintType 2 /BBox [0 0 3 3] /XStep 4 /YStep 4", "0 0 2 2 re f"),
         "<< /ShadingType 3 /ColorSpace /DeviceRGB /Coords [5 5 0 9 9 9] /Extend [true true] /BBox [0 0 15 15] "
         "/Background [0 1 0] " +
             function + " >>",
         streamText("/ShadingType 4 /ColorSpace /DeviceRGB /BitsPerCoordinate 8 /BitsPerComponent 8 /BitsPerFlag 8 "
                    "/Decode [0 20 0 20 0 1] /Filter /ASCIIHexDecode " +
                        function,
                    "00000000 00FF0080 0000FFFF>"),
         streamText("", "10 0 0 0 10 10 d1 0 0 5 5 re f 9 0 0 9 0 0 cm BI /W 2 /H 1 /IM true ID @ EI")},
        "/MediaBox [0 0 20 20]"};
    const std::vector<std::string> seeds = {
        "q 1 0 0.5 1 2 2 cm 2 w 1 J 1 j 3 M [2 1] 1 d 5 i 1 1 m 9 1 l 9 9 5 12 1 9 c 2 2 3 3 v 4 4 5 6 y h W* b Q /L "
        "CS 50 9 9 SC 1 1 9 9 re s",
        "q /M gs 9 0 0 9 1 1 cm /I Do Q /H gs /X Do /N gs /M sh 0 0 9 9 re W n /R sh",
        "/U cs 1 0 0 /T scn /Pattern CS /S SCN 1 1 17 17 re B 9 0 0 9 0 0 cm BI /W 8 /H 1 /IM true /F /AHx ID A5> EI",
        "BT /F 9 Tf 1 Tc 2 Tw 90 Tz 8 TL 1 Ts 1 0 0 1 2 12 Tm 6 Tr [(a b) 99 (c)] TJ /T 5 Tf 0 Tr (aa) ' ET /Pattern "
        "cs /S scn BT /F 9 Tf (x) Tj /T 4 Tf (a) Tj ET",
    };
    fuzz(seeds, 150, [&](std::string_view content) {
        page.content = content;
        const PdfDocument document = opened(page.file());
        const auto shared = std::make_shared<DrawingContext::Shared>();
        shared->mostWorkOfPage = 7e6;
        DrawingContext context(shared);
        try {
            SImageOutputDev painter(context);
            document.drawPage(painter, 1, {}, context);
            displayPage(document, 1, context, *make<graphics::NotingRenderer>());
        } catch (const Failure& failure) {
            EXPECT_EQ(failure.text(), "page 1 is too complex");
        }
    });
}

}  // namespace
}  // namespace folioport::pdfreader
