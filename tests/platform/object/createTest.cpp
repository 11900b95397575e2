#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"

namespace folioport {

TEST(Create, TellsALibraryThatCantBeLoadedFromAMissingOne) {
    const TemporaryFolder folder(std::filesystem::temp_directory_path());
    writeFile(folder.path() / "broken.classes", "CBroken\n");
    writeFile(folder.path() / "broken.so", "no library");
    addComponentFolder(folder.path());

    EXPECT_FALSE(createObject("CBroken"));
    const std::string reason = whyNotCreated("CBroken", "missing");
    EXPECT_NE(reason.find("broken.so: file too short"), std::string::npos) << reason;
    EXPECT_EQ(whyNotCreated("CUnknown", "missing"), "missing");
}

}  // namespace folioport
