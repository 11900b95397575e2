#include <set>

#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/FullDisk.h"
#include "tests/Magick.h"
#include "tests/components/html/writer/SavingTest.h"
#include "tests/onOddDrive.h"

namespace folioport::html {
namespace {

class Files : public SavingTest {
protected:
    using Names = std::set<std::string>;

    Names namesIn(const std::string& subfolder = {}) const {
        Names names;
        for (const auto& entry : std::filesystem::directory_iterator(folder() / subfolder))
            names.insert(entry.path().filename());
        return names;
    }

    Magick magick;
    const std::string jpeg = magick.make("-size 8x8 xc:red", "red.jpg");
};

TEST_F(Files, EachPictureIsOneFileThatBrowsersShow) {
    const std::string gif = magick.make("-size 8x8 xc:lime", "lime.gif");
    const std::string metafile = graphics::encodeWmf(graphics::decodePicture(gif));
    const std::string markup =
        page(block(picture("a.jpg", jpeg, "A &amp; B") + picture("same.jpg", jpeg) + picture("b.gif", gif) +
                   picture("c.bmp", magick.make("-size 8x8 xc:blue", "blue.bmp")) +
                   picture("d.tif", magick.make("-size 8x8 xc:yellow", "yellow.tif")) + picture("e.wmf", metafile)),
             "a b#.html");
    EXPECT_TRUE(
        markup.starts_with("<p><img src='a%20b%23_files/image1.jpg' alt='A &amp; B' width='96' height='48'/>"
                           "<img src='a%20b%23_files/image1.jpg' alt='' width='96' height='48'/>"))
        << markup;
    EXPECT_EQ(namesIn("a b#_files"), (Names{"image1.jpg", "image2.gif", "image3.png", "image4.png", "image5.png"}));
    EXPECT_EQ(readFile(folder() / "a b#_files/image1.jpg"), jpeg);
    EXPECT_EQ(readFile(folder() / "a b#_files/image2.gif"), gif);
    EXPECT_EQ(magick.tell("'" + folder().string() + "'/a*_files/*.png -alpha off -depth 8", "%m %w %[hex:p{4,4}], "),
              "PNG 8 0000FF, PNG 8 FFFF00, PNG 192 00FF00, ");
}

TEST_F(Files, ACropShowsAPartAndADamagedPictureItsText) {
    const std::string bmp = magick.make("-size 8x8 xc:blue", "blue.bmp");
    const std::string body =
        block(picture("a.jpg", jpeg, "", "<a:srcRect l='50000'/>") + picture("b.bmp", bmp.substr(0, 60), "lost"));
    EXPECT_EQ(page(body),
              "<p><span class='crop' dir='ltr' style='width:96px;height:48px'>"
              "<img src='a_files/image1.jpg' alt='' width='192' height='48' style='left:-96px'/></span>lost</p>");
    std::string wide = picture("a.jpg", jpeg);
    wide.replace(wide.find("914400"), 6, "9144000");
    EXPECT_EQ(page(block(wide)),
              "<p><img src='a_files/image1.jpg' alt='' width='960' height='48' "
              "style='height:auto;aspect-ratio:960/48'/></p>");
    chapter(body);
    EXPECT_EQ(namesIn("Chapter1_files"), Names{"image1.jpg"});
}

TEST_F(Files, PicturesBesideOrInFrontOfTheTextFloatAndOthersPartIt) {
    const std::pair<const char*, const char*> cases[] = {
        {"behindDoc='0'><wp:wrapNone/>", "float:left"},
        {"behindDoc='1'><wp:wrapNone/>", "height='48'/>"},
        {"><wp:wrapSquare/>", "float:left"},
        {"><wp:wrapTopAndBottom/>", "display:block;margin:0'"},
    };
    for (const auto& [wrapping, style] : cases) {
        std::string anchored = picture("a.jpg", jpeg);
        anchored.replace(anchored.find("inline>"), 7, std::string("anchor ") + wrapping);
        anchored.replace(anchored.find("inline>"), 6, "anchor");
        EXPECT_NE(page(block(anchored + run("a"))).find(style), std::string::npos) << wrapping;
    }
}

class Places : public Files, public testing::WithParamInterface<bool> {
protected:
    void takeTogether();
};

void Places::takeTogether() {
    page(block(run("no picture")));
    EXPECT_EQ(namesIn(), (Names{"a.html", "pivot"}));
    create_directory(folder() / "a_files");
    writeFile(folder() / "a_files/own.png", "the user's");
    writeFile(folder() / "a_files/image7.png", "older");
    page(block(run("older")));

    const auto expectOlderOnes = [&] {
        EXPECT_EQ(readFile(folder() / "a.html"), whole);
        EXPECT_EQ(namesIn("a_files"), (Names{"image7.png", "own.png"}));
        EXPECT_EQ(namesIn(), (Names{"a.html", "a_files", "pivot"}));
    };
    const std::string body = block(picture("a.jpg", jpeg) + run(std::string(10'000, 'x')));
    finishPackage(body);
    for (const rlim_t room : {rlim_t{10}, rlim_t{5000}}) {  // for neither, and for the picture alone
        {
            const FullDisk full(room);
            EXPECT_EQ(component->SaveToFile(folder() / "a.html", pivot(), ""), errorFileAccess);
        }
        EXPECT_TRUE(component->LastError().starts_with((folder() / "a").string())) << component->LastError();
        expectOlderOnes();
    }
    {
        struct : ProgressListener {
            void OnProgressEx(std::int32_t, std::int32_t, std::int16_t& cancel) override { cancel = 1; }
        } canceller;
        const Subscription subscription = component->Subscribe(canceller);
        EXPECT_EQ(component->SaveToFile(folder() / "a.html", pivot(), ""), E_ABORT);
        expectOlderOnes();
    }

    create_directory(folder() / "a_files/image1.jpg");  // stops the exchange half way
    EXPECT_EQ(component->SaveToFile(folder() / "a.html", pivot(), ""), errorFileAccess);
    remove(folder() / "a_files/image1.jpg");
    expectOlderOnes();

    page(body);
    EXPECT_EQ(namesIn("a_files"), (Names{"image1.jpg", "own.png"}));
    EXPECT_EQ(namesIn(), (Names{"a.html", "a_files", "pivot"}));

    writeFile(folder() / "b_files", "no folder");
    create_directory_symlink(folder() / "a_files", folder() / "c_files");
    for (const char* name : {"b.html", "c.html"})
        EXPECT_EQ(component->SaveToFile(folder() / name, pivot(), ""), errorFileAccess);
    EXPECT_EQ(namesIn(), (Names{"a.html", "a_files", "b_files", "c_files", "pivot"}));
}

TEST_P(Places, AreTakenByPageAndFolderTogether) {
    if (!GetParam()) return takeTogether();
    if (!onOddDrive([this] { takeTogether(); })) GTEST_SKIP() << "this machine has no such drive to play";
}

INSTANTIATE_TEST_SUITE_P(OnOddDrives, Places, testing::Bool());

TEST_F(Files, ALongPageSharesStylesAndFindsItsBookmarks) {
    const std::string centre = "<w:jc w:val='center'/>";
    const auto link = [](const std::string& name) {
        return "<w:hyperlink w:anchor='" + name + "'>" + run(name) + "</w:hyperlink>";
    };
    const std::string longText(5 << 20, 'x');
    const std::string body =
        page(block(link("end") + link("nowhere"), centre) + block(run(longText)) + block(run("b"), centre) +
             block(run(longText)) + block("<w:bookmarkStart w:id='1' w:name='end'/>" + run("c"), centre));
    EXPECT_TRUE(body.starts_with("<p class='s1'><a href='#end'>end</a>nowhere</p>")) << body.substr(0, 200);
    EXPECT_TRUE(body.ends_with("<p class='s1'><span id='end'></span>c</p>")) << body.substr(body.size() - 200);
}

TEST_F(Files, AnArchiveHoldsThePageAndItsPictures) {
    page(block(run("größer ") + picture("a.jpg", jpeg)), "page.html");
    ASSERT_EQ(component->SaveToFile(folder() / "page.any", pivot(), "<Options><FileType>71</FileType></Options>"),
              S_OK);
    EXPECT_EQ(readFile(folder() / "page.any").find(folder().string()), std::string::npos);
    EXPECT_EQ(outputOf("cd '" + folder().string() + R"end(' && python3 -c "
import email
for part in email.message_from_bytes(open('page.any', 'rb').read()).get_payload():
    name = part['Content-Location'].split('/', 3)[3]
    print(part.get_content_type(), part.get_payload(decode=True) == open(name, 'rb').read())")end"),
              "text/html True\nimage/jpeg True\n");
}

}  // namespace
}  // namespace folioport::html
