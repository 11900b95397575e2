#include <map>
#include <set>
#include <thread>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFile.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/littleEndian.h"
#include "platform/text/utf8.h"
#include "tests/FullDisk.h"
#include "tests/components/dispatch/DispatchTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::dispatch {

namespace {

using namespace std::string_literals;

constexpr const char* streamName = "\5SummaryInformation";

std::string numbers(const std::vector<std::uint32_t>& list) {
    std::string bytes;
    for (const std::uint32_t number : list) appendNumber(bytes, number);
    return bytes;
}

std::string unicodeValue(const std::string& text) {
    std::string bytes = numbers({31, static_cast<std::uint32_t>(toUtf16(text).size() + 1)});
    for (const char16_t unit : toUtf16(text)) appendNumber(bytes, unit, 2);
    appendNumber(bytes, 0, 2);
    bytes.resize((bytes.size() + 3) / 4 * 4);
    return bytes;
}

const std::string codePage = numbers({2, 1252}), lastAuthor = numbers({30, 5}) + "J\xF6rg\0\0\0\0"s,
                  pages = numbers({3, 7});
/// Four properties, with the old title as the second, and some filling behind them.
const std::string stream = numbers({0xFFFE, 0x20006, 0, 0, 0, 0, 1}) + std::string(16, 'f') +
                           numbers({48, 84, 4, 1, 40, 2, 48, 8, 60, 14, 76}) + codePage + numbers({30, 4}) + "Old\0"s +
                           lastAuthor + pages + std::string(100, 'x');

class SummaryTest : public DispatchTest {
protected:
    HRESULT open(const std::string& content) { return document_->OpenFile(file("a.doc", content), {}); }
    std::string reason() const { return document_.as<IKwLastError>()->LastError(); }

    CompoundTree tree() const {
        const auto file = CompoundFile::open(path("a.doc"));
        return file->readTree().value();
    }
    /// Each property's type and value, as the file holds them.
    std::map<std::uint32_t, std::string> summary() const {
        const std::string stream = CompoundFile::open(path("a.doc"))->readStream(streamName).value();
        const std::string set = stream.substr(numberAt(stream, 44));
        EXPECT_EQ(set.size(), numberAt(set, 0));
        std::set<std::size_t> positions{set.size()};
        std::map<std::uint32_t, std::string> values;
        for (std::uint32_t index = 0; index < numberAt(set, 4); ++index)
            positions.insert(numberAt(set, 12 + 8 * index));
        for (std::uint32_t index = 0; index < numberAt(set, 4); ++index) {
            const std::uint32_t position = numberAt(set, 12 + 8 * index);
            values[numberAt(set, 8 + 8 * index)] = set.substr(position, *positions.upper_bound(position) - position);
        }
        return values;
    }

