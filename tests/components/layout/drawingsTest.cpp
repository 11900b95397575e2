#include <set>
#include <sstream>

#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

using namespace std::string_literals;
using Drawn = graphics::NotingRenderer::Element;

class DrawingsTest : public LayoutTest {
protected:
    static std::string emu(double points) { return std::to_string(std::lround(points * 12700)); }

    static std::string graphicOf(double width, double height, const std::string& content) {
        return "<wp:extent cx='" + emu(width) + "' cy='" + emu(height) + "'/><a:graphic><a:graphicData>" + content +
               "</a:graphicData></a:graphic>";
    }
    /// A run with a drawing in the line.
    static std::string inLine(double width, double height, const std::string& content, const std::string& more = "") {
        return "<w:r><w:drawing><wp:inline>" + more + graphicOf(width, height, content) +
               "</wp:inline></w:drawing></w:r>";
    }
    /// The same, 200 by 100 points at (100, 200) of the page.
    static std::string anchored(const std::string& content, const std::string& more = "") {
        return "<w:r><w:drawing><wp:anchor><wp:positionH relativeFrom='page'><wp:posOffset>" + emu(100) +
               "</wp:posOffset></wp:positionH><wp:positionV relativeFrom='page'><wp:posOffset>" + emu(200) +
               "</wp:posOffset></wp:positionV><wp:wrapNone/>" + graphicOf(200, 100, content) + more +
               "</wp:anchor></w:drawing></w:r>";
    }
    static std::string shape(const std::string& properties, const std::string& more = "") {
        return "<wps:wsp><wps:spPr>" + properties + "</wps:spPr>" + more + "</wps:wsp>";
    }
    static std::string textBox(const std::string& blocks, const std::string& body = "<wps:bodyPr/>") {
        return "<wps:txbx><w:txbxContent>" + blocks + "</w:txbxContent></wps:txbx>" + body;
    }
    static std::string solid(const std::string& color, const std::string& changes = "") {
        return "<a:solidFill><a:srgbClr val='" + color + "'>" + changes + "</a:srgbClr></a:solidFill>";
    }
    /// A run with VML, whose `vmlPlace` is that of `anchored`.
    static std::string vml(const std::string& content) { return "<w:r><w:pict>" + content + "</w:pict></w:r>"; }
    inline static const std::string vmlPlace =
        "position:absolute;margin-left:100pt;margin-top:200pt;width:200pt;height:100pt;"
        "mso-position-horizontal-relative:page;mso-position-vertical-relative:page;";

    /// A row of fixed cells without margins; the width is in twips.
    static std::string cells(int width, const std::vector<std::string>& contents) {
        std::string grid, row;
        for (const std::string& content : contents) {
            grid += "<w:gridCol w:w='" + std::to_string(width) + "'/>";
            row += "<w:tc>" + content + "</w:tc>";
        }
        return "<w:tbl><w:tblPr><w:tblLayout w:type='fixed'/><w:tblCellMar><w:left w:w='0'/><w:right w:w='0'/>"
               "</w:tblCellMar></w:tblPr><w:tblGrid>" +
               grid + "</w:tblGrid><w:tr>" + row + "</w:tr></w:tbl>";
    }

    std::string picture(const std::string& crop = "", const std::string& properties = "") {
        addFile("word/media/a.gif", "GIF89a\1\0\1\0\x80\0\0\0\0\0\xFF\xFF\xFF,\0\0\0\0\1\0\1\0\0\2\2D\1\0;"s);
        return "<pic:pic><pic:blipFill><a:blip r:embed='" + relate("image", "media/a.gif") + "'/>" + crop +
               "</pic:blipFill><pic:spPr>" + properties + "</pic:spPr></pic:pic>";
    }

