/*
 * Writes compound files in memory, reads them back from bytes and from disk, and checks names,
 * contents and the tree of storages. Two tests go into the raw bytes at fixed offsets: one walks
 * the directory as another reader would, one breaks single numbers of a sound file. The last
 * damages files at random and asks only that reading ends and gives no stream larger than the
 * file.
 */
#include <functional>
#include <map>
#include <random>

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/littleEndian.h"
#include "platform/text/base64.h"
#include "platform/text/utf8.h"

using namespace folioport;

namespace {

using Streams = std::vector<CompoundEntry>;

// The size is the seed, so a second call with the same size gives the same bytes and a test can
// build its expectation anew.
std::string noise(std::size_t size) {
    std::mt19937 random(static_cast<unsigned>(size));
    std::string bytes(size, '\0');
    for (char& byte : bytes) byte = static_cast<char>(random());
    return bytes;
}

std::string toText(const CompoundNotes& notes) {
    return encodeBase64(std::string_view(reinterpret_cast<const char*>(notes.classId.data()), notes.classId.size())) +
           " " + std::to_string(notes.state) + " " + std::to_string(notes.created) + " " +
           std::to_string(notes.modified);
}

/// The entries by their paths.
std::map<std::string, std::string> toText(const CompoundTree& tree) {
    std::map<std::string, std::string> text{{"", toText(tree.root)}};
    std::vector<std::string> paths;
    for (const CompoundEntry& entry : tree.entries) {
        // An entry names its storage by index, and that storage has to come earlier in the list,
        // or at() throws. The root has the empty path.
        paths.push_back((entry.storage ? paths.at(*entry.storage) : "") + "/" + entry.name);
        text[paths.back()] = toText(entry.notes) + (entry.isStorage ? " storage" : " " + entry.content);
    }
    return text;
}

}  // namespace

TEST(CompoundFile, ReadsWhatIsWritten) {
    Streams many;
    for (int number = 0; number < 40; ++number)
        many.push_back({"Stream" + std::to_string(number), noise(number * 150)});
    // The sizes lie around the borders of the format: 64 fills one short sector, and streams below
    // 4096 bytes share the short ones. In many, numbers up to 27 (4050 bytes) are short and those
    // from 28 (4200) long. The header lists 109 table sectors for 128 sectors of 512 bytes each,
    // or 7,143,424 bytes, so 8,000,000 need more.
    const Streams cases[] = {
        {},
        {{"\1Ole10Native", "abc"}},
        {{"empty", ""},
         {"short", noise(64)},
         {"last short", noise(4095)},
         {"first long", noise(4096)},
         {"ż", noise(5000)}},
        many,
        {{"beyond the header's table", noise(8'000'000)}, {"small", "x"}},
    };
    const TemporaryFolder folder{{}};
    for (const Streams& streams : cases) {
        const std::string bytes = makeCompoundFile(streams);
        EXPECT_EQ(bytes.size() % 512, 0u);
        writeFile(folder.path() / "file", bytes);
        for (const auto& file : {CompoundFile::read(bytes), CompoundFile::open(folder.path() / "file")}) {
            ASSERT_TRUE(file);
            EXPECT_EQ(file->streams().size(), streams.size());
            for (const auto& stream : streams) {
                EXPECT_TRUE(file->readStream(stream.name) == stream.content) << stream.name;
            }
        }
    }
    const auto file = CompoundFile::read(makeCompoundFile({{"EncryptedPackage", "x"}}));
    EXPECT_TRUE(file->hasStream("ENCRYPTEDpackage"));
    EXPECT_EQ(file->readStream("Package"), std::nullopt);
}

TEST(CompoundFile, KeepsTheWholeTree) {
    const auto notes = [](std::uint8_t number) {
        return CompoundNotes{{number, 2, 3}, number, number + 1u, UINT64_MAX};
    };
    const CompoundTree tree{notes(9),
                            {{"ObjectPool", "", true, {}, notes(1)},
                             {"_1234567890", "", true, 0, notes(2)},
                             {"Contents", noise(5000), false, 1, notes(3)},
                             {"Contents", noise(50), false, 0},
                             {"Empty", "", true, {}},
                             {"Contents", "x", false, {}}}};
    const auto read = CompoundFile::read(makeCompoundFile(tree.entries, tree.root))->readTree();
    ASSERT_TRUE(read);
    // Compared by path, so the entries may come back in another order.
    EXPECT_EQ(toText(*read), toText(tree));
}

