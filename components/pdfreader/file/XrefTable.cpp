/*
 * Maps object numbers to places in the file and parses an object when it is first fetched, at its
 * offset or out of a decoded object stream. The constructor takes the entries from the file's
 * sections or from a scan; setEncryption must follow, and after a scan it also adds the packed
 * objects and picks the root. When a table made from sections can't read an object, fetch turns to
 * the entries of a second table that scans the file. A packed object needs its stream, which is
 * fetched the same way, so visits kept for each thread stop rings, and two counters limit what is
 * unpacked and parsed.
 */
#include "components/pdfreader/file/XrefTable.h"

#include <ranges>
#include <utility>

#include "components/pdfreader/file/table/ObjectReader.h"
#include "components/pdfreader/file/table/PackedObjectStream.h"
#include "components/pdfreader/file/table/readSections.h"
#include "components/pdfreader/file/table/scanFile.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

/// Marks an object stream while this thread decodes it, which may ask for objects of further object streams.
class ObjectStreamVisit {
public:
    // Visits form a list through the stack frames of one thread, the innermost first, so they must
    // end in the reverse order of their making.
    explicit ObjectStreamVisit(const XrefEntry& stream) : stream_(&stream), outer_(innermost_) { innermost_ = this; }
    ~ObjectStreamVisit() { innermost_ = outer_; }

    // True when the same entry is being visited further out, or when eight visits are: the ninth
    // in a row is refused even without a ring.
    bool closesRing() const {
        constexpr int deepest = 8;
        int depth = 0;
        for (const auto* visit = outer_; visit; visit = visit->outer_) {
            if (visit->stream_ == stream_ || ++depth == deepest) return true;
        }
        return false;
    }
    static bool isGoingOn() { return innermost_; }

private:
    static inline thread_local const ObjectStreamVisit* innermost_ = nullptr;

    const XrefEntry* stream_;
    const ObjectStreamVisit* outer_;
};

// A missing object shows as the token that stands in its place, such as the command "endobj";
// fetch makes null of it.
bool isValue(const PdfObject& object) { return !object.isCommand() && !object.isError() && !object.isEof(); }

}  // namespace

XrefTable::XrefTable(const FileBody& file, Origin origin)
    : file_(file), origin_(origin), reader_(std::make_unique<ObjectReader>(file, *this)) {
    isOk_ = origin == Origin::sections ? believeSections() : reconstruct();
}

XrefTable::~XrefTable() = default;

bool XrefTable::believeSections() {
    auto sections = readSections(file_, *this);
    if (!sections) return false;
    setEntries(std::move(sections->entries));
    trailer_ = sections->trailer;
    // Kept as a reference, since root() resolves it at each call and setEncryption drops the
    // objects fetched until then.
    root_ = trailer_.dictGetRaw("Root");
    return true;
}

// Until the key opens the object streams, the trailer is only good for finding the key.
bool XrefTable::reconstruct() {
    scanned_ = std::make_unique<ScannedFile>(scanFile(file_, *this));
    setScannedEntries(scanned_->objects);
    for (const PdfObject& trailer : scanned_->trailers) {
        // The last trailer with "Encrypt" wins; without one, the last whose "Root" is a reference.
        // Of A with "Root", B with "Encrypt" and C with "Root", A is taken first, B replaces it,
        // and C can't replace B.
        const bool namesKey = !trailer.dictGetRaw("Encrypt").isNull();
        if (namesKey || (trailer.dictGetRaw("Root").isRef() && trailer_.dictGetRaw("Encrypt").isNull())) {
            trailer_ = trailer;
        }
    }
    // A file in the clear can do without a trailer, as chooseRoot later searches the objects for a
    // catalog.
    return !trailer_.isNull() || !scanned_->hasEncryptDict;
}

void XrefTable::setEncryption(Encryption encryption) {
    reader_->setEncryption(std::move(encryption), trailer_.dictGetRaw("Encrypt").asRef());
    // The entries stay, but the objects parsed without the key go.
    setEntries(std::move(entries_));
    // Moving it out frees the scan at the end of this block and keeps a second call from repeating
    // the work.
    if (const auto scanned = std::move(scanned_)) {
        const std::vector<XrefEntry> inFileOrder = withPackedObjects(*scanned);
        if (inFileOrder.size() > scanned->objects.size()) setScannedEntries(inFileOrder);
        // Comes last, because it fetches objects, which may be packed ones that were added just
        // above.
        chooseRoot(scanned->trailers, inFileOrder);
    }
}