    std::vector<Drawn> drawn(Drawn::Kind kind) const {
        std::vector<Drawn> found;
        std::ranges::copy_if(pages.at(0).elements, std::back_inserter(found),
                             [&](const Drawn& each) { return each.kind == kind; });
        return found;
    }
    /// The path of an element, or the box of a picture, in points of the page.
    static graphics::Path onPage(const Drawn& element) {
        graphics::Path path;
        path.append(element.kind == Drawn::picture ? graphics::Path::rectangle(element.box) : element.outline,
                    element.state.transform.then(graphics::Matrix::scaling(72 / 25.4, 72 / 25.4)));
        return path;
    }
    static std::string boundsText(const graphics::Path& path) {
        std::string text;
        const graphics::Box box = path.bounds();
        for (const double number : {box.x, box.y, box.width, box.height})
            (text += std::to_string(std::lround(number))) += ' ';
        return text.substr(0, text.size() - 1);
    }
    std::string firstPath() const { return graphics::textOf(onPage(drawn(Drawn::path).at(0))); }
    std::string firstBounds(Drawn::Kind kind = Drawn::path) const { return boundsText(onPage(drawn(kind).at(0))); }
};

TEST_F(DrawingsTest, WhatIsNotDrawnKeepsItsRoom) {
    const std::string missing = "<pic:pic><pic:blipFill><a:blip r:link='none'/></pic:blipFill></pic:pic>";
    for (const std::string& run :
         {inLine(300, 216, "<c:chart xmlns:c='urn:chart'/>"), inLine(300, 216, missing),
          inLine(300, 200, "", "<wp:effectExtent t='" + emu(10) + "' b='" + emu(6) + "'/>"),
          vml("<v:shape style='width:300pt;height:216pt'><v:imagedata r:id='none'/></v:shape>")}) {
        layOut(paragraph(run) + paragraph("behind"));
        EXPECT_NEAR(word("behind").y, 82.47 + 216, 0.1) << run;
        EXPECT_TRUE(drawn(Drawn::path).empty()) << run;
    }
}

TEST_F(DrawingsTest, PicturesAreCroppedTurnedAndStoredOnce) {
    layOut(paragraph(
               inLine(100, 50, picture("<a:srcRect l='50000'/>", "<a:ln w='25400'>" + solid("FF0000") + "</a:ln>"))) +
           paragraph(inLine(100, 50, picture("", "<a:xfrm rot='5400000'/>"))) + paragraph("behind"));
    const std::vector<Drawn> pictures = drawn(Drawn::picture);
    ASSERT_EQ(pictures.size(), 2u);
    EXPECT_EQ(pictures[0].pixels, pictures[1].pixels);
    EXPECT_EQ(boundsText(onPage(pictures[0])), "-28 72 200 50");
    EXPECT_TRUE(pictures[0].state.clip);
    EXPECT_EQ(firstBounds(), "72 72 100 50");
    EXPECT_EQ(graphics::textOf(onPage(pictures[1])), "M122 122 L122 222 L72 222 L72 122 Z");
    EXPECT_NEAR(word("behind").y, 82.47 + 150, 0.1);

    layOut(paragraph(inLine(4680, 1000, picture())));
    EXPECT_EQ(firstBounds(Drawn::picture), "72 72 468 100");

    // A line that has only a drawing is at least as high as the paragraph's mark.
    for (const auto& [height, line] : {std::pair(2, 13.43), {12, 13.43}, {20, 20}}) {
        layOut(paragraph(inLine(10, height, picture())) + paragraph("behind"));
        EXPECT_NEAR(word("behind").y, 82.47 + line, 0.1) << height;
    }
}

