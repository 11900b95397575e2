/*
 * Plays the EMF and WMF files found in the corpus's packages and checks that playing reaches their
 * end and leaves marks on a sheet. Reaching the end is shown by a trick: a rectangle is put in
 * just before the last record, and exactly one more element has to come out.
 */
#include <map>

#include <gtest/gtest.h>

#include "graphics/metafiles/playMetafile.h"
#include "interfaces/IOfficeUtils.h"
#include "platform/object/create.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/graphics/metafiles/Sheet.h"
#include "tests/graphics/metafiles/madeMetafiles.h"

namespace folioport::graphics {
namespace {

std::map<std::string, std::string> metafilesOfPackages() {
    std::map<std::string, std::string> metafiles;
    const auto utils = create<IOfficeUtils2>("COfficeUtils");
    for (const auto& package : std::filesystem::directory_iterator(corpus / "docx")) {
        // The views are copied into the map, whose keys keep the file's extension for telling EMF
        // from WMF later.
        utils->ExtractFilesToMemory(package, [&](std::string_view name, std::string_view bytes) {
            if (name.ends_with(".emf") || name.ends_with(".wmf")) metafiles[package.path() / name] = bytes;
        });
    }
    return metafiles;
}

/// With a black rectangle before the last record.
std::string withOneMoreElement(std::string metafile, bool isEmf) {
    // An EMF's last record ends with its own size in four bytes, which tells where it starts. In a
    // WMF the last record is an empty one of fixed size.
    const std::size_t lastSize = isEmf ? numberAt(metafile, metafile.size() - 4) : wmf::record(0).size();
    return metafile.insert(metafile.size() - lastSize, isEmf ? emf::drawing(76, {0, 0, 9, 9, 0x42}, std::string(56, 0))
                                                             : wmf::record(0x61D, {0x42, 0, 9, 9, 0, 0}));
}

TEST(CorpusMetafiles, ArePlayedToTheirEndAndShowSomething) {
    if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    const auto metafiles = metafilesOfPackages();
    EXPECT_FALSE(metafiles.empty());
    for (const auto& [name, metafile] : metafiles) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(metafileSize(metafile));
        // Had playing stopped early, the added rectangle would be missing and both counts would be
        // equal.
        EXPECT_EQ(elementsOf(withOneMoreElement(metafile, name.ends_with(".emf"))).size(),
                  elementsOf(metafile).size() + 1);
        const Sheet sheet;
        EXPECT_TRUE(playMetafile(metafile, *sheet.painter, Sheet::box));
        // A fresh sheet serves as the blank one to compare with.
        EXPECT_FALSE(std::ranges::equal(sheet.pixels(), Sheet().pixels()));
    }
}

}  // namespace
}  // namespace folioport::graphics
