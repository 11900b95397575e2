#include "graphics/pictures/encodePicture.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "platform/text/base64.h"
#include "tests/components/rtf/rtfwriter/ToRtfTest.h"

namespace folioport::rtf {

namespace {

using namespace std::string_literals;

// 16 × 8 pixels, the one red and the other transparent and blue.
const std::string png = decodeBase64(
    "iVBORw0KGgoAAAANSUhEUgAAABAAAAAICAYAAAGHcU8BAAAAPUlEQVQoz2P4z8Dwn4Hh/38GGIMRwmBgYIRQDBgCTAxoAK4CLoDKxdRBfRMo"
    "V4DhBgwF+KUJ20CxE2luAABu1xcE6nHpZAAAAABJRU5ErkJggg==");
const std::string gif = decodeBase64(
    "R0lGODlhEAAIAPAAAAAA/wAAACH5BAEAAAEAIf8LSW1hZ2VNYWdpY2sNZ2FtbWE9MC40NTQ1NQAsAAAAABAACABAAhOMb6CriMzcgUsmCmzA2XL9"
    "eVgBADs=");

// Shown at 2 × 1 inches; a quarter of the picture is cut off at the left.
std::string drawing(const std::string& id, const std::string& description = {}) {
    return "<w:p><w:r><w:drawing><wp:inline><wp:extent cx='1828800' cy='914400'/><wp:docPr descr='" + description +
           "'/><a:graphic><a:graphicData><pic:pic>"
           "<pic:blipFill><a:blip r:embed='" +
           id +
           "'/><a:srcRect l='25000'/></pic:blipFill><pic:spPr/></pic:pic>"
           "</a:graphicData></a:graphic></wp:inline></w:drawing></w:r><w:r><w:t>text</w:t></w:r></w:p>";
}

std::string hex(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes)
        for (const int digit : {byte >> 4 & 15, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}

}  // namespace

TEST_F(ToRtfTest, PicturesGoInAsTheyAre) {
    addFile("word/media/a.jpg", png);
    const std::string body = convert(drawing(relate("image", "media/a.jpg")));
    EXPECT_TRUE(contains(
        body,
        "{\\*\\shppict{\\pict{\\*\\picprop}\\picscalex100\\picscaley100\\picw16\\pich8\\picwgoal3840\\pichgoal1440"
        "\\piccropl960\\pngblip " +
            hex(png) + "}}{\\nonshppict{\\pict"));
    // The other is a metafile, in hundredths of a millimetre.
    EXPECT_TRUE(
        contains(body, "\\picw6773\\pich2540\\picwgoal3840\\pichgoal1440\\piccropl960\\wmetafile8 010009000003"));
}

TEST_F(ToRtfTest, CompressedMetafilesAreUnpacked) {
    const std::string rectangle =
        decodeBase64("H4sIAAAAAAACA7t+9tgsBjBIAcIEMKswnJGBk4GBWRjMY4eT0iwgNSDADCYBbKPpKjwAAAA=");
    addFile("word/media/a.wmz", rectangle);
    const std::string shown = drawing(relate("image", "media/a.wmz"));
    EXPECT_TRUE(contains(convert(shown), "\\wmetafile8 010009000003130000000000070000000000070000001b04"));
    addFile("word/media/a.wmz", rectangle.substr(0, 50));
    EXPECT_FALSE(contains(convert(shown), "pict"));
}

TEST_F(ToRtfTest, OtherPicturesBecomePng) {
    addFile("word/media/a.gif", gif);
    EXPECT_TRUE(contains(convert(drawing(relate("image", "media/a.gif"))), "\\pngblip 89504e47"));
    addFile("word/media/b.gif", gif.substr(0, 30));
    const std::string body = convert(drawing(relate("image", "media/b.gif")));
    EXPECT_FALSE(contains(body, "pict"));
    EXPECT_TRUE(contains(body, " text}"));
}

TEST_F(ToRtfTest, ManyLargePicturesOfOneColorGetFewCopies) {
    Picture blank{Picture::bilevel, 15'000, 15'000};
    blank.bytes.assign(blank.rowSize() * blank.height, '\xFF');
    const std::string file = graphics::encodePng(blank);
    std::string shown;
    for (const std::string name : {"media/a.png", "media/b.png"}) {
        addFile("word/" + name, file);
        shown += drawing(relate("image", name));
    }
    const std::string body = convert(shown);
    EXPECT_TRUE(contains(body, "wmetafile8"));
    EXPECT_EQ(body.find("wmetafile8"), body.rfind("wmetafile8"));
    EXPECT_NE(body.find("pngblip"), body.rfind("pngblip"));
}

TEST_F(ToRtfTest, TooManyLargePicturesOfOneColorThatBecomePngAreRefused) {
    std::string shown;
    for (const std::string name : {"media/a.gif", "media/b.gif"}) {
        addFile("word/" + name, "GIF89a\x10\x27\x10\x27\0\0\0"s + name);
        shown += drawing(relate("image", name));
    }
    finishPackage(shown);
    EXPECT_EQ(save(), errorFileFormat);
}

TEST_F(ToRtfTest, TheCopyForOlderProgramsIsNoGiant) {
    constexpr int side = 2'000;
    graphics::Frame frame{side, side, std::vector<std::uint8_t>(4 * side * side, 255)};
    addFile("word/media/a.png", graphics::encodePng(frame));
    std::string shown = drawing(relate("image", "media/a.png"));
    for (const std::string_view length : {"1828800", "914400"})
        shown.replace(shown.find(length), length.size(), "18288000");
    EXPECT_TRUE(contains(convert(shown), "\\nonshppict"));
    EXPECT_LT(file().size(), 1'000'000u);
}

TEST_F(ToRtfTest, ATurnedPictureInTheLineComesBack) {
    addFile("word/media/a.png", png);
    std::string shown = drawing(relate("image", "media/a.png"));
    const std::string_view frame = "<pic:spPr/>";
    shown.replace(shown.find(frame), frame.size(), "<pic:spPr><a:xfrm rot='5400000' flipH='1'/></pic:spPr>");
    convert(shown);
    ASSERT_EQ(component().LoadFromFile(target(), folder(), ""), S_OK);
    const std::string text = readFile(folder() / "word/document.xml");
    EXPECT_TRUE(contains(text, "width:144pt;height:72pt;")) << text;
    EXPECT_TRUE(contains(text, ";rotation:90;flip:x;")) << text;
}

TEST_F(ToRtfTest, AlternativeTextAndLanguageComeBack) {
    const auto styles = [](const std::string& language) {
        return "<w:docDefaults><w:rPrDefault><w:rPr><w:lang w:val='" + language +
               "'/></w:rPr></w:rPrDefault></w:docDefaults>";
    };
    addFile("word/media/a.png", png);
    const std::string body =
        drawing(relate("image", "media/a.png"), "A {red} café") +
        "<w:p><w:r><w:pict><v:oval alt='A &quot;ring&quot;' style='width:9pt;height:9pt'/></w:pict></w:r></w:p>";
    for (const auto& [language, back] : {std::pair<std::string, std::string>{"de-AT", "de-AT"}, {"ru", "ru-RU"}}) {
        add("word/styles.xml", "styles", "w:styles", styles(language));
        convert(body);
        ASSERT_EQ(component().LoadFromFile(target(), folder(), ""), S_OK);
        const std::string text = readFile(folder() / "word/document.xml");
        EXPECT_TRUE(contains(text, " alt=\"A {red} café\""));
        EXPECT_TRUE(contains(text, " alt=\"A &quot;ring&quot;\""));
        EXPECT_TRUE(contains(readFile(folder() / "word/styles.xml"), "<w:lang w:val=\"" + back + "\"/>"));
        EXPECT_TRUE(contains(readFile(folder() / "docProps/core.xml"), "<dc:language>" + back + '<'));
    }
}

TEST_F(ToRtfTest, NothingOutsideOfThePackageGoesIn) {
    const std::string secret = "root:x:";
    addFile("../outside.png", png);
    const std::string outside = folder() / "outside.png";
    std::string body;
    for (const std::string& target : {"../../outside.png"s, "file://" + outside, outside}) {
        body += drawing(relate("image", target)) + drawing(relate("image", target, true));
    }
    body +=
        "<w:p><w:r><w:fldChar w:fldCharType='begin'/><w:instrText>{\\*filename /etc/passwd\\*end}</w:instrText>"
        "<w:fldChar w:fldCharType='end'/></w:r></w:p>";
    const std::string rtf = convert(body);
    EXPECT_FALSE(contains(rtf, secret));
    EXPECT_FALSE(contains(rtf, hex(secret)));
    EXPECT_FALSE(contains(rtf, "pict"));
    EXPECT_TRUE(contains(rtf, " text}"));
}

TEST_F(ToRtfTest, Shapes) {
    const std::string body = convert(
        "<w:p><w:r><w:pict><v:group style='position:absolute;width:100pt;height:50pt' coordsize='1000,500'>"
        "<v:rect style='position:absolute;left:0;top:0;width:400;height:500' "
        "fillcolor='red'><v:textbox><w:txbxContent>" +
        paragraph("one") +
        "</w:txbxContent></v:textbox></v:rect><v:oval style='position:absolute;left:500;top:0;width:400;"
        "height:500' stroked='f'><v:textbox><w:txbxContent>" +
        paragraph("two") + "</w:txbxContent></v:textbox></v:oval></v:group></w:pict></w:r></w:p>");
    EXPECT_TRUE(contains(body, "{\\shpgrp{\\*\\shpinst\\shpleft0\\shptop0\\shpbottom1000\\shpright2000"));
    EXPECT_TRUE(contains(body, "{\\sp{\\sn shapeType}{\\sv 1}}"));
    EXPECT_TRUE(contains(body, "{\\sp{\\sn fillColor}{\\sv 255}}"));
    EXPECT_TRUE(contains(body, "{\\sp{\\sn relLeft}{\\sv 500}}"));
    EXPECT_TRUE(contains(body, "{\\sp{\\sn fLine}{\\sv 0}}"));
    EXPECT_TRUE(contains(body, " one}"));
    EXPECT_TRUE(contains(body, " two}"));
}

TEST_F(ToRtfTest, TextBoxes) {
    const struct {
        std::string style, attributes, children, expected;
    } cases[] = {
        {"", "", "", "\\par}}}"},  // so that the last paragraph keeps its formatting
        {"", "strokeweight='720'", "", "{\\sn lineWidth}{\\sv 720}"},
        {"", "strokeweight='2pt'", "<v:stroke weight='9360'/>", "{\\sn lineWidth}{\\sv 9360}"},
        {"", "strokeweight='.26mm'", "", "{\\sn lineWidth}{\\sv 9360}"},
        {"", "", "<v:textbox style='layout-flow:vertical;mso-fit-shape-to-text:t'/>", "{\\sn fFitShapeToText}{\\sv 1}"},
        {"", "", "<v:textbox style='mso-next-textbox:#other'/>", "{\\sn fFitShapeToText}{\\sv 1}"},
        {"mso-left-percent:455;mso-top-percent:250;mso-position-horizontal-relative:page;mso-position-vertical-"
         "relative:margin",
         "", "", "\\shpleft5569\\shptop3240\\shpbottom4240\\shpright7569"},
        {"margin-left:9pt;mso-left-percent:-10001", "", "", "\\shpleft180\\shptop0"},
        {"mso-position-horizontal:right;mso-position-horizontal-relative:margin;mso-position-vertical:center;"
         "mso-position-vertical-relative:page",
         "", "", "\\shpleft7360\\shptop7420\\shpbottom8420\\shpright9360"},
        // Older programs know no places in a margin.
        {"mso-top-percent:200;mso-position-vertical-relative:bottom-margin-area", "", "",
         "\\shpleft0\\shptop14688\\shpbottom15688\\shpright2000\\shpwr3\\shpbxcolumn\\shpbypage"},
    };
    for (const auto& [style, attributes, children, expected] : cases) {
        const std::string body =
            convert("<w:p><w:r><w:pict><v:rect style='position:absolute;width:100pt;height:50pt;" + style + "' " +
                    attributes + ">" + children + "<v:textbox><w:txbxContent>" + paragraph("a") +
                    "</w:txbxContent></v:textbox></v:rect></w:pict></w:r></w:p>"
                    "<w:sectPr><w:pgSz w:w='12240' w:h='15840'/></w:sectPr>");
        EXPECT_TRUE(contains(body, expected)) << expected << "\n" << body;
    }
}

TEST_F(ToRtfTest, ShapesInTheLineCoverNoText) {
    const auto shape = [&](const std::string& style) {
        return convert("<w:p><w:r><w:pict><v:shape type='#_x0000_t136' style='width:100pt;height:50pt" + style +
                       "'><v:textpath string='DRAFT'/></v:shape></w:pict></w:r></w:p>");
    };
    const std::string inLine = "{\\sp{\\sn fPseudoInline}{\\sv 1}}";
    EXPECT_TRUE(contains(shape(""), "\\shpwr1"));
    EXPECT_TRUE(contains(shape(""), inLine));
    const std::string floating = shape(";position:absolute;margin-left:9pt");
    EXPECT_FALSE(contains(floating, inLine));
    EXPECT_TRUE(contains(floating, "\\shpwr3"));
    EXPECT_TRUE(contains(floating, "{\\sp{\\sn gtextUNICODE}{\\sv DRAFT}}"));
}

TEST_F(ToRtfTest, Objects) {
    addFile("word/media/a.png", png);
    const std::string picture = relate("image", "media/a.png");
    const auto object = [&](const std::string& data) {
        addFile("word/embeddings/a.bin", data);
        return convert(
            "<w:p><w:r><w:object w:dxaOrig='1440' w:dyaOrig='720'><v:shape style='width:72pt;height:36pt'>"
            "<v:imagedata r:id='" +
            picture + "'/></v:shape><o:OLEObject Type='Embed' ProgID='Package' r:id='" +
            relate("oleObject", "embeddings/a.bin") + "'/></w:object></w:r></w:p>");
    };
    const std::string recordStart = "{\\*\\objdata 0105000002000000080000005061636b616765000000000000000000";
    const std::string recordEnd = "0105000000000000}{\\result \\pard\\plain{\\*\\shppict";
    std::string body = object(makeCompoundFile({{"\1Ole10Native", "\3\0\0\0abc"s}}));
    EXPECT_TRUE(contains(body, "{\\object\\objemb\\objw1440\\objh720{\\*\\objclass Package}" + recordStart +
                                   "03000000616263" + recordEnd));
    const std::string other = makeCompoundFile({{"Contents", "abc"}});
    body = object(other);
    EXPECT_TRUE(contains(
        body, recordStart +
                  hex(std::string{static_cast<char>(other.size()), static_cast<char>(other.size() >> 8), 0, 0}) +
                  hex(other) + recordEnd));
    // Without data that RTF can hold the picture stays.
    body = object("PK\3\4 a workbook");
    EXPECT_FALSE(contains(body, "\\object"));
    EXPECT_TRUE(contains(body, "\\pngblip"));
}

}  // namespace folioport::rtf
