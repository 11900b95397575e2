#include <cstdio>
#include <filesystem>

#include <signal.h>

#include "tools/bench/batches.h"
#include "tools/bench/components.h"
#include "tools/tuneAllocator.h"

int main(int count, char** arguments) {
    if (count != 2 || !std::filesystem::is_directory(arguments[1])) {
        std::fputs("bench DIR    measures speed and memory with the documents in DIR\n", stderr);
        return 2;
    }
    folioport::tools::tuneAllocator();
    signal(SIGPIPE, SIG_IGN);  // the folder with the targets is to be removed in any case
    const bool hasBatches = folioport::tools::measureBatches(arguments[1]);
    return folioport::tools::measureComponents(arguments[1]) && hasBatches ? 0 : 1;
}
