#pragma once

#include <array>
#include <map>
#include <vector>

#include "components/docxrenderer/structure/ListMark.h"
#include "document/model/RtfDocument.h"

namespace folioport::docxrenderer {

/// Gives list items their lists. The marks stay exactly those of the pages: where counting would give another number, a
/// new list begins.
class Lists {
public:
    explicit Lists(document::RtfDocument& document) : document_(document) {}

    /// `columnStart` is as read; `format` is that of the mark.
    void makeItem(document::RtfParagraphProperty& property, const ListMark& mark, double size, double columnStart,
                  const document::RtfCharProperty& format);
    /// A paragraph that is no item ends the levels that it doesn't lie inside of.
    void interrupt(double indent, double size);

private:
    struct Indent {
        double mark = 0;
        double text = 0;
    };
    struct List {
        int number = 0;
        int value = 0;  // of its last item
        document::RtfListLevelProperty level;
    };

    int levelAt(Indent indent, double size);
    int add(const document::RtfListLevelProperty& level);

    document::RtfDocument& document_;
    std::vector<Indent> indents_;  // of the open levels
    std::array<std::map<ListMark::Form, List>, document::listLevelCount> last_;
};

}  // namespace folioport::docxrenderer
