#include "components/common/pdf/Rc4.h"

#include <numeric>
#include <utility>

namespace folioport::pdf {

Rc4::Rc4(std::string_view key) {
    std::iota(permutation_.begin(), permutation_.end(), 0);
    std::uint8_t other = 0;
    for (std::size_t index = 0; index < permutation_.size(); ++index) {
        other += permutation_[index] + key[index % key.size()];
        std::swap(permutation_[index], permutation_[other]);
    }
}

std::string Rc4::crypt(std::string_view bytes) {
    std::string output(bytes);
    for (char& byte : output) {
        second_ += permutation_[++first_];
        std::swap(permutation_[first_], permutation_[second_]);
        byte ^= permutation_[static_cast<std::uint8_t>(permutation_[first_] + permutation_[second_])];
    }
    return output;
}

}  // namespace folioport::pdf