TEST_F(DrawingsTest, APictureAsBulletFollowsTheFontSize) {
    picture();
    addFile("word/_rels/numbering.xml.rels",
            "<Relationships><Relationship Id='p' Type='x/image' Target='media/a.gif'/></Relationships>");
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:numPicBullet w:numPicBulletId='0'><w:pict><v:shape style='width:300pt;height:150pt'><v:imagedata r:id='p'/>"
        "</v:shape></w:pict></w:numPicBullet><w:abstractNum w:abstractNumId='1'><w:lvl w:ilvl='0'><w:numFmt "
        "w:val='bullet'/>"
        "<w:lvlPicBulletId w:val='0'/></w:lvl></w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='1'/></w:num>");
    layOut(paragraph("item", "<w:numPr><w:numId w:val='1'/></w:numPr>"));
    EXPECT_EQ(firstBounds(Drawn::picture), "72 74 18 9");
}

TEST_F(DrawingsTest, TextLiesInItsBox) {
    // Worked out: the insets are 7.2 and 3.6 unless they are given.
    const struct {
        std::string body, bounds;
        double x, y;
    } cases[] = {{"<wps:bodyPr/>", "100 200 200 100", 107.2, 214.07},
                 {"<wps:bodyPr lIns='0' tIns='0' bIns='0' anchor='ctr'/>", "100 200 200 100", 100, 253.76},
                 {"<wps:bodyPr bIns='127000' anchor='b'/>", "100 200 200 100", 107.2, 287.04},
                 {"<wps:bodyPr vert='vert270'/>", "100 200 200 100", 117.67, 296.4},
                 {"<wps:bodyPr><a:spAutoFit/></wps:bodyPr>", "100 200 200 21", 107.2, 214.07},
                 {"<wps:bodyPr wrap='none'><a:spAutoFit/></wps:bodyPr>", "100 200 20 21", 107.2, 214.07}};
    for (const auto& [body, bounds, x, y] : cases) {
        layOut(paragraph(anchored(shape(solid("FFFF00"), textBox(paragraph("1"), body)))));
        EXPECT_EQ(firstBounds(), bounds) << body;
        EXPECT_NEAR(word("1").x, x, 0.1) << body;
        EXPECT_NEAR(word("1").y, y, 0.1) << body;
    }
    layOut(paragraph(vml("<v:rect stroked='f' style='" + vmlPlace + "'><v:textbox inset='10pt,,0'><w:txbxContent>" +
                         paragraphs(2) + "</w:txbxContent></v:textbox></v:rect>")));
    EXPECT_NEAR(word("p1").x, 110, 0.1);
    EXPECT_NEAR(word("p2").y, 214.07 + 13.428, 0.1);
}

