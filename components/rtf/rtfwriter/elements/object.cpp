#include <filesystem>

#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/words/fields.h"
#include "platform/files/littleEndian.h"
#include "platform/text/hexadecimal.h"

namespace folioport::rtf {
namespace {

// The record round the data of an object, up to the data.
std::string recordStart(const std::string& className, std::uint64_t dataSize) {
    constexpr std::uint32_t version = 0x0501;
    constexpr std::uint32_t isEmbedded = 2;
    std::string bytes;
    appendNumber(bytes, version);
    appendNumber(bytes, isEmbedded);
    appendNumber(bytes, className.size() + 1);
    bytes += className;
    bytes += '\0';
    appendNumber(bytes, 0);  // no topic
    appendNumber(bytes, 0);  // no item
    appendNumber(bytes, dataSize);
    return bytes;
}

void appendData(RtfOutput& output, const RtfOle& object) {
    constexpr std::string_view noPresentation = "0105000000000000";
    const std::filesystem::path file = output.files.findObject(object);
    std::string& rtf = output.text;
    rtf += "{\\*\\objdata ";
    appendHexadecimal(rtf, recordStart(object.ClassName, std::filesystem::file_size(file)));
    output.addFile(file);
    rtf += noPresentation;
    rtf += '}';
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfOle& object) {
    if (!object.IsValid()) {
        if (object.Result) RenderToRtf(output, *object.Result);
        return;
    }
    std::string& rtf = output.text;
    rtf += "{\\object";
    appendWords(rtf, object);
    if (!object.ClassName.empty()) {
        rtf += "{\\*\\objclass ";
        EscapeRtfText(rtf, object.ClassName, output.document);
        rtf += '}';
    }
    appendData(output, object);
    if (object.Result) {
        rtf += "{\\result \\pard\\plain";
        RenderToRtf(output, *object.Result);
        rtf += '}';
    }
    rtf += '}';
}

}  // namespace folioport::rtf
