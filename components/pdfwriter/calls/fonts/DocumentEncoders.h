#pragma once

#include <vector>

#include "components/pdfwriter/calls/fonts/CPdfToUnicode.h"
#include "components/pdfwriter/calls/fonts/CustomEncoder.h"
#include "components/pdfwriter/calls/fonts/Registry.h"

namespace folioport::pdfwriter {

/// The encoders and ToUnicode objects of one document; all live as long as it does. Texts are UTF-8.
class DocumentEncoders {
public:
    CPdfEncoder* FindEncoder(std::string_view name) const { return encoders_.find(name); }
    /// Makes those that are built in; throws invalidEncoderName for any other name.
    CPdfEncoder& FindOrCreateEncoder(std::string_view name);
    /// Throws duplicateRegistration for a name that is taken.
    template <class Encoder>
    Encoder& AddEncoder(std::unique_ptr<Encoder> encoder) {
        return encoders_.add(std::move(encoder));
    }
    /// A custom encoder for the text's characters: one that has them all, else the latest when they fit into it, else a
    /// new one, which takes the first 255 of them. They are called "CMap1", "CMap2" and so on.
    CPdfEncoder& GetEncoderForText(std::string_view text);

    CPdfEncoder* GetCurrentEncoder() const { return currentEncoder_; }
    void SetCurrentEncoder(std::string_view name) { currentEncoder_ = &FindOrCreateEncoder(name); }

    CPdfToUnicode* FindToUnicode(std::string_view name) const { return toUnicodes_.find(name); }
    /// For the text of a CMap: "Stream1", "Stream2" and so on; equal data gives the same object, none gives null.
    CPdfToUnicode* AddToUnicodeData(std::string_view cmap);
    /// A code list for the text's characters, chosen and named as by GetEncoderForText(); null for an empty text.
    CPdfToUnicode* AddToUnicodeFromText(std::string_view text);
    /// The one that was made last.
    CPdfToUnicode* GetCurrentToUnicode() const { return currentToUnicode_; }

private:
    Registry<CPdfEncoder> encoders_;
    std::vector<CustomEncoder*> customEncoders_;
    CPdfEncoder* currentEncoder_ = nullptr;

    Registry<CPdfToUnicode> toUnicodes_;
    std::vector<CPdfToUnicode*> codeLists_;
    std::unordered_map<std::string, CPdfToUnicode*> toUnicodesByData_;
    CPdfToUnicode* currentToUnicode_ = nullptr;
};

}  // namespace folioport::pdfwriter
