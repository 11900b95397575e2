#include "tools/bench/samples/TwinPage.h"

#include <cstdio>

#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::tools {

using namespace graphics;

namespace {

Font twinFont() { return findFont("Liberation Serif", false, false); }

std::string numbersOf(std::span<const double> numbers) {
    std::string text;
    for (const double number : numbers) {
        char digits[32];
        text.append(digits, std::snprintf(digits, sizeof digits, "%.7g ", std::round(number * 1e4) / 1e4));
    }
    return text;
}

std::string componentsOf(std::int32_t color) {
    const Rgba rgba = Rgba::from(color, 255);
    return numbersOf(std::array{rgba.red / 255.0, rgba.green / 255.0, rgba.blue / 255.0});
}

std::string streamOf(const std::string& entries, std::string_view bytes) {
    return "<<" + entries + "/Length " + std::to_string(bytes.size()) + ">>\nstream\n" + std::string(bytes) +
           "\nendstream";
}

/// Numbers the objects of a PDF file and lists their places.
class PdfObjects {
public:
    static std::string referenceTo(std::size_t number) { return ' ' + std::to_string(number) + " 0 R"; }

    /// Answers a reference to it.
    std::string add(const std::string& object) {
        char entry[32];
        places_.append(entry, std::snprintf(entry, sizeof entry, "%010zu 00000 n \n", file_.size()));
        file_ += std::to_string(++count_) + " 0 obj\n" + object + "\nendobj\n";
        return referenceTo(count_);
    }
    /// Answers a dictionary that names them "R0", "R1" and so on.
    std::string addResources(const std::vector<std::string>& objects) {
        std::string names;
        for (std::size_t i = 0; i < objects.size(); ++i) names += "/R" + std::to_string(i) + add(objects[i]);
        return "<<" + names + ">>";
    }
    std::size_t count() const { return count_; }
    std::string file(const std::string& catalog) const {
        const std::string size = std::to_string(count_ + 1);
        return file_ + "xref\n0 " + size + "\n0000000000 65535 f \n" + places_ + "trailer\n<</Size " + size + "/Root" +
               catalog + ">>\nstartxref\n" + std::to_string(file_.size()) + "\n%%EOF\n";
    }

private:
    std::string file_ = "%PDF-1.4\n", places_;
    std::size_t count_ = 0;
};

}  // namespace

TwinPage::TwinPage(IKwRenderer& renderer, double width, double height)
    : renderer_(&renderer), width_(width), height_(height) {
    renderer.NewPage();
    renderer.SetWidth(width);
    renderer.SetHeight(height);
    content_ = "2.8346457 0 0 -2.8346457 0 ";  // points in a millimetre
    write({height / millimetresPerPoint}, "cm");
}

void TwinPage::save() {
    renderer_->BeginCommand(IKwRenderer::saved);
    write({}, "q");
}

void TwinPage::restore() {
    renderer_->EndCommand(IKwRenderer::saved);
    write({}, "Q");
}

void TwinPage::transform(const Matrix& m) {
    setTransform(*renderer_, m.then(transformOf(*renderer_)));
    write({m.a, m.b, m.c, m.d, m.e, m.f}, "cm");
}

void TwinPage::clip(const Path& path) {
    clipTo(*renderer_, path);
    writePath(path, "W n");
}

void TwinPage::fill(const Path& path, std::int32_t color, FillRule rule) {
    const bool evenOdd = rule == FillRule::evenOdd;
    renderer_->SetBrushColor1(color);
    drawPath(*renderer_, path, evenOdd ? IKwRenderer::fillEvenOdd : IKwRenderer::fillNonZero);
    content_ += componentsOf(color) + "rg ";
    writePath(path, evenOdd ? "f*" : "f");
}

void TwinPage::fill(const Path& path, const Gradient& g) {
    save();
    renderer_->SetBrushGradient(std::make_shared<Gradient>(g));
    drawPath(*renderer_, path, IKwRenderer::fillNonZero);
    writePath(path, "W n /R" + std::to_string(shadings_.size()) + " sh");
    restore();
    const std::string places = g.radial ? numbersOf(std::array{g.x0, g.y0, g.r0, g.x1, g.y1, g.r1})
                                        : numbersOf(std::array{g.x0, g.y0, g.x1, g.y1});
    shadings_.push_back(std::string("<</ShadingType ") + (g.radial ? "3" : "2") + "/ColorSpace/DeviceRGB/Coords[" +
                        places + "]/Extend[" + (g.extendStart ? "true " : "false ") + (g.extendEnd ? "true" : "false") +
                        "]/Function<</FunctionType 2/Domain[0 1]/N 1/C0[" + componentsOf(g.stops.front().color) +
                        "]/C1[" + componentsOf(g.stops.back().color) + "]>>>>");
}

