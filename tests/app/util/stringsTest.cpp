#include <QFont>

#include <gtest/gtest.h>

#include "app/util/strings.h"

namespace folioport {
namespace {

using DorvUTILS::ClipString;

TEST(ClipString, takesTheLongestBeginningThatFits) {
    const QFontMetrics metrics{QFont()};
    const QString name = "A holiday in Reykjavik.docx";
    for (int width = 0; width <= metrics.horizontalAdvance(name) + 1; ++width) {
        const QString clipped = ClipString(name, metrics, width);
        QString expected = name.left(1);
        for (const char* dots : {".", ".."}) {
            if (metrics.horizontalAdvance(name.left(1) + dots) <= width) expected = name.left(1) + dots;
        }
        for (int length = 1; length < name.size(); ++length) {
            if (metrics.horizontalAdvance(name.left(length) + "...") <= width) expected = name.left(length) + "...";
        }
        if (metrics.horizontalAdvance(name) <= width) expected = name;
        ASSERT_EQ(clipped, expected) << width;
    }
    EXPECT_EQ(ClipString("", metrics, 0), "");
}

TEST(ClipString, leavesCharactersWhole) {
    const QFontMetrics metrics{QFont()};
    const QString family = QString::fromUtf8("👩‍👩‍👧"), accented = QString::fromUtf8("e\u0301");
    EXPECT_EQ(ClipString(family + "abc", metrics, 0), family);
    EXPECT_EQ(ClipString(accented + "bcdefgh", metrics, metrics.horizontalAdvance(accented + "...")), accented + "...");
}

}  // namespace
}  // namespace folioport
