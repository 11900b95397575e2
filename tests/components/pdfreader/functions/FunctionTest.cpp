/*
 * Checks PDF functions from their dictionary text to the numbers they give. The helpers wrap
 * entries and data in a stream object, create the function, which is null when refused, and
 * compare its outputs within 1e-6. Tables of cases cover sampled, exponential, stitched and
 * calculator functions; further tests cover refusal, nesting, the shared cache and damaged input.
 */
#include <cmath>

#include "components/pdfreader/functions/Function.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;
using Numbers = std::vector<double>;

std::string repeated(std::string_view text, int count) {
    std::string whole;
    while (count-- > 0) whole += text;
    return whole;
}

std::shared_ptr<const Function> functionOf(const std::string& entries, std::string data = "") {
    return Function::create(streamObject("<<" + entries + ">>", std::move(data)));
}

// The number of Range pairs sets the number of outputs. The pairs are wide enough to hold
// 2147483648, so clipping to the range does not hide what the program computed.
std::shared_ptr<const Function> calculator(const std::string& program, int outputs = 1) {
    return functionOf("/FunctionType 4 /Domain [0 1] /Range [" + repeated("-9999999999 9999999999 ", outputs) + "]",
                      program);
}

// The assertions end this helper but not the calling test, so a table goes on with its next case
// after a failure.
void expectValues(const std::shared_ptr<const Function>& function, const Numbers& in, const Numbers& expected) {
    ASSERT_TRUE(function);
    Numbers out(function->outputCount());
    function->evaluate(in, out);
    ASSERT_EQ(out.size(), expected.size());
    for (std::size_t i = 0; i < out.size(); ++i) EXPECT_NEAR(out[i], expected[i], 1e-6) << "output " << i;
}

// Without C0 and C1 the outputs run from 0 to 1, so this returns its input within the domain.
// Cases append further entries to it.
const std::string linear = "/FunctionType 2 /Domain [0 1] /N 1";
const std::string sampled = "/FunctionType 0 /Domain [0 1] /Range [0 1] ";

TEST(Function, InterpolatesSamples) {
    // Inputs are not clipped to the domain before Encode: with [1 0], -0.5 becomes 1.5, halfway
    // between the samples 0 and 15, hence 0.5. The three-number Encode is ignored, a sample cut
    // short by the end of the data counts as 0, and NaN gives the value at the lower end. Data
    // with a zero byte needs the "s" suffix, since a plain literal would end there.
    const struct {
        std::string entries, data;
        Numbers in, out;
    } cases[] = {
        {sampled + "/Size [3] /BitsPerSample 8", "\x00\xFF\x33"s, {0.75}, {0.6}},
        {sampled + "/Size [2] /BitsPerSample 8 /Encode [1 0 0]", "\x33\xFF", {-5}, {0.2}},
        {sampled + "/Size [3] /BitsPerSample 4 /Encode [1 0]", "\x00\xF0"s, {-0.5}, {0.5}},
        {sampled + "/Size [2] /BitsPerSample 12 /Decode [-1 3]", "\x00\x0F\xFF"s, {0.3}, {0.2}},
        {sampled + "/Size [2.0] /BitsPerSample 32", "\xFF\xFF\xFF\xFF\x80", {0.25}, {0.75}},
        {sampled + "/Size [2] /BitsPerSample 16", "\x33\x33\xFF\xFF", {NAN}, {0.2}},
        {"/FunctionType 0 /Domain [1 1] /Range [0 1] /Size [2] /BitsPerSample 8", "\x33\xFF", {2}, {0.2}},
        {"/FunctionType 0 /Domain [0 1 0 2] /Range [0 1 0 1] /Size [2 2] /BitsPerSample 1",
         "\x27",  // 00 10 01 11: the outputs tell the corner
         {0.25, 1.5},
         {0.25, 0.75}},
        // Nine inputs, of which only the highest corner shows: mixing all 512 corners would give 0.03.
        {"/FunctionType 0 /Range [0 1] /BitsPerSample 1 /Domain [" + repeated("0 1 ", 9) + "] /Size [" +
             repeated("2 ", 9) + "]",
         std::string(63, '\0') + '\x01',
         {0.75, 0.75, 0.25, 0.75, 0.75, 0.75, 0.75, 0.75, 0.75},
         {0.25}},
    };
    for (const auto& [entries, data, in, out] : cases) {
        SCOPED_TRACE(entries);
        expectValues(functionOf(entries, data), in, out);
    }
}

