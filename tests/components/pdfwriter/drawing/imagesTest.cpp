/*
 * Checks how pictures get into the PDF, both through DrawPicture and through the calls that load
 * an image and then draw it. The tests compare the stored bytes, the entries of the image objects
 * and the colours of the rendered page. Pictures are set side by side in squares of 50 points, so
 * that a colour can be looked up by the number of the picture. Files that can go in unchanged
 * should keep their bytes, others are decoded, and equal pictures share one object.
 */
#include <random>

#include "graphics/drawing/makePicture.h"
#include "interfaces/drawing/PdfCoding.h"
#include "platform/files/BufferedFileWriter.h"
#include "tests/Magick.h"
#include "tests/components/pdfwriter/drawing/DrawingTest.h"

namespace folioport {
namespace {

using namespace std::string_literals;
using Bytes = std::vector<std::uint8_t>;

class ImagesTest : public DrawingTest {
protected:
    /// Each into the next square of 50 points at the top of the page.
    void drawPicture(std::shared_ptr<const Picture> picture) {
        EXPECT_EQ(page->DrawPicture(picture, 50 * point * drawn_++, 0, 50 * point, 50 * point), S_OK);
    }
    // This call measures from the bottom of the page, so the height less 50 puts the square at the
    // top, beside those of drawPicture.
    void drawCurrent() { EXPECT_OK(DrawCurrentImage(50 * drawn_++, get(&IPDFWriter::GetHeight) - 50, 50, 50)); }
    void expectColor(int image, SavedPdf::Rgb color, int tolerance = 3) const {
        // Looks 5 points into the square from its left and top: picture 1 at x = 5, picture 2 at x
        // = 55.
        const SavedPdf::Rgb found = saved.colorAt(50 * image - 45, 5);
        for (int part = 0; part < 3; ++part) EXPECT_NEAR(found[part], color[part], tolerance) << "image " << image;
    }
    /// Images count from 1, in the order of drawing.
    static std::string pathOf(int image) { return "pages/1/Resources/XObject/X" + std::to_string(image); }
    std::string entry(int image, const std::string& key) const { return saved.object(pathOf(image) + "/" + key); }
    // The stream as it stands in the file, without undoing its filter, unlike saved.stream.
    std::string storedBytes(int image) const { return saved.mutool("show -b -e", pathOf(image)); }
    std::filesystem::path fileOf(std::string_view bytes) const {
        // The same file is overwritten each time, so a path from here is good only until the next
        // call.
        writeFile(magick / "file", bytes);
        return magick / "file";
    }

