/*
 * Installs the build into a fresh home for each test and checks by shell commands that the moved
 * installation works without the build folder. The constructor does the installing; the tests then
 * compare what the converter, the menu entry and the window write.
 */
#include "tests/app/program/ProgramTest.h"

namespace folioport {

/// Under a prefix with a blank, which has been moved since. "work" is a folder beside it, with our examples.
struct InstallTest : ProgramTest {
    // The file "installed" is touched after the move, so that find -newer can later show whatever
    // a run has changed in the installed folder.
    InstallTest() {
        run("cmake --install '" BUILD
            "' --prefix \"$PWD/first place\" >log 2>&1 || cat log >&2\n"
            "mv 'first place' 'new place'; touch installed\n"
            "mkdir work && cp -r '" SOURCE_DIRECTORY "/examples' work");
    }
};

// LD_DEBUG=files makes the loader record the libraries it initialises. The three modules must come
// from "new place", and the second grep must find nothing.
TEST_F(InstallTest, ConvertsWithNothingFromTheBuildFolder) {
    EXPECT_EQ(run(R"sh(
PATH="$PWD/new place/bin:$PATH"
cd work
export LD_DEBUG=files LD_DEBUG_OUTPUT=$PWD/loaded
folioport-convert --task examples/task.xml && folioport-convert --pages 1 draft.pdf draft.png
unset LD_DEBUG
head -c 4 draft.pdf; head -c 4 draft.png | tail -c 3
echo
cat loaded.* | grep 'calling init' | grep -oP 'new place/.*/\K(libgraphics|fb2|pdfwriter)\.so' | sort -u
cat loaded.* | grep 'calling init' | grep -E ')sh" BUILD R"sh(|Qt'
find '../new place' -newer ../installed
folioport-convert one 2>&1 | head -n 3
)sh"),
              "%PDFPNG\n"
              "fb2.so\nlibgraphics.so\npdfwriter.so\n"
              "folioport-convert: give a source and a target\n\nfolioport-convert SOURCE TARGET\n");
}

TEST_F(InstallTest, StartsTheWindowFromTheMenu) {
    EXPECT_EQ(run(R"sh(
cd 'new place'
desktop-file-validate share/applications/folioport.desktop
grep -oP '^(Exec|Icon)=\K\S+' share/applications/folioport.desktop
ls bin share/icons/hicolor/scalable/apps
bin/folioport 2>&1
)sh"),
              "folioport\nfolioport\n"
              "bin:\nfolioport\nfolioport-convert\n\nshare/icons/hicolor/scalable/apps:\nfolioport.svg\n"
              "Folioport needs a display for its window. Without one, folioport-convert converts documents.\n");
    // The inner quotes keep the blank from splitting the assignment in the script.
    EXPECT_EQ(convertByMouse("'new place/bin/folioport'"), "{\\rtf status 0\n");
}

}  // namespace folioport
