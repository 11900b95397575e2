#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "tests/components/rtf/reader/ReaderTest.h"

namespace folioport::rtf {
namespace {

std::string hexadecimal(std::string_view bytes) {
    constexpr std::string_view digits = "0123456789aBcDeF";
    std::string text;
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
        if (text.size() % 9 == 0) text += "\r\n";
    }
    return text;
}

std::string number(std::uint32_t value) {
    std::string bytes;
    for (int i = 0; i < 4; ++i) bytes += static_cast<char>(value >> 8 * i);
    return bytes;
}

class PicturesTest : public ReaderTest {
protected:
    /// The files below a folder of the package, one after the other.
    std::string filesIn(const std::string& name) const {
        std::string bytes;
        if (!exists(pivot() / name)) return bytes;
        for (const auto& entry : std::filesystem::directory_iterator(pivot() / name)) bytes += readFile(entry.path());
        return bytes;
    }

    // 68 bytes, with braces and backslashes among them.
    const std::string png = std::string("\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\0\x0A\0\0\0\x0A\x08\x02\0\0\0", 29) +
                            std::string(39, '}').replace(3, 4, "{\\\\\\");
};

TEST_F(PicturesTest, keepsTheBytesOfPictures) {
    for (const std::string& data : {hexadecimal(png), "\\bin68 " + png, "zz" + hexadecimal(png)}) {
        read("a{\\pict{\\*\\blipuid 1234}\\pngblip\\picw10\\pich10 " + data + "}b");
        EXPECT_EQ(filesIn("word/media"), png);
        EXPECT_EQ(text(), "ab");
    }
    read("{\\*\\unknown\\bin68 " + png + "}b{\\pict\\pngblip}");  // skipped data; a picture without any
    EXPECT_EQ(text(), "b");
    EXPECT_FALSE(hasPart("word/media"));
}

TEST_F(PicturesTest, takesTheOlderPictureOnlyInPlaceOfANewerOne) {
    const std::string old = "{\\nonshppict{\\pict\\wmetafile8 " + hexadecimal("old picture") + "}}";
    read("{\\*\\shppict{\\pict\\pngblip " + hexadecimal(png) + "}}" + old);
    EXPECT_EQ(filesIn("word/media"), png);
    read("{\\*\\shppict{\\pict\\pngblip }}" + old);
    EXPECT_EQ(filesIn("word/media"), "old picture");
}

TEST_F(PicturesTest, completesMetafilesAndBitmaps) {
    const std::string metafile("\1\0\x09\0\0\3abc", 9);
    read("{\\pict\\wmetafile8\\picwgoal1500\\pichgoal750 " + hexadecimal(metafile) + "}");
    EXPECT_EQ(filesIn("word/media"),
              std::string("\xD7\xCD\xC6\x9A\0\0\0\0\0\0\x64\0\x32\0\x60\0\0\0\0\0\x27\x57", 22) + metafile);

    // One pixel with 24 bits, or one behind a palette: the file header says where it lies and how long the file is.
    for (const auto& [depth, palette] : {std::pair{24, 0}, {8, 1024}}) {
        const std::string bitmap = number(40) + number(1) + number(1) + number(1 | depth << 16) +
                                   std::string(24 + palette, '\0') + std::string("\1\2\3\0", 4);
        read("{\\pict\\dibitmap0 " + hexadecimal(bitmap) + "}");
        EXPECT_EQ(filesIn("word/media"), "BM" + number(58 + palette) + number(0) + number(54 + palette) + bitmap);
    }
}

TEST_F(PicturesTest, makesCompoundFilesOfObjects) {
    const auto object = [](const std::string& data) {
        return "{\\object\\objemb\\objw100\\objh50{\\*\\objclass Package}{\\*\\objdata " +
               hexadecimal(number(0x501) + number(2) + number(8) + std::string("Package\0", 8) + number(0) + number(0) +
                           number(static_cast<std::uint32_t>(data.size())) + data + "more") +
               "}{\\result{\\pict\\pngblip ";
    };
    const std::string end = hexadecimal(png) + "}}}x";
    read(object("the data") + end);
    const auto package = CompoundFile::read(filesIn("word/embeddings"));
    ASSERT_TRUE(package);
    EXPECT_EQ(package->readStream("\1Ole10Native"), number(8) + "the data");
    EXPECT_EQ(filesIn("word/media"), png);

    const std::string compoundFile = makeCompoundFile({{"Stream", "content"}});
    read(object(compoundFile) + end);
    EXPECT_EQ(filesIn("word/embeddings"), compoundFile);

    // Without data the result is ordinary content.
    read("a{\\object\\objlink\\objw100\\objh50{\\*\\objdata 00}{\\result b\\par c}}d");
    EXPECT_EQ(text(), "ab|cd");
    EXPECT_FALSE(hasPart("word/embeddings"));
}

TEST_F(PicturesTest, readsFreeFormsGradientsAndTextAreas) {
    read(
        R"({\shp{\*\shpinst\shpleft0\shptop0\shpright900\shpbottom900{\sp{\sn geoRight}{\sv 2}}{\sp{\sn geoBottom}{\sv 4}})"
        R"({\sp{\sn pVerticies}{\sv 8;3;(0,0);(2,1);(1,4)}}{\sp{\sn pSegmentInfo}{\sv 2;5;16384;2;24577;43520;32768}})"
        R"({\sp{\sn fillType}{\sv 7}}{\sp{\sn fillShadeColors}{\sv 8;2;(255,0);(65280,32768)}}{\sp{\sn lineDashing}{\sv 6}})"
        R"({\sp{\sn dyTextTop}{\sv 12700}}{\sp{\sn anchorText}{\sv 1}}{\sp{\sn fPseudoInline}{\sv 1}}{\shptxt a}}})");
    for (const char* wanted : {R"(path="m0,0l21600,5400l10800,21600xnfe")", R"(colors="0f #ff0000;32768f #00ff00")",
                               R"(dashstyle="dash")", R"(inset=",12700")", "v-text-anchor:middle"})
        EXPECT_NE(document().find(wanted), std::string::npos) << wanted << document();
    EXPECT_EQ(document().find("position:absolute"), std::string::npos);
}

TEST_F(PicturesTest, readsShapes) {
    read(R"(a{\shp{\*\shpinst\shpleft1450\shptop0\shpright2900\shpbottom100{\sp{\sn fillColor}{\sv 255}})"
         R"({\sp{\sn dxWrapDistLeft}{\sv 114300}}{\shptxt one\par\trowd\cellx900\intbl two\cell\row}}{\shprslt no}}b)");
    EXPECT_EQ(text(), "a(one|[two]|)b");
    EXPECT_NE(document().find("margin-left:72.5"), std::string::npos) << document();
    EXPECT_NE(document().find("#ff0000"), std::string::npos);

    read(R"({\shpgrp{\*\shpinst{\shp{\*\shpinst{\shptxt one}}}{\shpgrp{\*\shpinst{\shp{\*\shpinst{\shptxt two}}}}}}})");
    EXPECT_EQ(text(), "(one)(two)");

    // Older programs have drawings of their own; newer ones add them for those.
    read(R"({\*\do\dobxpage\dobypara\dptxbx{\dptxbxtext old\par}\dpx200\dpy0\dpxsize2000\dpysize500}a)"
         R"({\shp{\*\shpinst{\shptxt new}}{\shprslt{\*\do\dptxbx{\dptxbxtext new}}}})");
    EXPECT_EQ(text(), "(old)a(new)");
    EXPECT_NE(document().find("margin-left:10.000000pt"), std::string::npos) << document();
    EXPECT_NE(document().find("width:100.000000pt"), std::string::npos);

    read(R"({\shp{\*\shpinst{\sp{\sn shapeType}{\sv 136}}{\sp{\sn gtextUNICODE}{\sv DRAFT}}}})");
    EXPECT_NE(document().find(R"(<v:textpath string="DRAFT"/>)"), std::string::npos) << document();

    read("{\\shp{\\*\\shpinst{\\sp{\\sn pib}{\\sv {\\pict\\pngblip " + hexadecimal(png) + "}}}}}");
    EXPECT_EQ(filesIn("word/media"), png);
}

TEST_F(PicturesTest, readsEquations) {
    read(
        R"({\mmath{\*\moMathPara{\*\moMathParaPr\mjc3}{\moMath{\mf{\mnum{\mr 1}}{\mden{\mr 2}}}{\md{\mdPr{\mbegChr [}})"
        R"({\me{\mr x}}}}}}\par y)");
    EXPECT_EQ(text(), "12x|y");
    EXPECT_NE(document().find(R"(<m:begChr m:val="["/>)"), std::string::npos) << document();
    const std::size_t left = document().find(R"(<w:jc w:val="left"/>)");
    EXPECT_NE(left, std::string::npos);
    EXPECT_EQ(document().find("<w:jc ", left + 1), std::string::npos);  // the next paragraph isn't aligned
}

}  // namespace
}  // namespace folioport::rtf
