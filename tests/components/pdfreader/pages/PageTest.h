#pragma once

#include <array>
#include <sstream>

#include <gtest/gtest.h>

#include "components/common/makeWhite.h"
#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/displayPage.h"
#include "interfaces/IKwDocumentPainter.h"
#include "interfaces/IPDFWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/graphics/drawing/NotingRenderer.h"
#include "tests/outputOf.h"

// Pages written as PDF text, and their colours on both roads: painted by us, and as a new PDF that mutool paints.

namespace folioport::pdfreader {

using Rgb = std::array<int, 3>;
inline constexpr Rgb white{255, 255, 255}, black{0, 0, 0}, gray{128, 128, 128}, red{255, 0, 0}, green{0, 255, 0},
    blue{0, 0, 255}, yellow{255, 255, 0};

/// The colour of the pixel whose lower left corner lies at this point of the turned page.
struct Probe {
    int x, y;
    Rgb color;
};

/// A page of 100 by 100 points. It has the font /F, Helvetica-Bold, unless its resources name fonts.
struct PageCase {
    std::string name;
    std::string content;  // object 3
    std::vector<Probe> probes;
    std::string resources;             // the entries of the dictionary
    std::vector<std::string> objects;  // from 4 on
    std::string pageEntries;           // they hold over the usual ones
    std::string catalogEntries;

    std::string file() const {
        std::vector all = objects;
        all.insert(all.begin(), streamText("", content));
        const bool namesFonts = resources.find("/Font <<") != std::string::npos;
        const std::string font = namesFonts ? "" : " /Font << /F << /Subtype /Type1 /BaseFont /Helvetica-Bold >> >>";
        return onePageFile(
            pageEntries + " /MediaBox [0 0 100 100] /Contents 3 0 R /Resources << " + resources + font + " >>", all,
            catalogEntries);
    }
};

/// A form over the whole page, unless its entries give another box.
inline std::string formText(const std::string& entries, std::string_view content) {
    return streamText(entries + " /Subtype /Form /BBox [0 0 100 100]", content);
}

/// A page at 72 dpi.
struct PagePixels {
    int width = 0, height = 0;
    std::string bytes;  // RGB

    Rgb at(int x, int y) const {
        const auto byte = [&](int i) -> int { return bytesOf(bytes)[3 * ((height - 1 - y) * width + x) + i]; };
        return {byte(0), byte(1), byte(2)};
    }
};

/// What `draw` gives to a painter.
inline PagePixels painted(int width, int height, auto draw) {
    PagePixels pixels{width, height};
    const auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    common::makeWhite(*frame, pixels.width, pixels.height);
    const auto painter = create<IKwDocumentPainter>("CKwDocumentPainter");
    painter->SetTarget(frame, 0, 0, pixels.width, pixels.height);
    draw(*painter);
    const std::span<const std::uint8_t> bgra = frame->Buffer();
    for (std::size_t i = 0; i < bgra.size(); i += 4)
        pixels.bytes += {char(bgra[i + 2]), char(bgra[i + 1]), char(bgra[i])};
    return pixels;
}

inline PagePixels paintedByUs(const PdfDocument& document) {
    const PdfPage& page = *document.page(1);
    int width = page.cropBoxWidth() + 0.5, height = page.cropBoxHeight() + 0.5;
    if (page.rotation() % 180 == 90) std::swap(width, height);
    DrawingContext context;
    return painted(width, height, [&](IKwRenderer& painter) { displayPage(document, 1, context, painter); });
}

inline void writeAsNewPdf(const PdfDocument& document, const std::filesystem::path& file) {
    const auto writer = create<IPDFWriter>("CPDFWriter");
    writer->CreatePDF();
    DrawingContext context;
    for (int page = 1; page <= document.pageCount(); ++page) {
        writer.as<IKwRenderer>()->NewPage();
        displayPage(document, page, context, *writer.as<IKwRenderer>());
    }
    ASSERT_EQ(writer->SaveToFile(file), S_OK) << writer->LastError();
}

inline PagePixels paintedByMutool(const std::filesystem::path& file) {
    const std::string picture = file.string() + ".ppm";
    outputOf("mutool draw -q -r 72 -o " + picture + " " + file.string() + " 1");
    const std::string ppm = readFile(picture);
    PagePixels pixels;
    std::istringstream(ppm.substr(2, 20)) >> pixels.width >> pixels.height;
    pixels.bytes = ppm.substr(ppm.size() - 3 * pixels.width * pixels.height);
    return pixels;
}

inline void expectProbes(const PagePixels& pixels, const std::vector<Probe>& probes, std::string_view road) {
    constexpr int tolerance = 3;
    for (const auto& [x, y, expected] : probes) {
        ASSERT_TRUE(x < pixels.width && y < pixels.height) << road << ": the page is too small";
        const Rgb found = pixels.at(x, y);
        EXPECT_TRUE(std::ranges::equal(found, expected, [](int a, int b) { return std::abs(a - b) <= tolerance; }))
            << road << " at " << x << ", " << y << ": " << testing::PrintToString(found) << " in place of "
            << testing::PrintToString(expected);
    }
}

inline void expectPages(const std::vector<PageCase>& cases) {
    const TemporaryFolder folder("");
    for (const PageCase& page : cases) {
        SCOPED_TRACE(page.name);
        const PdfDocument document = opened(page.file());
        expectProbes(paintedByUs(document), page.probes, "our picture");
        writeAsNewPdf(document, folder.path() / "new.pdf");
        expectProbes(paintedByMutool(folder.path() / "new.pdf"), page.probes, "our PDF");
    }
}

using Element = graphics::NotingRenderer::Element;

/// What a taker of this type gets of one kind.
inline std::vector<Element> elementsOf(const PdfDocument& document, Element::Kind kind,
                                       IKwRenderer::Taker type = IKwRenderer::recorder) {
    DrawingContext context;
    const auto taker = make<graphics::NotingRenderer>();
    taker->type = type;
    displayPage(document, 1, context, *taker);
    std::erase_if(taker->elements, [&](const Element& element) { return element.kind != kind; });
    return taker->elements;
}

inline std::vector<Element> elementsOf(const PageCase& page, Element::Kind kind,
                                       IKwRenderer::Taker type = IKwRenderer::recorder) {
    return elementsOf(opened(page.file()), kind, type);
}

/// The texts of all glyphs, with a dot for one that has none.
inline std::string textOfGlyphs(const PdfDocument& document) {
    std::string text;
    for (const Element& run : elementsOf(document, Element::run)) {
        for (const Glyph& glyph : run.glyphs)
            text += glyph.textLength == 0 ? "." : run.text.substr(glyph.textStart, glyph.textLength);
    }
    return text;
}

}  // namespace folioport::pdfreader