TEST_F(DrawingsTest, LinesThatBeginOutsideOfTheirBoxAreLeftOut) {
    // Worked out: a line is 13.43 high, so the eighth is the last that begins in a box of 100, and the fifteenth in one
    // of 200. All are there when the box grows, when another one takes the rest, when the letters would be smaller, and
    // when the text isn't set by Word.
    const std::string noInsets = " lIns='0' tIns='0' rIns='0' bIns='0'/>";
    const std::string content = "<w:txbxContent>" + paragraphs(20) + "</w:txbxContent>";
    const auto box = [&](const std::string& textBox, const std::string& body) {
        return anchored(shape("", textBox + content + "</wps:txbx><wps:bodyPr" + body));
    };
    const auto vmlBox = [&](const std::string& next) {
        return vml("<v:rect id='own' stroked='f' style='" + vmlPlace +
                   "'><v:textbox inset='0,0,0,0' style='mso-next-textbox:#" + next + "'>" + content +
                   "</v:textbox></v:rect>");
    };
    std::string drawnText;
    for (int line = 1; line <= 20; ++line)
        drawnText += "<a:p><a:r><a:t>p" + std::to_string(line) + "</a:t></a:r></a:p>";
    const std::pair<std::string, int> cases[] = {
        {box("<wps:txbx>", noInsets), 8},
        {box("<wps:txbx>", " vert='vert270'" + noInsets), 15},
        {box("<wps:txbx>", "><a:spAutoFit/></wps:bodyPr>"), 20},
        {box("<wps:txbx id='1'>", noInsets), 20},
        {box("<wps:txbx>", "><a:normAutofit fontScale='50000'/></wps:bodyPr>"), 20},
        {anchored(shape("<a:prstGeom prst='ellipse'/>", "<wps:txbx>" + content + "</wps:txbx>")), 20},
        {vmlBox("own"), 8},
        {vmlBox("other"), 20},
        {anchored("<lc:lockedCanvas><a:sp><a:txSp><a:txBody>" + drawnText +
                  "</a:txBody></a:txSp></a:sp></lc:lockedCanvas>"),
         20}};
    for (const auto& [run, lines] : cases) {
        layOut(paragraph(run));
        std::string text = pages.at(0).text();
        std::erase(text, ' ');
        EXPECT_TRUE(text.ends_with("p" + std::to_string(lines))) << text << run;
    }

    // The first line is there in the flattest box, also below a border.
    layOut(paragraph(anchored(shape("", "<wps:txbx><w:txbxContent>" +
                                            paragraph("a", "<w:pBdr><w:top w:val='single' w:space='9'/></w:pBdr>") +
                                            "</w:txbxContent></wps:txbx><wps:bodyPr tIns='1270000'/>"))));
    EXPECT_EQ(countOf("a"), 1u);

    // A font that stands in for another may need more lines than that.
    runDefaults = "<w:rFonts w:ascii='Unheard Of' w:hAnsi='Unheard Of'/>";
    layOut(paragraph(box("<wps:txbx>", noInsets)));
    EXPECT_EQ(countOf("p9"), 1u);
    EXPECT_EQ(countOf("p12"), 0u);
}

TEST_F(DrawingsTest, APictureThatIsWiderThanItsCellEndsThere) {
    layOut(
        cells(2000, {paragraph(inLine(150, 50, picture()) + anchored(shape(solid("FFFF00")))), paragraph("beside")}));
    const Drawn shown = drawn(Drawn::picture).at(0);
    EXPECT_EQ(boundsText(onPage(shown)), "72 72 150 50");
    ASSERT_TRUE(shown.state.clip);
    EXPECT_NEAR(shown.state.clip->path.bounds().right() * 72 / 25.4, 172, 0.1);
    EXPECT_FALSE(drawn(Drawn::path).at(0).state.clip);
    EXPECT_NEAR(word("beside").x, 172, 0.1);

    // Text beside such a picture is all there.
    layOut(cells(2000, {paragraph(run("a") + inLine(50, 50, picture()), "<w:ind w:left='-400'/>")}));
    EXPECT_TRUE(drawn(Drawn::picture).at(0).state.clip);
    EXPECT_FALSE(drawn(Drawn::run).at(0).state.clip);
}