void XrefTable::setEntries(std::vector<XrefEntry> entries) {
    keepFirstEntries(entries);
    entries_ = std::move(entries);
    // An entry and its object share their index, from which fetch finds the place; the two vectors
    // must change together.
    objects_ = std::vector<Lazy<Stored>>(entries_.size());
    scannedEntries_ = {};
    decoded_.clear();
}

// The highest generation counts, and of that the last.
void XrefTable::setScannedEntries(std::vector<XrefEntry> inFileOrder) {
    // Entries a, b and c of one object with the generations 0, 1 and 0 are sorted to a, c, b and
    // turned round to b, c, a, so that the one that counts comes first.
    std::ranges::stable_sort(inFileOrder, {}, &XrefEntry::generation);
    std::ranges::reverse(inFileOrder);
    setEntries(std::move(inFileOrder));
}

std::vector<XrefEntry> XrefTable::withPackedObjects(const ScannedFile& scanned) const {
    std::vector<XrefEntry> entries;
    for (const XrefEntry& entry : scanned.objects) {
        entries.push_back(entry);
        const bool isObjectStream = std::ranges::binary_search(scanned.objectStreamOffsets, entry.offset);
        // A stream that has been replaced by another object of its number is left out, so that its
        // outdated contents don't come back.
        if (!isObjectStream || findEntry(entries_, entry.number)->offset != entry.offset) continue;
        // The limit keeps further streams from being opened; one that was opened is still listed
        // to its end.
        const auto packed = entries.size() < mostXrefEntries(file_.end()) ? objectStream(entry.number) : nullptr;
        for (std::int32_t index = 0; packed && std::cmp_less(index, packed->objectCount()); ++index) {
            const std::int32_t number = packed->numberAt(index);
            if (number > largestObjectNumber || number == entry.number) continue;
            // For a packed object, `offset` holds the number of its object stream and `index` its
            // position in there.
            entries.push_back({.number = number, .type = entryCompressed, .index = index, .offset = entry.number});
        }
    }
    return entries;
}

void XrefTable::chooseRoot(const std::vector<PdfObject>& trailers, const std::vector<XrefEntry>& inFileOrder) {
    for (const PdfObject& trailer : trailers | std::views::reverse) {
        // The last trailer that leads to a page tree wins, so a damaged one at the end of the file
        // does no harm.
        if (!trailer.dictGet("Root").dictGet("Pages").isDict()) continue;
        trailer_ = trailer;
        root_ = trailer.dictGetRaw("Root");
        return;
    }
    for (const XrefEntry& entry : inFileOrder | std::views::reverse) {
        // root_ is set before the test because root() resolves it; the loop stops at the last
        // catalog in the file.
        root_ = PdfRef{entry.number, entry.generation};
        if (root().isDictOfType("Catalog")) return;
    }
    root_ = PdfObject();
}

const PdfObject& XrefTable::fetch(PdfRef ref) const {
    const XrefEntry* entry = findEntry(entries_, ref.num);
    if (!entry || entry->type == entryFree) return PdfObject::null();
    const Lazy<Stored>& place = objects_[entry - entries_.data()];
    const Stored* stored = place.ifMade();
    if (!stored) {
        // Read before place.get is entered: reading may fetch other objects and even come back to
        // this one.
        std::optional<PdfObject> object = read(*entry);
        // What a ring of object streams hides from this call, another may find.
        if (!object && entry->type == entryCompressed && ObjectStreamVisit::isGoingOn()) return PdfObject::null();
        if (!object && (entry = entryElsewhere(ref.num))) object = read(*entry);
        // Null is stored too, so a damaged object isn't searched for at each fetch.
        if (!object || !isValue(*object)) object.emplace();
        stored = &place.get(
            [&] { return std::make_unique<Stored>(std::move(*object), entry ? entry->generation : ref.gen); });
    }
    // With generation 0 in the file, a reference to generation 1 gets null, while the object stays
    // stored for fitting references.
    return stored->generation == ref.gen ? stored->object : PdfObject::null();
}

