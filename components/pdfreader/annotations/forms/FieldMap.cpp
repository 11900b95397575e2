/*
 * Walks the form's tree of fields once, with a stack in place of recursion, and files each
 * dictionary without a "Kids" array under its identity, which is what a widget is later looked up
 * by.
 */
#include "components/pdfreader/annotations/forms/FieldMap.h"

#include <unordered_set>

#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {

FieldMap::FieldMap(const PdfObject& form) {
    struct Branch {
        const PdfObject& kids;
        const PdfObject* parent;
    };
    std::vector<Branch> waiting{{form.dictGet("Fields"), nullptr}};
    std::unordered_set<const void*> visited;
    while (!waiting.empty()) {
        const Branch branch = waiting.back();
        waiting.pop_back();
        // An array of kids that was walked before is skipped, so a tree that leads back into
        // itself still ends.
        if (!visited.insert(branch.kids.identity()).second) continue;
        for (const PdfObject& node : branch.kids.asArray().elements()) {
            if (const PdfObject& kids = node.dictGet("Kids"); kids.isArray()) {
                waiting.push_back({kids, &node});
            } else if (node.isDict()) {
                // FormField climbs by "Parent", so a kid without that entry is filed with the node
                // that listed it; otherwise it would inherit nothing.
                const bool isOrphan = branch.parent && node.dictGetRaw("Parent").isNull();
                fields_.try_emplace(node.identity(), isOrphan ? *branch.parent : node, form);
            }
        }
    }
}

const FormField* FieldMap::fieldOf(const PdfObject& widget) const {
    const auto found = fields_.find(widget.identity());
    return found == fields_.end() ? nullptr : &found->second;
}

}  // namespace folioport::pdfreader
