/*
 * Checks text helpers: number and quoting conversions by tables of expected results, and clipping
 * by measured pixel widths. Expected widths are computed with the same font metrics that are
 * handed to the functions under test, so the results don't depend on which font the machine has.
 * ClipString is tried in its three forms, which return a clipped line, fill a list of lines, or
 * count lines.
 */
#include <QFont>

#include <gtest/gtest.h>

#include "app/util/strings.h"

namespace folioport {
namespace {

using namespace DorvUTILS;

// Built at the first call and not as a global, because a QFont needs the application object to
// exist.
const QFontMetrics& metrics() {
    static const QFontMetrics metrics{QFont()};
    return metrics;
}

int widthOf(const QString& text) { return metrics().horizontalAdvance(text); }

TEST(Strings, textsAreWrittenAndRead) {
    // The second argument of LongToString is a least number of digits: 5 with 2 gives "05", while
    // 120 keeps its three. With -1, zero becomes an empty text. FormatString also replaces markers
    // that an argument brought in, so "100%2" becomes "100x". MakeQuotedString leaves text that is
    // already quoted as it is.
    const std::pair<QString, QString> cases[] = {
        {LongToString(0, -1, ":"), ""},
        {LongToString(7, -1, ":"), "7:"},
        {LongToString(5, 2, ":"), "05:"},
        {LongToString(5, 3, ""), "005"},
        {LongToString(120, 2, " s"), "120 s"},
        {LongToStr(42, 5), "00042"},
        {FormatString("%1 and %1, %3", "one", "two", "three"), "one and one, three"},
        {FormatString("%1, %2", "100%2", "x"), "100x, x"},
        {MakeQuotedString("say \"yes\""), "\"say \"\"yes\"\"\""},
        {MakeQuotedString("\"say \"\"yes\"\"\""), "\"say \"\"yes\"\"\""},
        {MakeQuotedString("\""), "\"\"\"\""},
        {ConvertToInternetSafe("two words\nmore"), "two%20words%0d%0amore"},
        {LastString("one\ntwo"), "two"},
        {LastString("one\ntwo\n"), "two\n"},
        {LastString("\n"), "\n"},
        {LastString(""), ""},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);

    for (const char* number : {"12,5", "12.5", "12.50"}) EXPECT_EQ(StringToDouble(number), 12.5) << number;
    // The whole text has to be a finite number: "1.5 m" gives 0, not 1.5.
    for (const char* number : {"", "a", "1.5 m", "nan"}) EXPECT_EQ(StringToDouble(number), 0) << number;
}

TEST(ClipString, takesTheLongestBeginningThatFits) {
    const QString name = "A holiday in Reykjavik.docx";
    for (int width = 0; width <= widthOf(name) + 1; ++width) {
        // Candidates are tried from the poorest to the best, and a later one that fits replaces
        // the earlier. The first letter alone is the floor, so at width 0 it is expected although
        // it doesn't fit.
        QString expected = name.left(1);
        for (const char* dots : {".", ".."}) {
            if (widthOf(name.left(1) + dots) <= width) expected = name.left(1) + dots;
        }
        for (int length = 1; length < name.size(); ++length) {
            if (widthOf(name.left(length) + "...") <= width) expected = name.left(length) + "...";
        }
        if (widthOf(name) <= width) expected = name;
        ASSERT_EQ(ClipString(name, metrics(), width), expected) << width;
    }
    EXPECT_EQ(ClipString("", metrics(), 0), "");
}

TEST(ClipString, leavesCharactersWhole) {
    // The family is one visible character made of eight UTF-16 units, and the accented letter is
    // made of two, so cutting by units could split either.
    const QString family = QString::fromUtf8("👩‍👩‍👧"), accented = QString::fromUtf8("e\u0301");
    EXPECT_EQ(ClipString(family + "abc", metrics(), 0), family);
    EXPECT_EQ(ClipString(accented + "bcdefgh", metrics(), widthOf(accented + "...")), accented + "...");
}

TEST(ClipString, breaksLinesAtBlanks) {
    const QString text = "Pages that were laid out before";
    const int width = widthOf("Pages that were");
    QStringList lines{"first"};
    ClipString(lines, text, metrics(), width, 5);
    // Lines are appended after those already in the list, and the blank at a break is dropped.
    EXPECT_EQ(lines, QStringList({"first", "Pages that were", "laid out before"}));

    lines.clear();
    ClipString(lines, text + " and after", metrics(), width, 2);
    ASSERT_EQ(lines.size(), 2);
    // When the limit of lines is reached, the last line takes the remaining text and is clipped to
    // the width.
    EXPECT_TRUE(lines[1].startsWith("laid out") && lines[1].endsWith("...")) << lines[1].toStdString();
    EXPECT_LE(widthOf(lines[1]), width);

    lines.clear();
    ClipString(lines, "abc", metrics(), 0, 9);
    // Even with no width each line takes one character, so the breaking comes to an end.
    EXPECT_EQ(lines, QStringList({"a", "b", "c"}));

    lines.clear();
    ClipString(lines, text, metrics(), width, 1);
    EXPECT_EQ(lines, QStringList(ClipString(text, metrics(), width)));
}

TEST(ClipString, countsLines) {
    const QString text(60, 'W');
    const int width = widthOf("WWWWWWWWWW");
    EXPECT_EQ(ClipString(text, metrics(), width, 100), 6);
    EXPECT_EQ(ClipString(text, metrics(), width, 4), 4);
    EXPECT_EQ(ClipString(text, metrics(), widthOf(text), 4), 1);
    // Unlike the form that fills a list, counting gives 0 when not even one character fits.
    EXPECT_EQ(ClipString(text, metrics(), widthOf("W") - 1, 4), 0);
}

TEST(OverlayTextEnd, placesBothInTheWidth) {
    const QString name = "Annual report of the committee.docx";
    const OverlaidText five = OverlayTextEnd(name, "5 %", metrics(), 150);
    const OverlaidText whole = OverlayTextEnd(name, "100 %", metrics(), 150);
    // The clipped name is the same for both endings although "5 %" is narrower, so it stays put as
    // the number grows.
    EXPECT_EQ(five.text, whole.text);
    EXPECT_TRUE(whole.text.endsWith("...")) << whole.text.toStdString();
    EXPECT_LT(widthOf(whole.text), whole.endPosition);
    EXPECT_EQ(whole.endPosition + widthOf("100 %"), 150);
    EXPECT_EQ(five.endPosition + widthOf("5 %"), 150);

    // There is room for four of the five characters: the ending loses its first one and the name
    // vanishes.
    const OverlaidText narrow = OverlayTextEnd(name, "100 %", metrics(), widthOf("00 %"));
    EXPECT_EQ(narrow.text, "");
    EXPECT_EQ(narrow.end, "00 %");
}

}  // namespace
}  // namespace folioport