// Nothing means that the object isn't where the entry says, which sends fetch to the scanned
// entries.
std::optional<PdfObject> XrefTable::read(const XrefEntry& entry) const {
    if (entry.type == entryUncompressed) return reader_->read({entry.number, entry.generation}, entry.offset);
    const auto packed = objectStream(entry.offset);
    const auto text = packed ? packed->textOf(entry.index, entry.number) : std::nullopt;
    return text ? std::optional(parsePacked(*text)) : std::nullopt;
}

// Parsed objects stay, and a few packed bytes can stand for millions of values.
PdfObject XrefTable::parsePacked(std::string_view text) const {
    constexpr std::int64_t allowance = 2 << 20, allowanceForFileByte = 8;
    // With file_.end() at 1,000,000 the limit is 2,097,152 + 8,000,000 = 10,097,152 values. It is
    // tested before parsing, so one object may go past it. What follows is null and not "nothing",
    // so fetch doesn't search elsewhere.
    if (packedValues_ > allowance + allowanceForFileByte * file_.end()) return {};
    MemoryStream bytes(text);
    // No decrypter is given: strings in an object stream are enciphered only with the stream as a
    // whole.
    PdfParser parser(bytes, this);
    PdfObject object = parser.parseObject();
    packedValues_ += static_cast<std::int64_t>(parser.valueCount());
    return object;
}

const XrefEntry* XrefTable::entryElsewhere(std::int32_t number) const {
    if (origin_ == Origin::scan) return nullptr;
    const std::vector<XrefEntry>& scanned = scannedEntries_.get([this] {
        XrefTable table(file_, Origin::scan);
        // With the same key the second table can open object streams as well and list what they
        // hold.
        table.setEncryption(reader_->encryption());
        return std::make_unique<std::vector<XrefEntry>>(std::move(table.entries_));
    });
    // The entry belongs to the other vector, but read() uses it with this table's reader and looks
    // up the object stream by number in this table's entries_.
    return findEntry(scanned, number);
}

std::shared_ptr<const PackedObjectStream> XrefTable::objectStream(std::int64_t number) const {
    const PdfRef ref{nearestInt32(number), 0};
    const XrefEntry* entry = findEntry(entries_, ref.num);
    if (!entry || entry->type != entryUncompressed) return nullptr;
    // Must stand before the fetch, which may lead back here for the same stream.
    const ObjectStreamVisit visit(*entry);
    if (visit.closesRing()) return nullptr;
    const PdfObject& stream = fetch(ref);
    if (!stream.isStream()) return nullptr;
    return decoded_.get<PackedObjectStream>(stream, [&] { return unpack(stream); });
}

// Huge object streams could push each other out of the cache for every object.
std::shared_ptr<const PackedObjectStream> XrefTable::unpack(const PdfObject& stream) const {
    constexpr std::int64_t allowance = 1 << 30, allowanceForFileByte = 200;
    // Each unpacking adds to the sum, also that of a stream which had dropped out of the cache.
    // The test comes first, so the last stream may exceed the limit.
    if (unpackedBytes_ > allowance + allowanceForFileByte * file_.end()) return nullptr;
    auto packed = std::make_shared<const PackedObjectStream>(stream, mostXrefEntries(file_.end()));
    unpackedBytes_ += static_cast<std::int64_t>(packed->decodedSize());
    return packed;
}

std::vector<PdfRef> XrefTable::references() const {
    std::vector<PdfRef> references;
    for (const XrefEntry& entry : entries_) {
        if (entry.type != entryFree) references.push_back({entry.number, entry.generation});
    }
    return references;
}

bool XrefTable::ownerPasswordOk() const { return reader_->encryption().ownerPasswordOk; }

bool XrefTable::permits(std::int32_t flag, bool ignoreOwnerPassword) const {
    // The owner's password outweighs the flags unless the caller ignores it; for printing, the
    // flags 0xFFFC & 0x4 give 4, which permits it.
    return (ownerPasswordOk() && !ignoreOwnerPassword) || reader_->encryption().permissionFlags & flag;
}

}  // namespace folioport::pdfreader
