#include "tests/CommaLocale.h"
#include "tests/document/docxwriter/WriterTest.h"

namespace folioport::document {
namespace {

using OOXWriterShapes = WriterTest;

std::unique_ptr<RtfShape> textBox(const char* text) {
    auto shape = std::make_unique<RtfShape>();
    shape->Left = 1440;
    shape->Top = 730;
    shape->Right = 4320;
    shape->Bottom = 2160;
    shape->Text = story(paragraph(text));
    return shape;
}

std::string between(const std::string& text, std::string_view start, std::string_view end) {
    const std::size_t at = text.find(start);
    if (at == std::string::npos) return {};
    return text.substr(at + start.size(), text.find(end, at + start.size()) - at - start.size());
}

TEST_F(OOXWriterShapes, WritesTextBoxesInAnyLocale) {
    const CommaLocale locale;
    auto box = textBox("in");
    box->Filled = 0;
    box->LineColor = 255;
    box->LineWidth = 9525;
    const std::string text = body(paragraph("a", std::move(box), textBox("next")));
    EXPECT_EQ(between(text, "<v:shape ", ">"),
              R"(id="_x0000_s1" type="#_x0000_t202" style="position:absolute;margin-left:72.000000pt;)"
              R"(margin-top:36.500000pt;margin-bottom:108.000000pt;margin-right:216.000000pt;width:144.000000pt;)"
              R"(height:71.500000pt;z-index:100" filled="f" strokecolor="#ff0000" strokeweight="0.75pt")");
    EXPECT_NE(text.find("<v:textbox><w:txbxContent><w:p><w:r><w:t>in</w:t></w:r></w:p></w:txbxContent>"),
              std::string::npos);
    EXPECT_EQ(text.find("<v:shapetype"), text.rfind("<v:shapetype"));  // two boxes, one type
    if (!locale.isSet()) GTEST_SKIP() << "no locale with a decimal comma: " << locale.reason();
}

constexpr std::string_view png("\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\0\x64\0\0\0\x3C\x08\x02\0\0\0\0\0\0\0", 33);

std::unique_ptr<RtfShape> pictureShape(DataFile file) {
    auto shape = std::make_unique<RtfShape>();
    shape->HorizontalPosition = shape->VerticalPosition = RtfShape::Absolute;
    shape->InLine = 1;
    shape->HorizontalRelation = shape->VerticalRelation = RtfShape::CharacterOrLine;
    shape->Picture = std::make_unique<RtfPicture>();
    shape->Picture->Type = RtfPicture::Png;
    shape->Picture->File = std::move(file);
    return shape;
}

TEST_F(OOXWriterShapes, GivesPicturesTheirSize) {
    struct Case {
        Number width, goal, crop;
        int scale;
        std::string shown, height = "45pt";
    };
    const Case cases[] = {{{}, {}, {}, 100, "75pt"},                 // from the file
                          {200, {}, {}, 100, "75pt"},                // the same: the document's units aren't known
                          {200, 1500, {}, 100, "75pt"},              // what the document wants
                          {200, 1500, 500, 200, "100pt"},            // cropped, then scaled
                          {200, 1500, 9000, 0, "75pt"},              // nonsense
                          {200, 64800, {}, 100, "1584pt", "22pt"}};  // too long for a page
    for (const Case& test : cases) {
        auto shape = pictureShape(data(png));
        shape->Picture->Width = test.width;
        shape->Picture->GoalWidth = test.goal;
        shape->Picture->CropLeft = test.crop;
        shape->Picture->HorizontalScale = test.scale;
        const std::string text = body(paragraph(std::move(shape)));
        EXPECT_EQ(between(text, "style=\"width:", ";"), test.shown);
        EXPECT_EQ(between(text, "height:", ";"), test.height);
        EXPECT_EQ(file("word/media/Image1.png"), png);
    }
}

TEST_F(OOXWriterShapes, KeepsWhatAPictureThatCannotBeReadLeaves) {
    auto broken = pictureShape({});
    auto withText = pictureShape({});
    withText->Text = story(paragraph("in"));
    const std::string text = body(paragraph("a", std::move(broken)), paragraph(std::move(withText)));
    EXPECT_TRUE(text.starts_with("<w:p><w:r><w:t>a</w:t></w:r></w:p>")) << text;
    EXPECT_NE(text.find("<w:t>in</w:t>"), std::string::npos);
}

TEST_F(OOXWriterShapes, StoresTheFileOfAHeaderThatSectionsShare) {
    const auto header = std::make_shared<TextItemContainer>(story(paragraph(pictureShape(data(png)))));
    RtfSectionProperty with;
    with.DefaultHeader = header;
    OOXWriter& writer = start();
    for (const RtfSectionProperty& section : {with, RtfSectionProperty(), with}) {
        writer.item(paragraph("x"));
        writer.endSection(section);
    }
    finish();
    EXPECT_EQ(file("word/media/Image1.png"), png);
    EXPECT_FALSE(hasPart("word/media/Image2.png"));
}

TEST_F(OOXWriterShapes, StoresEqualPicturesOnce) {
    const auto gif = [&](std::string_view bytes) {
        auto shape = pictureShape(data(bytes));
        shape->Picture->Type = RtfPicture::Gif;
        return shape;
    };
    const std::string text =
        body(paragraph(gif("GIF89a one"), gif("GIF89a two"), gif("GIF89a one"), gif("GIF89a two")));
    EXPECT_EQ(file("word/media/Image1.gif"), "GIF89a one");
    EXPECT_EQ(file("word/media/Image2.gif"), "GIF89a two");
    EXPECT_FALSE(hasPart("word/media/Image3.gif"));
    std::string ids;
    for (std::size_t at = 0; (at = text.find("r:id=\"rId", at)) != std::string::npos; ++at) ids += text[at + 9];
    EXPECT_EQ(ids, "2323");
}

TEST_F(OOXWriterShapes, WritesOnlyPictureBulletsThatCanBeShown) {
    document.Lists.Pictures.push_back(std::move(*pictureShape({})));
    document.Lists.Pictures.push_back(std::move(*pictureShape(data(png))));
    RtfListProperty list;
    list.ListId = 1;
    for (int i = 0; i < 2; ++i) {
        list.Levels.emplace_back().LevelIndex = i;
        list.Levels.back().Picture = i;
    }
    document.Lists.AddItem(list);
    body(paragraph("x"));
    const std::string numbering = part("word/numbering.xml");
    EXPECT_TRUE(numbering.starts_with("<w:numbering><w:numPicBullet w:numPicBulletId=\"1\"><w:pict>")) << numbering;
    EXPECT_EQ(between(numbering, "<w:lvlPicBulletId ", "/>"), "w:val=\"1\"");
    EXPECT_TRUE(hasPart("word/_rels/numbering.xml.rels"));
}

TEST_F(OOXWriterShapes, WritesGroups) {
    auto group = std::make_unique<RtfShapeGroup>();
    group->GroupLeft = group->GroupTop = 10;
    group->GroupRight = 110;
    group->GroupBottom = 60;
    for (const char* name : {"one", "two"}) {
        auto member = std::make_unique<RtfShape>();
        member->RelativeLeft = member->RelativeTop = 10;
        member->RelativeRight = member->RelativeBottom = 20;
        member->Text = story(paragraph(name));
        group->Members.emplace_back(std::move(member));
    }
    const std::string text = body(paragraph(std::move(group)));
    EXPECT_TRUE(text.starts_with("<w:p><w:r><w:pict><v:group ")) << text;
    EXPECT_TRUE(text.ends_with("</v:shape></v:group></w:pict></w:r></w:p>")) << text;
    EXPECT_NE(text.find(R"(coordorigin="10,10" coordsize="100,50")"), std::string::npos);
    EXPECT_NE(text.find("style=\"position:absolute;left:10;top:10;bottom:20;right:20;width:10;height:10;"),
              std::string::npos);
    EXPECT_NE(text.find("<w:t>two</w:t>"), std::string::npos);
}

TEST_F(OOXWriterShapes, TheSpaceOfAGroupBeginsAtZeroUnlessItSaysOtherwise) {
    auto group = std::make_unique<RtfShapeGroup>();
    group->GroupTop = 10;
    group->GroupRight = 100;
    group->GroupBottom = 60;
    const std::string text = body(paragraph(std::move(group)));
    EXPECT_NE(text.find(R"(coordorigin="0,10" coordsize="100,50")"), std::string::npos) << text;
}

std::unique_ptr<RtfOle> object(DataFile data) {
    auto object = std::make_unique<RtfOle>();
    object->Width = 2000;
    object->Height = 1000;
    object->ClassName = "A&B";
    object->Data = std::move(data);
    return object;
}

TEST_F(OOXWriterShapes, WritesObjects) {
    auto linked = object({});
    linked->Result = pictureShape(data(png));
    const std::string text = body(paragraph(object(data("bytes")), std::move(linked)));
    EXPECT_NE(text.find(R"(<w:object w:dxaOrig="2000" w:dyaOrig="1000">)"), std::string::npos);
    EXPECT_NE(text.find("width:100.000000pt;height:50.000000pt;"), std::string::npos);
    EXPECT_NE(text.find(R"(<o:OLEObject Type="Embed" ProgID="A&amp;B" ShapeID="_x0000_s1" DrawAspect="Content" )"
                        R"(ObjectID="_1330071131" r:id=")"),
              std::string::npos)
        << text;
    EXPECT_EQ(file("word/embeddings/oleObject1.bin"), "bytes");
    EXPECT_NE(text.find("<w:r><w:pict>"), std::string::npos) << "the picture of an object without data";
}

std::unique_ptr<RtfMath> mathValue(std::string name, std::string value) {
    auto element = std::make_unique<RtfMath>();
    element->Name = std::move(name);
    element->Value = std::move(value);
    return element;
}

std::unique_ptr<RtfMath> math(std::string name, auto... children) {
    auto element = mathValue(std::move(name), {});
    (element->Elements.emplace_back(std::move(children)), ...);
    return element;
}

TEST_F(OOXWriterShapes, WritesEquations) {
    auto half = math("oMath", math("f", math("fPr", mathValue("type", "lin")), math("num", math("r", run("1"))),
                                   math("den", math("r", run("2")))));
    EXPECT_EQ(body(paragraph(std::move(half))),
              R"(<w:p><m:oMath><m:f><m:fPr><m:type m:val="lin"/></m:fPr><m:num><m:r><m:t>1</m:t></m:r></m:num>)"
              R"(<m:den><m:r><m:t>2</m:t></m:r></m:den></m:f></m:oMath></w:p>)");

    auto braces = math("d", math("dPr", mathValue("endChr", "]"), mathValue("begChr", "[")), math("e", run("x")));
    braces->Elements.emplace_back(math("e"));
    EXPECT_EQ(body(paragraph(std::move(braces))),
              R"(<w:p><m:oMath><m:d><m:dPr><m:begChr m:val="["/><m:endChr m:val="]"/></m:dPr>)"
              R"(<m:e><m:r><m:t>x</m:t></m:r></m:e><m:e></m:e></m:d></m:oMath></w:p>)");

    auto pictured = math("oMath", math("r", run("1")));
    pictured->Picture = pictureShape(data(png));
    EXPECT_EQ(body(paragraph(std::move(pictured))).find("oMath"), std::string::npos);
}

}  // namespace
}  // namespace folioport::document
