/*
 * Checks how pictures, shapes, text boxes, groups, picture bullets and embedded objects of a
 * document arrive in the model. The helpers build fragments of the two drawing markups, DrawingML
 * and the older VML; a test wraps them in a paragraph, reads the package and takes the shapes out
 * of the resulting paragraph. Pictures are made from one short PNG header, because its type and
 * pixel size are what these tests need. Media files and relationships have to be added before the
 * body that names them is read.
 */
#include "document/model/text/plainText.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "tests/document/docxreader/ReaderTest.h"

namespace folioport::document {

namespace {

using namespace std::string_literals;

// The suffix makes a std::string of the whole literal; as a plain C string it would end at the
// first zero byte. Tests cut and replace parts of it by position, with width and height in bytes
// 16 to 23.
const std::string png = "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\0\x60\0\0\0\x30\x08\0\0\0\0"s;

std::string paragraphOf(const std::string& text) { return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>"; }
std::string inParagraph(const std::string& content) { return "<w:p><w:r>" + content + "</w:r></w:p>"; }

// A drawing of three by two inches.
std::string drawing(const std::string& content) {
    // Sizes here are in EMU, 914,400 to the inch and 635 to the twip: 2743200 / 635 = 4320 and
    // 1828800 / 635 = 2880 twips, the numbers expected below.
    return inParagraph("<w:drawing><wp:inline><wp:extent cx='2743200' cy='1828800'/><a:graphic><a:graphicData>" +
                       content + "</a:graphicData></a:graphic></wp:inline></w:drawing>");
}
std::string picture(const std::string& id, const std::string& crop = {}) {
    return "<pic:pic><pic:blipFill><a:blip r:embed='" + id + "'/>" + crop + "</pic:blipFill></pic:pic>";
}
std::string textShape(const std::string& text) {
    // The offset and size of the shape itself matter within a group. Alone in a drawing, the shape
    // takes its size from the drawing's extent.
    return "<wps:wsp><wps:spPr><a:xfrm><a:off x='10' y='20'/><a:ext cx='300' cy='400'/></a:xfrm><a:solidFill>"
           "<a:srgbClr val='FF0080'/></a:solidFill><a:ln w='12700'><a:noFill/></a:ln></wps:spPr><wps:txbx>"
           "<w:txbxContent>" +
           paragraphOf(text) + "</w:txbxContent></wps:txbx><wps:bodyPr><a:spAutoFit/></wps:bodyPr></wps:wsp>";
}
std::string vmlText(const std::string& text) {
    return "<v:textbox><w:txbxContent>" + paragraphOf(text) + "</w:txbxContent></v:textbox>";
}

// Null when the paragraph has no shape, so a test should check the result before it looks inside.
// The pointer belongs to the paragraph and ends with the next read.
const RtfShape* firstShape(const RtfParagraph& paragraph) {
    const auto shapes = itemsOf<std::unique_ptr<RtfShape>>(paragraph);
    return shapes.empty() ? nullptr : shapes[0]->get();
}

}  // namespace

TEST_F(ReaderTest, PicturesGoInAsTheyAre) {
    // The name says JPEG while the bytes are a PNG: the type has to come from the content.
    addFile("word/media/a.jpeg", png);
    const std::string id = relate("image", "media/a.jpeg");
    read(drawing(picture(id, "<a:srcRect l='25000' r='25000'/>")));
    const RtfShape* shape = firstShape(paragraph());
    ASSERT_TRUE(shape && shape->Picture);
    const RtfPicture& found = *shape->Picture;
    EXPECT_EQ(found.Type, RtfPicture::Png);
    EXPECT_EQ(readFile(found.File.path()), png);
    EXPECT_FALSE(found.File.isTemporary());
    // The three inches are the visible part. With a quarter cropped on either side they are half
    // of the picture, so the whole is 4320 / 0.5 = 8640 twips wide and each crop 8640 * 0.25 =
    // 2160. The height is not cropped and stays 2880.
    EXPECT_EQ(found.GoalWidth, 8640);
    EXPECT_EQ(found.CropLeft, 2160);
    EXPECT_EQ(found.CropRight, 2160);
    EXPECT_EQ(found.GoalHeight, 2880);
    EXPECT_TRUE(shape->PictureHolder);

    // Cuts off "<pic:pic>" with its 9 characters and "</pic:pic>" with its 10, which leaves the
    // blipFill element alone.
    const std::string fill = picture(id).substr(9, picture(id).size() - 19);  // Word for Mac has a PDF beside it
    read(drawing("<pic:pic><mc:AlternateContent><mc:Choice Requires='ma'><pic:blipFill/></mc:Choice><mc:Fallback>" +
                 fill + "</mc:Fallback></mc:AlternateContent></pic:pic>"));
    EXPECT_TRUE(firstShape(paragraph())->Picture);

    // The two crops are written differently but mean the same: 16384f is 16384 / 65536, a quarter,
    // as is 25%. The visible 36pt are 720 twips, so the whole is 1440 wide and the right crop 360.
    read(inParagraph("<w:pict><v:shape style='width:36pt; height:18pt' type='#_x0000_t75'><v:imagedata r:id='" + id +
                     "' cropleft='16384f' cropright='25%'/></v:shape></w:pict>"));
    ASSERT_TRUE(firstShape(paragraph()) && firstShape(paragraph())->Picture);
    EXPECT_EQ(firstShape(paragraph())->Picture->GoalWidth, 1440);
    EXPECT_EQ(firstShape(paragraph())->Picture->CropRight, 360);
    EXPECT_EQ(firstShape(paragraph())->CropFromLeft, 16384);

    // Only "position:absolute" takes a picture out of the line. A horizontal position or a width
    // says nothing without it.
    for (const auto& [style, isInLine] :
         std::vector<std::pair<std::string, bool>>{{"width:36pt", true},
                                                   {"width:36pt;mso-position-horizontal:absolute", true},
                                                   {"position:absolute;mso-position-horizontal:absolute", false},
                                                   {"position:absolute;width:36pt", false},
                                                   {"position:absolute;margin-left:9pt", false}}) {
        read(inParagraph("<w:pict><v:shape style='" + style + "'><v:imagedata r:id='" + id + "'/></v:shape></w:pict>"));
        EXPECT_EQ(firstShape(paragraph())->PictureHolder, isInLine) << style;
    }
}

TEST_F(ReaderTest, PicturesOfTooManyPixelsAreRefusedTogether) {
    // Replaces the eight bytes of width and height by 31,250 each, which makes 976,562,500 pixels.
    const std::string thousandMillionPixels = png.substr(0, 16) + "\0\0\x7A\x12\0\0\x7A\x12"s + png.substr(24);
    std::string body;
    const auto addPicture = [&](int number) {
        const std::string name = "media/" + std::to_string(number) + ".png";
        addFile("word/" + name, thousandMillionPixels);
        body += drawing(picture(relate("image", name)));
    };
    // Forty pictures come to 39,062,500,000 pixels and are read; the next one makes it
    // 40,039,062,500, and the whole document is refused. No single picture is too large here, only
    // their sum.
    for (int number = 0; number < 40; ++number) addPicture(number);
    read(body);
    addPicture(40);
    EXPECT_THROW(read(body), Failure);
}

TEST_F(ReaderTest, PicturesThatCannotBeShownLeaveAnEmptyFrame) {
    // Twelve bytes hold the signature and the length of the first chunk, but neither its name nor
    // the picture's size.
    addFile("word/media/damaged.png", png.substr(0, 12));
    addFile("word/media/text.png", "no picture at all");
    // This picture is good and does exist, one level above the package. It must be left out
    // because of its place, not because it can't be read.
    addFile("../outside.png", png);
    const std::string outside = folder() / "outside.png";
    // In order: a damaged file, one that is no picture, a missing one, four ways to reach the file
    // outside (relative, absolute, and external with and without a scheme), and an id without a
    // relationship.
    for (const std::string& id :
         {relate("image", "media/damaged.png"), relate("image", "media/text.png"), relate("image", "media/none.png"),
          relate("image", "../../outside.png"), relate("image", outside), relate("image", "file://" + outside, true),
          relate("image", outside, true), "none"s}) {
        read(drawing(picture(id)) +
             inParagraph("<w:pict><v:shape><v:imagedata r:id='" + id + "'/></v:shape></w:pict>") + paragraphOf("text"));
        // The first paragraph has the DrawingML form and the second the VML form; both must keep a
        // frame without fill or line.
        for (const std::size_t i : {0, 1}) {
            const RtfShape* frame = firstShape(paragraph(i));
            EXPECT_TRUE(frame && !frame->Picture && frame->Filled == 0 && frame->Stroked == 0) << id;
        }
        // The two frames add no text, so their paragraphs are empty and only the line feeds behind
        // them remain.
        EXPECT_EQ(text(), "\n\ntext");
    }
}

TEST_F(ReaderTest, AbsurdlyManyPixelsAreRefused) {
    std::string billion = png;  // 40,000 by 25,000 pixels
    billion.replace(16, 8, "\0\0\x9C\x40\0\0\x61\xA8"s);
    std::string body;
    const auto addPicture = [&] {
        // The body grows with each picture, so its size gives every file a name of its own.
        const std::string name = "media/" + std::to_string(body.size()) + ".png";
        addFile("word/" + name, billion);
        body += drawing(picture(relate("image", name)));
    };
    for (int count = 0; count < 40; ++count) addPicture();
    // Each of the 40 files is shown twice. That would be 80,000 million pixels if uses were
    // counted, yet it is read: a file counts once, and 40 times 40,000 by 25,000 just fits. The
    // next new file is refused.
    read(body + body);
    EXPECT_TRUE(firstShape(paragraph(79))->Picture);
    addPicture();
    EXPECT_THROW(read(body), Failure);
}

TEST_F(ReaderTest, TextBoxesOfDrawings) {
    read(drawing(textShape("box")));
    const RtfShape* shape = firstShape(paragraph());
    ASSERT_NE(shape, nullptr);
    EXPECT_EQ(plainText(shape->Text), "box");
    EXPECT_EQ(shape->getShapeType(), RtfShape::TextBox);
    // The width comes from the drawing's three inches, not from the 300 of the shape's own size.
    EXPECT_EQ(shape->Right, 4320);
    EXPECT_EQ(shape->Filled, 1);
    // The model has red in the lowest byte, so the FF0080 of the markup becomes 0x8000FF.
    EXPECT_EQ(shape->FillColor, 0x8000FF);
    // The line has a width, but its noFill wins.
    EXPECT_EQ(shape->Stroked, 0);
    EXPECT_EQ(shape->FitToText, 1);

    read(drawing(
        "<wpg:wgp><wpg:grpSpPr><a:xfrm><a:chOff x='0' y='0'/><a:chExt cx='1000' cy='2000'/></a:xfrm></wpg:grpSpPr>" +
        textShape("a") + "<wpg:grpSp>" + textShape("b") + "</wpg:grpSp></wpg:wgp>"));
    const auto groups = itemsOf<std::unique_ptr<RtfShapeGroup>>(paragraph());
    ASSERT_EQ(groups.size(), 1u);
    const RtfShapeGroup& group = **groups[0];
    // The nested group counts as one member, beside the shape "a".
    ASSERT_EQ(group.Members.size(), 2u);
    const RtfShape& member = *std::get<std::unique_ptr<RtfShape>>(group.Members[0]);
    EXPECT_EQ(plainText(member.Text), "a");
    // Members stay in the coordinates of their group and are not converted to twips: left 10, and
    // right 10 + 300 = 310. The group's own right edge is chOff plus chExt, 0 + 1000.
    EXPECT_EQ(member.RelativeLeft, 10);
    EXPECT_EQ(member.RelativeRight, 310);
    EXPECT_EQ(group.GroupRight, 1000);
}

TEST_F(ReaderTest, FloatingDrawings) {
    addFile("word/media/a.png", png);
    const std::string id = relate("image", "media/a.png");
    read(
        inParagraph("<w:drawing><wp:anchor distL='114300' behindDoc='1' relativeHeight='7'>"
                    "<wp:positionH relativeFrom='page'><wp:posOffset>635000</wp:posOffset></wp:positionH>"
                    "<wp:positionV relativeFrom='paragraph'><wp:align>center</wp:align></wp:positionV>"
                    "<wp:extent cx='63500' cy='127000'/><wp:wrapTight wrapText='left'><wp:wrapPolygon>"
                    "<wp:start x='0' y='1'/><wp:lineTo x='2' y='3'/></wp:wrapPolygon></wp:wrapTight><a:graphic>"
                    "<a:graphicData>" +
                    picture(id) + "</a:graphicData></a:graphic></wp:anchor></w:drawing>"));
    const RtfShape* shape = firstShape(paragraph());
    ASSERT_NE(shape, nullptr);
    EXPECT_FALSE(shape->PictureHolder);
    // 635000 / 635 = 1000 twips from the page's edge; the width of 63500 adds 100 for the right
    // edge. In the same way distL gives 114300 / 635 = 180.
    EXPECT_EQ(shape->Left, 1000);
    EXPECT_EQ(shape->Right, 1100);
    EXPECT_EQ(shape->HorizontalAnchor, RtfShape::PageX);
    // The vertical position has an alignment in place of an offset, so it is kept as a kind of
    // position and not as a number.
    EXPECT_EQ(shape->VerticalPosition, RtfShape::Center);
    EXPECT_EQ(shape->Wrap, RtfShape::Tight);
    EXPECT_EQ(shape->WrapSide, RtfShape::LeftSide);
    // The points lie flat, x and y by turns, with the start point first.
    EXPECT_EQ(shape->WrapPolygon, (std::vector<std::int32_t>{0, 1, 2, 3}));
    EXPECT_EQ(shape->WrapDistanceLeft, 180);
    EXPECT_EQ(shape->BelowText, 1);
}

TEST_F(ReaderTest, AllShapesOfAPicture) {
    read(inParagraph("<w:pict><v:shapetype id='_x0000_t202'/>"
                     "<v:shape type='#_x0000_t202' filled='f' strokecolor='#f00' strokeweight='1pt' "
                     "style='position:absolute; margin-left:9pt; margin-top:10px;width:1in;height:36pt;flip:x'>" +
                     vmlText("a") + "</v:shape><v:rect>" + vmlText("b") +
                     "</v:rect><v:roundrect/><v:oval/>"
                     "<v:line from='10pt,0' to='0,20pt'/><v:rect o:hr='t' style='width:0;height:1.5pt'/>"
                     "<v:group coordsize='100,200' style='width:10pt;height:10pt'><v:rect "
                     "style='left:5;top:6;width:7;height:8'>" +
                     vmlText("c") + "</v:rect></v:group></w:pict>") +
         "<w:sectPr><w:pgSz w:w='5000'/><w:pgMar w:left='500' w:right='500'/></w:sectPr>");
    const auto shapes = itemsOf<std::unique_ptr<RtfShape>>(paragraph());
    std::string types;
    for (const auto* shape : shapes) types += std::to_string((*shape)->ShapeType.value_or(0)) + " ";
    // The box takes 202 from the shape type it refers to, the other elements have the number of
    // their kind. The horizontal rule counts as a rectangle, and the group is missing because it
    // is another kind of item.
    EXPECT_EQ(types, "202 1 2 3 20 1 ");
    const RtfShape& box = **shapes.at(0);
    EXPECT_EQ(plainText(box.Text) + plainText((*shapes.at(1))->Text), "ab");
    // In twips, 9pt are 180 and 10px are 150, at 96 pixels to the inch. The right edge is 180 plus
    // 1440 for one inch.
    EXPECT_EQ(box.Left, 180);
    EXPECT_EQ(box.Top, 150);
    EXPECT_EQ(box.Right, 1620);
    EXPECT_EQ(box.Filled, 0);
    EXPECT_EQ(box.LineColor, 0xFF);
    // The line's width is in EMU, unlike the edges: 1pt is 12700.
    EXPECT_EQ(box.LineWidth, 12700);
    EXPECT_EQ(box.FlipHorizontal, 1);
    // The line runs from right to left. Its frame still goes from 0 to 10pt, or 200 twips, and the
    // direction is kept as a flip.
    EXPECT_EQ((*shapes.at(4))->Right, 200);
    EXPECT_EQ((*shapes.at(4))->FlipHorizontal, 1);
    // A rule of width 0 fills the text column: 5000 - 500 - 500 = 4000. The page size stands
    // behind the paragraph, in the section's properties.
    EXPECT_EQ((*shapes.at(5))->Right, 4000);
    const auto groups = itemsOf<std::unique_ptr<RtfShapeGroup>>(paragraph());
    ASSERT_EQ(groups.size(), 1u);
    EXPECT_EQ((*groups[0])->GroupBottom, 200);
    const RtfShape& member = *std::get<std::unique_ptr<RtfShape>>((*groups[0])->Members.at(0));
    EXPECT_EQ(plainText(member.Text), "c");
    // Left 5 plus width 7, in the group's own units, whose height of 200 comes from coordsize.
    EXPECT_EQ(member.RelativeRight, 12);
}

TEST_F(ReaderTest, ALargeShapeTypeDoesNotFillTheMemory) {
    std::string shapes = "<v:shapetype id='a' path='m";
    while (shapes.size() < 16'000) shapes += "l1,1";
    shapes += "e'><v:formulas/></v:shapetype>";
    // Copying the path of some 16,000 characters into each of 3,000 shapes would take about 48
    // million. All the shapes must arrive, but only the earlier ones get the geometry, and the
    // last goes without.
    for (int i = 0; i < 3'000; ++i) shapes += "<v:shape type='#a'/>";
    read(inParagraph("<w:pict>" + shapes + "</w:pict>"));
    const auto found = itemsOf<std::unique_ptr<RtfShape>>(paragraph());
    ASSERT_EQ(found.size(), 3'000u);
    EXPECT_FALSE((*found.front())->Geometry.Figures.empty());
    EXPECT_TRUE((*found.back())->Geometry.Figures.empty());
}

TEST_F(ReaderTest, PictureBullets) {
    addFile("word/media/a.png", png);
    // A part's ids are looked up in its own relationships file: rId7 is known to the numbering
    // only, not to the main part.
    addFile("word/_rels/numbering.xml.rels",
            "<Relationships><Relationship Id='rId7' Type='x/image' Target='media/a.png'/></Relationships>");
    const auto bullet = [](const std::string& id, const std::string& picture) {
        return "<w:numPicBullet w:numPicBulletId='" + id + "'><w:pict><v:shape style='width:9pt;height:9pt'>" +
               "<v:imagedata r:id='" + picture + "'/></v:shape></w:pict></w:numPicBullet>";
    };
    // Bullet 0 has no picture and is dropped, so bullet 3 is the only one stored and gets index 0.
    // Levels must refer to that index and not to the id in the file; the level that wanted bullet
    // 0 has no picture at all.
    add("word/numbering.xml", "numbering", "w:numbering",
        bullet("0", "none") + bullet("3", "rId7") +
            "<w:abstractNum w:abstractNumId='1'><w:lvl w:ilvl='0'><w:lvlPicBulletId w:val='3'/></w:lvl>"
            "<w:lvl w:ilvl='1'><w:lvlPicBulletId w:val='0'/></w:lvl></w:abstractNum>");
    read("<w:p/>");
    ASSERT_EQ(document->Lists.Pictures.size(), 1u);
    EXPECT_TRUE(document->Lists.Pictures[0].Picture);
    EXPECT_EQ(document->Lists.GetList(1)->Levels[0].Picture, 0);
    EXPECT_FALSE(document->Lists.GetList(1)->Levels[1].Picture.has_value());
}

TEST_F(ReaderTest, ObjectsKeepTheirPreview) {
    addFile("word/media/a.png", png);
    addFile("word/embeddings/a.bin", makeCompoundFile({{"Contents", "data"}}));
    addFile("word/embeddings/a.docx", "PK\3\4");
    const std::string preview = relate("image", "media/a.png");
    const auto object = [&](const std::string& id) {
        return inParagraph("<w:object w:dxaOrig='300'><v:shape style='width:36pt;height:18pt'><v:imagedata r:id='" +
                           preview + "'/></v:shape><o:OLEObject Type='Embed' ProgID='Package' r:id='" + id +
                           "'/></w:object>");
    };
    // Only the first object has a compound file behind it. The second is a package of another form
    // and the third has no relationship, so both keep just their preview, as a picture in the
    // line.
    read(object(relate("oleObject", "embeddings/a.bin")) + object(relate("package", "embeddings/a.docx")) +
         object("none"));
    const auto objects = itemsOf<std::unique_ptr<RtfOle>>(paragraph(0));
    ASSERT_EQ(objects.size(), 1u);
    const RtfOle& found = **objects[0];
    EXPECT_TRUE(found.IsValid());
    EXPECT_EQ(found.Kind, RtfOle::Embedded);
    EXPECT_EQ(found.ClassName, "Package");
    // The width is taken from dxaOrig. There is no height beside it, so that comes from the
    // preview: 18pt are 360 twips.
    EXPECT_EQ(found.Width, 300);
    EXPECT_EQ(found.Height, 360);
    EXPECT_TRUE(found.Result && found.Result->Picture);
    for (std::size_t i : {1, 2}) {
        const RtfShape* shape = firstShape(paragraph(i));
        EXPECT_TRUE(shape && shape->Picture && shape->PictureHolder);
    }
}

}  // namespace folioport::document
