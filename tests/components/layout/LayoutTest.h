#pragma once

#include <queue>
#include <vector>

#include "interfaces/IKwOfficeViewer.h"
#include "tests/document/DocxPackageTest.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::layout {

/// Characters between blanks, on one base line. Lengths are points.
struct Word {
    std::string text;
    double x = 0, y = 0, right = 0;
    std::size_t page = 0;  // from 0
};

struct Page {
    double width = 0, height = 0;                             // points
    std::vector<graphics::NotingRenderer::Element> elements;  // in millimetres, as they were drawn
    std::vector<Word> words;

    /// The words in the order of drawing, with blanks between them.
    std::string text() const;
};

/// Lays out a body of WordprocessingML through both components, piece by piece. Unless a test says otherwise: Letter,
/// margins of 72 points, Calibri 11, single spacing, mode 15.
///
/// Most expected numbers are worked out from the rules in docs/layout.md, so they follow when a rule changes: a line of
/// Calibri 11 has 10.47 above its base line and 2.96 below. Those that were measured in Word say so, and stay.
class LayoutTest : public document::DocxPackageTest {
protected:
    /// `section` is what the last w:sectPr has beyond paper and margins, or in their place.
    const std::vector<Page>& layOut(const std::string& body, const std::string& section = "");
    /// The same for a text that one of the components could have written.
    const std::vector<Page>& layOutXml(std::queue<DrawingXmlPiece> pieces);
    void finishDocument(const std::string& body, const std::string& section);
    std::string drawingXmlOf(const std::string& body, const std::string& section = "");

    /// The first such word of the last layout; the test fails without one.
    Word word(const std::string& text) const;
    std::size_t countOf(const std::string& text) const;

    static std::string run(const std::string& text, const std::string& properties = "");
    /// A text that begins with "<" is the paragraph's markup.
    static std::string paragraph(const std::string& text, const std::string& properties = "");
    /// Paragraphs of one line: "PREFIX1", "PREFIX2" …
    static std::string paragraphs(int count, const std::string& prefix = "p", const std::string& properties = "");
    /// The markup of such lines in one paragraph.
    static std::string lines(int count, const std::string& prefix = "l");
    static std::string sectionProperties(const std::string& content = "");
    static std::string field(const std::string& instruction, const std::string& result = "");

    int mode = 15;
    std::string compatibility;  // more children of w:compat
    std::string settings;       // and of w:settings
    std::string runDefaults;    // of the default w:rPr
    std::string styles;         // and of w:styles
    std::vector<Page> pages;
    std::vector<std::size_t> unread;  // pieces of the text, when each page was there
};

}  // namespace folioport::layout