    const Magick magick;
    int drawn_ = 0;
};

TEST_F(ImagesTest, JpegKeepsItsBytes) {
    const std::string plain = magick.make("-size 16x16 xc:red", "a.jpg");
    const std::string cmyk = magick.make("-size 16x16 xc:red -colorspace cmyk", "a.jpg");
    std::string unmarked = cmyk;
    // Turns the APP14 marker, where Adobe's mark stands, into APP13. The data stays the same, but
    // nothing says any more that the inks are inverted, so no Decode entry is expected for this
    // image.
    unmarked[unmarked.find("\xFF\xEE") + 1] = '\xED';
    const std::string files[] = {magick.make("-size 16x16 xc:gray40", "a.jpg"),
                                 magick.make("-size 16x16 xc:red -interlace plane", "a.jpg"),
                                 std::string(plain).insert(plain.find("\xFF\xDB"), "\xFF\xFF\xFF"), cmyk, unmarked};
    for (const std::string& file : files) drawPicture(graphics::pictureOfFile(file));
    save();
    for (int image = 1; const std::string& file : files) EXPECT_EQ(storedBytes(image++), file);
    expectColor(1, {102, 102, 102});
    expectColor(2, {255, 0, 0});
    expectColor(3, {255, 0, 0});
    expectColor(4, {255, 0, 0}, 40);  // as inks look
    EXPECT_EQ(entry(5, "Decode"), "null");
}

TEST_F(ImagesTest, ImagesOfOtherPdfsKeepTheirDataAndWhatWasSaidOfThem) {
    const auto draw = [&](std::string bytes, PdfCoding coding) {
        // The mask is half opaque, so on white paper a full red shows as 255, 128, 128.
        const auto mask = std::make_shared<Picture>(Picture{Picture::gray, 1, 1, "\x80"});
        drawPicture(std::make_shared<Picture>(
            Picture{Picture::pdfImage, 16, 16, std::move(bytes), mask, std::make_shared<PdfCoding>(coding)}));
    };
    const std::string inks = magick.make("-size 16x16 xc:red -colorspace cmyk", "a.jpg");
    magick.make("-size 16x16 xc:lime -depth 8 -type TrueColor", "a.jp2");
    draw(inks, {.filter = "DCTDecode", .components = 4, .decode = {1, 0, 1, 0, 1, 0, 1, 0}});
    // The same inks without the inverting Decode array: red turns into cyan and black, which shows
    // as black and, half opaque, as middle grey.
    draw(inks, {.filter = "DCTDecode", .parameters = {{"ColorTransform", 0}}, .components = 4});
    draw(readFile(magick / "a.jp2"), {.filter = "JPXDecode"});
    draw("\xFF\xFF\0\x10\x01"s, {.filter = "CCITTFaxDecode",
                                 .parameters = {{"K", -1}, {"Columns", 16}, {"BlackIs1", true}},
                                 .bits = 1,
                                 .components = 1,
                                 .palette = "\0\0\xFF\0\xFF\0"s});
    save();
    EXPECT_EQ(storedBytes(1), inks);
    expectColor(1, {255, 128, 128}, 40);
    expectColor(2, {128, 128, 128});  // cyan and black
    expectColor(3, {128, 255, 128});
    expectColor(4, {128, 128, 255});
    // JPXDecode came with PDF 1.5, so one such image raises the version of the file.
    EXPECT_EQ(readFileStart(saved.path(), 8), "%PDF-1.5");
}

TEST_F(ImagesTest, JpegThatViewersWouldRefuseIsDecoded) {
    const std::string whole = magick.make("-size 64x64 xc:red -size 64x64 plasma: -append", "a.jpg");
    std::string arithmetic = whole;
    // The marker C9 announces arithmetic coding in place of the baseline C0.
    arithmetic[arithmetic.find("\xFF\xC0") + 1] = '\xC9';
    // The cut takes the end of the data, which holds the lower half. The upper half is red, and
    // that is where the colour is looked up.
    drawPicture(graphics::pictureOfFile(whole.substr(0, whole.size() - 300)));
    EXPECT_OK(LoadJpegFromFile(fileOf(arithmetic)));
    drawCurrent();
    save();
    expectColor(1, {255, 0, 0});
    EXPECT_EQ(countObjects("DCTDecode"), 0);
}

TEST_F(ImagesTest, PngKeepsItsDataWhenThatIsSound) {
    const std::string file = magick.make("rose: -strip", "PNG24:a.png");
    drawPicture(graphics::pictureOfFile(file));
    std::string taller = file;
    // Byte 23 is the lowest of the height in the PNG header, after 8 bytes of signature, 8 of
    // chunk head and 4 of width. The file now promises one row more than its data holds.
    ++taller[23];
    EXPECT_EQ(page->DrawPicture(graphics::pictureOfFile(taller), 0, 0, 9, 9), errorFileFormat);
    drawPicture(graphics::pictureOfFile(magick.make("rose:", "PNG48:a.png")));
    save();
    // The stored stream is a piece of the file itself, so the compressed data was copied and not
    // packed anew.
    EXPECT_NE(file.find(storedBytes(1)), file.npos);
    EXPECT_EQ(saved.stream(pathOf(1)), magick.run("rose: rgb:-"));
    // The second picture has 16 bits per component, which PDF allows since 1.5.
    EXPECT_EQ(readFileStart(saved.path(), 8), "%PDF-1.5");
}

TEST_F(ImagesTest, PixelsTakeTheSmallestFormThatLosesNothing) {
    const std::string colorful = magick.run("rose: rgb:-");
    // Black and white need one bit, equal parts only grey, and two colours a palette.
    for (const std::string& pixels : {"\0\0\0\xFF\xFF\xFF"s, "\1\1\1\2\2\2"s, "\1\2\3\4\5\6"s}) {
        drawPicture(std::make_shared<Picture>(Picture{Picture::rgb, 2, 1, pixels}));
    }
    drawPicture(std::make_shared<Picture>(Picture{Picture::rgb, 70, 46, colorful}));
    save();
    // One bit per pixel, from the highest: 0 for black, 1 for white, then padding, so 0100 0000.
    EXPECT_EQ(saved.stream(pathOf(1)), "\x40");
    EXPECT_EQ(saved.stream(pathOf(2)), "\1\2");
    EXPECT_EQ(entry(2, "ColorSpace"), "/DeviceGray");
    EXPECT_EQ(entry(3, "ColorSpace/1"), "/Indexed");
    EXPECT_EQ(saved.stream(pathOf(4)), colorful);
    EXPECT_EQ(readFileStart(saved.path(), 8), "%PDF-1.3");
}

TEST_F(ImagesTest, EqualPicturesAreStoredOnceAndNotKeptAlive) {
    auto picture = std::make_shared<const Picture>(Picture{Picture::rgba, 1, 1, "\1\2\3\x80"});
    drawPicture(picture);
    drawPicture(std::make_shared<const Picture>(*picture));
    // Same colour but fully opaque, so it is a different image and gets no mask.
    drawPicture(std::make_shared<const Picture>(Picture{Picture::rgba, 1, 1, "\1\2\3\xFF"}));
    for (int number = 0; number < 50; ++number) {
        page->NewPage();
        drawPicture(picture);
    }
    // Checked before the save: the writer must have taken what it needs and hold no reference to
    // the picture, even after drawing it on many pages.
    EXPECT_EQ(picture.use_count(), 1);
    save();
    // The half opaque image, its mask and the opaque image. The copy and the 50 further pages add
    // none.
    EXPECT_EQ(countObjects("/Subtype/Image"), 3);
    EXPECT_EQ(saved.stream(pathOf(1) + "/SMask"), "\x80");
    EXPECT_EQ(entry(2, "SMask"), "null");
    EXPECT_EQ(readFileStart(saved.path(), 8), "%PDF-1.4");
}

TEST_F(ImagesTest, CallsLoadSamplesAndMaskThem) {
    EXPECT_REFUSED(DrawCurrentImage(0, 0, 1, 1), 0x88);
    // Rows are filled up to whole bytes, so 3 rows of 3 bits need 3 bytes, not 2.
    EXPECT_REFUSED(LoadImageFromArray(Bytes{0, 0}, 3, 3, 0, 1), 0x30);
    EXPECT_REFUSED(LoadImageFromArray(Bytes(64), 1, 1, 0, 3), 0x30);
    EXPECT_REFUSED(LoadImageFromArray(Bytes(64), 1, 1, 2, 8), 0x20);
    // Two RGB pixels need 6 bytes and the file has 5.
    EXPECT_REFUSED(LoadImageFromFile(fileOf("12345"), 2, 1, 1), 0x30);
    EXPECT_REFUSED(LoadImageFromFile(magick / "missing", 2, 1, 1), 0x17);

    // One byte more than needed is accepted, and the mask stream below shows that it is not
    // stored. The refused loads took no index, so this is image 0.
    EXPECT_OK(LoadImageFromArray(Bytes{0x80, 0x40, 0x20, 0xFF}, 3, 3, 0, 1));
    EXPECT_REFUSED(SetImageColorMask(0, 1, 0, 1, 0, 1), 0x1E);
    EXPECT_OK(LoadImageFromFile(fileOf("\xFF\0\0\0\0\xFF"s), 2, 1, 1));
    EXPECT_EQ(get(&IPDFWriter::GetImageWidth), 2);
    EXPECT_EQ(get(&IPDFWriter::GetImageHeight), 1);
    EXPECT_EQ(get(&IPDFWriter::GetImageColorSpace), 1);
    EXPECT_EQ(get(&IPDFWriter::GetImageBitsPerComponent), 8);
    // Image 1 is the current one here and cannot be its own mask.
    EXPECT_REFUSED(SetImageMaskImage(1), 0x1E);
    EXPECT_REFUSED(SetImageMaskImage(7), 0x30);
    EXPECT_OK(SetImageMaskImage(0));
    drawCurrent();
    EXPECT_OK(LoadImageFromArray(Bytes{9, 9, 9}, 1, 1, 1, 8));
    // With 8 bits a component ends at 255.
    EXPECT_REFUSED(SetImageColorMask(0, 256, 0, 10, 0, 10), 0x39);
    // The pixel 9, 9, 9 lies within all three ranges, so it is left out and the paper shows.
    EXPECT_OK(SetImageColorMask(0, 10, 0, 10, 0, 10));
    drawCurrent();
    EXPECT_OK(SetCurrentImage(0));
    // The same call on image 0 gave 0x1E before it served as a mask.
    EXPECT_REFUSED(SetImageColorMask(0, 1, 0, 1, 0, 1), 0x35);
    EXPECT_OK(ExecuteXObject());
    // Choosing an index past the last image succeeds, and only its use is refused.
    EXPECT_OK(SetCurrentImage(3));
    EXPECT_REFUSED(ExecuteXObject(), 0x33);
    save();
    EXPECT_EQ(saved.stream(pathOf(1) + "/Mask"), "\x80\x40\x20");
    // A mask bit of 1 hides. The first row is 100 in bits, so the left third shows paper and the
    // right third shows the blue pixel.
    expectColor(1, {255, 255, 255});
    EXPECT_EQ(saved.colorAt(45, 5), SavedPdf::Rgb({0, 0, 255}));
    expectColor(2, {255, 255, 255});
    EXPECT_EQ(countObjects("/Subtype/Image"), 3);
}

TEST_F(ImagesTest, CallsLoadEachFrameOnce) {
    const auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    // The frame has no size or data yet. The writer itself, in the next line, is no frame at all.
    EXPECT_REFUSED(LoadImageFromInterface(frame, true), 0x30);
    EXPECT_REFUSED(LoadImageFromInterface(pdf, true), 0x30);
    frame->SetWidth(1);
    frame->SetHeight(1);
    frame->SetDataSize(4);
    // The bytes are blue, green, red, alpha: a blue that is half opaque, so 127, 127, 255 on
    // white.
    std::ranges::copy(Bytes{255, 0, 0, 128}, frame->Buffer().begin());
    for (const bool withAlpha : {true, false, true}) {
        EXPECT_OK(LoadImageFromInterface(frame, withAlpha));
        // The same frame is stored once with alpha and once without, so the third round gets index
        // 0 again.
        EXPECT_EQ(get(&IPDFWriter::GetCurrentImageIndex), withAlpha ? 0 : 1);
        drawCurrent();
    }
    save();
    expectColor(1, {127, 127, 255});
    expectColor(2, {0, 0, 255});
}

TEST_F(ImagesTest, CallsEmbedJpeg2000) {
    for (const char* name : {"a.jp2", "a.j2k"}) {
        magick.make("-size 64x48 xc:lime -depth 8 -type TrueColor", name);
        EXPECT_OK(LoadJpxFromFile(magick / name, -5));
        EXPECT_EQ(get(&IPDFWriter::GetImageHeight), 48);
        drawCurrent();
    }
    // The first box gives its length as 4, less than the 8 bytes of its own head.
    EXPECT_REFUSED(LoadJpxFromFile(fileOf("\0\0\0\4jP  and more"s), 0), 0x30);
    save();
    expectColor(1, {0, 255, 0});
    expectColor(2, {0, 255, 0});
    EXPECT_EQ(storedBytes(1), readFile(magick / "a.jp2"));
    EXPECT_EQ(readFileStart(saved.path(), 8), "%PDF-1.5");
}

TEST_F(ImagesTest, CallsRefuseCutFilesAndSurviveScrambledOnes) {
    const std::string jpeg = magick.make("-size 8x8 xc:red", "a.jpg"), jp2 = magick.make("-size 64x64 xc:red", "a.jp2");
    // A scan header with three components takes 14 bytes from its marker. Up to there the cut file
    // has no image data and must be refused.
    for (std::size_t size = 0; size < jpeg.find("\xFF\xDA") + 14; ++size) {
        EXPECT_REFUSED(LoadJpegFromFile(fileOf(jpeg.substr(0, size))), 0x31) << size;
    }
    for (std::size_t size = 0; size < jp2.size(); ++size) {
        EXPECT_REFUSED(LoadJpxFromFile(fileOf(jp2.substr(0, size)), 0), 0x30) << size;
    }
    save();
    // None of the refused loads may leave an image behind.
    EXPECT_EQ(countObjects("/Subtype/Image"), 0);

    // The default seed gives the same numbers in each run, so a failure can be repeated.
    std::mt19937 random;
    const auto scrambled = [&](std::string file) { return file.replace(random() % file.size(), 1, 1, random()); };
    const std::string png = magick.make("-size 8x8 gradient:red-blue -strip", "PNG8:a.png");
    for (int round = 0; round < 300; ++round) {
        // The results are ignored because a changed byte may or may not spoil a file. What counts
        // is that nothing crashes and that the document can still be saved.
        pdf->LoadJpegFromFile(fileOf(scrambled(jpeg)));
        pdf->LoadJpxFromFile(fileOf(scrambled(jp2)), 0);
        page->DrawPicture(graphics::pictureOfFile(scrambled(png)), 0, 0, 9, 9);
    }
    EXPECT_OK(SaveToFile(saved.path()));
}

}  // namespace
}  // namespace folioport
