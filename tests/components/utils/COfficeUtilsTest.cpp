#include <algorithm>
#include <cstdlib>
#include <map>
#include <random>
#include <vector>

#include <gtest/gtest.h>

#include "components/utils/COfficeUtils.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/text/base64.h"
#include "tests/FullDisk.h"

namespace folioport::utils {
namespace {

using Files = std::vector<std::pair<std::string, std::string>>;

class ArchiveTest : public testing::Test {
protected:
    std::filesystem::path pack(const Files& files) {
        std::size_t next = 0;
        const auto source = [&](std::string& name, std::string& bytes) {
            if (next == files.size()) return false;
            std::tie(name, bytes) = files[next++];
            return true;
        };
        EXPECT_EQ(utils->CompressFilesFromMemory(archive, source, -1), S_OK) << utils->LastError();
        return archive;
    }

    HRESULT unpack(const std::optional<std::string>& password = {}, bool withoutPath = false) {
        RemoveFileOrFolder(output);
        std::filesystem::create_directory(output);
        return utils->ExtractToDirectory(archive, output, password, withoutPath);
    }

    std::map<std::string, std::string> unpacked() const {
        std::map<std::string, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(output)) {
            if (entry.is_regular_file()) {
                files[entry.path().lexically_relative(output).string()] = readFile(entry.path());
            }
        }
        return files;
    }

    int countFiles() const {
        const std::filesystem::directory_iterator files(folder.path());
        return std::distance(begin(files), end(files));
    }

