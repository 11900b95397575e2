#include "tests/components/rtf/rtfwriter/ToRtfTest.h"

#include "components/rtf/reader/RtfReader.h"
#include "document/model/text/plainText.h"
#include "platform/files/files.h"
#include "tests/outputOf.h"

namespace folioport::rtf {

namespace {

// Nothing but text and groups: a backslash takes the next character with it.
bool isBalanced(std::string_view rtf) {
    int depth = 0;
    for (std::size_t i = 0; i < rtf.size(); ++i) {
        if (rtf[i] == '\\')
            ++i;
        else if (rtf[i] == '{')
            ++depth;
        else if (rtf[i] == '}' && --depth == 0)
            return rtf.substr(i + 1) == std::string_view("\n\0", 2);
    }
    return false;
}

}  // namespace

std::string ToRtfTest::convert(const std::string& body) {
    finishPackage(body);
    EXPECT_EQ(save(), S_OK) << component_->LastError();
    const std::string rtf = file();
    EXPECT_TRUE(isBalanced(rtf)) << rtf;
    const std::size_t section = rtf.find("\\sectd");
    head_ = rtf.substr(0, section);
    const std::size_t start = rtf.find('\n', section) + 1;
    return rtf.substr(start, rtf.rfind("\n}\n") - start);
}

std::string ToRtfTest::file() const { return readFile(target()); }

std::string ToRtfTest::pandoc(const char* format) const {
    return outputOf(std::string("pandoc -f rtf --wrap=none -t ") + format + " '" + target().string() + "'");
}

std::string ToRtfTest::readBack() const {
    struct Receiver final : ItemReceiver {
        void item(TextItem item) override { items.push_back(std::move(item)); }
        void endSection(RtfSectionProperty) override {}
        TextItemContainer items;
    };
    common::ScratchFolder scratch;
    RtfDocument document;
    Receiver receiver;
    RtfReader(document, receiver, target(), scratch, [](std::int32_t) {}).Load();
    return plainText(receiver.items);
}

std::string paragraph(const std::string& text, const std::string& properties) {
    return "<w:p><w:pPr>" + properties + "</w:pPr><w:r><w:t>" + text + "</w:t></w:r></w:p>";
}

}  // namespace folioport::rtf
