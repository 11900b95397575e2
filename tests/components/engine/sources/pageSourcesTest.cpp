#include <algorithm>
#include <atomic>
#include <future>
#include <thread>

#include "interfaces/IKwOfficeMenu.h"
#include "tests/components/engine/sources/SourceTest.h"

namespace folioport::engine {
namespace {

using Words = std::vector<std::string>;

std::string lines(const std::string& name, int count) {
    std::string text;
    for (int number = 0; number < count; ++number) text += name + std::to_string(number) + "\n";
    return text;
}

TEST_F(SourceTest, LaysDocumentsOverEachOther) {
    addParsed(lines("a", 10));
    addParsed(lines("b", 4));
    addParsed(lines("wide", 6));
    addParsed(lines("d", 3));
    struct Case {
        std::string sources;
        std::int32_t pagesCount;
        std::string pages;  // from the first on, also those that aren't counted
        double width;       // of the first page
    };
    for (const auto& [sources, pagesCount, pages, width] : {
             Case{"<Source id='0'/><Source id='1'/>", 10, "a0 a1 a2 a3 a4 a5 a6 a7 a8 a9", 210},
             Case{"<Source id='0' endpage='3'/><Source id='2'/>", 6, "a0 a1 a2 a3 wide4 wide5", 297},
             Case{"<Source id='1' endpage='2'/>", 2, "b0 b1 b2", 210},
             Case{"<Source id='3' startpage='5'/>", 0, "", 0},
             Case{"<Source id='0' startpage='5' endpage=' 7 pages'/>", 7, "- - - - - a5 a6 a7", 0},
             Case{"<Source id='99'/><Other id='0'/><Source id='3'/><Source/>", 10, "d0 d1 d2 a3 a4 a5 a6 a7 a8 a9",
                  210},
         }) {
        const auto multi = create<IKwXMLOfficeSource>("CKwXMLMultiOfficeSource");
        SourceLog silent;
        const Subscription subscription = multi->Subscribe(silent);
        multi->SetOfficeFilesCache(cache_);
        EXPECT_EQ(multi->Open("<R><MultiSource><SingleSource>" + sources + "</SingleSource></MultiSource></R>"), S_OK);
        EXPECT_EQ(source_->Open("<Any>" + sources + "</Any>"), S_OK) << reason();
        EXPECT_EQ(heard_.take(), (Words{"watermark", "complete"}));
        EXPECT_TRUE(silent.take().empty());
        for (const auto& source : {source_, multi}) {
            EXPECT_EQ(source->GetState(), IKwOfficeFile::parsed);
            EXPECT_EQ(source->GetPageCount(), pagesCount) << sources;
            std::string shown;
            for (std::int32_t page = 0; page < 12; ++page) {
                const std::string text = textOn(*source, page);
                shown += (page > 0 ? " " : "") + (text.empty() ? "-" : text);
            }
            while (shown.ends_with("-")) shown.resize(shown.size() - std::min<std::size_t>(shown.size(), 2));
            EXPECT_EQ(shown, pages) << sources;
            double ownWidth = 0, height = 0;
            EXPECT_EQ(source->GetPageSize(0, ownWidth, height), S_OK);
            EXPECT_EQ(ownWidth, width);
            EXPECT_EQ(height, width > 0 ? 297 : 0);
        }
    }
}

TEST_F(SourceTest, TellsOfDocumentsThatAreStillParsed) {
    addParsed(lines("a", 2));
    const auto slow = add("wait 300\n" + lines("b", 4), ".txt");
    slow->StartParse();
    slow->SuspendParse();
    ASSERT_EQ(source_->Open("<S><Source id='0'/><Source id='1'/></S>"), S_OK);
    EXPECT_EQ(source_->GetState(), IKwOfficeFile::parsing);
    EXPECT_EQ(source_->SetWatermark("early"), S_OK);
    slow->ResumeParse();
    ASSERT_TRUE(heard_.waitFor("complete"));
    EXPECT_EQ(source_->GetState(), IKwOfficeFile::parsed);
    EXPECT_EQ(source_->GetPageCount(), 5);

    Words events = heard_.take();
    // Three pages lie beyond those of the other document; several may come at once.
    EXPECT_GE(std::ranges::count(events, "page"), 1);
    EXPECT_LE(std::ranges::count(events, "page"), 3);
    EXPECT_EQ(std::ranges::count(events, "watermark"), 1);
    ASSERT_GE(events.size(), 3u);
    EXPECT_EQ(Words(events.end() - 3, events.end()), (Words{"progress 1000000", "watermark", "complete"}));
    std::erase_if(events, [](const std::string& event) { return !event.starts_with("progress "); });
    std::int32_t reached = 500'000;
    for (const std::string& event : events) {
        EXPECT_GT(std::stoi(event.substr(9)), reached);
        reached = std::stoi(event.substr(9));
    }

    EXPECT_EQ(source_->SetWatermark("late"), S_OK);
    EXPECT_EQ(heard_.take(), Words{"watermark"});
    source_->Close();
    EXPECT_EQ(source_->SetWatermark("closed"), S_OK);
    EXPECT_TRUE(heard_.take().empty());
    EXPECT_EQ(source_->GetState(), IKwOfficeFile::closed);
    EXPECT_EQ(source_->GetPageCount(), 0);
    EXPECT_EQ(source_->Watermark(), "closed");
}

TEST_F(SourceTest, PassesACancelOnToTheDocument) {
    const auto document = add("wait 50\n" + lines("a", 4) + "stuck\n", ".txt");
    document->StartParse();
    heard_.cancel = 1;
    EXPECT_EQ(source_->Open("<S><Source id='0'/></S>"), S_OK);
    while (document->Status() == IKwOfficeFile::parsing) std::this_thread::yield();
    EXPECT_EQ(document->Status(), IKwOfficeFile::opened);
}

TEST_F(SourceTest, EndsAtADocumentWhoseParseHasFailed) {
    addParsed("one\ntwo\n");
    const auto broken = add("fail 80040305\n", ".txt");
    parse(*broken);
    addParsed("three\nfour\nfive\n");
    AddParam error;
    EXPECT_EQ(broken->GetAddParam("LASTERROR", error), S_OK);
    EXPECT_EQ(error, AddParam(errorPassword));
    EXPECT_EQ(source_->Open("<S><Source id='0'/><Source id='1'/><Source id='2'/></S>"), errorPassword);
    EXPECT_EQ(reason(), "the script ends in a failure");
    EXPECT_EQ(lastErrorId(), 1);
    AddParam untouched = 7;
    source_->GetAddParam("lasterrorid", untouched);
    EXPECT_EQ(untouched, AddParam(7));
    EXPECT_EQ(source_->GetPageCount(), 2);
    EXPECT_EQ(textOn(*source_, 1), "two");
    EXPECT_NE(source_->GetState(), IKwOfficeFile::parsed);
    EXPECT_TRUE(heard_.take().empty());

    broken->CloseFile();
    broken->GetAddParam("LastError", error);
    EXPECT_EQ(error, AddParam(S_OK));
    source_->Close();
    EXPECT_EQ(lastErrorId(), -1);

    // One that fails later is only told of.
    const auto late = add("wait 50\nfail 80040304\n", ".txt");
    late->StartParse();
    EXPECT_EQ(source_->Open("<S><Source id='0'/><Source id='3'/></S>"), S_OK);
    EXPECT_TRUE(heard_.waitFor("error"));
    EXPECT_NE(source_->GetState(), IKwOfficeFile::parsed);
}

struct BrokenSheet : IKwPrintDevice {
    std::int32_t DpiX() const override { return 0; }
    std::int32_t DpiY() const override { return 0; }
    std::int32_t SheetWidth() const override { return 100; }
    std::int32_t SheetHeight() const override { return 100; }
    std::int32_t PrintableWidth() const override { return 100; }
    std::int32_t PrintableHeight() const override { return 100; }
    std::int32_t OffsetX() const override { return 0; }
    std::int32_t OffsetY() const override { return 0; }
    HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>&, std::int32_t, std::int32_t, std::int32_t,
                       std::int32_t) override {
        return errorUnexpected;
    }
};

TEST_F(SourceTest, AnswersWhyAPageCannotBeShown) {
    addParsed("whole\n");
    addParsed("under\ntorn\n");
    ASSERT_EQ(source_->Open("<S><Source id='0'/><Source id='1'/></S>"), S_OK);
    Ref<IKwUncompressedVideoFrame> frame;
    ASSERT_EQ(source_->ReadPage(0, frame), S_OK);
    const auto isWhite = [&] { return std::ranges::all_of(frame->Buffer(), [](int byte) { return byte == 255; }); };
    EXPECT_FALSE(isWhite());
    EXPECT_EQ(lastErrorId(), -1);

    const auto target = frame;
    EXPECT_EQ(source_->DrawPage(1, target), errorFileFormat);
    EXPECT_EQ(reason(), "the page is torn");
    EXPECT_EQ(lastErrorId(), 1);
    EXPECT_EQ(source_->PrintPage(0, make<BrokenSheet>(), ""), E_INVALIDARG);
    EXPECT_EQ(reason(), "the printer tells no resolution");
    EXPECT_EQ(lastErrorId(), 0);
    EXPECT_EQ(source_->ReadPage(1, frame), errorFileFormat);
    EXPECT_FALSE(frame);
    EXPECT_EQ(source_->DrawPage(0, frame), E_INVALIDARG);

    // A page that no document has.
    frame = target;
    std::ranges::fill(frame->Buffer(), 0);
    EXPECT_EQ(source_->DrawPage(2, frame), S_OK);
    EXPECT_TRUE(isWhite());
    EXPECT_EQ(source_->ReadPage(2, frame), S_OK);
    EXPECT_FALSE(frame);
    EXPECT_EQ(source_->PrintPage(-1, make<BrokenSheet>(), ""), S_OK);
}

TEST_F(SourceTest, RefusesWhatIsNoDescription) {
    addParsed("one\n");
    const auto multi = create<IKwXMLOfficeSource>("CKwXMLMultiOfficeSource");
    for (const auto& [source, xml] : {std::pair{source_, "<S><Source"},
                                      {source_, ""},
                                      {multi, "<S><Source"},
                                      {multi, "<S><Source id='0'/></S>"},
                                      {multi, "<S><MultiSource/></S>"}}) {
        EXPECT_EQ(source->Open(xml), E_INVALIDARG) << xml;
        EXPECT_NE(source.as<IKwLastError>()->LastError(), "") << xml;
    }
    source_->Open("<S><Source id='0'/></S>");
    for (const auto& source : {source_, multi}) {
        EXPECT_TRUE(source->OfficeFilesCache());
        source->SetOfficeFilesCache({});
        EXPECT_EQ(source->Open("<S><MultiSource><SingleSource/></MultiSource></S>"), errorUnexpected);
        EXPECT_EQ(source.as<IKwLastError>()->LastError(), "there is no cache to take documents from");
    }
    EXPECT_EQ(source_->GetPageCount(), 1);  // without a cache nothing changes
}

TEST_F(SourceTest, OpensAndClosesWhileDocumentsAreParsed) {
    constexpr int documentCount = 3, rounds = 30;
    std::string description = "<S>";
    for (int id = 0; id < documentCount; ++id) {
        const auto document = add("progress 300000\n" + lines("page", 5), ".txt");
        document->SetWidth(30);
        document->SetHeight(30);
        description += "<Source id='" + std::to_string(id) + "'/>";
    }
    description += "</S>";
    std::atomic<int> events = 0;
    heard_.atEvent = [&] {
        const int number = ++events;
        if (number % 7 == 0) source_->Close();
        if (number % 11 == 0) source_->Open(description);
    };
    std::vector<std::future<void>> threads;
    for (int id = 0; id < documentCount; ++id) {
        threads.push_back(std::async(std::launch::async, [&, id] {
            const auto document = cache_->GetFile(id);
            for (int round = 0; round < rounds; ++round) {
                document->OpenFile(path(std::to_string(id) + ".txt"), {});
                parse(*document);
            }
        }));
    }
    for (int round = 0; round < rounds * 10; ++round) {
        source_->Open(description);
        if (round % 3 == 0) source_->Close();
        Ref<IKwUncompressedVideoFrame> frame;
        source_->ReadPage(source_->GetPageCount() - 1, frame);
    }
    for (const auto& thread : threads) thread.wait();
    EXPECT_GT(events, 0);

    heard_.take();
    heard_.atEvent = [&] { source_ = {}; };  // the only reference, inside its own Open()
    source_->Open(description);
    EXPECT_EQ(heard_.take(), Words{"watermark"});
}

TEST(Menu, ReachesEveryListenerInOrder) {
    struct Listener : MenuListener {
        Listener(Words& heard, std::string name) : heard(heard), name(std::move(name)) {}
        void Fire(const std::string& xml) override {
            heard.push_back(name + xml);
            if (name == "2") throw 2;
        }
        Words& heard;
        std::string name;
    };
    const auto menu = create<IKwOfficeMenu>("CKwOfficeMenu");
    EXPECT_EQ(menu->FireEvent("nobody"), S_OK);
    Words heard;
    Listener first(heard, "1"), second(heard, "2"), third(heard, "3");
    const Subscription subscriptions[] = {menu->Subscribe(first), menu->Subscribe(second), menu->Subscribe(third)};
    EXPECT_EQ(menu->Open("<Menu/>"), S_OK);
    EXPECT_EQ(menu->FireEvent("<Item/>"), S_OK);
    EXPECT_EQ(menu->FireEvent(""), S_OK);
    EXPECT_EQ(heard, (Words{"1<Item/>", "2<Item/>", "3<Item/>", "1", "2", "3"}));
}

}  // namespace
}  // namespace folioport::engine