    Ref<IKwOfficeFile> document_ = create<IKwOfficeFile>("CKwOfficeFile");
};

TEST_F(SummaryTest, SettersReplaceOnlyTheirProperties) {
    const CompoundNotes notes{{1, 2, 3}, 4, 5, 6};
    const std::vector<CompoundEntry> entries{{streamName, stream},
                                             {"WordDocument", std::string(5000, 'w')},
                                             {"ObjectPool", "", true, {}, notes},
                                             {"_1", "", true, 2, notes},
                                             {"\1Ole", "short", false, 3}};
    ASSERT_EQ(open(makeCompoundFile(entries, notes)), S_OK);
    const std::vector<HRESULT> results{document_->SetTitle("Привет"),     document_->SetSubject("s"),
                                       document_->SetAuthor("A. Author"), document_->SetKeywords(""),
                                       document_->SetComments("c\nd"),    document_->SetRevisionNumber("12")};
    EXPECT_EQ(results, std::vector<HRESULT>(6, S_OK)) << reason();

    const std::map<std::uint32_t, std::string> expected{{1, codePage},
                                                        {2, unicodeValue("Привет")},
                                                        {3, unicodeValue("s")},
                                                        {4, unicodeValue("A. Author")},
                                                        {5, unicodeValue("")},
                                                        {6, unicodeValue("c\nd")},
                                                        {8, lastAuthor},
                                                        {9, unicodeValue("12")},
                                                        {14, pages}};
    EXPECT_EQ(summary(), expected);

    const CompoundTree after = tree();
    EXPECT_EQ(after.root.classId, notes.classId);
    ASSERT_EQ(after.entries.size(), entries.size());
    for (const CompoundEntry& entry : entries) {
        const auto found = std::ranges::find(after.entries, entry.name, &CompoundEntry::name);
        ASSERT_NE(found, after.entries.end()) << entry.name;
        EXPECT_TRUE(entry.name == streamName || found->content == entry.content) << entry.name;
        EXPECT_EQ(found->notes.modified, entry.notes.modified);
    }
}

TEST_F(SummaryTest, MakesAMissingStream) {
    for (const std::string& broken : {""s, "no properties"s}) {
        std::vector<CompoundEntry> entries{{"WordDocument", "w"}};
        if (!broken.empty()) entries.push_back({streamName, broken});
        ASSERT_EQ(open(makeCompoundFile(entries)), S_OK);
        for (const std::string& title : {std::string(5000, 't'), "short"s}) {
            ASSERT_EQ(document_->SetTitle(title), S_OK) << reason();
            EXPECT_EQ(document_->Title(), title);
            EXPECT_EQ(summary(),
                      (std::map<std::uint32_t, std::string>{{1, numbers({2, 1200})}, {2, unicodeValue(title)}}));
        }
    }
}

TEST_F(SummaryTest, ThreadsLoseNoProperty) {
    ASSERT_EQ(open(makeCompoundFile({{"WordDocument", "w"}})), S_OK);
    const auto repeat = [&](auto setter) {
        for (int round = 0; round < 20; ++round) EXPECT_EQ((*document_.*setter)(std::to_string(round)), S_OK);
    };
    std::jthread other([&] { repeat(&IKwOfficeFile::SetTitle); });
    repeat(&IKwOfficeFile::SetAuthor);
    other.join();
    EXPECT_EQ(summary(), (std::map<std::uint32_t, std::string>{
                             {1, numbers({2, 1200})}, {2, unicodeValue("19")}, {4, unicodeValue("19")}}));
}

TEST_F(SummaryTest, SurvivesDamagedStreams) {
    fuzz({stream}, 150, [&](std::string_view damaged) {
        ASSERT_EQ(open(makeCompoundFile({{streamName, std::string(damaged)}})), S_OK);
        ASSERT_EQ(document_->SetTitle("new"), S_OK) << reason();
        EXPECT_EQ(summary()[2], unicodeValue("new"));
    });
}

TEST_F(SummaryTest, FilesStayWhatTheyWere) {
    EXPECT_EQ(document_->SetTitle("closed"), S_OK);
    const std::string sound = makeCompoundFile({{"WordDocument", std::string(9000, 'w')}});
    const struct {
        std::string content;
        bool isDiskFull;
        HRESULT result;
    } cases[] = {
        {"PK\3\4 a package", false, S_OK},
        {sound.substr(0, sound.size() / 2), false, errorFileFormat},
        {sound, true, errorFileAccess},
    };
    for (const auto& [content, isDiskFull, result] : cases) {
        ASSERT_EQ(open(content), S_OK);
        EXPECT_EQ(document_->Title(), "");
        {
            const FullDisk disk(isDiskFull ? 1000 : RLIM_INFINITY);
            EXPECT_EQ(document_->SetTitle("new"), result) << reason();
        }
        EXPECT_EQ(reason().empty(), result == S_OK);
        EXPECT_EQ(document_->Title(), "new");
        EXPECT_EQ(readFile(path("a.doc")), content);
    }
}

}  // namespace
}  // namespace folioport::dispatch