TEST(Function, RaisesAndStitches) {
    expectValues(functionOf(linear), {7}, {1});
    expectValues(functionOf("/FunctionType 2 /Domain [0 1] /N 2 /C0 [1 0] /C1 [0 8] /Range [0 1 0 1]"), {0.5},
                 {0.75, 1});
    expectValues(functionOf("/FunctionType 2 /Domain [-1 1] /N 0.5"), {-1}, {0});

    // A bound belongs to the piece above it: 0.5 falls in the second piece, whose reversed Encode
    // turns it into 1, and 0.9 into 0.2. The third piece has no width, as its bound equals the
    // domain's end, so 1 takes the start of its Encode, 0.3.
    const auto stitched =
        functionOf("/FunctionType 3 /Domain [0 1] /Bounds [0.5 1] /Encode [0 1 1 0 0.3 9] /Functions [" +
                   repeated("<<" + linear + "/C0 [0 5] /C1 [1 5]>>", 3) + "]");
    expectValues(stitched, {0.49}, {0.98, 5});
    expectValues(stitched, {0.5}, {1, 5});
    expectValues(stitched, {0.9}, {0.2, 5});
    expectValues(stitched, {1}, {0.3, 5});
}

// Identity has one value to give here: the second output is filled with 0, and the third, outside
// the span, keeps its -1.
TEST(Function, WritesOnlyTheOutputsThatFit) {
    Numbers out(3, -1);
    Function::create(PdfObject::name("Identity"))->evaluate(Numbers{4}, std::span(out).first(2));
    EXPECT_EQ(out, (Numbers{4, 0, -1}));
}

TEST(Function, Calculates) {
    // Expected values list the stack from bottom to top. Integer results wrap at 32 bits, while
    // cvi stops at the limit; division by zero gives 0. Shifts to the right bring in zeros, so -8
    // by -1 is 2147483644. An index, copy or roll with an impossible count drops its operands and
    // changes nothing else. A missing output is 0, below the others, and a value pushed onto a
    // stack of 100 is lost.
    const std::pair<std::string, Numbers> cases[] = {
        {"2 3 add 2 .5 sub -.5 4 mul 1 4 div", {5, 1.5, -2, 0.25}},
        {"+2 1e2 -2.5E-1 1 2exch % a comment }\n", {2, 100, -0.25, 2, 1}},
        {"-7 2 idiv -7 2 mod 1 0 idiv 1 0 mod", {-3, -1, 0, 0}},
        {"-2147483648 -1 idiv 2147483647 1 add -2147483648 abs", {-2147483648, -2147483648, -2147483648}},
        {"8 -2 bitshift -8 -1 bitshift 1 4 bitshift 1 32 bitshift", {2, 2147483644, 16, 0}},
        {"6 3 and 6 3 or 6 3 xor 6 not 3 neg -1.5 abs", {2, 7, 5, -7, -3, 1.5}},
        {"-2.5 round 2.5 round -2.5 floor -2.5 ceiling -2.5 truncate", {-2, 3, -3, -2, -2}},
        {"7.9 cvi 2 idiv 1e30 cvi 0 0 div cvi 2147483647 cvr 1 add", {3, 2147483647, 0, 2147483648}},
        {"90 sin 60 cos 1 -1 atan -1 0 atan", {1, 0.5, 135, 270}},
        {"2 3 exp 100 log 1 ln 9 sqrt -1 sqrt", {8, 2, 0, 3, 0}},
        {"1 2 3 3 1 roll", {3, 1, 2}},
        {"1 2 3 3 -4 roll", {2, 3, 1}},
        {"1 2 2 copy 3 index dup 9 pop", {1, 2, 1, 2, 1, 1}},
        {"1 2 200 index -1 index 9 copy -1 copy 9 1 roll -1 1 roll 2 -2147483648 roll", {1, 2}},
        {"true {2} {3} ifelse false {2} {true {4} if false {5} if} ifelse", {2, 4}},
        {"1 2 lt 2 2.0 le and 2 1 gt and 2 2 ge and 2 2.0 eq and 1 2 ne and true true eq and {1} if", {1}},
        {"2 2 lt 2 2 gt or 1 2 ge or 2 1 le or true true xor or true not or {1} {2} ifelse", {2}},
        {"pop 7", {0, 7}},
        {repeated("1 ", 100) + "2", {1}},
    };
    for (const auto& [program, out] : cases) {
        SCOPED_TRACE(program);
        // The leading "pop" removes the input 0.5, so the program starts with an empty stack.
        expectValues(calculator("{pop " + program + "}", out.size()), {0.5}, out);
    }
}

