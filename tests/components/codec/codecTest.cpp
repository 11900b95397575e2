/*
 * Tests the number type, RSA, the text codec and the container that are built on one another. A
 * random session key enciphers the text with Blowfish, RSA wraps that key, and a container carries
 * the wrapped key around the enciphered body. The helpers at the top make key pairs and containers
 * in the formats the code reads. Small numbers with known results come first, then round trips
 * with random keys, then input that must be refused.
 */
#include <algorithm>
#include <fstream>
#include <numeric>

#include <gtest/gtest.h>
#include <openssl/bn.h>

#include "components/codec/CXMLDecoder.h"
#include "components/codec/CXMLEncoder.h"
#include "components/codec/ResourceContainer.h"
#include "components/codec/base64Text.h"
#include "components/pdfreader/builtinfonts/extractBuiltInFont.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/base64.h"

namespace folioport::codec {
namespace {

using namespace std::string_literals;
using VLong::CVLong;

CVLong minus(const CVLong& number) { return 0 - number; }

// ToBytes puts the highest byte first, while the key text wants the lowest first, so the bytes are
// reversed before encoding. For example 793 is 0x0319, written as the bytes 19 03, which gives
// GQM=.
std::string keyText(const CVLong& first, const CVLong& second) {
    const auto base64 = [](const Bytes& bytes) { return encodeBase64(std::string(bytes.rbegin(), bytes.rend())); };
    return base64(first.ToBytes()) + "<>" + base64(second.ToBytes());
}

CVLong randomPrime(int bits) {
    const std::unique_ptr<BIGNUM, void (*)(BIGNUM*)> prime(BN_new(), BN_free);
    EXPECT_TRUE(BN_generate_prime_ex(prime.get(), bits, false, nullptr, nullptr, nullptr));
    Bytes bytes(BN_num_bytes(prime.get()));
    BN_bn2bin(prime.get(), bytes.data());
    // OpenSSL writes the highest byte first, so each step shifts the sum by one byte and adds the
    // next.
    return std::accumulate(bytes.begin(), bytes.end(), CVLong(), [](CVLong sum, int byte) { return sum * 256 + byte; });
}

// The private text holds the two primes. The public text is derived from them: their product and
// the exponent found from the starting exponent on.
CodecKeys randomKeys(int bitsOfP = 320, int bitsOfQ = 320) {
    CodecKeys keys{"", keyText(randomPrime(bitsOfP), randomPrime(bitsOfQ)), 3};
    CRsaPrivateKey key;
    EXPECT_TRUE(key.FromText(keys.privateKey, keys.startingExponent));
    keys.publicKey = keyText(key.modulus(), key.exponent());
    return keys;
}

Bytes wrap(const CodecKeys& keys, const Bytes& sessionKey) {
    CRsaPublicKey key;
    EXPECT_TRUE(key.FromText(keys.publicKey));
    return CXMLEncoder::WrapSessionKey(key, sessionKey).value();
}

Bytes countingKey() {
    Bytes key(40);
    std::iota(key.begin(), key.end(), 1);
    return key;
}

// The key is split in the middle, rounded down, so a key of five bytes has two before the body and
// three after it.
std::string container(const Bytes& key, const std::string& body) {
    std::string bytes;
    appendNumber(bytes, key.size());
    const auto middle = key.begin() + key.size() / 2;
    return bytes + std::string(key.begin(), middle) + body + std::string(middle, key.end());
}

TEST(BigNumbers, HaveTheirOwnSignsAndByteOrders) {
    // The remainder takes its sign from the divisor, so -7 % 3 is 1 where built-in integers give
    // -1, while the quotient is cut toward zero. Hence a / b * b + a % b need not give a back:
    // here it is -6 + 1.
    EXPECT_EQ(minus(7) % 3, 1);
    EXPECT_EQ(CVLong(7) % minus(3), minus(1));
    EXPECT_EQ(minus(7) / 3, minus(2));
    EXPECT_EQ(minus(6) % minus(3), 0);
    EXPECT_LT(minus(7), minus(3));
    EXPECT_EQ((CVLong(0xFFFFFFFF) + 1).ToBytes(), (Bytes{1, 0, 0, 0, 0}));
    EXPECT_EQ(CVLong().ToBytes(), Bytes());

    CVLong number;
    // The lowest byte comes first: 1 + 2 * 256 = 513, and the zeros after it add nothing.
    // Subtracting 13 leaves 500, while the copy must keep 513.
    number.FromBase64(encodeBase64("\1\2\0\0\0\0\0\0\0"s));
    const CVLong copy = number;
    number -= 13;
    EXPECT_EQ(number, 500);
    EXPECT_EQ(copy.ToBytes(), (Bytes{2, 1}));

    EXPECT_THROW(number / 0, Failure);
    EXPECT_THROW(number % 0, Failure);
    // 500 and 10 have common factors, so there is no inverse.
    EXPECT_THROW(ModInverse(number, 10), Failure);
}

TEST(Rsa, EveryNumberComesBackWhicheverPrimeIsLarger) {
    CRsaPublicKey publicKey;
    ASSERT_TRUE(publicKey.FromText(keyText(793, 7)));
    EXPECT_EQ(publicKey.Encrypt(3), 2187 % 793);
    for (const std::string& text : {keyText(61, 13), keyText(13, 61)}) {
        CRsaPrivateKey privateKey;
        ASSERT_TRUE(privateKey.FromText(text, 3));
        // The exponent must have no factor in common with 60 * 12 = 720. That rules out 3, 4, 5
        // and 6, so the search from 3 ends at 7.
        EXPECT_EQ(privateKey.exponent(), 7);
        // Goes through all numbers below the modulus 61 * 13 = 793, with the primes in either
        // order.
        for (std::uint32_t number = 0; number < 793; ++number) {
            ASSERT_EQ(privateKey.Decrypt(publicKey.Encrypt(number)), number);
        }
    }
}

TEST(Codec, DeciphersAKnownText) {
    const CodecKeys keys = randomKeys();
    CXMLDecoder decoder(keys);
    decoder.SetWrappedSessionKey(wrap(keys, countingKey()));
    // The second text has a stray equals sign, white space and a zero byte inside and lacks its
    // padding, yet it must read the same.
    for (const std::string& text : {"p0AgohvwrTI="s, "p0=A g\r\noh\0vwrTI"s}) EXPECT_EQ(decoder.Decode(text), "abc\0"s);

    // Ten characters hold seven whole bytes, one short of a block of eight. The text is refused
    // and left as it was.
    std::string cut = "p0AgohvwrT";
    EXPECT_FALSE(decoder.DecodeBytes(cut));
    EXPECT_EQ(cut, "p0AgohvwrT");
    std::string whole = "p0AgohvwrTI=";
    EXPECT_TRUE(decoder.DecodeBytes(whole));
    // Deciphered in place as raw UTF-16 with the low byte first, where Decode above turns the same
    // bytes into UTF-8.
    EXPECT_EQ(whole, "a\0b\0c\0\0\0"s);

    for (const Bytes& noKey : {Bytes(), Bytes{0, 0}}) {
        decoder.SetWrappedSessionKey(noKey);
        EXPECT_EQ(decoder.Decode("p0AgohvwrTI="), "");
    }
}

TEST(Codec, TextsComeBackUnderTheKeyOfTheirTime) {
    const std::string text = "<a>żółć 東京 𐌲</a>";  // 17 code units
    // Primes of very different lengths, in either order, must work as well as equal ones.
    for (const auto& [bitsOfP, bitsOfQ] : {std::pair(320, 320), {400, 64}, {64, 400}}) {
        const CodecKeys keys = randomKeys(bitsOfP, bitsOfQ);
        CXMLEncoder encoder(keys);
        CXMLDecoder decoder(keys);
        std::string before = encoder.Encode(text, false);
        EXPECT_EQ(encoder.Encode(text, false), before);
        for (int round = 0; round < 20; ++round) {
            const std::string enciphered = encoder.Encode(text, true);
            // Passing true takes a new session key, so the same text comes out different each
            // round. The exchange compares with the round before and keeps this one for the next.
            EXPECT_NE(enciphered, std::exchange(before, enciphered));
            // Fetched after Encode, as that call may have changed the key.
            decoder.SetWrappedSessionKey(encoder.GetWrappedSessionKey().value());
            // The 17 units make 34 bytes, which are filled up to 40, the next multiple of eight.
            // The six added bytes come back as three zero characters.
            ASSERT_EQ(decoder.Decode(enciphered), text + "\0\0\0"s);
        }
    }
}

TEST(Codec, FailsWithoutASoundKey) {
    const CVLong prime = randomPrime(330), shortPrime = randomPrime(320);
    // In turn: no text, no separator, a zero exponent, a zero modulus, and a modulus too short at
    // 320 bits.
    for (const std::string& key : {""s, "AQAB"s, keyText(prime, 0), keyText(0, 3), keyText(shortPrime, 3)}) {
        CXMLEncoder encoder({.publicKey = key});
        EXPECT_EQ(encoder.Encode("abc", false), "") << key;
        EXPECT_EQ(encoder.Encode("abc", true), "") << key;
        EXPECT_FALSE(encoder.GetWrappedSessionKey()) << key;
    }
    // Besides missing or unusable primes, this covers a product as small as 793, two equal primes
    // and an even starting exponent. No even exponent can work, because the product of both primes
    // less one is even.
    const std::pair<std::string, std::uint32_t> privateKeys[] = {{"", 3},
                                                                 {keyText(prime, 0), 3},
                                                                 {keyText(1, prime), 3},
                                                                 {keyText(prime, 4), 3},
                                                                 {keyText(61, 13), 3},
                                                                 {keyText(prime, prime), 3},
                                                                 {keyText(prime, shortPrime), 4}};
    for (const auto& [key, exponent] : privateKeys) {
        CXMLDecoder decoder({"", key, exponent});
        decoder.SetWrappedSessionKey(countingKey());
        EXPECT_FALSE(decoder.DecodeBuffer("p0AgohvwrTI=")) << key;
    }
}

TEST(Codec, BreaksLinesAfterFullGroups) {
    const std::string line(76, 'A');
    // 56 bytes fill 76 characters, but the last group is padded, so no break follows. 57 bytes
    // make 19 full groups, after which a break is written even at the end of the text, as the case
    // of 114 shows.
    EXPECT_EQ(writeBase64Text(std::string(56, 0)), line.substr(1) + "=");
    EXPECT_EQ(writeBase64Text(std::string(64, 0)), line + "\r\nAAAAAAAAAA==");
    EXPECT_EQ(writeBase64Text(std::string(114, 0)), line + "\r\n" + line + "\r\n");
    // Reading stops at the zero byte, so the second group is not added.
    EXPECT_EQ(readBase64Text("QUJD\0QUJD"s), "ABC");
}

TEST(Codec, ReadsItsKeysFromAFile) {
    const TemporaryFolder folder{{}};
    const auto file = folder.path() / "keys.xml";
    // The separator <> must come through both ways of writing it in XML, and the exponent is the
    // largest 32-bit number with blanks around it. The temporary stream closes the file at the end
    // of the statement, before it is loaded.
    std::ofstream(file) << "<CodecKeys><PublicKey>GQM=&lt;>Bw==</PublicKey><PrivateKey><![CDATA[PQ==<>DQ==]]>"
                           "</PrivateKey><StartingExponent> 4294967295 </StartingExponent></CodecKeys>";
    const CodecKeys keys = CodecKeys::load(file);
    EXPECT_EQ(keys.publicKey, keyText(793, 7));
    EXPECT_EQ(keys.privateKey, keyText(61, 13));
    EXPECT_EQ(keys.startingExponent, 0xFFFFFFFF);

    std::ofstream(file) << "<Options/>";
    EXPECT_THROW(CodecKeys::load(file), Failure);
}

TEST(Container, SplitsItsKeyAroundTheBody) {
    const std::string bytes = "\5\0\0\0\1\2body\3\4\5"s;
    const auto parts = ResourceContainer::split(bytes);
    ASSERT_TRUE(parts);
    EXPECT_EQ(parts->wrappedKey, (Bytes{1, 2, 3, 4, 5}));
    EXPECT_EQ(parts->body, "body");

    // In turn: no complete length, a key of a single byte, a length far beyond the end, and a key
    // that leaves no body.
    for (const std::string& refused : {"\2\0"s, "\1\0\0\0body"s, "\xFF\xFF\xFF\xFF--body---"s, "\2\0\0\0\1\2"s}) {
        EXPECT_FALSE(ResourceContainer::split(refused));
    }
}

TEST(Container, GivesOutOnlyWhatWasDeciphered) {
    const CodecKeys keys = randomKeys();
    const Bytes wrapped = wrap(keys, countingKey());
    const TemporaryFolder folder{{}};
    const auto file = folder.path() / "font";
    const auto save = [&](const std::string& body, const CodecKeys& with) {
        return pdfreader::extractBuiltInFont(container(wrapped, body), with, file);
    };
    CBlowfish cipher;
    cipher.SetKey(countingKey());
    // 1001 bytes are filled up to 1008, a multiple of eight, which is why seven zeros follow the
    // font at the end.
    const std::string font(1001, '\xF0');
    const std::string body = writeBase64Text(cipher.Encrypt(font));

    EXPECT_FALSE(save(body, {}));
    // Four characters less are three bytes less, and 1005 is no longer a whole number of blocks.
    EXPECT_FALSE(save(body.substr(4), keys));
    EXPECT_FALSE(save("!?", keys));
    EXPECT_FALSE(save("", keys));
    // Checked after all the refusals and before the first success, so none of them may have left a
    // file behind.
    EXPECT_FALSE(exists(file));
    EXPECT_TRUE(save(body, keys));
    EXPECT_EQ(readFile(file), font + std::string(7, 0));
    EXPECT_EQ(ResourceContainer::split(container(wrapped, "p0AgohvwrTI="))->text(keys), "abc\0"s);
}

}  // namespace
}  // namespace folioport::codec
