#include "components/common/encoding/findWideAlphabet.h"

#include <string>

#include "components/common/encoding/findAlphabet.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::common {
namespace {

/// A language whose letters take two bytes each. Its most frequent ones are a third of most texts, and what the bytes
/// of another language give here are mostly rare ones.
struct WideAlphabet {
    std::string_view encoding;
    char32_t first, last;  // of its letters
    std::u32string_view frequentLetters;
};

constexpr std::u32string_view japanese =
    U"のにはをたがでてとしれさあいうるっりもなかくきらこよそまみせつけすだおえわばめじどべほちやびごげ"
    U"ーンスルトリイッアラドプシレジクフタグロコマテキサチデニバメムパウィオエカセソツナボポミモュョャ"
    U"日一人年大十二本中長出三同時事自行社見月分議後前民生間上部東者地合市業内方四定今回新場金入手力学問高明実子動"
    U"全目表通外言理体";
constexpr WideAlphabet wideAlphabets[] = {
    {"GB18030", U'一', U'鿿',
     U"的一是不了人在有我他这中大来上个国到说们为子和你地出道也时年得就那要下以生会自着去之过家学对可里后小么心多天"
     U"而能好都然没日于起还发成事只作当想看文无开手十用主行方又如前所本见经头面公同三已老从动两长知样现分将外但身"
     U"与高意进法此实回二理美点月明其种全工己话者向情部正名定女问力机给等几很业最间新什打便位因重电第门相次东政"},
    {"Big5", U'一', U'鿿',
     U"的一是不了人在有我他這中大來上個國到說們為子和你地出道也時年得就那要下以生會自著去之過家學對可里後小麼心多天"
     U"而能好都然沒日於起還發成事只作當想看文無開手十用主行方又如前所本見經頭面公同三已老從動兩長知樣現分將外但身"
     U"與高意進法此實回二理美點月明其種全工己話者向情部正名定女問力機給等幾很業最間新什打便位因重電第門相次東政"},
    {"EUC-KR", U'가', U'힣',
     U"이다의는에을가고지하기로도한사은를어서인대자시나정그아리일부수해제스보있장전들국여원구습니합했과와으신안주선성상"
     U"년월오화실연공소동만게무방비세우문요용경회면"},
    {"Shift_JIS", U'ぁ', U'鿿', japanese},
    {"EUC-JP", U'ぁ', U'鿿', japanese}};

/// Up to 1; much less when it has what is no letter of the language.
double shareOfFrequent(const WideAlphabet& alphabet, std::string_view bytes) {
    constexpr std::size_t enoughBytes = 2048;
    const std::string text = decodeText(bytes.substr(0, enoughBytes), alphabet.encoding);
    int letters = 0, frequent = 0, foreign = 0;
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        const bool isSign = (character >= 0x3000 && character < U'ぁ') || (character > 0xFF00 && character < 0xFF5F);
        if (character < 0x80 || isSign) continue;
        ++letters;
        frequent += alphabet.frequentLetters.find(character) != alphabet.frequentLetters.npos;
        foreign += character < alphabet.first || character > alphabet.last;
    }
    return letters < 2 ? 0 : double(frequent - 2 * foreign) / letters;
}

}  // namespace

std::string_view findWideAlphabet(std::string_view bytes) {
    constexpr double leastShare = 0.25;
    constexpr unsigned char firstLead = 0x80;
    std::string_view likeliest;
    if (!hasPiecesOf(2, bytes, firstLead)) return likeliest;
    for (double greatest = leastShare; const WideAlphabet& alphabet : wideAlphabets) {
        const double share = shareOfFrequent(alphabet, bytes);
        if (share > greatest) greatest = share, likeliest = alphabet.encoding;
    }
    return likeliest;
}

}  // namespace folioport::common
