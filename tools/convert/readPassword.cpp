#include "tools/convert/readPassword.h"

#include <csignal>
#include <cstdio>
#include <iostream>

#include <termios.h>
#include <unistd.h>

namespace folioport::tools {

namespace {

/// While it lives the terminal doesn't show what is typed. A signal that ends the program gives the echo back first.
class HiddenTyping {
public:
    HiddenTyping() {
        tcgetattr(STDIN_FILENO, &usual_);
        replaceHandlers(SIG_DFL, endBy);
        termios hidden = usual_;
        hidden.c_lflag = (hidden.c_lflag & ~ECHO) | ECHONL;
        tcsetattr(STDIN_FILENO, TCSANOW, &hidden);
    }
    ~HiddenTyping() {
        tcsetattr(STDIN_FILENO, TCSANOW, &usual_);
        replaceHandlers(endBy, SIG_DFL);
    }

private:
    static void replaceHandlers(sighandler_t old, sighandler_t handler) {
        for (const int signal : {SIGINT, SIGQUIT, SIGTERM, SIGHUP}) {
            if (const sighandler_t before = std::signal(signal, handler); before != old) std::signal(signal, before);
        }
    }

    static void endBy(int signal) {
        tcsetattr(STDIN_FILENO, TCSANOW, &usual_);
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    }

    static inline termios usual_;
};

std::string readLine() {
    std::string line;
    std::getline(std::cin, line);
    if (line.ends_with('\r')) line.pop_back();
    return line;
}

}  // namespace

std::string readPassword() {
    if (!isatty(STDIN_FILENO)) return readLine();
    const HiddenTyping hidden;
    std::fputs("Password: ", stderr);
    return readLine();
}

}  // namespace folioport::tools
