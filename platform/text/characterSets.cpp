#include "platform/text/characterSets.h"

#include <algorithm>
#include <array>

namespace folioport {
namespace {

struct CharacterSet {
    int charset;
    int codePage;
};

constexpr auto characterSets = std::to_array<CharacterSet>({
    {0, 1252},   {1, 0},      {2, 42},     {77, 10000}, {78, 10001}, {79, 10003}, {80, 10008}, {81, 10002},
    {83, 10005}, {84, 10004}, {85, 10006}, {86, 10081}, {87, 10021}, {88, 10029}, {89, 10007}, {128, 932},
    {129, 949},  {130, 1361}, {134, 936},  {136, 950},  {161, 1253}, {162, 1254}, {163, 1258}, {177, 1255},
    {178, 1256}, {186, 1257}, {204, 1251}, {222, 874},  {238, 1250}, {254, 437},  {255, 850},
});

}  // namespace

int codePageOfCharacterSet(std::int64_t characterSet) {
    const auto found = std::ranges::find(characterSets, characterSet, &CharacterSet::charset);
    return found == characterSets.end() ? 0 : found->codePage;
}

}  // namespace folioport
