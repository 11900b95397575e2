/*
 * Joins the paragraphs of a pivot folder into text, a line break after each, and answers a Failure
 * with its result code.
 */
#include "tests/fakes/COfficeFOFile.h"

#include "platform/object/Failure.h"
#include "tests/fakes/CCallLog.h"
#include "tests/fakes/pivot.h"

namespace folioport {

HRESULT COfficeFOFile::GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml, std::stop_token) try {
    CCallLog::add("COfficeFOFile.GetFOXml");
    // Appends, so text already in foXml stays in front.
    for (const std::string& line : readPivot(pivotFolder)) foXml += line + "\n";
    return S_OK;
} catch (const Failure& failure) {
    return failure.code();
}

}  // namespace folioport
