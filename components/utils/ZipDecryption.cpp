#include "components/utils/ZipDecryption.h"

#include <zlib.h>

namespace folioport::utils {

namespace {

/// One step of the plain CRC-32, without the inversions that crc32() adds around a whole sequence.
std::uint32_t crcStep(std::uint32_t checksum, std::uint8_t byte) {
    static const z_crc_t* const table = get_crc_table();
    return table[(checksum ^ byte) & 0xFF] ^ (checksum >> 8);
}

}  // namespace

ZipDecryption::ZipDecryption(std::string_view password) {
    for (char byte : password) update(byte);
}

void ZipDecryption::decrypt(std::span<char> bytes) {
    for (char& byte : bytes) {
        const std::uint32_t mask = (keys_[2] | 2) & 0xFFFF;
        byte ^= static_cast<char>((mask * (mask ^ 1)) >> 8);
        update(byte);
    }
}

void ZipDecryption::update(std::uint8_t byte) {
    keys_[0] = crcStep(keys_[0], byte);
    keys_[1] = (keys_[1] + (keys_[0] & 0xFF)) * 134'775'813 + 1;
    keys_[2] = crcStep(keys_[2], keys_[1] >> 24);
}

}  // namespace folioport::utils