TEST_F(DrawingsTest, ADrawingFromAPresentationIsShownWithItsText) {
    const auto place = [](const std::string& element, int x, int y, int width, int height,
                          const std::string& more = "") {
        const auto pair = [](const char* first, int one, const char* second, int other) {
            return std::string(first) + "='" + std::to_string(one) + "' " + second + "='" + std::to_string(other) +
                   "'/>";
        };
        return "<a:" + element + "><a:xfrm" + (element == "grpSpPr" ? " rot='10800000'" : "") + "><a:off " +
               pair("x", x, "y", y) + "<a:ext " + pair("cx", width, "cy", height) + more + "</a:xfrm>";
    };
    const std::string text =
        "<a:txSp><a:txBody><a:bodyPr lIns='0' tIns='0'><a:normAutofit "
        "fontScale='50000'/></a:bodyPr><a:lstStyle><a:lvl2pPr marL='127000'><a:defRPr sz='4400'><a:latin "
        "typeface='Calibri'/></a:defRPr></a:lvl2pPr></a:lstStyle><a:p><a:pPr "
        "lvl='1'/><a:r><a:t>title</a:t></a:r></a:p></a:txBody></a:txSp>";
    std::string shown = picture();
    for (std::size_t at; (at = shown.find("pic:")) != std::string::npos;) shown.replace(at, 4, "a:");
    shown.replace(shown.find("<a:spPr>"), 8, place("spPr", 100, 0, 100, 50));
    layOut(paragraph(
        inLine(400, 200,
               "<x:lockedCanvas "
               "xmlns:x='http://schemas.openxmlformats.org/drawingml/2006/lockedCanvas'><a:grpSpPr><a:xfrm><a:chOff "
               "x='0' y='0'/><a:chExt cx='200' cy='100'/></a:xfrm></a:grpSpPr><a:sp>" +
                   place("spPr", 0, 0, 100, 50) + "<a:ln w='127000'>" + solid("FF0000") + "</a:ln></a:spPr>" + text +
                   "</a:sp>" + shown + "<a:grpSp>" +
                   place("grpSpPr", 0, 50, 200, 50, "<a:chOff x='0' y='0'/><a:chExt cx='4' cy='1'/>") +
                   "</a:grpSpPr><a:cxnSp>" + place("spPr", 0, 0, 1, 1) + "<a:prstGeom prst='rtTriangle'/>" +
                   solid("0000FF") + "</a:spPr></a:cxnSp></a:grpSp></x:lockedCanvas>")));
    EXPECT_NEAR(word("title").x, 82, 0.1);
    EXPECT_NEAR(word("title").y, 72 + 2 * 10.47, 0.1);
    EXPECT_EQ(firstBounds(Drawn::picture), "272 72 200 100");
    EXPECT_EQ(graphics::textOf(onPage(drawn(Drawn::path).at(1))), "M472 172 L472 272 L372 172 Z");
}

TEST_F(DrawingsTest, ShapesBecomePaths) {
    // Worked out from the formulas of each form.
    const auto form = [](const std::string& geometry) { return anchored(shape(geometry + solid("0000FF"))); };
    const std::string arrowType =
        "<v:shapetype id='t' coordsize='100,100' adj='50,20' path='m,l@0,#1,,100xe'><v:formulas>"
        "<v:f eqn='sum width 0 #0'/></v:formulas></v:shapetype>";
    const std::pair<std::string, std::string> cases[] = {
        {form("<a:prstGeom prst='unknown'/>"), "M100 200 L300 200 L300 300 L100 300 Z"},
        {form("<a:xfrm flipV='1'/><a:prstGeom prst='triangle'><a:avLst><a:gd name='adj' fmla='val "
              "25000'/></a:avLst></a:prstGeom>"),
         "M100 200 L150 300 L300 200 Z"},
        {form("<a:prstGeom prst='corner'/>"), "M100 200 L150 200 L150 250 L300 250 L300 300 L100 300 Z"},
        {form("<a:prstGeom prst='upArrow'/>"),
         "M150 300 L150 250 L100 250 L200 200 L300 250 L250 250 L250 300 L200 300 Z"},
        {form("<a:custGeom><a:gdLst><a:gd name='x' fmla='*/ w 3 4'/></a:gdLst><a:pathLst><a:path><a:moveTo><a:pt x='x' "
              "y='t'/>"
              "</a:moveTo><a:arcTo wR='wd4' hR='hd2' stAng='3cd4' swAng='cd4'/></a:path></a:pathLst></a:custGeom>"),
         "M250 200 C277.61 200 300 222.39 300 250"},
        {vml(arrowType + "<v:shape type='#t' adj=',60' style='" + vmlPlace + "'/>"), "M100 200 L200 260 L100 300 Z"},
        {vml("<v:shape type='#_x0000_t5' adj='0' style='" + vmlPlace + "'/>"), "M100 300 L100 200 L300 300 Z"},
        {vml("<v:polyline points='10pt,0,30pt,5pt,20pt,40pt' style='position:absolute'/>"), "M82 72 L102 77 L92 112"},
        {anchored("<wpg:wgp><wpg:grpSpPr><a:xfrm rot='10800000'><a:chOff x='10' y='10'/><a:chExt cx='20' "
                  "cy='20'/></a:xfrm>" +
                  solid("00FF00") + "</wpg:grpSpPr>" +
                  shape("<a:xfrm><a:off x='10' y='10'/><a:ext cx='10' cy='5'/></a:xfrm><a:grpFill/>") + "</wpg:wgp>"),
         "M300 300 L200 300 L200 275 L300 275 Z"}};
    for (const auto& [run, path] : cases) {
        layOut(paragraph(run));
        EXPECT_EQ(firstPath(), path) << run;
    }
}

