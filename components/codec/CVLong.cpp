#include "components/codec/CVLong.h"

#include <openssl/bn.h>
#include <openssl/err.h>

#include "components/codec/base64Text.h"
#include "platform/object/Failure.h"

namespace folioport::codec::VLong {
namespace {

void require(bool succeeded) {
    if (succeeded) return;
    const char* reason = ERR_reason_error_string(ERR_get_error());
    ERR_clear_error();
    throw Failure(E_INVALIDARG, std::string("big numbers: ") + (reason ? reason : "no result"));
}

/// Room for the intermediate results of one operation.
std::unique_ptr<BN_CTX, void (*)(BN_CTX*)> workspace() {
    BN_CTX* context = BN_CTX_new();
    require(context);
    return {context, BN_CTX_free};
}

}  // namespace

CVLong::CVLong(std::uint32_t word) : number_(BN_new(), BN_clear_free) { require(get() && BN_set_word(get(), word)); }

void CVLong::FromBase64(std::string_view text) {
    const std::string bytes = readBase64Text(text);
    CVLong read;
    require(
        BN_lebin2bn(reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()), read.get()));
    BN_set_negative(read.get(), BN_is_negative(get()));
    *this = read;
}

std::size_t CVLong::ByteLength() const { return BN_num_bytes(get()); }

Bytes CVLong::ToBytes() const {
    Bytes bytes(ByteLength());
    BN_bn2bin(get(), bytes.data());
    return bytes;
}

int CVLong::Compare(const CVLong& other) const { return BN_cmp(get(), other.get()); }

CVLong operator+(const CVLong& a, const CVLong& b) {
    CVLong sum;
    require(BN_add(sum.get(), a.get(), b.get()));
    return sum;
}

CVLong operator-(const CVLong& a, const CVLong& b) {
    CVLong difference;
    require(BN_sub(difference.get(), a.get(), b.get()));
    return difference;
}

CVLong operator*(const CVLong& a, const CVLong& b) {
    CVLong product;
    require(BN_mul(product.get(), a.get(), b.get(), workspace().get()));
    return product;
}

CVLong operator/(const CVLong& a, const CVLong& b) {
    CVLong quotient;
    require(BN_div(quotient.get(), nullptr, a.get(), b.get(), workspace().get()));
    return quotient;
}

CVLong operator%(const CVLong& a, const CVLong& b) {
    CVLong remainder;
    require(BN_div(nullptr, remainder.get(), a.get(), b.get(), workspace().get()));
    BN_set_negative(remainder.get(), BN_is_negative(b.get()));
    return remainder;
}

CVLong Gcd(const CVLong& a, const CVLong& b) {
    CVLong divisor;
    require(BN_gcd(divisor.get(), a.get(), b.get(), workspace().get()));
    return divisor;
}

CVLong ModInverse(const CVLong& x, const CVLong& modulus) {
    CVLong inverse;
    require(BN_mod_inverse(inverse.get(), x.get(), modulus.get(), workspace().get()));
    return inverse;
}

CVLong ModExp(const CVLong& x, const CVLong& exponent, const CVLong& modulus) {
    CVLong power;
    require(BN_mod_exp(power.get(), x.get(), exponent.get(), modulus.get(), workspace().get()));
    return power;
}

}  // namespace folioport::codec::VLong
