/*
 * Puts codes of a font on pages and compares what mutool and Ghostscript paint with what FreeType
 * draws from the font's file. The show methods add pages through beginPage, save writes the file,
 * and after that looksLike and copiedText read the viewers' output, which is made once for all
 * pages. So all pages have to be added before the save.
 */
#include "tests/components/pdfwriter/fonts/FontsTest.h"

#include <fstream>

#include "platform/files/files.h"
#include "platform/text/utf8.h"
#include "tests/graphics/fontfiles/JudgedFace.h"

namespace folioport::pdfwriter {
namespace {

// Points on the page and also pixels in the pictures, since the viewers paint at 72 dots per inch.
constexpr int square = 120, letterSize = 80, margin = 20, baseLine = 30;

/// The ink of one square, row by row from the top.
std::vector<int> inkOfCharacter(FT_Face face, char32_t character) {
    FT_Set_Pixel_Sizes(face, 0, letterSize);
    FT_Load_Char(face, character, FT_LOAD_RENDER | FT_LOAD_NO_HINTING);
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    // Rows count from the top: the base line is at 120 - 30 = 90, and bitmap_top is the height of
    // the glyph above it. The glyph has to fit into its square.
    const int left = margin + face->glyph->bitmap_left, top = square - baseLine - face->glyph->bitmap_top;
    std::vector<int> ink(square * square);
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        for (unsigned x = 0; x < bitmap.width; ++x)
            ink.at((top + y) * square + left + x) = bitmap.buffer[y * bitmap.pitch + x];
    }
    return ink;
}

}  // namespace

ContentStream& FontsTest::beginPage(Reference font, int size, int width) {
    CPdfPage& page = document.pages().AddNewPage();
    page.resize(width, square);
    ContentStream& content = page.directContent();
    // The text object stays open, so the caller has to write ET.
    content.write("BT");
    content.name(page.resources().nameOf(ResourceKind::font, font)).integer(size).write("Tf");
    return content;
}

void FontsTest::showApart(Reference font, const std::vector<std::string>& codes) {
    ContentStream& content = beginPage(font, letterSize, square * codes.size());
    // Each Td counts from the start of the line before, not from the end of the glyph. So the
    // codes start at -100 + 120 = 20, then at 140 and so on, whatever widths the font claims.
    content.write({margin - square, baseLine}, "Td");
    for (const std::string& code : codes) {
        content.write({square, 0}, "Td");
        appendHexString(content.text(), code);
        content.write("Tj");
    }
    content.write("ET");
}

void FontsTest::showApart(const CPdfFont& font, std::string_view text) {
    std::vector<std::string> codes;
    // Each byte becomes a code of its own, so this suits only fonts with codes of one byte.
    for (const char code : font.encode(text)) codes.emplace_back(1, code);
    showApart(font.reference(), codes);
}

void FontsTest::showLine(Reference font, std::string_view codes) {
    ContentStream& content = beginPage(font, 10, 5000);
    content.write({0, baseLine}, "Td");
    appendHexString(content.text(), codes);
    content.write("Tj ET");
}

void FontsTest::save() {
    document.SaveToFile(pdf.path());
    EXPECT_TRUE(pdf.isSound());
}

void FontsTest::paintPages() const {
    const std::string folder = pdf.folder(), file = " " + pdf.path().string();
    EXPECT_EQ(outputOf("mutool draw -q -N -r 72 -o " + folder + "/mutool%d.pgm" + file), "");
    EXPECT_EQ(outputOf("gs -q -sDEVICE=pgmraw -r72 -dTextAlphaBits=4 -o " + folder + "/gs%d.pgm" + file), "");
}

testing::AssertionResult FontsTest::looksLike(int page, const std::string& file, int faceIndex,
                                              std::u32string_view text) const {
    const auto pictureOf = [&](const char* viewer) { return pdf.folder() / (viewer + std::to_string(page) + ".pgm"); };
    // Ghostscript paints last, so its picture shows that both are there.
    if (!exists(pictureOf("gs"))) paintPages();
    const graphics::JudgedFace face(readFile(file), faceIndex);
    const std::size_t width = square * text.size();
    for (const char* viewer : {"mutool", "gs"}) {
        const std::string picture = readFile(pictureOf(viewer));
        // The pixels are the end of the file, which steps over the header whatever its length. The
        // page must have as many squares as the text has characters, or the rows would be misread.
        const std::string_view pixels = std::string_view(picture).substr(picture.size() - width * square);
        for (std::size_t index = 0; index < text.size(); ++index) {
            const std::vector<int> ink = inkOfCharacter(face.get(), text[index]);
            int total = 0, difference = 0;
            for (int pixel = 0; pixel < square * square; ++pixel) {
                // White is 255 in the picture but no ink, so the bits are turned round. In the
                // second of two squares, pixel 121 is in row 1 and column 1, at 240 + 120 + 1 =
                // 361.
                const std::uint8_t seen = ~pixels[pixel / square * width + index * square + pixel % square];
                total += ink[pixel];
                difference += std::abs(ink[pixel] - seen);
            }
            // Viewers smooth edges differently, so a quarter of the ink may differ. A missing
            // glyph differs by all of it.
            if (difference > total / 4)
                return testing::AssertionFailure() << viewer << ": glyph " << index << " differs";
        }
    }
    return testing::AssertionSuccess();
}

std::string FontsTest::copiedText(int page) const {
    const auto fileOf = [&](const std::string& number) { return pdf.folder() / (number + ".txt"); };
    if (!exists(fileOf("1"))) pdf.mutool("draw -q -N -o " + fileOf("%d").string());
    std::string text = readFile(fileOf(std::to_string(page)));
    std::erase_if(text, [](char letter) { return letter == ' ' || letter == '\n' || letter == '\f'; });
    return text;
}

std::filesystem::path FontsTest::write(const std::string& name, std::string_view bytes) const {
    // The stream is a temporary, so the file is closed and complete before its path is returned.
    std::ofstream(pdf.folder() / name, std::ios::binary) << bytes;
    return pdf.folder() / name;
}

int FontsTest::errorOf(const std::function<void()>& work) {
    try {
        work();
        return 0;
    } catch (const Failure& failure) {
        // For example, 0x80040644 gives 0x44. Exceptions of other types pass through.
        return failure.code() & 0xFF;
    }
}

}  // namespace folioport::pdfwriter
