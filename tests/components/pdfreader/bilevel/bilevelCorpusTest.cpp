/*
 * Compares decoded black and white images from a folder of real PDF files with what mutool makes
 * of them. The streams are found by their filter kind, decoded on both sides and compared after
 * the unused bits at the end of each row are cleared. One test expects the same picture from many
 * codings, the other compares scans one by one.
 */
#include "tests/components/pdfreader/bilevel/bilevel.h"
#include "tests/corpus/corpusFolder.h"

namespace folioport::pdfreader {
namespace {

/// The numbers of the streams whose last filter is of this kind.
std::vector<int> streamsOfKind(const PdfDocument& document, StreamKind kind) {
    std::vector<int> numbers;
    // The order found here is also the order in which mutool is asked for the streams, and the
    // comparison of the scans depends on it.
    for (const PdfRef ref : document.xrefTable().references())
        if (document.xrefTable().fetch(ref).openStream()->streamKind() == kind) numbers.push_back(ref.num);
    return numbers;
}

// Decoders may differ in the bits behind the last pixel, so these are set to 0. At width 399 a row
// has 50 bytes and 400 - 399 = 1 spare bit, which gives the mask 0xFE for every 50th byte. A width
// divisible by 8 changes nothing.
std::string withoutPadding(std::string rows, std::size_t width) {
    const std::size_t size = (width + 7) / 8;
    for (std::size_t last = size - 1; last < rows.size(); last += size) rows[last] &= 0xFF << (8 * size - width);
    return rows;
}

class BilevelCorpus : public testing::Test {
protected:
    void SetUp() override {
        if (!std::filesystem::exists(folder_)) GTEST_SKIP() << "no corpus";
    }

    const std::filesystem::path folder_ = corpus / "pdf";
};

TEST_F(BilevelCorpus, AllCodingsOfOnePictureGiveIt) {
    constexpr int width = 399;
    const std::filesystem::path simplest = folder_ / "bitmap-mmr.pdf";
    const std::string expected =
        withoutPadding(decodedByMutool(simplest, streamsOfKind(PdfDocument(simplest), streamJBIG2)), width);
    // 400 rows of 50 bytes. Stopping here keeps an empty or cut reference from being compared with
    // every file.
    ASSERT_EQ(expected.size(), 50 * 400);
    for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with("bitmap-") && name != "issue20439.pdf") continue;
        const PdfDocument document(entry.path());
        const auto stream = fetched(document, streamsOfKind(document, streamJBIG2).at(0)).openStream();
        EXPECT_TRUE(withoutPadding(stream->readAll(everything), width) == expected) << entry.path();
        // Asked only after reading, since damage shows while the rows are decoded.
        EXPECT_FALSE(stream->failed()) << entry.path();
    }
}

TEST_F(BilevelCorpus, ScansAreAsMutoolDecodesThem) {
    const std::pair<const char*, StreamKind> files[] = {{"bug1795263.pdf", streamCCITTFax},
                                                        {"ccitt_EndOfBlock_false.pdf", streamCCITTFax},
                                                        {"issue13561_reduced.pdf", streamCCITTFax},
                                                        {"issue1985.pdf", streamCCITTFax},
                                                        {"issue12963.pdf", streamJBIG2}};
    for (const auto& [name, kind] : files) {
        const PdfDocument document(folder_ / name);
        ASSERT_EQ(document.errorCode(), pdfOk) << name;
        const std::vector<int> numbers = streamsOfKind(document, kind);
        EXPECT_FALSE(numbers.empty()) << name;
        // All streams arrive in one string without separators. Each round compares the front part
        // and removes as many bytes as our own decoder gave, so a wrong length also upsets the
        // images after it, and anything left at the end means that we decoded too little.
        std::string theirs = decodedByMutool(folder_ / name, numbers);
        for (const int number : numbers) {
            const int width = fetched(document, number).dictGet("Width").asInt();
            const std::string ours = withoutPadding(decodedBytes(fetched(document, number)), width);
            EXPECT_TRUE(ours == withoutPadding(theirs.substr(0, ours.size()), width)) << name << ' ' << number;
            theirs.erase(0, ours.size());
        }
        EXPECT_EQ(theirs.size(), 0) << name;
    }
}

}  // namespace
}  // namespace folioport::pdfreader