    TemporaryFolder folder{{}};
    std::filesystem::path archive = folder.path() / "a.zip";
    std::filesystem::path output = folder.path() / "out";
    Ref<COfficeUtils> utils = make<COfficeUtils>();
};

struct Recorder : ArchiveListener {
    std::vector<std::int32_t> progress;
    std::size_t cancelAt = 100;
    void OnProgress(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        progress.push_back(percent);
        if (progress.size() == cancelAt) cancel = 7;
    }
};

TEST_F(ArchiveTest, FolderComesBackAndOtherProgramsReadIt) {
    const std::filesystem::path source = folder.path() / "source";
    std::string large;  // too large to be packed in one piece
    for (std::uint64_t i = 0; large.size() < 17'000'000; ++i) large += std::to_string(i * i);
    const std::map<std::string, std::string> files = {{"[Content_Types].xml", std::string(5000, 'x')},
                                                      {"A.txt", "short"},
                                                      {"empty", ""},
                                                      {"mimetype", std::string(100, 'm')},
                                                      {"z.xml", large},
                                                      {"media/a.PNG", std::string(900, 'p')},
                                                      {"media/deep/zwölf 日本.xml", "text"},
                                                      {"media/b.xml", "b b b b b"}};
    for (const auto& [name, bytes] : files) {
        std::filesystem::create_directories((source / name).parent_path());
        writeFile(source / name, bytes);
    }
    std::filesystem::create_directory(source / "no files here");
    ASSERT_EQ(utils->CompressFileOrDirectory(source, archive, -1), S_OK) << utils->LastError();

    const std::string judge =
        "python3 -c 'import sys, zipfile, time\n"
        "z = zipfile.ZipFile(sys.argv[1])\n"
        "assert z.testzip() is None\n"
        "names = \"mimetype,[Content_Types].xml,A.txt,empty,z.xml,media/a.PNG,media/b.xml,"
        "media/deep/zwölf 日本.xml\"\n"
        "assert \",\".join(z.namelist()) == names, z.namelist()\n"
        "stored = [i.filename for i in z.infolist() if i.compress_type == 0 and i.file_size > 20]\n"
        "assert stored == [\"mimetype\", \"media/a.PNG\"], stored\n"
        "age = time.time() - time.mktime(z.infolist()[0].date_time + (0, 0, -1))\n"
        "assert -5 < age < 100, age' " +
        archive.string();
    EXPECT_EQ(std::system(judge.c_str()), 0);

    ASSERT_EQ(unpack(), S_OK) << utils->LastError();
    EXPECT_TRUE(unpacked() == files);
    const auto age = std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(output / "A.txt");
    EXPECT_LT(age, std::chrono::minutes(2));
}

TEST_F(ArchiveTest, NamesStayInsideTheFolder) {
    const struct {
        std::string name, expected;
    } cases[] = {
        {"/a/b.txt", "a/b.txt"},
        {"word\\document.xml", "word/document.xml"},
        {"a/../b.txt", "b.txt"},
        {"Grüße.txt", "Grüße.txt"},
        {"Gr\x81\xE1"
         "e.txt",
         "Grüße.txt"},
        {std::string(200, 'a') + "/" + std::string(200, 'b'), std::string(200, 'a') + "/" + std::string(200, 'b')},
        {"../evil.txt", ""},
        {"a/..\\../evil.txt", ""},
        {"/../evil.txt", ""}};
    for (const auto& [name, expected] : cases) {
        pack({{name, "text"}});
        if (expected.empty()) {
            EXPECT_EQ(unpack(), errorFileFormat) << name;
            EXPECT_TRUE(unpacked().empty()) << name;
            EXPECT_EQ(countFiles(), 2) << name;
        } else {
            EXPECT_EQ(unpack(), S_OK) << utils->LastError();
            EXPECT_EQ(unpacked(), (std::map<std::string, std::string>{{expected, "text"}}));
        }
    }
}

TEST_F(ArchiveTest, FoldersCanBeDropped) {
    pack({{"a/", ""}, {"a/x.txt", "first"}, {"b/x.txt", "second"}});
    EXPECT_EQ(unpack({}, true), S_OK);
    EXPECT_EQ(unpacked(), (std::map<std::string, std::string>{{"x.txt", "second"}}));
    EXPECT_FALSE(std::filesystem::exists(output / "a"));
    EXPECT_EQ(utils->ExtractToDirectory(archive, output / "missing", {}, false), errorFileAccess);
}

void put32(std::string& bytes, std::size_t offset, std::uint32_t value) {
    for (int i = 0; i < 4; ++i) bytes[offset + i] = static_cast<char>(value >> 8 * i);
}

TEST_F(ArchiveTest, DamagedArchivesAreRefusedWithAReason) {
    const std::string sound = readFile(pack({{"a.txt", std::string(300'000, 'a')}, {"b.png", std::string(999, 'b')}}));
    const std::size_t directory = sound.find("PK\1\2");
    const auto claim = [=](std::uint32_t size) {
        std::string bytes = sound;
        put32(bytes, 22, size);
        put32(bytes, directory + 24, size);
        return bytes;
    };
    std::string changed = sound, tooLarge = claim(0xFFFFFFF0);
    changed[sound.find("bbb") + 500] = 'c';
    put32(tooLarge, tooLarge.find("PK\1\2", directory + 4) + 24, 0xFFFFFFF0);
    const struct {
        std::string bytes, reason;
    } cases[] = {{sound.substr(0, sound.size() - 30), "cut off"},
                 {sound.substr(0, 100) + sound.substr(200), ""},
                 {changed, "wrong checksum"},
                 {claim(299'999), "longer than it claims"},
                 {claim(300'001), "shorter than it claims"},
                 {claim(20'000'000), "shorter than it claims"},
                 {tooLarge, "over 4 GiB"},
                 {"", "no zip archive"}};
    for (const auto& [bytes, reason] : cases) {
        writeFile(archive, bytes);
        EXPECT_EQ(unpack(), errorFileFormat) << reason;
        EXPECT_NE(utils->LastError().find(reason), std::string::npos) << utils->LastError();
        EXPECT_NE(utils->ExtractFilesToMemory(archive, {}), S_OK) << reason;
    }

    for (const auto& [first, second] : {std::pair{"w/d.xml", "w/d.xml/a.gif"}, {"w/d/e/f", "w\\d"}, {"w", "w/"}}) {
        pack({{first, ""}, {second, ""}});
        EXPECT_EQ(unpack(), errorFileFormat);
        std::string told = second;
        std::ranges::replace(told, '\\', '/');
        EXPECT_TRUE(utils->LastError().starts_with(archive.string() + ": \"" + told +
                                                   "\" can't be unpacked: the archive is damaged"))
            << utils->LastError();
    }

    pack(Files(100'000, {"a", ""}));
    int count = 0;
    EXPECT_EQ(utils->ExtractFilesToMemory(archive, [&](auto, auto) { ++count; }), S_OK) << utils->LastError();
    EXPECT_EQ(count, 100'000);
    const std::string judge =
        "python3 -c 'import sys, zipfile; assert len(zipfile.ZipFile(sys.argv[1]).namelist()) == 100000' ";
    EXPECT_EQ(std::system((judge + archive.string()).c_str()), 0);
    pack(Files(100'001, {"a", ""}));
    EXPECT_EQ(unpack(), errorFileFormat);
    EXPECT_EQ(utils->LastError(), archive.string() + ": over 100,000 entries");
}

TEST_F(ArchiveTest, TextThatFillsTheMemoryIsRefused) {
    using namespace std::string_literals;
    const std::string blanks(32 << 20, ' ');
    std::string tags;
    for (int number = 0; number < 800'000; ++number) tags += "<td>";
    const struct {
        Files files;
        HRESULT result;
    } cases[] = {{{{"a.xml", "<a>" + blanks}}, errorFileFormat},
                 {{{"a.bmp", "\xFF\xFE<\0a\0"s + blanks}}, errorFileFormat},
                 {{{"a.xml", "<a>" + blanks.substr(99)}}, S_OK},
                 {{{"a.bmp", "BM" + blanks}}, S_OK},
                 {{{"mimetype", "application/epub+zip"}, {"a.html", "BM" + blanks}}, errorFileFormat},
                 {{{"mimetype", "application/epub+zip"}, {"a.html", tags.substr(4)}}, S_OK},
                 {{{"mimetype", "application/epub+zip"}, {"a.html", tags + "<p>"}}, errorFileFormat}};
    for (const auto& [files, result] : cases) {
        pack(files);
        EXPECT_EQ(utils->ExtractFilesToMemory(archive, {}), result) << files.back().first << utils->LastError();
    }
    EXPECT_EQ(utils->LastError(), archive.string() + ": too many tags for so small a book");

    // Packed to a 200th, but unpacked three times.
    std::string noise(60'000, '\0');
    std::ranges::generate(noise, std::mt19937());
    pack({{"a.xml", "<a>" + blanks.substr(20 << 20) + noise}});
    EXPECT_EQ(utils->ExtractFilesToMemory(archive, {}), S_OK) << utils->LastError();
    std::string bytes = readFile(archive);
    const std::size_t directory = bytes.rfind("PK\1\2"), end = bytes.rfind("PK\5\6");
    const std::string entry = bytes.substr(directory, end - directory);
    put32(bytes, end + 12, 3 * entry.size());
    writeFile(archive, bytes.insert(end, entry + entry));
    EXPECT_EQ(utils->ExtractFilesToMemory(archive, {}), errorFileFormat);
}

TEST_F(ArchiveTest, ArchivesOfOtherProgramsAreRead) {
    const std::string program =
        "python3 -c 'import sys, zipfile\n"
        "zipfile.ZIP64_LIMIT = 0\n"
        "with zipfile.ZipFile(sys.argv[1], \"w\", zipfile.ZIP_DEFLATED) as archive:\n"
        "    archive.comment = b\"comment\" * 9000\n"
        "    for name in \"ab\": archive.writestr(name, name * 1000)' " +
        archive.string();
    ASSERT_EQ(std::system(program.c_str()), 0);
    const std::string bytes = readFile(archive);
    ASSERT_NE(bytes.find(std::string(8, '\xFF'), bytes.find("PK\1\2")), std::string::npos);  // both sizes are wide
    writeFile(archive, "a program that unpacks it" + bytes);
    EXPECT_EQ(unpack(), S_OK) << utils->LastError();
    EXPECT_EQ(unpacked(),
              (std::map<std::string, std::string>{{"a", std::string(1000, 'a')}, {"b", std::string(1000, 'b')}}));

    pack({});
    EXPECT_EQ(utils->IsArchive(archive), S_OK);
    EXPECT_EQ(unpack(), S_OK) << utils->LastError();
    EXPECT_TRUE(unpacked().empty());
}

TEST_F(ArchiveTest, PasswordOpensEncryptedEntries) {
    writeFile(archive,
              decodeBase64("UEsDBBQAAQAIAAAAIVXfj+L9GAAAAD8AAAAFAAAAYS50eHRby+8wrznKkqlB2F26htgHXRBUvtaPFMpQSwECFA"
                           "AUAAEACAAAACFV34/i/RgAAAA/AAAABQAAAAAAAAAAAAAAAAAAAAAAYS50eHRQSwUGAAAAAAEAAQAzAAAAOwAA"
                           "AAAA"));
    EXPECT_EQ(unpack(), errorPassword);
    EXPECT_EQ(unpack("wrong"), errorPassword);
    EXPECT_EQ(unpack("pass"), S_OK) << utils->LastError();
    EXPECT_EQ(unpacked()["a.txt"], "secret secret secret secret secret secret secret secret secret ");
}

TEST_F(ArchiveTest, ListenerHearsProgressAndCancels) {
    const std::filesystem::path source = folder.path() / "source";
    std::filesystem::create_directory(source);
    for (const char* name : {"a", "b", "c"}) writeFile(source / name, name);
    Recorder recorder;
    const Subscription subscription = utils->Subscribe(recorder);
    const std::vector<std::int32_t> steps = {0, 333'333, 666'666, 1'000'000};
    EXPECT_EQ(utils->CompressFileOrDirectory(source, archive, -1), S_OK);
    EXPECT_EQ(std::exchange(recorder.progress, {}), steps);
    EXPECT_EQ(unpack(), S_OK);
    EXPECT_EQ(std::exchange(recorder.progress, {}), steps);

    const std::string older = readFile(archive);
    writeFile(source / "d", "d");
    const int files = countFiles();
    recorder.cancelAt = 2;
    EXPECT_EQ(utils->CompressFileOrDirectory(source, archive, -1), E_ABORT);
    EXPECT_EQ(readFile(archive), older);
    EXPECT_EQ(countFiles(), files);
    recorder.progress.clear();
    EXPECT_EQ(unpack(), E_ABORT);
    EXPECT_EQ(unpacked().size(), 2u);
}

TEST_F(ArchiveTest, FullDiskLeavesTheOlderArchive) {
    const std::string older = readFile(pack({{"a", "a"}}));
    std::string noise(3'000'000, '\0');
    for (char& byte : noise) byte = static_cast<char>(std::rand());
    const std::filesystem::path source = folder.path() / "noise";
    writeFile(source, noise);

    {
        const FullDisk full(1'000'000);
        EXPECT_EQ(utils->CompressFileOrDirectory(source, archive, -1), errorFileAccess);
    }
    EXPECT_EQ(utils->LastError(), archive.string() + ": File too large");
    EXPECT_EQ(readFile(archive), older);
    EXPECT_EQ(countFiles(), 2);
    EXPECT_EQ(utils->CompressFileOrDirectory(folder.path() / "missing", archive, -1), errorFileAccess);
    EXPECT_EQ(readFile(archive), older);
}

TEST_F(ArchiveTest, QuestionsAreAnsweredWithoutUnpacking) {
    pack({{"word/document.xml", std::string(20'000, 'x')}, {"empty", ""}});
    std::string bytes = "untouched";
    EXPECT_EQ(utils->IsArchive(archive), S_OK);
    EXPECT_EQ(utils->IsArchive(folder.path()), S_FALSE);
    EXPECT_EQ(utils->IsFileExistInArchive(archive, "word/document.xml"), S_OK);
    EXPECT_EQ(utils->IsFileExistInArchive(archive, "Word/document.xml"), S_FALSE);
    EXPECT_EQ(utils->LoadFileFromArchive(archive, "empty", bytes), S_FALSE);
    EXPECT_EQ(bytes, "untouched");
    EXPECT_EQ(utils->LoadFileFromArchive(archive, "word/document.xml", bytes), S_OK);
    EXPECT_EQ(bytes, std::string(8192, 'x'));

    Ref<IKwArchive> opened;
    ASSERT_EQ(utils->OpenArchive(archive, opened), S_OK);
    EXPECT_TRUE(opened->IsFileExist("empty"));
    EXPECT_EQ(opened->LoadFile("word/document.xml", 10), std::string(10, 'x'));
    EXPECT_EQ(opened->LoadFile("empty", 10), "");
    EXPECT_EQ(opened->LoadFile("missing", 10), std::nullopt);
}

TEST_F(ArchiveTest, MemoryTakesThePlaceOfFiles) {
    const Files files = {{"a/", ""}, {"a/b", "text"}, {"c", std::string(100'000, 'c')}};
    pack(files);
    Files received;
    const auto receiver = [&](std::string_view name, std::string_view bytes) { received.emplace_back(name, bytes); };
    EXPECT_EQ(utils->ExtractFilesToMemory(archive, receiver), S_OK);
    EXPECT_EQ(received, files);
    EXPECT_EQ(utils->CompressFilesFromMemory(archive, {}, -1), S_OK);
    EXPECT_EQ(readFile(archive), "PK\5\6" + std::string(18, '\0'));

    const std::string text(10'000, 't');
    std::string packed(1000, '\0'), back(10'000, '\0'), small(10, '\0');
    EXPECT_EQ(utils->Compress(packed, text, 9), S_OK);
    EXPECT_EQ(utils->Uncompress(back, packed), S_OK);
    EXPECT_EQ(back, text);
    EXPECT_EQ(utils->Uncompress(small, packed), E_INVALIDARG);
    EXPECT_EQ(utils->Uncompress(back, "no zlib data"), errorFileFormat);
}

}  // namespace
}  // namespace folioport::utils