TEST_F(DrawingsTest, FillsAndLines) {
    const auto gradient = [](const std::string& direction) {
        return paragraph(
            anchored(shape("<a:gradFill><a:gsLst><a:gs pos='100000'><a:srgbClr val='0000FF'/></a:gs><a:gs "
                           "pos='0'><a:srgbClr val='FF0000'/></a:gs></a:gsLst>" +
                           direction + "</a:gradFill>")));
    };
    layOut(gradient("<a:lin ang='5400000'/>") + gradient("") +
           paragraph(vml("<v:rect stroked='f' fillcolor='red' style='" + vmlPlace +
                         "'><v:fill type='gradient' color2='blue' focus='100%'/></v:rect>")));
    ASSERT_EQ(drawn(Drawn::path).size(), 3u);
    for (const Drawn& fill : drawn(Drawn::path)) {
        ASSERT_TRUE(fill.state.brush.gradient());
        const Gradient& gradient = *fill.state.brush.gradient();
        EXPECT_NEAR(gradient.x0, gradient.x1, 0.01);
        EXPECT_EQ((gradient.y0 < gradient.y1 ? gradient.stops.front() : gradient.stops.back()).color, 0x0000FF);
    }

    layOut(paragraph(anchored(shape("<a:prstGeom prst='bentConnector2'/><a:ln w='50800'>" +
                                    solid("FF0000", "<a:lumMod val='50000'/><a:alpha val='40000'/>") +
                                    "<a:prstDash val='dash'/><a:tailEnd type='triangle'/></a:ln>"))));
    const std::vector<Drawn> paths = drawn(Drawn::path);
    ASSERT_EQ(paths.size(), 2u);
    EXPECT_EQ(firstPath(), "M100 200 L300 200 L300 294");
    EXPECT_NEAR(paths[0].state.pen.color, 0x80, 1);
    EXPECT_EQ(paths[0].state.pen.alpha, 102);
    EXPECT_EQ(paths[0].state.pen.dashStyle, IKwRenderer::customDashes);
    EXPECT_EQ(boundsText(onPage(paths[1])), "294 288 12 12");
}

TEST_F(DrawingsTest, TheNewerFormOfADrawingGoesFirst) {
    const std::string style =
        "<wps:style><a:fillRef idx='1'><a:srgbClr val='FFFF00'/></a:fillRef><a:fontRef idx='minor'>"
        "<a:srgbClr val='008000'/></a:fontRef></wps:style>";
    const std::string half = "<wp14:sizeRelH relativeFrom='page'><wp14:pctWidth>50000</wp14:pctWidth></wp14:sizeRelH>";
    layOut(paragraph("<mc:AlternateContent><mc:Choice Requires='wps'>" +
                     anchored(shape("", style + textBox(paragraph("new"))), half) + "</mc:Choice><mc:Fallback>" +
                     run("old") + "</mc:Fallback></mc:AlternateContent>"));
    EXPECT_EQ(pages.at(0).text(), "new");
    EXPECT_EQ(firstBounds(), "100 200 306 100");
    EXPECT_EQ(drawn(Drawn::path).at(0).state.brush.color1, 0x00FFFF);
    EXPECT_EQ(drawn(Drawn::run).at(0).state.brush.color1, 0x008000);
}

