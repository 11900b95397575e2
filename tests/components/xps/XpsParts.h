#pragma once

#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "interfaces/IOfficeUtils.h"
#include "platform/object/create.h"

namespace folioport::xps {

inline std::string page(const std::string& content, const std::string& size = "Width='192' Height='96'") {
    return "<FixedPage xmlns='http://schemas.microsoft.com/xps/2005/06' " + size + ">" + content + "</FixedPage>";
}

/// The parts of an XPS file, by their names. At first it is one document with the pages "Pages/1.fpage" and so on.
struct XpsParts : std::map<std::string, std::string> {
    explicit XpsParts(const std::vector<std::string>& pages) {
        std::string contents;
        for (int number = 0; const std::string& markup : pages) {
            const std::string name = "Pages/" + std::to_string(++number) + ".fpage";
            (*this)[name] = markup;
            contents += "<PageContent Source='" + name + "'/>";
        }
        (*this)["a.fdoc"] = "<FixedDocument>" + contents + "</FixedDocument>";
        (*this)["a.fdseq"] = "<FixedDocumentSequence><DocumentReference Source='a.fdoc'/></FixedDocumentSequence>";
        (*this)["_rels/.rels"] =
            "<Relationships><Relationship Id='r' Target='/a.fdseq' "
            "Type='http://schemas.microsoft.com/xps/2005/06/fixedrepresentation'/></Relationships>";
    }

    void save(const std::filesystem::path& file) const {
        auto part = begin();
        const auto next = [&](std::string& name, std::string& bytes) {
            if (part == end()) return false;
            std::tie(name, bytes) = *part++;
            return true;
        };
        ASSERT_EQ(create<IOfficeUtils2>("COfficeUtils")->CompressFilesFromMemory(file, next, 1), S_OK);
    }
};

}  // namespace folioport::xps
