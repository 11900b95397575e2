#include <cerrno>
#include <clocale>
#include <cstdlib>

#include <gtest/gtest.h>

#include "platform/object/Failure.h"

namespace folioport {

// The window translates these sentences into the language that it was told to speak.
TEST(Failure, SpeaksEnglishToUsersOfEveryLanguage) {
    setenv("LANGUAGE", "de", 1);
    std::setlocale(LC_MESSAGES, "C.UTF-8");
    EXPECT_EQ(fileFailure("a", ENOENT).text(), "a: No such file or directory");
    EXPECT_EQ(fileFailure("a", 12345).text(), "a: error 12345");
    std::setlocale(LC_MESSAGES, "C");
    unsetenv("LANGUAGE");
}

}  // namespace folioport
