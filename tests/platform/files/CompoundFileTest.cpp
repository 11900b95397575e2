#include <random>

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/TemporaryFolder.h"

using namespace folioport;

namespace {

using Streams = std::vector<std::pair<std::string, std::string>>;

std::string noise(std::size_t size) {
    std::mt19937 random(static_cast<unsigned>(size));
    std::string bytes(size, '\0');
    for (char& byte : bytes) byte = static_cast<char>(random());
    return bytes;
}

}  // namespace

TEST(CompoundFile, ReadsWhatIsWritten) {
    Streams many;
    for (int number = 0; number < 40; ++number)
        many.emplace_back("Stream" + std::to_string(number), noise(number * 150));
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
            for (const auto& [name, content] : streams) EXPECT_TRUE(file->readStream(name) == content) << name;
        }
    }
    const auto file = CompoundFile::read(makeCompoundFile({{"EncryptedPackage", "x"}}));
    EXPECT_TRUE(file->hasStream("ENCRYPTEDpackage"));
    EXPECT_EQ(file->readStream("Package"), std::nullopt);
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
            const std::size_t place = (random() % 2 ? random() % 512 : bytes.size() - 1 - random() % 1536) / 4 * 4;
            const std::uint32_t value = random() % 4 ? random() % 64 : random();
            for (int index = 0; index < 4; ++index) bytes[place + index] = static_cast<char>(value >> (8 * index));
        }
        if (random() % 4 == 0) bytes.resize(random() % bytes.size());
        const auto file = CompoundFile::read(bytes);
        if (!file) continue;
        for (const auto& entry : file->streams()) {
            const auto content = file->readStream(entry.name);
            if (content) {
                ASSERT_LE(content->size(), bytes.size());
            }
        }
    }
}
