#pragma once

#include <array>
#include <cstdint>

namespace folioport::document {

/// All running numbers of one package.
class IdGenerator {
public:
    enum Kind {
        Relationship,
        Picture,
        Object,
        Header,
        Footer,
        Bookmark,
        Shape,
        List,
        FitText,
        Footnote,  // 0 and 1 are the separators
        Endnote,
        KindCount
    };

    int next(Kind kind) { return next_[kind]++; }

private:
    std::array<int, KindCount> next_{1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2};
};

/// A region of runs that fill one width together.
struct FitText {
    int id = 0;
    std::int64_t width = 0;  // twips
};

}  // namespace folioport::document
