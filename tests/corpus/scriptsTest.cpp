/*
 * Checks that a short document in several scripts keeps its text through file conversion. The test
 * builds an HTML page from the pieces of a parameter, converts it to six formats, and turns each
 * result into plain text both directly and by way of a PDF. The expected text is put together from
 * the same pieces, so a new script needs only a new row in the table.
 */
#include <algorithm>

#include "tests/components/pdfreader/component/LoadedPdfTest.h"

namespace folioport {
namespace {

struct Script {
    std::string language, heading, text, cell, price;
    bool rightToLeft = false;
};

// GoogleTest finds this overload by the argument's type and prints the language in messages
// instead of the raw bytes of the struct.
void PrintTo(const Script& script, std::ostream* out) { *out << script.language; }

class Scripts : public pdfreader::LoadedPdfTest, public testing::WithParamInterface<Script> {};

TEST_P(Scripts, ReadAlikeOnEveryRoadThereAndBack) {
    const auto& [language, heading, text, cell, price, rightToLeft] = GetParam();
    const std::string direction = rightToLeft ? "rtl" : "ltr";
    write("a.html", "<meta charset=utf-8><body dir=" + direction + "><h1>" + heading + "</h1><table border=1><tr><td>" +
                        cell + "<td>" + price + "</table><p>" + text);
    for (const char* file : {"a.docx", "a.rtf", "a.epub", "a.mht", "a.txt", "a.pdf"}) {
        // The order matters, since later steps read what earlier ones wrote: "b.pdf" must exist
        // before "c.txt" is made from it. The names "b" and "c" are reused for each format, so a
        // failed step has to end the test before a result of the last round is compared.
        for (const auto& [source, target] :
             {std::pair{"a.html", file}, {file, "b.txt"}, {file, "b.pdf"}, {"b.pdf", "c.txt"}})
            ASSERT_EQ(convert(source, target), "") << file;
        for (const char* result : {"b.txt", "c.txt"}) {
            std::string found = readFile(files / result);
            // The cells of a row may come out divided by a tab or by a space; one expectation
            // serves both.
            std::ranges::replace(found, '\t', ' ');
            EXPECT_EQ(found, heading + "\n" + cell + " " + price + "\n" + text + "\n") << file;
        }
    }
}

const Script scripts[] = {
    {"he", "חוזה מס' 7", "ביום 15.03.2024 שילם David Cohen (להלן: \"המשכיר\") $25.99 או 50% מן הסכום [ראו סעיף 2].",
     "מחשב (נייד)", "3,999.90 ₪", true},
    {"ar", "عقد رقم 7", "أُبرم يوم 2024-03-15 بين David Cohen (المؤجر) وشركة النور: $25.99 أو 50% من المبلغ [البند 2].",
     "حاسوب", "3,999.90", true},
    {"fa", "قرارداد شمارهٔ ۷",
     "David Cohen در ۱۴۰۲/۱۲/۲۵ می‌پردازد: ۱٬۲۵۰ ریال (۹٪) یا $25.99 [بند ۲].",
     "رایانه‌ها", "۱۵٪", true},
    {"hi", "अनुबंध संख्या 7",
     "श्री राम कुमार (विद्यार्थी) ने १५/०३/२०२४ को Open Source Ltd. को ₹12,500.00 या 50% दिया [अनुच्छेद 2]।", "पुस्तकें", "$25.99"},
    {"bn", "চুক্তি নম্বর 7",
     "শ্রী কৃষ্ণ রায় (মালিক) ১৫/০৩/২০২৪ তারিখে Open Source Ltd. কে ৳12,500.00 বা 50% দিয়েছেন [ধারা 2]।", "কম্পিউটার",
     "$25.99"},
    {"ta", "ஒப்பந்தம் எண் 7", "கோமதி (உரிமையாளர்) 15/03/2024 அன்று Open Source Ltd. கொடுத்த ₹12,500.00 அல்லது 50% [பிரிவு 2].",
     "கணினி", "$25.99"},
    {"th", "สัญญาเลขที่ 7",
     "นายสมชาย ใจดี (ผู้ให้เช่า) จ่ายค่าน้ำ 12,500.00 บาท หรือ 50% ให้ Open Source Ltd. วันที่ ๑๕/๐๓/๒๕๖๗ [ข้อ 2]", "คอมพิวเตอร์",
     "$25.99"},
    {"emoji", "Version 7 🎉", "We ❤️ it 👍🏽 and ship 🚀 on Monday ☎️ call me", "Tested ✅", "$25.99"},
};

// The language becomes a part of the test's name, so it must be unique among the rows and hold
// only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, Scripts, testing::ValuesIn(scripts),
                         [](const auto& script) { return std::string(script.param.language); });

}  // namespace
}  // namespace folioport