TEST(CompoundFile, OrdersNamesForOthers) {
    // A reader looks for a name by halves, in this order.
    const std::vector<std::string> names{"b", "C", "ж", "aa", "Модуль1", "модуль2", "Модуль3"};
    Streams streams;
    // Each name goes to the front, so the writer gets them in reverse and has to sort them itself.
    for (const std::string& name : names) streams.insert(streams.begin(), {name, "x"});
    const std::string bytes = makeCompoundFile(streams);
    // The header fills the first 512 bytes, so sector n starts at 512 + 512 × n. The walk takes
    // the sectors of the directory to lie side by side.
    const std::size_t directory = 512 + 512 * numberAt(bytes, 48);
    std::vector<std::string> found;
    const std::function<void(std::uint32_t)> walk = [&](std::uint32_t index) {
        if (index == 0xFFFFFFFF) return;
        const std::string_view row = std::string_view(bytes).substr(directory + 128 * index, 128);
        walk(numberAt(row, 68));
        // The length at 64 is in bytes and includes the closing zero of two bytes. Neighbors on
        // the left come before the entry and those on the right after it, which gives the sorted
        // order.
        found.push_back(fromUtf16(utf16Units(row.substr(0, numberAt(row, 64, 2) - 2))));
        walk(numberAt(row, 72));
    };
    walk(numberAt(bytes, directory + 76));
    EXPECT_EQ(found, names);
}

TEST(CompoundFile, RefusesTheTreeOfADamagedFile) {
    const std::string sound = makeCompoundFile({{"long", noise(5000)}, {"short", noise(200)}});
    ASSERT_TRUE(CompoundFile::read(sound)->readTree());
    EXPECT_FALSE(CompoundFile::read(sound.substr(0, sound.size() / 2))->readTree());
    // The sectors: ten of the long stream, the short ones, their table, the directory, the table of all.
    const std::size_t miniTable = 512 * 12, directory = 512 * 13, table = 512 * 14;
    // Table entries take four bytes, so table + 4 tells what follows sector 1: a 0 leads from 0 to
    // 1 and back to 0. In the same way table + 48 belongs to sector 12, the directory, which then
    // follows itself.
    const std::pair<std::size_t, std::uint32_t> changes[] = {
        {table + 4, 0},                 // a ring in the long stream
        {table + 4, 0xFFFFFFFE},        // which ends early
        {table + 48, 12},               // a ring in the directory
        {miniTable + 4, 0},             // in the short stream
        {directory + 128 + 68, 1},      // an entry beside itself
        {directory + 128 + 120, 9000},  // a stream that is too short
    };
    for (const auto& [position, number] : changes) {
        std::string bytes = sound;
        std::string changed;
        appendNumber(changed, number);
        // When the layout moves, a change might hit nothing and prove nothing.
        ASSERT_NE(bytes.substr(position, 4), changed);
        bytes.replace(position, 4, changed);
        EXPECT_FALSE(CompoundFile::read(bytes)->readTree()) << position;
    }
}

TEST(CompoundFile, RefusesOthers) {
    EXPECT_FALSE(CompoundFile::read(""));
    EXPECT_FALSE(CompoundFile::read("PK\3\4"));
    EXPECT_FALSE(CompoundFile::read("\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1"));
    EXPECT_FALSE(CompoundFile::open("/nowhere"));
}

TEST(CompoundFile, SurvivesDamage) {
    const std::string sound =
        makeCompoundFile({{"a", noise(3000)}, {"b", noise(20'000)}, {"c", noise(100)}, {"d", ""}});
    std::mt19937 random(1);
    for (int round = 0; round < 20'000; ++round) {
        std::string bytes = sound;
        // The tables at both ends, in whole numbers that may point anywhere, round in circles included.
        for (int change = 0; change < 4; ++change) {
            // Half of the changes go to the header, the others to the last three sectors. Rounding
            // down to a multiple of 4 keeps all four bytes inside the file.
            const std::size_t place = (random() % 2 ? random() % 512 : bytes.size() - 1 - random() % 1536) / 4 * 4;
            // Mostly small numbers, which are likely to name a sector that exists and so get
            // further than wild ones.
            const std::uint32_t value = random() % 4 ? random() % 64 : random();
            for (int index = 0; index < 4; ++index) bytes[place + index] = static_cast<char>(value >> (8 * index));
        }
        if (random() % 4 == 0) bytes.resize(random() % bytes.size());
        const auto file = CompoundFile::read(bytes);
        if (!file) continue;
        file->readTree();
        for (const auto& entry : file->streams()) {
            const auto content = file->readStream(entry.name);
            if (content) {
                // More than the file holds would mean that sectors were read twice, as in a ring.
                ASSERT_LE(content->size(), bytes.size());
            }
        }
    }
}
