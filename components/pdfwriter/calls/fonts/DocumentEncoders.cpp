/*
 * Finds or makes the encoders and ToUnicode objects of a document. The two calls that take a text
 * share one search over code lists, so that texts with like characters reuse a list. New objects
 * go into a registry, which owns them; the vectors and the map keep plain pointers.
 */
#include "components/pdfwriter/calls/fonts/DocumentEncoders.h"

#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"

namespace folioport::pdfwriter {
namespace {

/// The first owner of a code list that covers the text, else the last when its list can grow to; else one from `make`.
template <class Owner>
Owner& listOwnerFor(std::string_view text, std::vector<Owner*>& owners, auto make) {
    for (Owner* owner : owners) {
        if (owner->codeList()->covers(text)) return *owner;
    }
    // Only the latest list may grow; earlier ones serve just as they are.
    if (owners.empty() || !owners.back()->codeList()->AddCodes(text)) {
        owners.push_back(make());
        owners.back()->codeList()->fill(text);
    }
    return *owners.back();
}

}  // namespace

CPdfEncoder& DocumentEncoders::FindOrCreateEncoder(std::string_view name) {
    if (CPdfEncoder* encoder = FindEncoder(name)) return *encoder;
    return AddEncoder(std::make_unique<SingleByteEncoder>(name));
}

CPdfEncoder& DocumentEncoders::GetEncoderForText(std::string_view text) {
    return listOwnerFor(text, customEncoders_, [&] {
        // The new encoder isn't in customEncoders_ yet, hence the + 1: the first one asks for
        // "CMap1".
        return &AddEncoder(std::make_unique<CustomEncoder>(encoders_.freeName("CMap", customEncoders_.size() + 1)));
    });
}

CPdfToUnicode* DocumentEncoders::AddToUnicodeData(std::string_view cmap) {
    if (cmap.empty()) return nullptr;
    // The lookup inserts an entry at once, so size() below counts the new data too: the first CMap
    // asks for "Stream1".
    CPdfToUnicode*& known = toUnicodesByData_[std::string(cmap)];
    if (known) return known;
    const std::string name = toUnicodes_.freeName("Stream", toUnicodesByData_.size());
    return known = currentToUnicode_ = &toUnicodes_.add(std::make_unique<CPdfToUnicode>(name, std::string(cmap)));
}

CPdfToUnicode* DocumentEncoders::AddToUnicodeFromText(std::string_view text) {
    if (text.empty()) return nullptr;
    return &listOwnerFor(text, codeLists_, [&] {
        const std::string name = toUnicodes_.freeName("CMap", codeLists_.size() + 1);
        return currentToUnicode_ = &toUnicodes_.add(std::make_unique<CPdfToUnicode>(name, CodeList(1)));
    });
}

}  // namespace folioport::pdfwriter