TEST_F(DrawingsTest, APlaceInPercentCountsFromItsOwnMargin) {
    const auto position = [](const std::string& axis, const std::string& margin, const std::string& share) {
        const std::string start = "<wp:position" + axis + " relativeFrom='", end = "</wp:position" + axis + ">";
        return "<mc:AlternateContent><mc:Choice Requires='wp14'>" + start + margin + "'><wp14:pctPos" + axis +
               "Offset>" + share + "</wp14:pctPos" + axis + "Offset>" + end + "</mc:Choice><mc:Fallback>" + start +
               "page'><wp:posOffset>0</wp:posOffset>" + end + "</mc:Fallback></mc:AlternateContent>";
    };
    std::string box = anchored(shape(solid("FFFF00")));
    const std::size_t from = box.find("<wp:positionH"), end = box.find("<wp:wrapNone");
    box.replace(from, end - from, position("H", "rightMargin", "50000") + position("V", "bottomMargin", "25000"));
    layOut(paragraph(box));
    EXPECT_EQ(firstBounds(), "576 738 200 100");
}

TEST_F(DrawingsTest, SmartArtShowsItsStoredShapes) {
    addFile(
        "word/diagrams/drawing.xml",
        "<dsp:drawing><dsp:spTree><dsp:sp><dsp:spPr><a:xfrm><a:off x='127000' y='0'/><a:ext cx='1270000' "
        "cy='635000'/></a:xfrm>" +
            solid("FFFF00") + "<a:ln w='127000'>" + solid("FF0000") +
            "</a:ln></dsp:spPr><dsp:txBody><a:bodyPr lIns='0'/><a:p><a:r><a:rPr sz='1100'/><a:t>step</a:t></a:r></a:p>"
            "</dsp:txBody></dsp:sp></dsp:spTree></dsp:drawing>");
    const std::string named = "<dgm:extLst><a:ext><dsp:dataModelExt relId='" +
                              relate("diagramDrawing", "diagrams/drawing.xml") + "'/></a:ext></dgm:extLst>";
    for (const std::string& data : {named, ""s}) {
        addFile("word/diagrams/data.xml", "<dgm:dataModel>" + data + "</dgm:dataModel>");
        layOut(paragraph(inLine(300, 216, "<dgm:relIds r:dm='" + relate("diagramData", "diagrams/data.xml") + "'/>")) +
               paragraph("behind"));
        EXPECT_EQ(firstBounds(), "82 72 100 50");
        EXPECT_NEAR(word("step").x, 82, 0.1);
        EXPECT_NEAR(word("behind").y, 82.47 + 216, 0.1);
    }
}

TEST_F(DrawingsTest, ARightAlignedBoxThatIsWiderThanItsCellBeginsThere) {
    std::string box = anchored(shape(solid("FFFF00")));
    const std::size_t from = box.find("<wp:positionH"), end = box.find("<wp:wrapNone");
    box.replace(from, end - from, "<wp:positionH relativeFrom='column'><wp:align>right</wp:align></wp:positionH>");
    box.insert(box.find("<wp:anchor") + 10, " layoutInCell='1'");
    for (const auto& [width, bounds] : {std::pair(2000, "72 72 200 100"), {6000, "172 72 200 100"}}) {
        layOut(cells(width, {paragraph(box)}));
        EXPECT_EQ(firstBounds(), bounds);
    }
}

TEST_F(DrawingsTest, AFrameDoesNotMoveWhatItsTextPlacesOnThePage) {
    layOut("<w:p><w:pPr><w:framePr w:w='2000' w:vAnchor='page' w:hAnchor='page' w:x='6000' w:y='8000'/></w:pPr>" +
           anchored(shape(solid("FFFF00"))) + "<w:r><w:t>frame</w:t></w:r></w:p>" + paragraph("behind"));
    EXPECT_EQ(firstBounds(), "100 200 200 100");
    EXPECT_NEAR(word("frame").x, 300, 0.1);
}

