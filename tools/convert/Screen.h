#pragma once

#include <cstdint>
#include <string_view>

namespace folioport::tools {

/// Writes to stderr: lines, and below them a progress bar when it is a terminal.
class Screen {
public:
    Screen();
    ~Screen() { removeBar(); }

    void showProgress(std::int32_t progress);
    void writeLine(std::string_view line);

private:
    void removeBar();
    void drawBar();

    const bool isTerminal_;
    std::int32_t progress_ = -1;
};

}  // namespace folioport::tools
