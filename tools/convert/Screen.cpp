#include "tools/convert/Screen.h"

#include <algorithm>
#include <cstdio>
#include <string>

#include <sys/ioctl.h>
#include <unistd.h>

#include "interfaces/ProgressListener.h"

namespace folioport::tools {

namespace {

/// In one piece, so that other programs on the same terminal can't tear it.
void write(const std::string& text) {
    std::fwrite(text.data(), 1, text.size(), stderr);
    std::fflush(stderr);
}

}  // namespace

Screen::Screen() : isTerminal_(isatty(STDERR_FILENO)) { std::setvbuf(stderr, nullptr, _IOFBF, 8192); }

void Screen::showProgress(std::int32_t progress) {
    progress_ = progress;
    drawBar();
}

void Screen::writeLine(std::string_view line) {
    const char* const start = isTerminal_ && progress_ >= 0 ? "\r\033[K" : "";
    write(start + std::string(line) + "\n");
    drawBar();
}

void Screen::removeBar() {
    if (isTerminal_ && progress_ >= 0) write("\r\033[K");
}

void Screen::drawBar() {
    if (!isTerminal_ || progress_ < 0) return;
    winsize window{};
    const bool isKnown = ioctl(STDERR_FILENO, TIOCGWINSZ, &window) == 0 && window.ws_col > 0;
    // A line as wide as the terminal would wrap, and could not be removed any more.
    const int width = std::min(50, (isKnown ? window.ws_col : 80) - 9);
    std::string bar = "\r\033[K";
    if (width > 0) {
        const int filled = static_cast<int>(std::int64_t{width} * progress_ / wholeProgress);
        bar.append("[").append(filled, '#').append(width - filled, '.').append("]");
    }
    const std::string percent = std::to_string(progress_ / progressPerPercent);
    write(bar + std::string(4 - percent.size(), ' ') + percent + " %");
}

}  // namespace folioport::tools