// The four sizes of 65536 multiply to 2 to the power of 64, which would wrap to 0 in 64 bits and
// look small. The cases with 33 outputs, 17 sampled inputs and 33 calculator inputs go past the
// limits on counts.
TEST(Function, RefusesWhatIsMalformed) {
    const std::string stitching = "/FunctionType 3 /Domain [0 1] ";
    const std::string cases[] = {
        "/FunctionType 1 /Domain [0 1]",
        "/FunctionType 2 /N 1",
        "/FunctionType 2 /Domain [0 1]",
        "/FunctionType 2 /Domain [0 /One] /N 1",
        linear + "/Range [0 1 0 1]",
        linear + "/C0 [0 0] /C1 [1]",
        linear + "/C0 [" + repeated("0 ", 33) + "] /C1 [" + repeated("1 ", 33) + "]",
        "/FunctionType 0 /Domain [0 1] /Size [2] /BitsPerSample 8",
        "/FunctionType 0 /Range [0 1] /BitsPerSample 8 /Domain [" + repeated("0 1 ", 17) + "] /Size [" +
            repeated("1 ", 17) + "]",
        "/FunctionType 0 /Range [0 1] /BitsPerSample 8 /Domain [0 1 0 1 0 1 0 1] /Size [65536 65536 65536 65536]",
        "/FunctionType 4 /Range [0 1] /Domain [" + repeated("0 1 ", 33) + "]",
        sampled + "/Size [0] /BitsPerSample 8",
        sampled + "/Size [2] /BitsPerSample 33",
        stitching + "/Functions [] /Bounds [] /Encode []",
        stitching + "/Functions [<<" + linear + ">>] /Bounds [0.5] /Encode [0 1]",
        stitching + "/Functions [<<" + linear + ">> <<" + linear +
            "/C0 [0 0] /C1 [1 1]>>] /Bounds [0] /Encode [0 1 0 1]",
    };
    // The data is a valid empty program, so a calculator case is refused for its entries and not
    // for its code.
    for (const std::string& entries : cases) EXPECT_FALSE(functionOf(entries, "{}")) << entries;
    // The long run of braces must be refused before nested parsing uses up the call stack.
    for (const std::string& program :
         {"1"s, "{1"s, "{1 2 if}"s, "{{1} ifelse}"s, "{{1} {2} if}"s, "{showpage}"s, std::string(100'000, '{')}) {
        EXPECT_FALSE(calculator(program)) << program.substr(0, 20);
    }
}

// Object 3 refers to itself, 4 is the linear function, and each from 5 to 20 stitches ten
// references to the one before. Object 19 is therefore 16 levels deep, counting the linear one,
// and 20 is 17.
TEST(Function, NestsSixteenDeepAndSharesItsParts) {
    const auto tenTimes = [](int number) {
        return "<< /FunctionType 3 /Domain [0 1] /Bounds [" + repeated("1 ", 9) + "] /Encode [" + repeated("0 1 ", 10) +
               "] /Functions [" + repeated(std::to_string(number) + " 0 R ", 10) + "] >>";
    };
    std::vector<std::string> objects{tenTimes(3), "<<" + linear + ">>"};
    for (int number = 5; number <= 20; ++number) objects.push_back(tenTimes(number - 1));
    const PdfDocument document = opened(onePageFile("", objects));

    EXPECT_FALSE(Function::create(fetched(document, 3)));
    EXPECT_FALSE(Function::create(fetched(document, 20)));
    // Read without sharing, object 19 would need 10 to the power of 15 copies of the linear
    // function. Object 20 stays refused although its parts are already known, so depth has to be
    // kept with a cached function.
    FunctionCache known;
    expectValues(Function::create(fetched(document, 19), known), {0.25}, {0.25});
    EXPECT_FALSE(Function::create(fetched(document, 20), known));
}

// The first function's four samples use up the capacity. Calling the lambda again makes an equal
// but separate stream, which is not recognised as the first and finds no room.
TEST(Function, AFullCacheKeepsWhatItHasAndReadsNoMore) {
    const auto sampled = [] {
        return streamObject("<< /FunctionType 0 /Domain [0 1] /Range [0 1] /Size [4] /BitsPerSample 8 >>", "abcd");
    };
    const PdfObject first = sampled();
    FunctionCache known{.capacity = 4};
    EXPECT_TRUE(Function::create(first, known));
    EXPECT_FALSE(Function::create(sampled(), known));
    EXPECT_TRUE(Function::create(first, known));
}

TEST(Function, SurvivesDamage) {
    const std::vector<std::string> seeds{
        "<< /FunctionType 0 /Domain [0 1 0 2] /Range [0 1 0 1] /Size [2 3] /BitsPerSample 12 /Encode [0 1 2 0] "
        ">>|samples",
        "<< /FunctionType 3 /Domain [0 1] /Bounds [.5] /Encode [0 1 1 0] /Functions [<<" + linear + ">><<" + linear +
            ">>] >>",
        "<< /FunctionType 4 /Domain [0 1] /Range [0 1 0 1] >>|{dup 99 mul cvi 3 bitshift 7 2 copy mod 3 1 roll idiv "
        "1 index 0 gt {neg abs 2 exp} {ln 0 atan round} ifelse}"};
    fuzz(seeds, 10'000, [](std::string_view text) {
        // If damage removes the '|', or a seed has none, find gives npos and adding 1 wraps to 0,
        // so the whole text serves as data.
        const auto function = Function::create(streamObject(text, std::string(text.substr(text.find('|') + 1))));
        if (!function) return;
        Numbers out(function->outputCount());
        // Huge, ordinary and NaN inputs must all yield finite outputs, whatever the damaged
        // function looks like.
        for (const double input : {-1e300, 0.0, 0.3, 1.0, std::nan("")}) {
            function->evaluate(Numbers(function->inputCount(), input), out);
            for (const double value : out) ASSERT_TRUE(std::isfinite(value));
        }
    });
}

}  // namespace
}  // namespace folioport::pdfreader
