#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "components/pdfwriter/file/CPdfObject.h"
#include "components/pdfwriter/file/Deflater.h"
#include "components/pdfwriter/file/Spool.h"

namespace folioport::pdfwriter {

class FileWriter;

/// What becomes of a stream's data. `flate` deflates it and names the filter, unless it is empty; `none` takes it as it
/// is, also data that is compressed already and whose dictionary names its "Filter".
enum class Compression { none, flate };

inline bool deflates(Compression compression, std::string_view data) {
    return compression == Compression::flate && !data.empty();
}

/// The flags of the compression mode.
enum class StreamKind { content = 1, image = 2, font = 4 };

/// The version of the file format, by its second digit.
enum class Version { pdf13 = 3, pdf14, pdf15, pdf16 };

inline std::string versionText(Version version) { return "1." + std::to_string(static_cast<int>(version)); }

/// The data of a stream in the spool.
struct StoredData {
    Spool::Place place;
    bool deflated = false;
};

/// The indirect objects of one document. What is complete is added at once. What grows with the document, as a font
/// does, reserves a number and writes itself at each save.
class CPdfXref {
public:
    using SaveStep = std::function<void(FileWriter&)>;

    Reference Add(CPdfObject object);
    /// The data leaves for the spool; "Length" is added at the save.
    Reference addStream(CPdfDict dictionary, std::string_view data, Compression compression);

    // Equal content is one object, which is found again until it is changed.

    Reference findOrAdd(CPdfObject object);
    Reference findOrAddStream(CPdfDict dictionary, std::string_view data, Compression compression);
    /// For what is costly to make: `add` runs only when there is none yet. `content` is a text that equal content has
    /// and no other, such as a digest.
    template <class Add>
    Reference findOrAdd(const std::string& content, const Add& add) {
        const Reference known = find(content);
        return known ? known : byContent_[content] = add();
    }

    /// The dictionary of an added dictionary or stream; these two throw invalidObjectId for any other.
    const CPdfDict& dictionary(Reference reference) const;
    CPdfDict& change(Reference reference);

    /// A number for an object that a step writes. When none does, it is the null object.
    Reference reserve() { return Add({}); }
    /// `step` runs at each save, so what it uses must live as long as the document. It adds its objects
    /// to the file, not here.
    void atSave(SaveStep step) { steps_.push_back(std::move(step)); }

    void requireVersion(Version version) { version_ = std::max(version_, version); }
    Version version() const { return version_; }

    /// A sum of StreamKind, for what is made from now on; throws invalidCompressionMode beyond 8 bits.
    void SetPDFCompressionMode(std::int32_t flags);
    Compression compressionOf(StreamKind kind) const {
        return compressionFlags_ & static_cast<std::int32_t>(kind) ? Compression::flate : Compression::none;
    }

    /// Data for a stream that a step writes.
    StoredData store(std::string_view data, Compression compression);
    const Spool& spool() const { return spool_; }
    Deflater& deflater() { return deflater_; }

    std::uint32_t count() const { return entries_.size(); }
    /// Writes the added objects and runs the steps.
    void WriteAll(FileWriter& file) const;

private:
    struct Entry {
        CPdfObject object;
        std::optional<StoredData> data;
        bool isChanged = false;
    };

    /// None when there is none, or it was changed.
    Reference find(const std::string& content) const;

    std::deque<Entry> entries_;  // object 1 first
    std::unordered_map<std::string, Reference> byContent_;
    std::vector<SaveStep> steps_;
    Version version_ = Version::pdf13;
    std::int32_t compressionFlags_ = 0;
    Spool spool_;
    Deflater deflater_;
};

}  // namespace folioport::pdfwriter
