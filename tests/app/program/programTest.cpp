#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/outputOf.h"

namespace folioport {

/// The program itself, in a home of its own.
struct ProgramTest : testing::Test {
    TemporaryFolder home{std::filesystem::path()};

    /// What commands write that run in the home; "$program" is the program.
    std::string run(const std::string& commands) const {
        writeFile(home.path() / "commands", commands);
        return outputOf(
            "cd '" + home.path().string() +
            "' && mkdir -p -m 700 tmp && env -i PATH=\"$PATH\" HOME=$PWD XDG_RUNTIME_DIR=$PWD/tmp TMPDIR=$PWD/tmp "
            "LIBRARIES=" LIBRARIES " program=" PROGRAM " timeout 200 bash commands");
    }
    std::string runOnScreen(const std::string& commands) const {
        writeFile(home.path() / "screen", commands);
        return run("xvfb-run -a -s '-screen 0 1280x1024x24' bash screen");
    }
};

TEST_F(ProgramTest, ConvertsByMouseAndEndsByASignal) {
    writeFile(home.path() / "notes.txt", "Some notes");
    const std::string told =
        runOnScreen(R"(
        "$program" notes.txt &
        window=$(xdotool search --sync --onlyvisible --name 'Lumitra Folio Port' | head -n 1)
        eval "$(xdotool getwindowgeometry --shell "$window")" result =
                        Documents / Lumitra / Folioport / notes.pdf until[[-f $result]];
                    do xdotool mousemove $((X + WIDTH - 90)) $((Y + HEIGHT - 54)) click 1 sleep 0.5 done head -
                        c 5 $result echo kill - TERM % 1 wait % 1 echo "status $?" ls tmp |
                    grep KwTmp) ");
        EXPECT_EQ(told, "%PDF-\nstatus 0\n");
}

TEST_F(ProgramTest, SaysThatItNeedsADisplay) {
    EXPECT_EQ(run("\"$program\"; echo \"status $?\""),
              "Folioport needs a display for its window. Without one, ./convert converts documents.\nstatus 1\n");
}

TEST_F(ProgramTest, SaysThatModulesAreMissing) {
    const std::string told = runOnScreen(R"(
        mkdir lib && cp "$LIBRARIES"/*.so lib
        LD_LIBRARY_PATH=$PWD/lib "$program" &
        xdotool search --sync --onlyvisible --name 'Lumitra Folio Port' >/dev/null
        until ! kill -0 %1 2>/dev/null; do xdotool key Return; sleep 0.2; done
        wait %1
        echo "status $?")");
    EXPECT_EQ(told, "status 1\n");
}

}  // namespace folioport