TEST_F(DrawingsTest, AWatermarkFillsItsBox) {
    layOut(paragraph(vml("<v:shape type='#_x0000_t136' fillcolor='silver' style='" + vmlPlace +
                         "'><v:fill opacity='.5'/><v:textpath style='font-size:1pt' string='DRAFT'/></v:shape>")));
    EXPECT_EQ(pages.at(0).text(), "DRAFT");
    EXPECT_EQ(drawn(Drawn::run).at(0).state.brush.alpha1, 128);
    EXPECT_EQ(firstBounds(), "100 200 200 100");
}

TEST_F(DrawingsTest, ShapesOfTheMenuHaveTheirOwnForm) {
    const graphics::Box room = graphics::Box{100, 200, 200, 100}.grown(50);  // also for what controls curves
    std::set<std::string> forms{"M100 200 L300 200 L300 300 L100 300 Z"};
    std::istringstream names(
        "decagon dodecagon pie chord blockArc teardrop halfFrame corner diagStripe noSmoking sun moon "
        "lightningBolt gear6 gear9 funnel leftUpArrow leftRightUpArrow curvedRightArrow curvedLeftArrow "
        "curvedUpArrow curvedDownArrow circularArrow leftRightArrowCallout upDownArrowCallout "
        "quadArrowCallout mathPlus mathMinus mathMultiply mathDivide mathEqual mathNotEqual "
        "flowChartPunchedCard flowChartPunchedTape flowChartCollate flowChartOnlineStorage "
        "flowChartMagneticTape flowChartMagneticDrum flowChartDisplay flowChartDelay irregularSeal1 "
        "irregularSeal2 ribbon ribbon2 ellipseRibbon ellipseRibbon2 horizontalScroll verticalScroll wave "
        "doubleWave");
    for (std::string name; names >> name;) {
        layOut(paragraph(anchored(shape("<a:prstGeom prst='" + name + "'/>" + solid("0000FF")))));
        EXPECT_TRUE(forms.insert(firstPath()).second) << name;
        EXPECT_TRUE(room.contains(onPage(drawn(Drawn::path).at(0)).bounds())) << name;
    }
}

TEST_F(DrawingsTest, BadDrawingsLeaveTheText) {
    for (const bool floats : {false, true}) {
        std::string blocks = paragraph("inmost");
        for (int depth = 0; depth < 60; ++depth) {
            const std::string box = shape("", textBox(blocks, "<wps:bodyPr wrap='none'><a:spAutoFit/></wps:bodyPr>"));
            blocks = paragraph(floats ? anchored(box) : inLine(100, 100, box));
        }
        layOut(blocks);
        EXPECT_EQ(countOf("inmost"), 1u);
    }
    std::string runs =
        vml("<v:shape coordsize='0,0' path='m@9,#99l99999999999,-qx1,1ae,,,,,ar0,0,0,0,0,0,0,0xe'><v:formulas>"
            "<v:f eqn='prod 1 1 0'/></v:formulas><v:textpath string=' '/></v:shape>");
    for (const std::string name : {"cloudCallout", "star5", "uturnArrow", "hexagon", "leftBrace", "circularArrow",
                                   "curvedUpArrow", "ellipseRibbon", "gear6", "mathMultiply", "moon", "noSmoking"})
        for (const double size : {0.0, -5.0, 1e8})
            runs += inLine(size, size,
                           shape("<a:prstGeom prst='" + name +
                                 "'><a:avLst><a:gd name='adj1' fmla='val -2147483648'/>"
                                 "</a:avLst></a:prstGeom>" +
                                 solid("000000")));
    layOut(paragraph(runs) + paragraph("behind"));
    EXPECT_EQ(countOf("behind"), 1u);
}

}  // namespace
}  // namespace folioport::layout
