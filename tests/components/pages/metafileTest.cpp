#include <algorithm>
#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "interfaces/IKwDocumentPainter.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport::pages {
namespace {

Ref<IKwUncompressedVideoFrame> whiteFrame() {
    constexpr std::int32_t width = 420, height = 594;
    auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    frame->SetWidth(width);
    frame->SetHeight(height);
    frame->SetDataSize(4 * width * height);
    std::ranges::fill(frame->Buffer(), 255);
    return frame;
}

TEST(MetafileTest, IsPaintedLikeItsPageWhenTheDocumentIsClosed) {
    const TemporaryFolder folder("");
    const auto text = folder.path() / "text.txt";
    writeFile(text, "A line of text\n\nand another\n");
    const auto converter = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    ASSERT_EQ(converter->LoadFromFile(text, {}, ""), S_OK) << converter.as<IKwLastError>()->LastError();

    for (const OfficeFileType type : {fileType::docx, fileType::pdf}) {
        const auto file = folder.path() / std::to_string(type);
        ASSERT_EQ(
            converter->SaveToFile(file, {}, "<Options><FileType>" + std::to_string(type) + "</FileType></Options>"),
            S_OK)
            << converter.as<IKwLastError>()->LastError();
        const auto document = create<IKwOfficeFile>("CKwOfficeFile");
        ASSERT_EQ(document->OpenFile(file, ""), S_OK);
        document->StartParse();
        while (!document->IsParseFileComplete()) std::this_thread::sleep_for(std::chrono::milliseconds(1));

        const auto drawn = whiteFrame(), painted = whiteFrame();
        ASSERT_EQ(document->DrawPage(0, drawn), S_OK) << document.as<IKwLastError>()->LastError();
        EXPECT_FALSE(std::ranges::equal(drawn->Buffer(), painted->Buffer()));
        Ref<IKwOfficePages> metafile;
        ASSERT_EQ(document->CommandRenderer().as<IKwDocumentRenderer>()->GetMetafile(0, metafile), S_OK);
        document->CloseFile();
        std::filesystem::remove(file);

        const auto painter = create<IKwDocumentPainter>("CKwDocumentPainter");
        painter->SetTarget(painted, 0, 0, painted->Width(), painted->Height());
        painter->NewPage();
        EXPECT_EQ(metafile->DrawPage(1, *painter, {}), E_INVALIDARG);
        EXPECT_EQ(metafile->DrawPage(0, *painter, {}), S_OK) << metafile.as<IKwLastError>()->LastError();
        EXPECT_TRUE(std::ranges::equal(drawn->Buffer(), painted->Buffer())) << type;
    }
}

}  // namespace
}  // namespace folioport::pages
