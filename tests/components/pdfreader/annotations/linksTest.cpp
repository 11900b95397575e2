/*
 * Checks how link destinations, file names, actions and the outline are read from PDF objects. The
 * first tests parse single objects and compare the result with a text or a path. The later ones
 * open whole files, where links are hit by position, names are looked up in the catalog and
 * outline entries refer to each other in rings.
 */
#include <gtest/gtest.h>

#include "tests/components/pdfreader/PdfText.h"

namespace folioport::pdfreader {
namespace {

// Gives the page, the kind, then left, bottom, right, top and zoom, and last the three change
// flags as digits for left, top and zoom. The names are indexed by the enum's value, so their
// order must be that of the enum.
std::string described(const std::optional<LinkDestination>& place) {
    if (!place) return "none";
    constexpr std::array kinds{"XYZ", "Fit", "FitH", "FitV", "FitR", "FitB", "FitBH", "FitBV"};
    return format("{0:d} {1:s} {2:.1g} {3:.1g} {4:.1g} {5:.1g} {6:.1g} {7:d}{8:d}{9:d}", place->pageNumber,
                  kinds[static_cast<int>(place->kind)], place->left, place->bottom, place->right, place->top,
                  place->zoom, place->changeLeft, place->changeTop, place->changeZoom);
}

// Page numbers in the file count from 0, so 5 becomes 6, and one too large stops at the greatest
// int. In /XYZ a null leaves that value unchanged: "null 700 null" sets only the flag for top,
// 010. /FitH without a usable number becomes /Fit, but /FitR with three of its four numbers is
// refused.
TEST(Links, ReadsDestinations) {
    const std::pair<const char*, const char*> cases[] = {
        {"[5 /Fit]", "6 Fit 0 0 0 0 0 000"},
        {"[0 /XYZ null 700 null]", "1 XYZ 0 0 0 700 0 010"},
        {"[0 /XYZ 1 2 1.5]", "1 XYZ 1 0 0 2 1.5 111"},
        {"[0 /FitBV 7]", "1 FitBV 7 0 0 0 0 000"},
        {"[0 /FitR 1 2 3 4]", "1 FitR 1 2 3 4 0 000"},
        {"[99999999999 /FitH (abc)]", "2147483647 Fit 0 0 0 0 0 000"},
        {"[0 /XYZ /Foo]", "none"},
        {"[0 /FitR 1 2 3]", "none"},
        {"[(page) /Fit]", "none"},
        {"[0]", "none"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(described(LinkDestination::fromArray(parsed(text))), expected);
}

// A first part of one letter is a drive and a longer one a server, while a doubled slash at the
// start means neither. In the escaped case the parsed string is /one\/name, where the backslash
// keeps the second slash from being a separator. /DOS is preferred to /F.
TEST(Links, FileSpecificationsBecomePaths) {
    const std::pair<const char*, const char*> cases[] = {
        {"(/c/docs/a.pdf)", R"(c:\docs\a.pdf)"},
        {"(/c)", "c:"},
        {"(/server/share/a.pdf)", R"(\\server\share\a.pdf)"},
        {"(//x/y)", R"(\x\y)"},
        {R"((/one\\/name))", R"(\one/name)"},
        {"<< /F (b/c) >>", R"(b\c)"},
        {"<< /F (b) /DOS (a) >>", "a"},
    };
    for (const auto& [text, path] : cases) EXPECT_EQ(LinkAction::fileSpecPath(parsed(text)), path);
}

// Exactly one slash joins base and address, except after a base that ends in "?". A colon marks an
// absolute address only when no slash comes before it: "mailto:x" stays as it is, "/a:b" is
// joined.
TEST(Links, RelativeUrisJoinTheBase) {
    const std::array<const char*, 3> cases[] = {{"/dir/", "/page.html", "/dir/page.html"},
                                                {"/dir", "page.html", "/dir/page.html"},
                                                {"/dir", "/a:b", "/dir/a:b"},
                                                {"/find?", "x", "/find?x"},
                                                {"/dir", "mailto:x", "mailto:x"},
                                                {"", "/x", "/x"}};
    for (const auto& [base, uri, joined] : cases)
        EXPECT_EQ(LinkAction::fromActionDict(parsed(format("<< /S /URI /URI ({0:s}) >>", uri)), base)
                      .value()
                      .as<LinkURI>()
                      ->uri,
                  joined);
}

TEST(Links, ReadsTheOtherActions) {
    const auto action = [](const std::string& entries) {
        return LinkAction::fromActionDict(parsed("<<" + entries + ">>"));
    };
    EXPECT_EQ(action("/S /GoToR /F (a.pdf) /D /there").value().as<LinkGoToR>()->place.namedDestination, "there");
    EXPECT_EQ(action("/S /Launch /Win << /F (a) /P (-b) >>").value().as<LinkLaunch>()->parameters, "-b");
    EXPECT_EQ(action("/S /Named /N /NextPage").value().as<LinkNamed>()->name, "NextPage");
    EXPECT_EQ(action("/S /Movie /T (film)").value().kind(), LinkAction::Kind::movie);
    // An action of an unknown type is still an action and keeps its type's name.
    EXPECT_EQ(action("/S /JavaScript").value().as<LinkUnknown>()->type, "JavaScript");
    // Each of these lacks something it cannot do without: a file, a complete destination, a string
    // for the address or a name for the type.
    for (const char* invalid : {"/S /Launch", "/S /GoToR /D /there", "/S /GoTo /D [0]", "/S /URI /URI /x", "/S (URI)"})
        EXPECT_FALSE(action(invalid)) << invalid;
}

TEST(Links, APageHasItsValidLinksAndTheLastIsHit) {
    // Of the four links only two are kept, as the second has no action and the last no rectangle.
    const PdfDocument document = opened(onePageFile(
        "/Annots [<< /Subtype /Link /Rect [50 50 0 0] /Dest <FEFF00E4> >> << /Subtype /Link /Rect [0 0 99 99] >>"
        "  << /Subtype /Link /Rect [40 40 60 60] /A << /S /URI /URI (a) >> >> 7 << /Subtype /Link /Dest /x >>]",
        {}, "/URI << /Base (http://host) >> /Names << /Dests << /Names [<FEFF00E4> [2 0 R /Fit]] >> >>"));
    const PdfLinkList links = document.pageLinks(1).value();
    EXPECT_EQ(links.count(), 2);
    // The point (45, 50) lies in both kept links, and the later one is taken. The dropped link
    // covers (70, 70) but must not be hit.
    EXPECT_EQ(links.actionAt(45, 50)->as<LinkURI>()->uri, "http://host/a");
    EXPECT_FALSE(links.anyAt(70, 70));
    // The corner (0, 0) still belongs to the first link. Its name has to match the key in the name
    // tree, which leads to the page by reference.
    const auto place = document.catalog().namedDestination(links.actionAt(0, 0)->as<LinkGoTo>()->namedDestination);
    EXPECT_EQ(document.catalog().pageNumberOf(place.value().pageRef.value()), 1);
    EXPECT_FALSE(document.pageLinks(2));
}

// "!" marks an entry with an action and "+" one that starts open; the children follow in
// parentheses, which are there even when empty.
std::string titlesOf(const std::vector<PdfOutlineItem>& items) {
    std::string titles;
    for (const PdfOutlineItem& item : items)
        titles +=
            item.title + (item.action ? "!" : "") + (item.startsOpen ? "+" : "") + "(" + titlesOf(item.children) + ")";
    return titles;
}

TEST(Outline, HasEachEntryOnce) {
    // The entries are objects 3 to 7. Object 4 has 3 as its child and 6 has itself, but both were
    // already read and are left out. Object 6 has a number for a title and so shows an empty one.
    // /Last is object 4, so its /Next, object 7, is not followed.
    const PdfDocument document =
        opened(onePageFile("",
                           {"<< /Title <FEFF0416D83DDE00> /Count 2 /First 5 0 R /Next 4 0 R /Dest [2 0 R /Fit] >>",
                            "<< /Title (\\200) /Count -3 /First 3 0 R /Next 7 0 R >>", "<< /Title (a) /Next 6 0 R >>",
                            "<< /Title 5 /First 6 0 R /Next 5 0 R >>", "<< /Title (behind the last) >>"},
                           "/Outlines << /First 3 0 R /Last 4 0 R >>"));
    EXPECT_EQ(titlesOf(document.catalog().outline().items()), "Ж😀!+(a()())•()");
}

TEST(Outline, IsCutWhereItGetsTooDeep) {
    // The first entry is object 3, and each has the following object as its child: with no items
    // yet, the first one points to 0 + 4.
    std::vector<std::string> items;
    while (items.size() < 2000) items.push_back(format("<< /First {0:d} 0 R >>", items.size() + 4));
    const PdfDocument document = opened(onePageFile("", items, "/Outlines << /First 3 0 R >>"));
    // Only 500 of the 2000 levels remain, which also bounds the recursion in titlesOf().
    EXPECT_EQ(titlesOf(document.catalog().outline().items()), std::string(500, '(') + std::string(500, ')'));
}

}  // namespace
}  // namespace folioport::pdfreader
