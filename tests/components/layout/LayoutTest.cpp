#include "tests/components/layout/LayoutTest.h"

#include <future>

#include "interfaces/IOfficeFOFile.h"
#include "platform/object/create.h"

namespace folioport::layout {
namespace {

std::vector<Word> wordsOf(const std::vector<graphics::NotingRenderer::Element>& elements, std::size_t page) {
    std::vector<Word> words;
    bool inWord = false;
    for (const auto& element : elements) {
        const graphics::Matrix toPoints = element.state.transform.then(graphics::Matrix::scaling(72 / 25.4, 72 / 25.4));
        for (const Glyph& glyph : element.glyphs) {
            const std::string text = element.text.substr(glyph.textStart, glyph.textLength);
            const graphics::Point place = toPoints({glyph.x, glyph.y});
            if (text == " " || text == "\t") {
                inWord = false;
                continue;
            }
            if (!inWord || std::abs(place.y - words.back().y) > 0.01 || std::abs(place.x - words.back().right) > 2) {
                words.push_back({"", place.x, place.y, place.x, page});
            }
            inWord = true;
            words.back().text += text;
            words.back().right = toPoints({glyph.x + glyph.advance, glyph.y}).x;
        }
    }
    return words;
}

}  // namespace

std::string Page::text() const {
    std::string all;
    for (const Word& word : words) all += (all.empty() ? "" : " ") + word.text;
    return all;
}

void LayoutTest::finishDocument(const std::string& body, const std::string& section) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:rFonts w:ascii='Calibri' w:hAnsi='Calibri'/><w:sz w:val='22'/>" +
            runDefaults + "</w:rPr></w:rPrDefault></w:docDefaults>" + styles);
    add("word/settings.xml", "settings", "w:settings",
        settings + "<w:compat>" + compatibility + "<w:compatSetting w:name='compatibilityMode' w:val='" +
            std::to_string(mode) + "' w:uri='http://schemas.microsoft.com/office/word'/></w:compat>");
    finishPackage(body + sectionProperties(section));
}

std::string LayoutTest::drawingXmlOf(const std::string& body, const std::string& section) {
    finishDocument(body, section);
    std::string xml;
    const auto component = create<IOfficeFOFile>("COfficeFOFile");
    EXPECT_EQ(component ? component->GetFOXml(pivot(), xml) : errorUnexpected, S_OK);
    return xml;
}

const std::vector<Page>& LayoutTest::layOut(const std::string& body, const std::string& section) {
    finishDocument(body, section);
    std::queue<DrawingXmlPiece> pieces;
    const auto put = [&](std::string text, double share) { pieces.push({std::move(text), share}); };
    EXPECT_EQ(create<IOfficeFOFile>("COfficeFOFile")->WriteFOXml(pivot(), put), S_OK);
    return layOutXml(std::move(pieces));
}

const std::vector<Page>& LayoutTest::layOutXml(std::queue<DrawingXmlPiece> pieces) {
    struct Listener : ViewerListener {
        Listener(const std::queue<DrawingXmlPiece>& pieces, std::vector<std::size_t>& unread)
            : pieces(pieces), unread(unread) {}
        void OnCompletePage() override { unread.push_back(pieces.size()); }
        void OnComplete(HRESULT result) override { end.set_value(result); }

        const std::queue<DrawingXmlPiece>& pieces;
        std::vector<std::size_t>& unread;
        std::promise<HRESULT> end;
    } listener(pieces, unread);
    unread.clear();
    const auto recorded = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    const auto viewer = create<IKwOfficeViewer>("CKwOfficeViewer");
    if (!recorded || !viewer) throw std::runtime_error("a component of the layout can't be loaded");
    const Subscription subscription = viewer->Subscribe(listener);
    pieces.emplace();
    viewer->SetDrawingXmlSource([&] {
        DrawingXmlPiece piece = std::move(pieces.front());
        pieces.pop();
        return piece;
    });
    viewer->SetCommandRenderer(recorded);
    EXPECT_EQ(viewer->Start() == S_OK ? listener.end.get_future().get() : errorUnexpected, S_OK)
        << viewer.as<IKwLastError>()->LastError();

    pages.clear();
    for (std::int32_t number = 0; number < recorded->PagesCount(); ++number) {
        graphics::NotingRenderer taker;
        recorded->DrawPage(number, taker);
        std::erase_if(taker.elements, [](const auto& each) { return each.text == "_top"; });  // every document has it
        std::vector<Word> words = wordsOf(taker.elements, number);
        pages.push_back(
            {taker.Width() * 72 / 25.4, taker.Height() * 72 / 25.4, std::move(taker.elements), std::move(words)});
    }
    return pages;
}

Word LayoutTest::word(const std::string& text) const {
    for (const Page& page : pages) {
        const auto found = std::ranges::find(page.words, text, &Word::text);
        if (found != page.words.end()) return *found;
    }
    ADD_FAILURE() << "no page has the word " << text;
    return {};
}

std::size_t LayoutTest::countOf(const std::string& text) const {
    std::size_t count = 0;
    for (const Page& page : pages) count += std::ranges::count(page.words, text, &Word::text);
    return count;
}

std::string LayoutTest::run(const std::string& text, const std::string& properties) {
    return "<w:r><w:rPr>" + properties + "</w:rPr><w:t xml:space='preserve'>" + text + "</w:t></w:r>";
}

std::string LayoutTest::paragraph(const std::string& text, const std::string& properties) {
    return "<w:p><w:pPr>" + properties + "</w:pPr>" + (text.empty() || text.starts_with('<') ? text : run(text)) +
           "</w:p>";
}

std::string LayoutTest::paragraphs(int count, const std::string& prefix, const std::string& properties) {
    std::string all;
    for (int i = 1; i <= count; ++i) all += paragraph(prefix + std::to_string(i), properties);
    return all;
}

std::string LayoutTest::lines(int count, const std::string& prefix) {
    std::string all;
    for (int i = 1; i <= count; ++i) all += (i > 1 ? "<w:r><w:br/></w:r>" : "") + run(prefix + std::to_string(i));
    return all;
}

std::string LayoutTest::sectionProperties(const std::string& content) {
    const auto unlessGiven = [&](const std::string& element) {
        return content.find(element.substr(0, element.find(' '))) == std::string::npos ? element : "";
    };
    return "<w:sectPr>" + unlessGiven("<w:pgSz w:w='12240' w:h='15840'/>") +
           unlessGiven(
               "<w:pgMar w:top='1440' w:right='1440' w:bottom='1440' w:left='1440' w:header='720' w:footer='720'/>") +
           content + "</w:sectPr>";
}

std::string LayoutTest::field(const std::string& instruction, const std::string& result) {
    return "<w:fldSimple w:instr='" + instruction + "'>" + (result.empty() ? "" : run(result)) + "</w:fldSimple>";
}

}  // namespace folioport::layout
