/*
 * Loads packages put together in memory and checks how their parts are found, decoded, ordered and
 * shared, and what is reported when one is missing or broken. The fixture's helpers rewrite a set
 * of parts into another form with the same meaning, so that a test can convert both and compare
 * the pixels. The last test works on PartCache alone, without a package.
 */
#include <future>

#include "platform/text/utf8.h"
#include "tests/components/xps/XpsTest.h"

namespace folioport::xps {
namespace {

class XpsPackage : public XpsTest {
protected:
    std::string pixelsOf(const XpsParts& parts) const {
        EXPECT_EQ(convert(parts, "out.png"), "");
        return magick_.pixels("out.png");
    }

    // Only parts that start with '<' are taken for markup and converted; fonts and pictures keep
    // their bytes.
    static XpsParts inUtf16(XpsParts parts) {
        for (auto& [name, bytes] : parts) {
            if (!bytes.starts_with('<')) continue;
            // The byte order mark goes first, because the units are stored in the byte order of
            // the machine.
            const std::u16string units = u'\uFEFF' + toUtf16(bytes);
            bytes.assign(reinterpret_cast<const char*>(units.data()), 2 * units.size());
        }
        return parts;
    }

    // Cuts each part into twelve pieces named "[0].piece" to "[11].last.piece". More than ten are
    // needed for the order of the names to differ from that of the numbers.
    static XpsParts inPieces(const XpsParts& whole) {
        constexpr std::size_t count = 12;  // "[10]" sorts before "[2]"
        XpsParts pieces = whole;
        pieces.clear();
        for (const auto& [name, bytes] : whole) {
            for (std::size_t i = 0; i < count; ++i) {
                // A piece ends where the next one starts, so nothing is lost to rounding: of 30
                // bytes the first gets 0 to 2, the second 2 to 5. A part shorter than twelve bytes
                // gives some empty pieces.
                const std::size_t start = bytes.size() * i / count, end = bytes.size() * (i + 1) / count;
                pieces[name + "/[" + std::to_string(i) + (i + 1 < count ? "].piece" : "].last.piece")] =
                    bytes.substr(start, end - start);
            }
        }
        return pieces;
    }
};

TEST_F(XpsPackage, PiecesAndUtf16GiveTheSamePixels) {
    const XpsParts parts = sheet();
    const std::string pixels = pixelsOf(parts);
    EXPECT_EQ(largestDifference(pixelsOf(inPieces(parts)), pixels), 0);
    EXPECT_EQ(largestDifference(pixelsOf(inUtf16(parts)), pixels), 0);
}

// The sequence names b.fdoc first, so its page leads although its part was added last. Sizes come
// in millimetres: 288 by 48 units of 1/96 inch are 76.2 by 12.7.
TEST_F(XpsPackage, HandsOverThePagesOfAllDocumentsInOrder) {
    // Long enough to put the root element of one page more than 5000 bytes into its part.
    const std::string longComment = "<!--" + std::string(5000, 'x') + "-->";
    XpsParts parts({page("", "Width='96' Height='192'"), longComment + page("<Path/>", "Width='192' Height='96'")});
    // The Width of 1 given here must not win over the page's own 288. The prefix on the elements
    // must not matter either.
    parts["b/b.fdoc"] =
        "<x:FixedDocument xmlns:x='x'><x:PageContent Source='C%20d.fpage' Width='1'/></x:FixedDocument>";
    // Reached from 'C%20d.fpage' by decoding the blank, ignoring case and starting from the folder
    // of b.fdoc.
    parts["b/c d.fpage"] = page("<Path/>" + longComment, "Width='288' Height='48'");
    parts["a.fdseq"] =
        "<FixedDocumentSequence><DocumentReference Source='/b/b.fdoc'/><DocumentReference "
        "Source='a.fdoc'/></FixedDocumentSequence>";
    const auto pages = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    file_->SetDocumentRenderer(pages);
    ASSERT_EQ(load(inUtf16(parts)), S_OK);

    const PageSize expected[] = {{76.2, 12.7}, {25.4, 50.8}, {50.8, 25.4}};
    // Has to hold before the loop, which uses the page number as an index into the expected sizes.
    ASSERT_EQ(pages->PagesCount(), std::ssize(expected));
    for (std::int32_t number = 0; number < pages->PagesCount(); ++number) {
        PageSize size;
        pages->GetPageSize(number, size);
        EXPECT_NEAR(size.width, expected[number].width, 1e-9);
        EXPECT_NEAR(size.height, expected[number].height, 1e-9);
    }
}

TEST_F(XpsPackage, TellsWhyItFails) {
    const std::pair<std::string, std::string> reasons[] = {{"_rels/.rels", "the package has no sequence of documents"},
                                                           {"a.fdseq", "the package has no sequence of documents"},
                                                           {"a.fdoc", "the package lacks its document a.fdoc"}};
    for (const auto& [missing, reason] : reasons) {
        // Built anew each round, so that just one part is missing at a time.
        XpsParts parts({page("")});
        parts.erase(missing);
        EXPECT_EQ(load(parts), errorFileFormat);
        EXPECT_EQ(file_->LastError(), reason);
    }
    // An empty list of pages still gives a sequence and a document, so loading gets as far as
    // counting the pages.
    EXPECT_EQ(load(XpsParts(std::vector<std::string>())), errorFileFormat);
    EXPECT_EQ(file_->LastError(), "the document has no pages");
    EXPECT_NE(file_->SaveToFile(magick_ / "out.xps", magick_.folder(), ""), S_OK);
    EXPECT_EQ(file_->LastError(), "XPS can't be written");
}

TEST_F(XpsPackage, ABadPageFailsOnlyTheSaveThatWantsIt) {
    XpsParts missing({page(""), page("")}), damaged({page(""), "<FixedPage><Path"});
    // Moves the second page's bytes into a last piece numbered 1. Piece 0 doesn't exist, so the
    // part is incomplete.
    missing["Pages/2.fpage/[1].last.piece"] = missing.extract("Pages/2.fpage").mapped();
    for (const XpsParts& parts : {missing, damaged}) {
        // Page numbers in the options start at 0, those in the messages at 1: the broken page is 1
        // here and "page 2" below.
        EXPECT_EQ(convert(parts, "first.png", "<Options><DocumentPages><Page>0</Page></DocumentPages></Options>"), "");
        const std::string failure = convert(parts, "whole.pdf");
        EXPECT_NE(failure.find("page 2: "), failure.npos) << failure;
        // A save that fails must not leave a partial file behind.
        EXPECT_FALSE(exists(magick_ / "whole.pdf"));
    }
}

TEST_F(XpsPackage, ThreadsShareFontsAndPictures) {
    ASSERT_EQ(load(sheet()), S_OK);
    const auto draw = [&] {
        const auto taker = make<graphics::NotingRenderer>();
        EXPECT_EQ(file_->DrawPage(0, *taker, {}), S_OK);
        return taker->elements;
    };
    auto other = std::async(std::launch::async, draw);
    // Draws on this thread before waiting for the other one, so that both can be at work on the
    // same page at once.
    const std::vector<Drawn> ours = draw(), theirs = other.get();
    // Compares the font pointers, not the contents: both threads must have been given the same
    // objects.
    EXPECT_TRUE(std::ranges::equal(ours, theirs, {}, &Drawn::font, &Drawn::font));
    EXPECT_TRUE(std::ranges::equal(ours, theirs, {}, &Drawn::pixels, &Drawn::pixels));
}

// The size of a text is its cost. "cc" brings the total to 6, above 5, and "aa" goes although it
// was asked for after "bb": age counts from the making, not from the last use. So "aa" is made
// twice and "bb" once. "too large" costs 9 and is still kept while it is the newest, so its second
// request makes nothing.
TEST(XpsPartCache, ForgetsTheOldestBeyondItsCapacity) {
    PartCache<std::string> cache(5, [](const std::string& text) { return text.size(); });
    std::string made;
    for (const std::string key : {"aa", "bb", "aa", "cc", "bb", "aa", "too large", "too large"})
        cache.get(key, [&] { return made += key, std::make_shared<std::string>(key); });
    EXPECT_EQ(made, "aabbccaatoo large");

    const auto held = cache.get("too large", [] { return nullptr; });
    cache.get("aa", [] { return std::make_shared<std::string>("aa"); });
    ASSERT_TRUE(held);
    // While someone holds an entry, the cache finds it again, even after newer ones have used up
    // the capacity. Had it been made anew, the result would be null.
    EXPECT_EQ(cache.get("too large", [] { return nullptr; }), held);
}

}  // namespace
}  // namespace folioport::xps
