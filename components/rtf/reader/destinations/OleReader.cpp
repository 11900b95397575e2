/*
 * Collects an object's class name, data and visible result from their groups, each read by a
 * reader of its own. Nothing reaches the surrounding text before ExitReader(), which adds the
 * object if it is valid and then whatever is left of the result.
 */
#include "components/rtf/reader/destinations/OleReader.h"

#include "components/rtf/reader/destinations/ObjectDataReader.h"
#include "components/rtf/reader/destinations/ParagraphReader.h"
#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

// The picture that a story consists of, taken out of it; null if there is anything else.
std::unique_ptr<RtfShape> takeOnlyPicture(TextItemContainer& story) {
    if (story.size() != 1) return nullptr;
    auto* paragraph = std::get_if<RtfParagraph>(&story.front());
    if (!paragraph || paragraph->Items.size() != 1) return nullptr;
    auto* shape = std::get_if<std::unique_ptr<RtfShape>>(&paragraph->Items.front());
    if (!shape || !(*shape)->Picture) return nullptr;
    // The shape is moved out before the story is cleared, because the pointer to it leads into the
    // story.
    std::unique_ptr<RtfShape> picture = std::move(*shape);
    story.clear();
    return picture;
}

}  // namespace

OleReader::OleReader(RtfReader& reader, ParagraphContentBuilder& outer)
    : RtfAbstractReader(reader), outer_(outer), object_(std::make_unique<RtfOle>()) {}

bool OleReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "objclass"_word: return readText(reader_, object_->ClassName);
        case "objdata"_word: {
            ObjectDataReader data(reader_);
            if (!reader_.StartSubReader(data)) return false;
            object_->Data = data.takeFile();
            // The name from the record only fills a gap; one already read from the group's own
            // word stays.
            if (object_->ClassName.empty()) object_->ClassName = data.className();
            return true;
        }
        case "result"_word: {
            ParagraphReader result(reader_, ParagraphReader::Part);
            if (!reader_.StartSubReader(result)) return false;
            result_ = result.takeContent();
            return true;
        }
        default: return setField(*object_, word, parameter);
    }
}

void OleReader::ExitReader() {
    if (object_->IsValid()) {
        // A lone picture moves into the object and leaves result_ empty, so it isn't shown twice.
        // Any other result stays whole and follows the object as text; without a valid object it
        // is all that remains.
        object_->Result = takeOnlyPicture(result_);
        outer_.AddItem(std::move(object_));
    }
    outer_.addText(std::move(result_));
}

}  // namespace folioport::rtf
