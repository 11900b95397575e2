#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace folioport::html::writer {

/// Places in the markup whose text is known only later.
class Blanks {
public:
    /// What stands in the markup until then, wherever the text belongs.
    std::string add();
    void fill(std::string_view blank, std::string text);
    /// The markup with the texts in their places.
    std::string filled(std::string_view markup) const;

private:
    std::vector<std::string> texts_;
};

}  // namespace folioport::html::writer
