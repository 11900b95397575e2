#pragma once

#include <cstdio>
#include <memory>
#include <string>

namespace folioport {

/// What a shell command writes, errors included.
inline std::string outputOf(const std::string& command) {
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen((command + " 2>&1").c_str(), "r"), pclose);
    std::string text;
    for (int character; (character = std::fgetc(output.get())) != EOF;) text += static_cast<char>(character);
    return text;
}

}  // namespace folioport
