#include "components/pdfreader/DrawingContexts.h"
#include "interfaces/IPDFReader.h"
#include "tests/components/pdfreader/component/LoadedPdfTest.h"

namespace folioport::pdfreader {
namespace {

class CPDFReaderTest : public LoadedPdfTest {
protected:
    CPDFReaderTest() { reader->SetTempFolder(temporary.path()); }

    HRESULT load(const std::vector<PageText>& pages) {
        return reader->LoadPDF(write("a.pdf", fileOfPages(pages)), {}, {}, "");
    }

    const Ref<IPDFReader> reader = create<IPDFReader>("CPDFReader");
    const Ref<IKwRenderer> recorder = create<IKwRenderer>("CKwDocumentRenderer");
    double width = 0, height = 0;
};

TEST_F(CPDFReaderTest, OnlyQuarterTurnsSwapTheSize) {
    const std::string box = "/MediaBox [0 0 500 500] /CropBox [10 10 82 154] /Rotate ";
    ASSERT_EQ(load({{"", box + "-90"}, {"", box + "45"}, {"", box + "180"}}), S_OK);
    for (const auto& [page, wide] : {std::pair(1, 50.8), {2, 25.4}, {3, 25.4}}) {
        EXPECT_EQ(reader->DisplayPage2(nullptr, page, IPDFReader::onlyMeasure, width, height), S_OK);
        EXPECT_DOUBLE_EQ(width, wide);
        EXPECT_DOUBLE_EQ(width + height, 76.2);
    }
    EXPECT_EQ(reader->DisplayPage(1, IPDFReader::onlyMeasure, width, height), S_OK);
    EXPECT_DOUBLE_EQ(width, 25.4);

    reader->SetCommandRenderer(recorder);
    recorder->NewPage();
    EXPECT_EQ(reader->DisplayPage(1, "", width, height), S_OK);
    EXPECT_NEAR(recorder->Width(), 50.8, 1e-9);
}

TEST_F(CPDFReaderTest, AnswersWithAndWithoutADocument) {
    double version = 1;
    std::string info = "old";
    EXPECT_EQ(reader->GetPDFVersion(version), S_OK);
    EXPECT_EQ(version, 0);
    EXPECT_EQ(reader->GetPDFInfo(info), S_OK);
    EXPECT_EQ(info, "");

    ASSERT_EQ(load({pageSaying("a")}), S_OK);
    reader->GetPDFVersion(version);
    EXPECT_EQ(version, 1.7);
    EXPECT_FALSE(reader->GetCommandRenderer());
    reader->SetCommandRenderer(recorder);
    EXPECT_EQ(reader->GetCommandRenderer(), recorder);
}

TEST_F(CPDFReaderTest, WhatDoesNothingFails) {
    std::int32_t number = 1;
    EXPECT_EQ(reader->GetPDFPermissions(number), S_FALSE);
    EXPECT_EQ(reader->DisplayPage2(recorder.get(), 1, "", width, height), errorUnexpected);
    EXPECT_EQ(reader->ExtractImages(files.folder(), ""), errorUnexpected);

    ASSERT_EQ(load({pageSaying("a")}), S_OK);
    std::stop_source stop;
    stop.request_stop();
    recorder->NewPage();
    EXPECT_EQ(reader->DisplayPage2(recorder.get(), 1, "", width, height, stop.get_token()), E_ABORT);
    EXPECT_EQ(reader->DisplayPage2(recorder.get(), 0, "", width, height), E_INVALIDARG);
    EXPECT_EQ(reader->DisplayPage(2, IPDFReader::onlyMeasure, width, height), E_INVALIDARG);
    EXPECT_EQ(reader->DisplayPage(1, "", width, height), errorUnexpected);
    EXPECT_EQ(reader->DisplayAllPages(), errorUnexpected);

    EXPECT_EQ(reader->LoadPDF(files / "missing.pdf", {}, {}, ""), IPDFReader::errorOpen);
    reader->GetPagesCount(number);
    EXPECT_EQ(number, 0);
}

TEST_F(CPDFReaderTest, TheWorkFolderIsMadeLateAndGoesWithTheDocument) {
    std::filesystem::path folder;
    for (int round = 0; round < 2; ++round) {
        ASSERT_EQ(load({pageSaying("a")}), S_OK);
        EXPECT_TRUE(is_empty(temporary.path()));
        EXPECT_EQ(reader->GetTempFolder(folder), S_OK);
        EXPECT_TRUE(is_directory(folder) && folder.parent_path() == temporary.path());
    }
    reader->Close();
    EXPECT_TRUE(is_empty(temporary.path()));
    reader->GetTempFolder(folder);
    EXPECT_EQ(folder, "");

    // And without Close.
    load({pageSaying("a")});
    reader->GetTempFolder(folder);
}

TEST(DrawingContexts, ATakerGetsItsOwnAgainWhileOthersDraw) {
    const auto shared = std::make_shared<DrawingContext::Shared>();
    DrawingContexts contexts(shared);
    const char takers[100] = {};
    const auto contextOf = [&](const void* taker) { return &DrawingContexts::Loan(contexts, taker).context(); };
    const DrawingContext* first = contextOf(&takers[0]);
    {
        DrawingContexts::Loan painter(contexts, nullptr), other(contexts, &takers[1]);
        EXPECT_EQ(contextOf(&takers[0]), first);
        EXPECT_NE(&painter.context(), &other.context());
    }
    EXPECT_EQ(contextOf(&takers[0]), first);
    for (const char& taker : takers) contextOf(&taker);
    EXPECT_LT(shared->contexts, 10u);
}

}  // namespace
}  // namespace folioport::pdfreader
