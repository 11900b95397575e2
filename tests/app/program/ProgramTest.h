#pragma once

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tests/outputOf.h"

namespace folioport {

/// The program itself, in a home of its own.
struct ProgramTest : testing::Test {
    TemporaryFolder home{std::filesystem::path()};

    /// What commands write that run in the home. "$program" is the program; libraries of others leak a little.
    std::string run(const std::string& commands) const {
        writeFile(home.path() / "commands", commands);
        return outputOf("cd '" + home.path().string() +
                        "' && mkdir -p -m 700 tmp && env -i PATH=\"$PATH\" HOME=$PWD XDG_RUNTIME_DIR=$PWD/tmp "
                        "TMPDIR=$PWD/tmp ASAN_OPTIONS=detect_leaks=0 libraries=" LIBRARIES " program=" PROGRAM
                        " timeout 200 bash commands");
    }
    std::string runOnScreen(const std::string& commands) const {
        writeFile(home.path() / "screen", commands);
        // What the screen itself complains of at its end doesn't matter.
        return run("xvfb-run -a -s '-screen 0 1280x1024x24' bash -c 'bash screen 2>&1' 2>/dev/null");
    }

    /// Starts `program` with a list of one text, presses the button that converts it, and tells the program to end.
    std::string convertByMouse(const std::string& program) const {
        writeFile(home.path() / "notes.txt", "Some notes");
        writeFile(home.path() / "list.xml", R"(<list GUID="68"><file name="notes.txt"/></list>)");
        return runOnScreen("program=" + program + R"sh(
"$program" -f list.xml &
result=Documents/Lumitra/Folioport/notes.rtf
until [[ -f $result ]]; do  # before the document is there, another dialog comes, which goes again
    # After a slow start the first window is another one.
    window=$(xdotool search --sync --onlyvisible --name 'Lumitra Folio Port' | head -n 1)
    place=$(xdotool getwindowgeometry --shell "$window" 2>/dev/null) || continue
    eval "$place"
    xdotool mousemove $((X + WIDTH - 90)) $((Y + HEIGHT - 54)) click 1
    for _ in {1..50}; do [[ -f $result ]] || sleep 0.1; done
    xdotool windowfocus "$window" 2>/dev/null
    xdotool key Escape
done
head -c 5 $result
kill -TERM %1
wait %1
echo " status $?"
ls tmp | grep KwTmp
)sh");
    }
};

}  // namespace folioport