void TwinPage::stroke(const Path& path, const CPen& pen) {
    renderer_->SetPenColor(pen.color);
    renderer_->SetPenSize(pen.size);
    renderer_->SetPenLineStartCap(pen.startCap);
    renderer_->SetPenLineJoin(pen.join);
    renderer_->SetPenMiterLimit(pen.miterLimit);
    renderer_->SetPenDashStyle(pen.dashStyle);
    renderer_->PenDashPattern(pen.dashPattern);
    renderer_->SetPenDashOffset(pen.dashOffset);
    drawPath(*renderer_, path, IKwRenderer::stroke);

    constexpr double inPdf[] = {0, 2, 1};  // of caps and of joins
    std::vector<double> dashes = pen.dashes();
    for (double& length : dashes) length *= millimetresPerPoint;
    content_ += componentsOf(pen.color) + "RG [" + numbersOf(dashes) + "] ";
    write({pen.dashOffset * millimetresPerPoint}, "d");
    write({pen.size}, "w");
    write({inPdf[pen.startCap]}, "J");
    write({inPdf[pen.join]}, "j");
    write({pen.miter()}, "M");
    writePath(path, "S");
}

void TwinPage::text(const std::string& text, double size, Point start) {
    renderer_->SetBrushColor1(0);
    renderer_->SetFontSize(size);
    for (ShapedRun& run : shapeText(twinFont(), size, text)) {
        for (Glyph& glyph : run.glyphs) {
            glyph.x += static_cast<float>(start.x);
            glyph.y += static_cast<float>(start.y);
        }
        renderer_->DrawGlyphs(run.view());
    }
    const double em = size * millimetresPerPoint;
    content_ += "0 0 0 rg BT /F 1 Tf ";
    write({em, 0, 0, -em, start.x, start.y}, "Tm (" + text + ") Tj ET");
}

void TwinPage::picture(const Picture& picture, const Box& box) {
    renderer_->DrawPicture(std::make_shared<Picture>(picture), box.x, box.y, box.width, box.height);
    content_ += "q ";
    write({box.width, 0, 0, -box.height, box.x, box.bottom()}, "cm /R" + std::to_string(images_.size()) + " Do Q");
    images_.push_back(streamOf("/Subtype/Image/ColorSpace/DeviceRGB/BitsPerComponent 8/Width " +
                                   std::to_string(picture.width) + "/Height " + std::to_string(picture.height) +
                                   (picture.format == Picture::file ? "/Filter/DCTDecode" : ""),
                               picture.bytes));
}

std::string TwinPage::pdfOf(std::span<const TwinPage> pages) {
    PdfObjects objects;
    const std::string program = objects.add(streamOf("", twinFont().file->bytes));
    const std::string descriptor =
        objects.add("<</Type/FontDescriptor/FontName/Twin/Flags 34/FontFile2" + program + ">>");
    const std::string font = objects.add(
        "<</Type/Font/Subtype/TrueType/BaseFont/Twin/Encoding/WinAnsiEncoding/FontDescriptor" + descriptor + ">>");

    std::size_t treeNumber = objects.count() + 1;
    for (const TwinPage& page : pages) treeNumber += page.shadings_.size() + page.images_.size() + 2;
    std::string kids;
    for (const TwinPage& page : pages) {
        std::string entries =
            "/MediaBox[0 0 " +
            numbersOf(std::array{page.width_ / millimetresPerPoint, page.height_ / millimetresPerPoint}) + "]";
        entries += "/Contents" + objects.add(streamOf("", page.content_));
        entries += "/Resources<</Font<</F" + font + ">>/Shading" + objects.addResources(page.shadings_);
        entries += "/XObject" + objects.addResources(page.images_) + ">>";
        kids += objects.add("<</Type/Page/Parent" + PdfObjects::referenceTo(treeNumber) + entries + ">>");
    }
    const std::string tree =
        objects.add("<</Type/Pages/Count " + std::to_string(pages.size()) + "/Kids[" + kids + "]>>");
    return objects.file(objects.add("<</Type/Catalog/Pages" + tree + ">>"));
}

void TwinPage::write(std::initializer_list<double> numbers, std::string_view operation) {
    ((content_ += numbersOf(numbers)) += operation) += '\n';
}

void TwinPage::writePath(const Path& path, std::string_view operation) {
    struct Writer {
        TwinPage& page;

        void moveTo(Point point) { page.write({point.x, point.y}, "m"); }
        void lineTo(Point point) { page.write({point.x, point.y}, "l"); }
        void curveTo(Point a, Point b, Point end) { page.write({a.x, a.y, b.x, b.y, end.x, end.y}, "c"); }
        void close() { page.write({}, "h"); }
    };
    path.visit(Writer{*this});
    write({}, operation);
}

}  // namespace folioport::tools
