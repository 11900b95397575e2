#include <sys/stat.h>

#include "components/html/reader/HtmlReader.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/encodePicture.h"
#include "platform/files/files.h"
#include "tests/components/html/css/stylesOf.h"
#include "tests/components/html/reader/HtmlReaderTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::html {
namespace {

TEST_F(HtmlReaderTest, ReadsOnlyPicturesInThePagesFolder) {
    const std::filesystem::path outside = addFile("x.gif", gif);
    addFile("in/sub/a b.gif", gif);
    addFile("in/x.svg", "<svg/>");
    create_symlink(outside, source() / "in/link.gif");
    ASSERT_EQ(mkfifo((source() / "in/pipe.gif").c_str(), 0600), 0);
    load("<img src=../x.gif alt=1><img src='" + outside.string() +
             "' alt=2><img src=link.gif alt=3><img src=pipe.gif alt=4><img src=x.svg alt=5>"
             "<img src=http://a.example/x.gif alt=6><img src='sub/a%20b.gif?x' alt=7>"
             "<img alt=8 src='data:image/gif;base64," +
             encodeBase64(gif) + "'>",
         "in/page.html");
    EXPECT_EQ(marked(0), "12345{6>\"http://a.example/x.gif\"}<7 2x1><8 2x1>");
}

TEST_F(HtmlReaderTest, SizesPictures) {
    addFile("a.gif", gif);
    load(
        "<img src=a.gif width=100><img src=a.gif height=100><img src=a.gif width=10 height=30>"
        "<img src=a.gif style='width:50%'><img src=a.gif width=5000><img src=a.gif width=100 height=5000>"
        "<img src=a.gif style='width:100%;max-width:80px'><img src=a.gif height=100 style='max-width:50%'>"
        "<b style='display:inline-block;width:40px'><img src=a.gif style='width:100%'></b>");
    EXPECT_EQ(marked(0), "< 100x50>< 200x100>< 10x30>< 311x155>< 623x311>< 19x951>< 80x40>< 200x100>< 40x20>");

    load(
        "<style>img{width:80px;height:80px}</style><img src=a.gif style='object-fit:cover'><img src=a.gif "
        "style='object-fit:contain'><img src=a.gif style='height:auto;max-height:10px'>");
    EXPECT_EQ(marked(0), "< 80x80>< 80x40>< 20x10>");
    const RtfShape& cropped = *std::get<std::unique_ptr<RtfShape>>(paragraph(0).Items.at(0));
    EXPECT_EQ(cropped.Picture->GoalWidth, 160 * twipsPerPixel);
    EXPECT_EQ(cropped.Picture->CropLeft, 40 * twipsPerPixel);

    load(
        "<img src=a.gif style='width:80px;aspect-ratio:1'><img src=a.gif style='height:40px;aspect-ratio:4 / 1'><img "
        "src=a.gif style='width:80px;aspect-ratio:auto 1/1'>");
    EXPECT_EQ(marked(0), "< 80x80>< 160x40>< 80x40>");
}

TEST_F(HtmlReaderTest, TurnsPhotosAsTheCameraWasHeld) {
    using namespace std::string_literals;
    std::string jpeg = graphics::encodeJpeg({Picture::gray, 16, 8, std::string(128, 'a')});
    jpeg.insert(2,
                "\xFF\xE1\0\x22"
                "Exif\0\0MM\0*\0\0\0\x08\0\1\1\x12\0\3\0\0\0\1\0\6\0\0\0\0\0\0"s);
    addFile("a.jpg", jpeg);
    addFile("broken.jpg", jpeg.substr(0, 200));
    load("<img src=a.jpg><img src=a.jpg style=image-orientation:none><img src=broken.jpg>");
    EXPECT_EQ(marked(0), "< 8x16>< 16x8>< 16x8>");
    const auto bytesOf = [&](std::size_t item) {
        return readFile(std::get<std::unique_ptr<RtfShape>>(paragraph(0).Items.at(item))->Picture->File.path());
    };
    EXPECT_TRUE(graphics::pictureInfo(bytesOf(0))->orientation.isUpright());
    EXPECT_EQ(bytesOf(1), jpeg);
}

TEST_F(HtmlReaderTest, ShowsAPictureThatWaitsForAScriptOnce) {
    addFile("a.gif", gif);
    load(
        "<img src=data: data-src=a.gif alt=1><noscript><img src=a.gif></noscript>"
        "<noscript><img src=b.gif alt=2></noscript><picture><img data-src=b.gif alt=2></picture>"
        "<noscript><img src=a.gif alt=3></noscript>");
    EXPECT_EQ(marked(0), "<1 2x1>2<3 2x1>");
}

TEST_F(HtmlReaderTest, ReadsAnArchiveInItsCharset) {
    load(
        "Content-Type: multipart/related; boundary=b\r\n\r\n--b\r\nContent-Type: text/html; charset=koi8-r\r\n\r\n"
        "\xC4\xC1<img src=cid:a>\r\n--b\r\nContent-ID: <a>\r\nContent-Transfer-Encoding: base64\r\n\r\n" +
            encodeBase64(gif) + "\r\n--b--\r\n",
        "page.mht");
    EXPECT_EQ(marked(0), "да< 2x1>");
}

TEST_F(HtmlReaderTest, RefusesAPageOfFrames) {
    const auto file = addFile("a.htm", "<title>a</title><frameset rows='*,9'><frame src=b.htm><noframes>x</frameset>");
    EXPECT_EQ(component->LoadFromFile(file, newPivot(), ""), errorFileFormat);
    EXPECT_EQ(component->LastError(), "the page only shows other pages in frames");
}

TEST_F(HtmlReaderTest, JoinsTheItemsOfABook) {
    const auto item = [&](const std::string& name, const std::string& content) {
        return BookItem{name, addFile(name, "<html><head><title>no</title></head><body>" + content + "</body></html>")};
    };
    addFile("q.gif", gif);
    addFile("../outside.gif", gif);
    const std::vector<BookItem> items{
        item("cover.xhtml", "<svg viewBox='0 0 2 1'><image width='2' x:href='p.gif'/></svg>"),
        item("t/a b.xhtml",
             "<ol><li id='n1'><a href='b.xhtml#n1'>a</a><a href='../p.gif'>p</a><a href='../q.gif'>q</a></li></ol>"),
        {"lost.xhtml"},
        item("t/b.xhtml",
             "<ol><li id='n1'><a href='a%20b.xhtml#n1'>b</a><a href='a b.xhtml'>c</a>"
             "<img src='../../outside.gif' alt='d'/></li></ol>"),
        {"p.gif", addFile("p.gif", gif)}};
    ASSERT_EQ(component->LoadBook(source(), items, {"Title", "A; B", "ru"}, newPivot()), S_OK);
    readPivot();
    ASSERT_EQ(body.size(), 5u);
    EXPECT_EQ(marked(0), "[target1]< 623x311>");
    EXPECT_EQ(marked(1), "[target2][target3]{a>\\l \"target4\"}{p>\\l \"target5\"}q");
    EXPECT_EQ(marked(2), "[missing: lost.xhtml]");
    EXPECT_EQ(marked(3), "[target6][target4]{b>\\l \"target3\"}{c>\\l \"target2\"}d");
    EXPECT_EQ(marked(4), "[target5]< 2x1>");
    EXPECT_EQ(plainText(paragraph(3).ListText), "1.\t");
    for (std::size_t index = 0; index < body.size(); ++index)
        EXPECT_EQ(format(index).PageBreakBefore.isOn(), index > 0);
    EXPECT_EQ(model->Information.Title + model->Information.Author + model->Information.Language, "TitleA; Bru");

    EXPECT_EQ(component->LoadBook(source(), {{"lost.xhtml"}}, {}, newPivot()), errorUnexpected);

    // A title that is drawn, with its words for the blind.
    const std::string title = "<h1 style='position:absolute;left:-999em'>Title</h1>";
    ASSERT_EQ(component->LoadBook(source(), {item("1", "<p>a</p>" + title), item("2", title + "<img src='a.svg'/>")},
                                  {}, newPivot()),
              S_OK);
    EXPECT_EQ(readPivot(), "a\nTitle");

    // A plate that floats has a page of its own.
    const std::string plate = "<div style='float:left;width:50%'>plate</div>";
    ASSERT_EQ(
        component->LoadBook(source(), {item("1", plate), item("2", plate), item("3", "<p>a</p>")}, {}, newPivot()),
        S_OK);
    EXPECT_EQ(readPivot(), "plate\n\nplate\n\na");
    EXPECT_TRUE(format(3).PageBreakBefore.isOn() && format(4).PageBreakBefore.isOn());
}

TEST_F(HtmlReaderTest, LeadsEveryLinkOfABookSomewhere) {
    const std::vector<BookItem> items{
        {"a", addFile("a", "<p><a href='b#lost'>1</a><a href='b#page'>2</a><a href='c'>3</a></p>")},
        {"b", addFile("b", "<p>b<i id='page' hidden=''/><a href='a#lost'>4</a></p>")},
        {"c", addFile("c", "RIFF....WEBP")}};
    ASSERT_EQ(component->LoadBook(source(), items, {}, newPivot()), S_OK);
    readPivot();
    EXPECT_EQ(marked(0), R"([target1]{1>\l "target2"}{2>\l "target3"}{3>\l "target4"})");
    EXPECT_EQ(marked(1), R"([target5][target2]b[target3]{4>\l "target1"})");
    EXPECT_EQ(marked(2), "[target4][picture: c]");
}

// One tree stands for two whose elements have the same addresses.
TEST_F(HtmlReaderTest, StylesEachPageOfABookAnew) {
    MadeResources book;
    book.files = {{"a/sheet", "div{float:left}"}, {"b/sheet", "div{display:none}"}};
    const PageTree page("<link rel=stylesheet href=sheet><div>" + std::string(1000, 'x') + "</div>seen");
    HtmlReader reader(newPivot(), [] {});
    reader.beginBook({}, {});
    for (const char* name : {"a/page", "b/page"}) reader.addPage(page, name, book, [](std::int32_t) {});
    reader.finish();
    EXPECT_EQ(readPivot(), std::string(1000, 'x') + "\nseen\nseen");
}

TEST_F(HtmlReaderTest, MeansAddressesFromTheBaseOrThePlaceOnTheWeb) {
    addFile("sub/a.gif", gif);
    addFile("../a.gif", gif);
    const std::string content = "<a href='b#c'>1</a><img src=a.gif alt=2><img src=sub/a.gif alt=3>";
    const auto archived = [](const std::string& place) {
        return "Content-Type: text/html\nContent-Location: " + place + "\n\n";
    };
    const std::array<std::string, 3> cases[] = {
        {"page.html", "<base href=sub/>", R"({1>"sub/b#c"}<2 2x1><3 2x1>)"},
        {"page.html", "<base href=../>", R"({1>"../b#c"}2<3 2x1>)"},
        {"page.html", "<base href=javascript:x/>", "12<3 2x1>"},
        {"page.html", "<base href=http://h/d/p>", R"({1>"http://h/d/b#c"}{2>"http://h/d/a.gif"}<3 2x1>)"},
        {"page.mht", archived("http://h/p"), R"({1>"http://h/b#c"}{2>"http://h/a.gif"}{3>"http://h/sub/a.gif"})"},
        {"page.mht", archived("file:///C:/p.htm"), R"({1>"b#c"}23)"},
        {"page.mht", archived("http://page.invalid/p.html"), R"({1>"b#c"}23)"}};
    for (const auto& [name, start, expected] : cases) {
        load(start + content, name);
        EXPECT_EQ(marked(0), expected) << start;
    }
}

TEST_F(HtmlReaderTest, RepeatsNoLongTextOfThePage) {
    const std::string text(10'000, 'x');
    EXPECT_EQ(load("<svg><title>" + text + "</title><image/><image/></svg>"), text);
    load("<a href='http://h/" + text + "'>a</a>");
    EXPECT_EQ(marked(0), "a");
}

TEST_F(HtmlReaderTest, GivesEachItemItsShareAndStartsAfreshAfterACancel) {
    struct : ProgressListener {
        std::vector<std::int32_t> heard;
        bool cancels = true;
        void OnProgress(std::int32_t, std::int32_t progress) override { heard.push_back(progress); }
        void OnProgressEx(std::int32_t, std::int32_t progress, std::int16_t& cancel) override {
            cancel = cancels && progress > 0;
        }
    } listener;
    const Subscription subscription = component->Subscribe(listener);
    const std::vector<BookItem> items(4, {"a", addFile("a", "<p>a</p>")});
    EXPECT_EQ(component->LoadBook(source(), items, {}, newPivot()), E_ABORT);
    EXPECT_TRUE(is_empty(pivot()));
    listener.cancels = false;
    listener.heard.clear();
    EXPECT_EQ(component->LoadBook(source(), items, {}, pivot()), S_OK);
    EXPECT_EQ(listener.heard, (std::vector{0, 250'000, 500'000, 750'000, 1'000'000}));
    EXPECT_EQ(readPivot(), "a\na\na\na");

    std::string notes;
    for (int note = 0; note < 1000; ++note) notes += "<div style='border:1px solid'><ul><li>a</li></ul></div>";
    listener.heard.clear();
    EXPECT_EQ(component->LoadBook(source(), {{"b", addFile("b", "<body>" + notes + "</body>")}, items[0]}, {}, pivot()),
              S_OK);
    EXPECT_EQ(std::ranges::count(listener.heard, 500'000), 1);
}

TEST_F(HtmlReaderTest, SurvivesDamagedPages) {
    addFile("a.gif", gif);
    const std::string content =
        "<style>td{padding:5%;width:30%} p.a{margin:-9em 99%;text-indent:-5em;line-height:0}</style><h1 id='a'>a</h1>"
        "<table border='1'><col span='2' width='9'/><tr><td rowspan='0' colspan='2'><p class='a'>b&shy; <img "
        "src='a.gif' width='90%'/></p></td><td><ol start='-1'><li dir='rtl'> c <br/></li></ol></td></tr><tr><td>"
        "<table><tr><td><hr/><a href='#a'>d </a></td></tr></table></td></tr></table><pre> e\n</pre><math><mfrac><mi>f"
        "</mi><mn>2</mn></mfrac></math><svg viewBox='0 0 1 1'><image width='1e9' href='a.gif'/></svg>";
    fuzz({content, "<?xml version='1.0'?><html><body>" + content + "</body></html>"}, 60,
         [&](std::string_view page) { load(page); });
}

}  // namespace
}  // namespace folioport::html
