/*
 * Checks the built program as a process: a conversion through its window, and its messages and
 * exit status when the display or modules are missing.
 */
#include "tests/app/program/ProgramTest.h"

namespace folioport {

TEST_F(ProgramTest, ConvertsByMouseAndEndsByASignal) { EXPECT_EQ(convertByMouse("$program"), "{\\rtf status 0\n"); }

TEST_F(ProgramTest, SaysThatItNeedsADisplay) {
    EXPECT_EQ(run("\"$program\"\necho \"status $?\""),
              "Folioport needs a display for its window. Without one, ./convert converts documents.\nstatus 1\n");
}

TEST_F(ProgramTest, SaysThatModulesAreMissing) {
    // Return answers the window, after which wait yields the exit status.
    EXPECT_EQ(runOnScreen(R"sh(
mkdir lib bin && cp "$libraries"/*.so lib && cp "$program" bin
bin/folioport &
xdotool search --sync --onlyvisible --name 'Lumitra Folio Port' windowfocus --sync
xdotool key Return
wait %1
echo "status $?"
)sh"),
              "status 1\n");
}

}  // namespace folioport
